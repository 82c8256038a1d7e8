#pragma once

#include <string>
#include <vector>

// What the open terrain project shows in the drawing. Once another project has taken its place, no command
// finds that any more: so whoever replaces the project notes its pictures before, and erases them after.
class ProjectPictures {
public:
    ProjectPictures();
    // Leaves them when the project is still the same, or has only been read again.
    void EraseIfReplaced() const;

private:
    std::string m_database;               // by its name
    std::vector<std::string> m_surfaces;  // beside it, by their keys
};

#pragma once

#include "platform/editor/commands/Commands.h"
#include "terrain/model/GroundStamp.h"

// While it stands, the profiles and cross sections in the drawing are drawn again when a command has changed
// the terrain, as they are after an edit of the axis; and so is what has waited for the end of such an edit.
class GroundFollower : public AcEditorReactor {
public:
    GroundFollower();
    ~GroundFollower() override;

    void commandEnded(const std::string&) override { follow(); }
    void commandCancelled(const std::string&) override { follow(); }

private:
    void follow();
    void followEdits();
    void followGround();

    AcEditor* m_editor;
    GroundStamp m_drawn;
};

#pragma once

#include <string>
#include <vector>

// A table of texts, as the user reads and copies it. The first column names the row; the others hold numbers.
struct Report {
    using Row = std::vector<std::string>;

    Row titles;
    std::vector<Row> rows;
    std::vector<std::string> gaps;  // sentences that say what it couldn't count, and why
};

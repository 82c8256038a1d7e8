#pragma once

#include "platform/database/objects/ObjectId.h"

#include <string>
#include <string_view>
#include <vector>

// The application that marks the view which the host saves for other programs.
inline constexpr std::string_view ViewApplication = "CADHOST_VIEW";

// What a drawing file held that the host has no use for. It is written back as it was.
struct FileRemainder {
    struct Variable {
        std::string name;
        std::string groups;
    };
    struct Class {
        std::string dxfName;
        std::string groups;
    };
    struct Table {
        std::string name;
        AcDbObjectId head;
        AcDbObjectIdArray entries;
    };

    std::vector<Variable> header;
    std::vector<Table> tables;
    std::vector<Class> classes;
    std::string sections;
};

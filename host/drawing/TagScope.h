#pragma once

#include "host/drawing/ModelSpaceWriter.h"

// Records what the writer draws while it stands in one tag group of the drawing:
//
//     c_TagScope scope(writer);
//     if (!scope.Enter("vexo_trapp", surfaceKey, KindOverview, 0, true)) return;
//     ... draw ...
//
// At its end the writer goes on with the group and tag value from before.
class c_TagScope {
public:
    explicit c_TagScope(c_ModelSpaceWriter& writer);
    ~c_TagScope();
    c_TagScope(const c_TagScope&) = delete;
    c_TagScope& operator=(const c_TagScope&) = delete;

    // Groups are told apart by the application, its project, and the kind and id within that. With eraseOld
    // the entities recorded until now are erased. False, and the writer as it was, when there is no drawing.
    bool Enter(std::string_view application, std::string_view projectKey, std::uint16_t kind,
               std::uint64_t id, bool eraseOld);

private:
    c_ModelSpaceWriter& m_writer;
    c_TagGroup* m_savedGroup;
    std::uint64_t m_savedTagValue;
};

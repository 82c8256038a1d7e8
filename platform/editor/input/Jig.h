#pragma once

#include "platform/geometry/Points.h"

#include <string>
#include <string_view>

class AcDbEntity;

// Asks for a point while an entity follows the cursor. The entity belongs to no drawing and is only shown.
class AcEdJig {
public:
    enum DragStatus { kNormal, kNoChange, kCancel };

    virtual ~AcEdJig() = default;

    void setDispPrompt(std::string_view prompt) { m_prompt = prompt; }
    // kNormal when the user has picked or typed the point, which the sampler has seen by then; else kCancel.
    DragStatus drag();

protected:
    // Takes the cursor's place with acquirePoint. After kNoChange there is no update.
    virtual DragStatus sampler() = 0;
    // Fits the entity to what was sampled.
    virtual bool update() = 0;
    // Null while there is nothing to show.
    virtual const AcDbEntity* entity() const = 0;

    DragStatus acquirePoint(AcGePoint3d& point) const;

private:
    void follow(const AcGePoint3d& cursor);

    std::string m_prompt;
    AcGePoint3d m_cursor;
};

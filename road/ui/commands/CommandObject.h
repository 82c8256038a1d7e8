#pragma once

#include "model/application/DesignResources.h"
#include "model/objects/DesignObjectKind.h"

class c_RuMnDesignObject;
class c_RuRdRoadObject;

// The design object that commands work on: the one that was last selected in the workspace palette, or that a
// launcher named. Null at first, and once that object is gone.
c_RuMnDesignObject* GetCommandDesignObject();
void SetCommandDesignObject(c_RuMnDesignObject* object);

// The kinds of design object that a command serves.
class ObjectKinds {
public:
    template <typename... Kinds>
    constexpr explicit ObjectKinds(Kinds... kinds) : m_bits((BitOf(kinds) | ...)) {}

    constexpr bool Has(DesignObjectKind kind) const { return m_bits & BitOf(kind); }

private:
    static constexpr unsigned BitOf(DesignObjectKind kind) { return 1u << static_cast<unsigned>(kind); }

    unsigned m_bits;
};

inline constexpr ObjectKinds Roads(DesignObjectKind::Road);
inline constexpr ObjectKinds Railways(DesignObjectKind::Railway);
inline constexpr ObjectKinds Sewers(DesignObjectKind::Sewer);
inline constexpr ObjectKinds Rivers(DesignObjectKind::Regulation);
inline constexpr ObjectKinds RoadsAndRailways(DesignObjectKind::Road, DesignObjectKind::Railway);
inline constexpr ObjectKinds RoadsAndRivers(DesignObjectKind::Road, DesignObjectKind::Regulation);
// All that are a c_RuRdRoadObject, and so have cross sections.
inline constexpr ObjectKinds RoadKinds(DesignObjectKind::Road, DesignObjectKind::Railway,
                                       DesignObjectKind::Regulation);
inline constexpr ObjectKinds AnyKind(DesignObjectKind::Road, DesignObjectKind::Railway,
                                     DesignObjectKind::Sewer, DesignObjectKind::Drainage,
                                     DesignObjectKind::Regulation);

// The command design object. Where there is none, or it is of another kind, these say so, which stops a
// script, and give null.
c_RuMnDesignObject* RequireCommandObject(ObjectKinds kinds = AnyKind);
c_RuRdRoadObject* RequireCommandRoad(ObjectKinds kinds = RoadKinds);

// Stands in a command that works in the drawing: makes the language library current and gives the drawing the
// keyboard.
class DesignCommandScope : c_Ruvi_ResourceOverride {
public:
    DesignCommandScope();
};

// These make a function the body of a command, for a table of CommandEntry:
//
//     {"ruvidrawvp", "ruvidrawvp", OnObject<DrawProfile>},            // void
//     DrawProfile(c_RuMnDesignObject&)
//     {"ruviprsklon", "ruprsklon", OnRoad<EditPrecniSklon, Roads>},   // void
//     EditPrecniSklon(c_RuRdRoadObject&)
template <auto Body>
void InDrawing() {
    const DesignCommandScope scope;
    Body();
}

template <auto Body, const ObjectKinds& Kinds = AnyKind>
void OnObject() {
    const DesignCommandScope scope;
    if (c_RuMnDesignObject* const object = RequireCommandObject(Kinds)) Body(*object);
}

template <auto Body, const ObjectKinds& Kinds = RoadKinds>
void OnRoad() {
    const DesignCommandScope scope;
    if (c_RuRdRoadObject* const road = RequireCommandRoad(Kinds)) Body(*road);
}

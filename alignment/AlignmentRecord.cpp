/*
 * Writes an alignment to a record and reads it back: base data, a curve count, each curve as its
 * kind and its own data, then name and extents. Load has to read in the order in which Save
 * writes. CopyFrom sends the other alignment through the same pair in memory, then assigns some
 * members directly.
 */
#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/RelativePoint.h"
#include "model/objects/IdRemap.h"
#include "model/records/RecordText.h"

namespace {

// Null for a kind that no alignment holds.
std::unique_ptr<c_RuMnKrivina> MakeCurve(CurveKind kind, c_RuMnAlignment* alignment) {
    switch (kind) {
        case CurveKind::HorizontalCurve:
            return std::make_unique<c_RuMnKrivLokPreh>(alignment);
        case CurveKind::GradeBreak:
            return std::make_unique<c_RuMnKrivVertLom>(alignment);
        case CurveKind::RelativePoint:
            return std::make_unique<c_RuMnKrivRelativePoint>(alignment);
        case CurveKind::RailGradeBreak:
            return std::make_unique<c_RuMnKrivRailVertLom>(alignment);
        case CurveKind::Cascade:
            return std::make_unique<c_RuMnKrivVertKaskada>(alignment);
        // Load casts a raw number from the record to the kind, so values outside the enumeration
        // can arrive here.
        default:
            return nullptr;
    }
}

}  // namespace

bool c_RuMnAlignment::Save(RecordWriter& out) const {
    if (!c_RuMnBaseObject::Save(out)) return false;
    out.UInt32(GetCount());
    for (const c_RuMnKrivina& krivina : Items()) {
        // The kind goes first because Load must create the matching class before that can read its
        // own data.
        out.UInt32(static_cast<std::uint32_t>(krivina.GetType()));
        if (!krivina.Save(out)) return false;
    }
    WriteRecordText(out, m_name);
    return m_extents.Write(out);
}

bool c_RuMnAlignment::Load(RecordReader& in) {
    // The former curves go before anything is read, so a failed load doesn't bring them back.
    DeleteAll();
    m_loadedRevision = m_revision;
    if (!c_RuMnBaseObject::Load(in)) return false;
    if (!LoadingHas(FileVersion::BoundPositions)) RegisterInWorkspace();

    for (std::uint32_t left = in.UInt32(); left > 0 && in.Ok(); --left) {
        std::unique_ptr<c_RuMnKrivina> krivina = MakeCurve(CurveKind(in.UInt32()), this);
        if (!krivina || !krivina->Load(in)) {
            // The length of an unknown curve isn't recorded, so nothing behind it could be found.
            in.Fail();
            return false;
        }
        m_curves.AddTail(std::move(krivina));
        ForgetLookup();
    }
    m_history.Begin(*this, m_revision);
    // Records from before names leave m_name as it was.
    if (LoadingHas(FileVersion::AlignmentNames)) m_name = ReadRecordText(in);
    return m_extents.Read(in);
}

void c_RuMnAlignment::CopyFrom(const c_RuMnAlignment& other) {
    if (&other == this) return;
    RecordWriter out;
    other.Save(out);
    RecordReader in(out.Data());
    ObjectIdRemap remap;
    Load(in);
    remap.Apply();

    m_name = other.m_name;  // whole, which the record may not hold
    m_owner = other.m_owner;
    m_updateDepth = other.m_updateDepth;
    NewRevision();
}

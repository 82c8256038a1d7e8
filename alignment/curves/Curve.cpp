/*
 * Works out, for bends and grade breaks alike, what follows from the start, end, apex and length
 * that each kind supplies and from the neighbours in the list: angles, grades, stations and the
 * values of tables. A kind's setter first calls BeginChange, and the later EndEdit has the
 * alignment update its extents. SetStac and SetModified also make the alignment drop its lookup,
 * so stations and changes must go through them.
 */
#include "alignment/curves/Curve.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/route/Route.h"
#include "alignment/undo/UndoManager.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/Line2d.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"

using std::numbers::pi;

namespace {

// The way from the apex to the start (entry) or to the end of the element.
std::optional<AcGeVector2d> TangentLeg(const c_RuMnKrivina& krivina, bool entry) {
    // The leg points away from the apex, so on entry it runs against the direction of travel;
    // callers use only its length or the size of its x.
    c_Point2d apex, end;
    if (!krivina.GetTeme(apex) || !(entry ? krivina.GetZacetek(end) : krivina.GetKonec(end))) return {};
    return AcGeVector2d{end.x - apex.x, end.y - apex.y};
}

}  // namespace

// Null gives none, so callers can pass GetPrev() and GetNext() unchecked at the ends of an
// alignment.
std::optional<c_Point2d> ApexOf(const c_RuMnKrivina* krivina) {
    c_Point2d apex;
    return krivina && krivina->GetTeme(apex) ? std::optional(apex) : std::nullopt;
}

Route* c_RuMnKrivina::GetDesignObject() const {
    return m_alignment ? m_alignment->GetOwner() : nullptr;
}

void c_RuMnKrivina::SetStac(double stac) {
    m_stac = stac;
    if (m_alignment) m_alignment->ForgetLookup();
}

// Index 1 with a first number of 5 gives 5, index 3 gives 7.
std::optional<int> c_RuMnKrivina::GetNumber() const {
    const Route* owner = GetDesignObject();
    if (!owner) return {};
    // Both come from files, so their sum may not fit.
    return static_cast<int>(std::int64_t{m_index} - 1 +
                            owner->GetNastavitve().GetInt(Setting::FirstCurveNumber));
}

bool c_RuMnKrivina::EndEdit() {
    // An edit that changed nothing leaves the alignment alone. The flag is read before the base
    // class ends the edit.
    if (IsModified() && m_alignment) m_alignment->UpdateExtents(this);
    return c_RuMnBaseObject::EndEdit();
}

void c_RuMnKrivina::SetModified(bool modified) {
    c_RuMnBaseObject::SetModified(modified);
    if (modified && m_alignment) m_alignment->ForgetLookup();
}

bool c_RuMnKrivina::GetOdklonskiKot(double& angle) const {
    const auto before = ApexOf(GetPrev()), apex = ApexOf(this), after = ApexOf(GetNext());
    if (!before || !apex || !after) return false;
    // Between the two legs lies the inner angle: pi where the line runs straight on, which leaves
    // a deflection of 0.
    angle = pi - apex->GetAngleBetween(*before, *after);
    return true;
}

bool c_RuMnKrivina::GetKotSimetrale(double& angle) const {
    const auto before = ApexOf(GetPrev()), apex = ApexOf(this), after = ApexOf(GetNext());
    if (!apex || (!before && !after)) return false;
    if (before && after) {
        const double half = apex->GetAngleBetween(*before, *after) / 2;
        // Starts from the direction back to the previous apex and turns by half the inner angle.
        // From (0, 0) over (10, 0) to (10, -10) the turn is clockwise: pi + pi/4 points down and
        // to the left, into the bend.
        angle = apex->GetAngleTo(*before) + (GetSmer() == c_Arc2d::Clockwise ? half : -half);
    } else {
        angle = (before ? before->GetAngleTo(*apex) : apex->GetAngleTo(*after)) + pi / 2;
    }
    return true;
}

bool c_RuMnKrivina::GetNaklonPrej(double& percent) const {
    if (!GetPrev()) return false;
    c_Line2d grade;
    // False is kept for a missing neighbour; one to which no tangent can be drawn gives 0 per cent
    // and true.
    percent = GetTangentaPrej(GetPrev(), grade) ? grade.p1.GetGradePercentTo(grade.p2) : 0;
    return true;
}

bool c_RuMnKrivina::GetNaklonPotem(double& percent) const {
    if (!GetNext()) return false;
    c_Line2d grade;
    percent = GetTangentaPotem(GetNext(), grade) ? grade.p1.GetGradePercentTo(grade.p2) : 0;
    return true;
}

// Joins the points as they are, so where two elements overlap it runs backwards. RunsBackTo relies
// on that.
std::optional<c_Line2d> c_RuMnKrivina::GetStraightBefore() const {
    c_Line2d straight;
    if (!GetPrev() || !GetPrev()->GetKonec(straight.p1) || !GetZacetek(straight.p2)) return {};
    return straight;
}

bool c_RuMnKrivina::GetDataVal(DataType id, c_RuMnDataVal& out) const {
    const auto real = [&](double value) {
        out.SetDouble(value);
        return true;
    };
    // True here means that the id is known, even though there is no value.
    const auto notAvailable = [&] {
        out.Clear();
        return true;
    };
    switch (id) {
        case DataType::ApexLabel:
        case DataType::ApexNumber: {
            const std::optional<int> number = GetNumber();
            if (!number) return notAvailable();
            if (id == DataType::ApexLabel)
                out.SetString("T" + std::to_string(*number));
            else
                out.SetInt(*number);
            return true;
        }
        case DataType::CurveLength:
            return real(GetLength());
        case DataType::Deflection: {
            double angle = 0;
            return GetOdklonskiKot(angle) ? real(angle) : notAvailable();
        }
        case DataType::EntryTangent:
        case DataType::ExitTangent: {
            const auto leg = TangentLeg(*this, id == DataType::EntryTangent);
            return leg ? real(leg->length()) : notAvailable();
        }
        case DataType::EntryTangentX:
        case DataType::ExitTangentX: {
            const auto leg = TangentLeg(*this, id == DataType::EntryTangentX);
            // A leg of (-4, 3) has a tangent length of 5, but measures 4 along x.
            return leg ? real(std::abs(leg->x)) : notAvailable();
        }
        case DataType::ExternalDistance:
            return real(GetZunanjiOdmik());
        case DataType::ApexX:
        case DataType::ApexY:
            if (const auto apex = ApexOf(this)) out.SetDouble(id == DataType::ApexX ? apex->x : apex->y);
            return true;
        case DataType::StartStation:
            return real(m_stac);
        case DataType::EndStation:
            return real(GetEndStac());
        default:
            return false;
    }
}

bool c_RuMnKrivina::GetDataValText(DataType id, std::string& out, const c_RuMnUnits& units) const {
    c_RuMnDataVal value;
    if (!GetDataVal(id, value)) return false;
    out = units.FormatByDataType(id, value);
    // A step has two heights, and its apex, in their middle, has neither.
    const bool isOfStep =
        GetType() == CurveKind::Cascade && (id == DataType::ApexHeight || id == DataType::ApexY);
    c_Point2d start, end;
    // Equal heights, or a start or end that can't be had, keep the single text made above.
    if (!isOfStep || !GetZacetek(start) || !GetKonec(end) || start.y == end.y) return true;
    const auto textOf = [&](double height) {
        value.SetDouble(height);
        return units.FormatByDataType(id, value);
    };
    out = textOf(start.y) + " / " + textOf(end.y);
    return true;
}

void c_RuMnKrivina::GetDataValIds(c_DataDescArray& ids) const {
    using enum DataType;
    ids.insert(ids.end(),
               {ApexLabel, ApexX, ApexY, CurveLength, CurveLength, ApexNumber, EntryTangent, ExitTangent,
                EntryTangentX, ExitTangentX, ExternalDistance, Deflection, StartStation, EndStation});
}

bool c_RuMnKrivina::Save(RecordWriter& out) const {
    if (!c_RuMnBaseObject::Save(out)) return false;
    out.Real(m_stac);
    out.Int32(m_index);
    return true;
}

bool c_RuMnKrivina::Load(RecordReader& in) {
    if (!c_RuMnBaseObject::Load(in)) return false;
    // Reads in the order in which Save writes. The reader is asked for errors only after both
    // fields, so they have been overwritten even when this gives false.
    SetStac(in.Real());
    m_index = in.Int32();
    return in.Ok();
}

void c_RuMnKrivina::SetStacAfter(const c_RuMnKrivina* prev) {
    if (!prev) return SetStac(0);
    c_Point2d from, to;
    // Needs prev's station, hence the calculation in order. With prev starting at 100, 50 long and
    // 30 away, the station is 180; if either point is missing, the straight counts as 0.
    SetStac(prev->GetEndStac() + (prev->GetKonec(from) && GetZacetek(to) ? from.GetDistanceTo(to) : 0));
}

bool c_RuMnKrivina::BeginChange(bool undo) {
    if (!IsInEdit()) return false;
    // The snapshot must be taken before the setter writes its fields, or undo would bring back the
    // new values.
    if (undo) {
        const UndoGroup step(UndoKind::ChangeCurve);
        c_RuUndoManager::GetInstance()->AddSnapshot(this);
    }
    SetModified(true);
    return true;
}

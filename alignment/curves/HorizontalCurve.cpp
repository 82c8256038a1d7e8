// The definition, its straights and its record. HorizontalCurveLayout.cpp computes the geometry, and
// HorizontalCurveQueries.cpp reads it.

#include "alignment/curves/HorizontalCurve.h"

#include "alignment/curves/Turns.h"
#include "platform/os/Record.h"

// Keeps what defines a bend, an apex with a radius or a given arc, and changes, restores and
// stores it. Setters write m_state after BeginChange, and the shape setters meet in SetShape,
// which tries the new shape through Reshape first. The tangent methods settle the straight between
// two neighbours: one curve offers its circle, widened by the shift of its transition, and the
// other finds the line to it. Without a given circle they fall back on AnchoredCurve.
// FittedLength, which rests on the entered lengths and the share, feeds the shifts.
c_RuMnKrivLokPreh::c_RuMnKrivLokPreh(c_RuMnAlignment* alignment)
    : c_RuMnKrivLokPreh(alignment, c_Arc2d({1, 0}, {0, 1}, {-1, 0}), 0, 0) {
    m_state.circle.GetTangentVertex(m_state.apex);
}

c_RuMnKrivLokPreh::c_RuMnKrivLokPreh(c_RuMnAlignment* alignment, const c_Arc2d& arc, double entryLength,
                                     double exitLength)
    : AnchoredCurve(ObjectType::HorizontalCurve, alignment) {
    // The circle stays as it was given, while layout cuts the arc down to what the transitions
    // leave.
    m_state.circle = m_state.arc = arc;
    m_state.entryLength = entryLength;
    m_state.exitLength = exitLength;
}

c_RuMnKrivLokPreh::c_RuMnKrivLokPreh(c_RuMnAlignment* alignment, const c_Point2d& apex, double radius,
                                     double entryLength, double exitLength)
    : c_RuMnKrivLokPreh(alignment, ArcNotThere(apex, radius), entryLength, exitLength) {
    // Must follow the delegated constructor, which leaves the curve defined by its arc and the
    // apex at its default.
    m_state.byApex = true;
    m_state.apex = apex;
}

bool c_RuMnKrivLokPreh::SetTeme(const c_Point2d& apex, bool undo) {
    if (!BeginChange(undo)) return false;
    // The radius stays in the circle; CalcFromTeme fits the rest of it from the apex and the
    // neighbours.
    m_state.byApex = true;
    m_state.apex = apex;
    return true;
}

bool c_RuMnKrivLokPreh::SetLok(const c_Arc2d& arc, bool undo) {
    if (!BeginChange(undo)) return false;
    m_state.byApex = false;
    m_state.circle = m_state.arc = arc;
    return true;
}

bool c_RuMnKrivLokPreh::SetCorner(const Corner& corner, bool undo) {
    // From half a circle on, the straights no longer meet ahead of the bend, so an apex can't
    // describe it.
    if (corner.deflection < std::numbers::pi) return SetTeme(corner.apex, undo);
    // The neighbours may be about to move too, and don't count yet.
    const auto shift = [this](Side side) {
        // FittedLength would ask IsTooNearAt about the neighbour, so the length is worked out here
        // without it.
        return TransitionAt(side).GetPremik(m_state.share * EnteredLength(side), GetRadij());
    };
    return SetLok(corner.Round(GetRadij(), shift(Side::Entry), shift(Side::Exit)), undo);
}

CurveShape c_RuMnKrivLokPreh::GetShape() const {
    CurveShape shape{GetRadij(), m_state.entryLength, m_state.exitLength};
    GetTipPrehodnic(shape.entryType, shape.exitType);
    return shape;
}

bool c_RuMnKrivLokPreh::HasLongerTransitionsThan(const CurveShape& shape) const {
    return shape.entryLength < m_state.entryLength || shape.exitLength < m_state.exitLength;
}

bool c_RuMnKrivLokPreh::SetShape(const CurveShape& shape, bool undo) {
    const auto isLength = [](double value) { return value >= 0 && std::isfinite(value); };
    // The edit is checked here because the trial below writes to the state before BeginChange is
    // asked. NaN fails the comparison with 0, and infinity the second test.
    if (!IsInEdit() || !isLength(shape.radius) || !isLength(shape.entryLength) || !isLength(shape.exitLength))
        return false;
    const CurveSnapshot before = TakeSnapshot();
    // First the arc stands as it was placed, and then it gets another radius there.
    if (CurveShape shorter = shape; HasLongerTransitionsThan(shape) && !m_state.hasMovedForTransitions) {
        // With the radius unchanged and transitions given up, Reshape takes over the lengths and
        // types, leaves the circle in place and returns true, so its result needs no check. Going
        // from radius 200 with 50 of entry to radius 300 with none, the second pass measures its
        // straights at radius 200 without a transition.
        shorter.radius = GetRadij();
        Reshape(shorter);
    }
    const bool hasRoom = Reshape(shape);
    const CurveSnapshot after = TakeSnapshot();
    // The old state has to be back before BeginChange runs, and it is what remains if there is no
    // room or the change is refused.
    RestoreSnapshot(before);
    if (!hasRoom || !BeginChange(undo)) return false;
    RestoreSnapshot(after);
    return true;
}

bool c_RuMnKrivLokPreh::SetRadij(double radius, bool undo) {
    CurveShape shape = GetShape();
    shape.radius = radius;
    return SetShape(shape, undo);
}

bool c_RuMnKrivLokPreh::SetDolzinaPrehodnice1(double length, bool undo) {
    // Starts from the entered shape, not the fitted one, so a shortened exit transition isn't made
    // permanent by changing the entry.
    CurveShape shape = GetShape();
    shape.entryLength = length;
    return SetShape(shape, undo);
}

bool c_RuMnKrivLokPreh::SetDolzinaPrehodnice2(double length, bool undo) {
    CurveShape shape = GetShape();
    shape.exitLength = length;
    return SetShape(shape, undo);
}

bool c_RuMnKrivLokPreh::SetKlotoidaA1(double parameter, bool undo) {
    // A parameter of 100 at radius 250 gives 10000 / 250 = 40. The test for radius 0 comes first
    // and prevents the division.
    return GetRadij() != 0 && SetDolzinaPrehodnice1(parameter * parameter / GetRadij(), undo);
}

bool c_RuMnKrivLokPreh::SetKlotoidaA2(double parameter, bool undo) {
    return GetRadij() != 0 && SetDolzinaPrehodnice2(parameter * parameter / GetRadij(), undo);
}

bool c_RuMnKrivLokPreh::GetTipPrehodnic(TransitionType& entry, TransitionType& exit) const {
    entry = m_entry.GetTip();
    exit = m_exit.GetTip();
    return true;
}

bool c_RuMnKrivLokPreh::SetTipPrehodnic(TransitionType entry, TransitionType exit) {
    return m_entry.SetTip(entry) && m_exit.SetTip(exit);
}

CurveSnapshot c_RuMnKrivLokPreh::TakeSnapshot() const {
    return std::tuple(m_state, m_entry.TakeSnapshot(), m_exit.TakeSnapshot());
}

void c_RuMnKrivLokPreh::RestoreSnapshot(const CurveSnapshot& snapshot) {
    using Parts = std::tuple<State, CurveSnapshot, CurveSnapshot>;
    // any_cast compares exact types, so Parts must match the tuple built in TakeSnapshot, element
    // for element. Change the two together.
    const auto& [state, entry, exit] = *std::any_cast<Parts>(&snapshot);
    m_state = state;
    m_entry.RestoreSnapshot(entry);
    m_exit.RestoreSnapshot(exit);
}

bool c_RuMnKrivLokPreh::GetArrivalPoint(c_Point2d& out) const {
    // A given arc of radius 0 has no circle to touch, so its centre serves as the point where the
    // straights end.
    out = m_state.byApex ? m_state.apex : m_state.circle.centre;
    return m_state.byApex || m_state.circle.valid;
}

bool c_RuMnKrivLokPreh::GetDeparturePoint(c_Point2d& out) const {
    return GetArrivalPoint(out);
}

double c_RuMnKrivLokPreh::FittedLength(Side side) const {
    // An entered length of 60 with a share of 0.5 gives 30, but 0 where the neighbouring arc is
    // too near.
    return IsTooNearAt(side) ? 0 : m_state.share * EnteredLength(side);
}

double c_RuMnKrivLokPreh::Shift(Side side) const {
    return TransitionAt(side).GetPremik(FittedLength(side), GetRadij());
}

// The circle that the straight on that side touches.
c_Arc2d c_RuMnKrivLokPreh::ShiftedCircle(Side side) const {
    c_Arc2d circle = m_state.circle;
    // The centre stays, so angles measured from it still hold. Radius 300 with a shift of 0.5
    // gives 300.5.
    circle.radius += Shift(side);
    return circle;
}

bool c_RuMnKrivLokPreh::IsSestavljenaKrivina(const c_RuMnKrivina* first, const c_RuMnKrivina* second) {
    const auto* a = dynamic_cast<const c_RuMnKrivLokPreh*>(first);
    const auto* b = dynamic_cast<const c_RuMnKrivLokPreh*>(second);
    if (!a || !b || !a->HasGivenCircle() || !b->HasGivenCircle()) return false;
    // Circles of 100 and 300 that turn the same way, with centres 150 apart, lie one within the
    // other, since 150 is less than 200, and have no common tangent. The plain circles are
    // compared, without shifts.
    return a->m_state.circle.direction == b->m_state.circle.direction &&
           !c_Line2d().SetCommonTangent(a->m_state.circle, b->m_state.circle);
}

bool c_RuMnKrivLokPreh::GetTangentaPrej(const c_RuMnKrivina* prev, c_Line2d& out) const {
    if (!HasGivenCircle()) return AnchoredCurve::GetTangentaPrej(prev, out);
    // The previous curve picks the method for its own kind, and gets this circle as the target.
    // Two curves joined by a partial transition are ruled out first, as no straight lies between
    // them.
    return prev && !IsSestavljenaKrivina(prev, this) &&
           prev->GetTangentaToKrog(ShiftedCircle(Side::Entry), out);
}

bool c_RuMnKrivLokPreh::GetTangentaPotem(const c_RuMnKrivina* next, c_Line2d& out) const {
    if (!HasGivenCircle()) return AnchoredCurve::GetTangentaPotem(next, out);
    return next && !IsSestavljenaKrivina(this, next) &&
           next->GetTangentaFromKrog(ShiftedCircle(Side::Exit), out);
}

bool c_RuMnKrivLokPreh::GetTangentaToKrog(const c_Arc2d& circle, c_Line2d& out) const {
    // Here this curve comes first, so its exit side counts. The order of the two circles follows
    // the direction of travel, and GetTangentaFromKrog mirrors it.
    return HasGivenCircle() ? out.SetCommonTangent(ShiftedCircle(Side::Exit), circle)
                            : AnchoredCurve::GetTangentaToKrog(circle, out);
}

bool c_RuMnKrivLokPreh::GetTangentaToTocka(const c_Point2d& p, c_Line2d& out) const {
    return HasGivenCircle() ? TangentOff(ShiftedCircle(Side::Exit), p, out)
                            : AnchoredCurve::GetTangentaToTocka(p, out);
}

bool c_RuMnKrivLokPreh::GetTangentaFromKrog(const c_Arc2d& circle, c_Line2d& out) const {
    return HasGivenCircle() ? out.SetCommonTangent(circle, ShiftedCircle(Side::Entry))
                            : AnchoredCurve::GetTangentaFromKrog(circle, out);
}

bool c_RuMnKrivLokPreh::GetTangentaFromTocka(const c_Point2d& p, c_Line2d& out) const {
    return HasGivenCircle() ? TangentOnto(p, ShiftedCircle(Side::Entry), out)
                            : AnchoredCurve::GetTangentaFromTocka(p, out);
}

bool c_RuMnKrivLokPreh::Save(RecordWriter& out) const {
    if (!c_RuMnKrivina::Save(out)) return false;
    // Load reads in this same order. The arc is stored beside the circle because RecallShare needs
    // its length.
    out.Bool(m_state.byApex);
    m_state.apex.Write(out);
    m_state.circle.Write(out);
    m_state.arc.Write(out);
    out.Real(m_state.entryLength);
    out.Real(m_state.exitLength);
    return m_entry.Save(out) && m_exit.Save(out);
}

bool c_RuMnKrivLokPreh::Load(RecordReader& in) {
    if (!c_RuMnKrivina::Load(in)) return false;
    m_state.byApex = in.Bool();
    m_state.apex.Read(in);
    m_state.circle.Read(in);
    m_state.arc.Read(in);
    m_state.entryLength = in.Real();
    m_state.exitLength = in.Real();
    if (!m_entry.Load(in) || !m_exit.Load(in)) return false;
    // Has to come last, as it compares the loaded transitions with the entered lengths.
    RecallShare();
    return true;
}

// The share isn't stored, but shows in a full transition, or in an arc that has lost its length too.
void c_RuMnKrivLokPreh::RecallShare() {
    // With a share of 1, FittedLength below gives the full entered length, or 0 where the curves
    // are too near.
    m_state.share = 1;
    const bool wantsTransitions = m_state.entryLength != 0 || m_state.exitLength != 0;
    if (HasGivenCircle() && HasLok() && GetLength() == 0 && wantsTransitions) m_state.share = 0;
    for (const Side side : {Side::Entry, Side::Exit}) {
        const c_RuMnKrivPrehodnica& transition = TransitionAt(side);
        // A partial transition has a computed length, which says nothing about the share.
        if (transition.IsZeroLength() || transition.IsDelna()) continue;
        // An entered 60 that was stored as 45 gives a share of 0.75.
        if (transition.GetLength() < FittedLength(side))
            m_state.share = transition.GetLength() / FittedLength(side);
        // Both sides have the same share, so the first full transition settles it.
        return;
    }
}

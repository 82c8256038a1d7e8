#include "xsection/calc/sides/RoadSide.h"

#include "xsection/calc/building/EditedLines.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/sides/Drainage.h"
#include "xsection/calc/sides/Sidewalk.h"
#include "xsection/calc/sides/Slopes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

namespace {

// Whether the formation rises all the way from its crown to its end on that side, so that no water gathers
// there. Under a bay it may rise to the kerb, while the lane beside it falls to the bay. The last piece may
// be a steep face and doesn't count.
bool RisesOutwards(const c_RuMnPrElement& baseCourse, Side side) {
    AcGePoint2dArray points;
    if (baseCourse.GetPoints2d(points) < 2) return true;
    if (side == Side::Left) std::ranges::reverse(points);
    constexpr double Level = 1e-6;
    return std::is_sorted(points.begin() + points.size() / 2, points.end() - 1,
                          [](const AcGePoint2d& a, const AcGePoint2d& b) { return a.y < b.y - Level; });
}

// One attempt at one side, from the edge outwards.
class SideChain {
public:
    SideChain(const SectionSide& side, const PointRef& edge, bool inCut, Attempt attempt)
        : m_side(side),
          m_edge(edge),
          m_inCut(inCut),
          m_isLastAttempt(attempt == Attempt::Last),
          m_drainage(side.calculation.GetOdvodnja(side.side)) {}

    bool Build() {
        const bool fits = m_inCut ? BuildCut() : BuildFill();
        const c_RuMnPrElement* const baseCourse = FindBaseCourse();
        if (!baseCourse) return fits && !m_inCut;
        return BuildTamponSide(m_side.OuterEnd(*baseCourse)) && fits;
    }

private:
    const c_RuMnDataValFolder& Mode() const { return m_side.Folder(ParameterFolder::DrainageMode); }
    bool HasSidewalk() const { return Mode().IsOn(Parameter::HasSidewalk); }
    bool DrainsBy(CutDrainage kind) const {
        return Mode().GetChoice<CutDrainage>(Parameter::CutDrainageKind) == kind;
    }
    bool Has(DrainageKind kind) const { return m_drainage.found && m_drainage.kind == kind; }
    const c_RuMnPrElement* FindBaseCourse() const { return m_side.Find(m_side.Pavement().baseCourse); }

    bool MeetsGround(const PointRef& endOfSlope) const {
        m_side.Calculate();
        return m_side.Place(endOfSlope).has_value();
    }

    // 0 where that isn't known.
    double HeightOverGround(const PointRef& point) const {
        const std::optional<AcGePoint2d> place = m_side.Place(point);
        return place ? HeightOverGround(*place) : 0;
    }
    double HeightOverGround(const AcGePoint2d& place) const {
        const c_RuMnPrElement* const ground = m_side.Find(Type::Ground);
        return ground ? HeightOverPath(ground->GetPath(PathBuffer()), place).value_or(0) : 0;
    }

    // Of a slope on the other side, which was built as it is drawn.
    bool HasLostBreaks(const c_RuMnPrElement& built) const {
        const c_RuMnPrElement* const whole = m_side.calculation.FindWholeSlope(built.GetElemTipId());
        return whole && whole->GetPointCount() > built.GetPointCount();
    }

    // The user may have changed the lines so far in this section, and with them where the slope begins.
    PointRef AsDrawn(const PointRef& start) const {
        const c_RuMnPrProfilDef* const section = m_side.profile.GetProfilDef();
        if (!section) return start;
        std::vector<std::unique_ptr<c_RuMnPrElement>> replaced;
        for (int i = 0; i < section->GetProfil().GetTmplCount(); ++i)
            for (const c_RuMnPrElement& changed : section->GetProfil().GetTmpl(i)->GetElements().Items()) {
                const c_RuMnPrElement* const built = m_side.profile.FindTmplElement(changed.GetElemTipId());
                if (!built || !section->IsOfUser(changed) || HasLostBreaks(*built)) continue;
                replaced.push_back(built->Clone());
                m_side.Put(CopyAsLaid(changed, *replaced.back()));
            }
        if (!replaced.empty()) m_side.Calculate();
        // One may be tied to what isn't built yet.
        for (std::unique_ptr<c_RuMnPrElement>& built : replaced)
            if (const auto* const drawn = m_side.profile.FindElement(built->GetElemTipId());
                !drawn || !drawn->IsCalculated())
                m_side.Put(std::move(built));
        return start;
    }

    bool BuildCut() {
        if (HasSidewalk()) return BuildBermAndCutSlope(AsDrawn(BuildPlocnik(m_side, true, m_edge)));
        if (DrainsBy(CutDrainage::Swale)) return BuildBermAndCutSlope(AsDrawn(BuildMulda(m_side, m_edge)));
        const PointRef edge = BuildBankina(m_side, AsDrawn(m_edge));
        // It takes the place of the ditch, from which the slope would rise.
        if (Has(DrainageKind::Drain)) return BuildCutSlope(edge);
        BuildSubgradeSlope(edge);
        return true;
    }

    // Of a fill, behind what borders the carriageway. Gives its outer edge.
    PointRef BuildShoulder() {
        const PointRef start = HasSidewalk()                  ? BuildPlocnik(m_side, false, m_edge)
                               : DrainsBy(CutDrainage::Swale) ? BuildMulda(m_side, m_edge)
                                                              : m_edge;
        return BuildBankina(m_side, AsDrawn(start));
    }

    // A sidewalk over the ground stays in fill also where its slope misses the ground.
    bool BuildFill() {
        const PointRef edge = BuildShoulder();
        if (MeetsGround(BuildBrezinaNasip(m_side, edge))) return true;
        if (HeightOverGround(edge) >= 0) return HasSidewalk() || Has(DrainageKind::Ditch);
        if (!m_isLastAttempt) return false;
        m_side.Remove({Type::FillSlope, Type::FillSlopeCover});
        return MeetsGround(BuildBrezinaVkop(m_side, edge));
    }

    bool BuildBermAndCutSlope(const PointRef& start) {
        return BuildCutSlope(BuildBerma(m_side, false, start));
    }

    bool BuildCutSlope(const PointRef& edge) {
        if (MeetsGround(BuildBrezinaVkop(m_side, edge))) return true;
        if (!m_isLastAttempt || HeightOverGround(edge) <= 0) return false;
        m_side.Remove({Type::CutSlope, Type::CutSlopeCover});
        return MeetsGround(BuildBrezinaNasip(m_side, edge));
    }

    // Whether the road's edge there lies in the ground, or would behind the ditch: beside the road an old one
    // may lie.
    bool IsInCut(const AcGePoint2d& edge) const {
        const auto corner = m_side.Place(m_side.Point(Type::Ditch, PointId::DitchOuterCorner));
        return HeightOverGround(edge) < 0 || (corner && HeightOverGround({corner->x, edge.y}) < 0);
    }

    // An inner bank three times as high as the outer one is the slope of an embankment, old or new, and has
    // to be as flat as that.
    bool HasBanks(const std::optional<AcGePoint2d>& edge) const {
        constexpr double SameHeight = 1e-6;
        const std::optional<double> outer = HeightOfOuterBank();
        return edge && outer && *outer > (edge->y - m_drainage.height) / 3 - SameHeight;
    }
    std::optional<AcGePoint2d> StartOfBuiltDitch() const {
        return m_side.Place(m_side.Point(Type::Ditch, PointId::Start));
    }
    // None where there is no ditch, or it hangs in the air.
    std::optional<double> HeightOfOuterBank() const {
        const auto corner = m_side.Place(m_side.Point(Type::Ditch, PointId::DitchOuterCorner)),
                   top = m_side.Place(m_side.Point(Type::CutSlope, PointId::End));
        return corner && top ? std::optional(top->y - corner->y) : std::nullopt;
    }

    // Of the ditches whose inner bank is too high, the one with the highest outer bank is kept for when no
    // other has a bank that is about as high.
    void KeepDitch() {
        const double bank = HeightOfOuterBank().value_or(0);
        if (m_kept && bank <= m_keptBank) return;
        m_keptBank = bank;
        m_kept = std::make_unique<c_RuMnPrProfil>(m_side.profile);
    }
    void TakeKeptDitchIfHigher() const {
        const std::optional<double> bank = HeightOfOuterBank();
        if (m_kept && (!bank || *bank < 0.9 * m_keptBank)) m_side.profile.CopyFrom(*m_kept);
    }

    // False where its grade line doesn't lie in the ground, or that falls away there.
    bool TryToeDitch(const PointRef& toe) {
        if (BuildDitchBehind(toe) && m_drainage.height < m_side.Place(toe)->y) {
            if (HasBanks(StartOfBuiltDitch())) return true;
            KeepDitch();
        }
        RemoveToeDitch();
        return false;
    }
    // Gives whether it lies in the ground.
    bool BuildDitchBehind(const PointRef& toe) const {
        const PointRef berm = BuildBerma(m_side, true, toe);
        return MeetsGround(BuildToeDitch(m_side, berm, m_drainage.height));
    }
    void RemoveToeDitch() const {
        m_side.Remove({Type::Berm, Type::BermCover, Type::Ditch, Type::CutSlope, Type::CutSlopeCover});
    }

    // Where the ditch crosses a dip it hangs in the slope, unless a hillside rises behind that. False when it
    // lies over the shoulder, or no slope behind it meets the ground.
    bool BuildDitchOverToe(const PointRef& shoulderEdge) {
        const double depth = m_side.Place(shoulderEdge)->y - m_drainage.height;
        const std::optional<PointRef> end = BuildBrezinaNasipToDitch(m_side, shoulderEdge, depth);
        if (!end) return false;
        // On an old embankment the slope may run inside the old one. It then ends as high as the land there.
        m_side.Calculate();
        if (const double inGround = -HeightOverGround(*end); inGround > 0)
            if (const auto toe = BuildBrezinaNasipToDitch(m_side, shoulderEdge, depth - inGround);
                toe && TryToeDitch(*toe))
                return true;
        // It has no inner bank then, and any outer one will do.
        if (BuildDitchBehind(*BuildBrezinaNasipToDitch(m_side, shoulderEdge, depth))) return true;
        RemoveToeDitch();
        const PointRef foot = BuildBrezinaNasipOverDitch(m_side, shoulderEdge, depth);
        BuildDitchDownTo(m_side, BuildBerma(m_side, true, foot), m_drainage.height);
        m_side.Remove({Type::BermCover});
        if (MeetsGround(m_side.Point(Type::FillSlope, PointId::End))) return true;
        RemoveToeDitch();
        return false;
    }

    PointRef BuildSubgradeSlope(const PointRef& shoulderEdge) {
        m_hasSubgradeSlope = true;
        const PointRef foot = BuildBrezinaNasipPosteljica(m_side, shoulderEdge);
        m_side.Calculate();
        return foot;
    }

    // A ditch begins at the foot of the shoulder, or behind the berm of a sidewalk or a swale.
    PointRef StartOfDitch(const PointRef& endOfBaseCourse) {
        const c_RuMnPrElement* const shoulder = m_side.Find(Type::Shoulder);
        if (shoulder) return BuildSubgradeSlope(shoulder->GetLastPointReference());
        const c_RuMnPrElement* const berm = m_side.Find(Type::Berm);
        return berm ? berm->GetLastPointReference() : endOfBaseCourse;
    }

    bool BuildTamponSide(const PointRef& end) {
        const auto awaitsCalculation = [](const c_RuMnPrElement* element) {
            return element && !element->HasCalcState();
        };
        if (awaitsCalculation(FindBaseCourse()) || awaitsCalculation(m_side.Find(Type::CutSlope)) ||
            awaitsCalculation(m_side.Find(Type::FillSlope)))
            m_side.Calculate();
        return awaitsCalculation(FindBaseCourse()) || BuildTamponSideDrainage(end);
    }

    bool BuildTamponSideDrainage(const PointRef& end) {
        const bool rises = RisesOutwards(*FindBaseCourse(), m_side.side);
        if (!m_side.Place(end)) m_side.Calculate();
        const std::optional<AcGePoint2d> place = m_side.Place(end);
        if (!place) return false;
        // The formation comes out above the ground: this is no cut. When it is no fill either, the ditch's
        // bank will find the ground.
        if (m_hasSubgradeSlope && !m_isLastAttempt &&
            place->y >= m_side.calculation.GetStrippedGroundHeight(place->x))
            return false;
        if (Has(DrainageKind::Drain) || Has(DrainageKind::Ditch)) {
            BuildGivenDrainage(end);
            return true;
        }
        if (m_drainage.found && !Has(DrainageKind::Sewer) && !m_isLastAttempt) return false;
        if (!rises || m_hasSubgradeSlope) return BuildUsualDrainage(end);
        if (IsUnderHillside()) BuildUsualDitch(end);
        return true;
    }

    // Whether a low fill leans against land that rises over the road. The water from there needs a ditch also
    // where that of the formation runs the other way.
    bool IsUnderHillside() const {
        const c_RuMnPrElement* const slope = m_side.Find(Type::FillSlope);
        if (HasSidewalk() || !DrainsBy(CutDrainage::Ditch) || !slope || !slope->IsCalculated()) return false;
        const AcGePoint2d& edge = slope->GetFirstPoint()->GetPositionRef();
        return HeightOverGround(edge + m_side.Outwards(3, 0.3)) < 0;
    }

    void RemoveSlopes() const {
        m_side.Remove({Type::FillSlope, Type::FillSlopeCover, Type::CutSlope, Type::CutSlopeCover});
    }
    void RemoveSlopesAndDitch() const {
        RemoveSlopes();
        m_side.Remove({Type::SubgradeSlope, Type::SubgradeSlopeCover, Type::Ditch});
    }

    // One with a grade line of its own.
    void BuildGivenDrainage(const PointRef& end) {
        if (Has(DrainageKind::Drain))
            BuildDrenaza(m_side, m_drainage.height, m_edge,
                         m_drainage.width.value_or(DrainValue(Parameter::DrainPipeDistance)));
        if (Has(DrainageKind::Ditch)) BuildGivenDitch(end);
    }

    // In a cut it drains the formation; where it lies higher than that, the shoulder's slope ends at its
    // bottom. Beside a fill it lies at the toe.
    void BuildGivenDitch(const PointRef& end) {
        RemoveSlopes();
        PointRef start = StartOfDitch(end);
        PlaceDitch();
        std::optional<AcGePoint2d> edge, foot;
        if (const c_RuMnPrElement* const shoulder = m_side.Find(Type::Shoulder)) {
            edge = foot = m_side.Place(start);
            if (edge && edge->y <= m_drainage.height) {
                foot.reset();
                const PointRef top = shoulder->GetLastPointReference();
                edge = m_side.Place(top);
                start = EndShoulderAtDitch(top);
            }
        }
        BuildJarek(m_side, start, m_drainage.height);
        PlaceDitch();
        if (!edge) {
            // Behind a sidewalk or a swale a shoulder would take the place of the ground that stands there.
            if (HeightOfOuterBank() || m_side.Place(m_side.Point(Type::FillSlope, PointId::End))) return;
        } else if (IsInCut(*edge)) {
            // Until the section is calculated to the end, the ditch may begin at the shoulder in place of its
            // foot.
            if (HasBanks(foot ? foot : StartOfBuiltDitch())) return;
            if (HeightOfOuterBank()) KeepDitch();
        }
        BuildDitchBesideFill();
        TakeKeptDitchIfHigher();
    }

    PointRef EndShoulderAtDitch(const PointRef& shoulderEdge) const {
        if (m_side.Place(shoulderEdge)->y > m_drainage.height)
            return BuildBrezinaNasipPosteljica(m_side, shoulderEdge, m_drainage.height);
        m_side.Remove({Type::SubgradeSlope, Type::SubgradeSlopeCover});
        return shoulderEdge;
    }

    void BuildDitchBesideFill() {
        RemoveSlopesAndDitch();
        m_side.Remove({Type::Berm, Type::BermCover});
        const c_RuMnPrElement* const shoulder = m_side.Find(Type::Shoulder);
        const PointRef edge = shoulder ? shoulder->GetLastPointReference() : BuildShoulder();
        const PointRef toe = BuildBrezinaNasip(m_side, edge);
        if (MeetsGround(toe) && TryToeDitch(toe)) return;
        if (!BuildDitchOverToe(edge) && !MeetsGround(BuildBrezinaNasip(m_side, edge))) BuildCutSlope(edge);
    }

    bool BuildUsualDrainage(const PointRef& end) {
        const bool byDitch = m_inCut ? m_side.Find(Type::Shoulder) != nullptr : DrainsBy(CutDrainage::Ditch);
        if (byDitch) return BuildUsualDitch(end);
        BuildDrenazaCev(m_side, m_edge, DrainValue(Parameter::DrainPipeDepth),
                        DrainValue(Parameter::DrainPipeDistance));
        return true;
    }

    // It takes the place of the slope, which comes back where the ditch would hang in the air or has no room.
    bool BuildUsualDitch(const PointRef& end) {
        std::vector<std::unique_ptr<c_RuMnPrElement>> slope;
        for (const auto& [surface, cover] :
             {std::pair(Type::FillSlope, Type::FillSlopeCover), {Type::CutSlope, Type::CutSlopeCover}})
            if (const c_RuMnPrElement* const built = m_side.Find(surface); built && built->IsCalculated())
                for (const TypeName& type : {surface, cover})
                    slope.push_back(m_side.profile.FindTmplElement(m_side.Type(type))->Clone());
        RemoveSlopes();
        const PointRef start = StartOfDitch(end);
        const double depth = m_side.Folder(ParameterFolder::Ditch).GetDouble(Parameter::DitchDepth);
        PointRef bottom = BuildJarekGlobina(m_side, start, depth);
        PlaceDitch();
        // An old ditch may be deeper.
        if (const double over = HeightOverGround(bottom); over > 0 && HasHillsideBehindDitch()) {
            bottom = BuildJarekGlobina(m_side, start, depth + over);
            PlaceDitch();
        }
        if (HasRoomForDitch(bottom) && HasOuterBank(bottom)) return true;
        if (slope.empty() && !m_isLastAttempt) return false;

        RemoveSlopesAndDitch();
        for (std::unique_ptr<c_RuMnPrElement>& line : slope) m_side.Put(std::move(line));
        if (slope.empty()) BuildCutSlope(m_side.Find(Type::Shoulder)->GetLastPointReference());
        return true;
    }

    // Whether the land rises over its inner edge before another ditch would have room there.
    bool HasHillsideBehindDitch() const {
        const auto edge = m_side.Place(m_side.Point(Type::Ditch, PointId::Start)),
                   corner = m_side.Place(m_side.Point(Type::Ditch, PointId::DitchOuterCorner));
        return edge && corner && HeightOverGround({2 * corner->x - edge->x, edge->y}) < 0;
    }

    bool HasRoomForDitch(const PointRef& outerCorner) const {
        const auto edge = m_side.Place(m_side.Point(Type::Ditch, PointId::Start)),
                   corner = m_side.Place(outerCorner);
        return !edge || !corner || m_side.calculation.HasRoomForDitch(edge->x, corner->x);
    }

    // One that is as thick as the bottom is wide. On an old embankment a thinner one would soon be gone.
    bool HasOuterBank(const PointRef& bottom) const {
        const std::optional<AcGePoint2d> corner = m_side.Place(bottom);
        if (!corner) return true;
        const double width = m_side.Folder(ParameterFolder::Ditch).GetDouble(Parameter::DitchBottomWidth);
        return HeightOverGround(*corner) <= 0 &&
               HeightOverGround(*corner + m_side.Outwards(std::abs(width))) <= 0;
    }

    // Before the section is calculated to the end: until then each point takes its last choice, and a ditch
    // looks for the formation where its slope would end without one. That finds the slope in turn.
    void PlaceDitch() const {
        constexpr int UntilAllStand = 3;
        m_side.Calculate();
        for (int round = 0; round < UntilAllStand; ++round)
            for (const TypeName& type : {Type::SubgradeSlope, Type::Ditch, Type::CutSlope, Type::FillSlope,
                                         m_side.Pavement().baseCourse})
                if (c_RuMnPrElement* const line = m_side.Find(type))
                    line->Calculate(&m_side.profile.GetElements(), true);
    }

    double DrainValue(Parameter id) const { return m_side.Folder(ParameterFolder::DrainPipe).GetDouble(id); }

    const SectionSide& m_side;
    const PointRef m_edge;
    const bool m_inCut;
    const bool m_isLastAttempt;
    const c_RuRdPrecniOdvodnja& m_drainage;
    bool m_hasSubgradeSlope = false;
    double m_keptBank = 0;
    std::unique_ptr<c_RuMnPrProfil> m_kept;
};

}  // namespace

bool BuildSideFill(const SectionSide& side, const PointRef& edge, Attempt attempt) {
    return SideChain(side, edge, false, attempt).Build();
}

bool BuildSideCut(const SectionSide& side, const PointRef& edge, Attempt attempt) {
    return SideChain(side, edge, true, attempt).Build();
}

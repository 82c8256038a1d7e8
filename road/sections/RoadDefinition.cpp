/*
 * Keeps a road's cross section together with the calculation it came from, and knows whether that
 * is still current. SetOwnedObject installs a calculation, PassGround gives it the terrain, and
 * TakeResult brings its outcome into the section's own profile, which refers to the calculation's
 * profile for that. The detail is stored with a revision of road, ground and related tracks, so a
 * change in any of these makes the result outdated without the section being told. The remaining
 * functions answer questions about the finished section, such as heights at the edges and the
 * axis.
 */
#include "road/sections/RoadDefinition.h"

#include "alignment/Alignment.h"
#include "alignment/positions/AxisEnd.h"
#include "road/RoadObject.h"
#include "road/drainage/DrainageObject.h"
#include "road/sections/RelatedTracks.h"
#include "road/sections/SectionProblems.h"
#include "xsection/calc/building/EditedLines.h"
#include "xsection/calc/sides/SlopeBreaks.h"
#include "xsection/calc/sides/SlopeNumbers.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/parameters/ParameterTree.h"
#include "xsection/stations/SectionGround.h"
#include "xsection/stations/WaterLevel.h"

namespace {

constexpr std::int32_t ClassVersion = 1;

// Without a road this is 0 both when noted and when compared, so the detail then holds.
std::uint64_t RevisionOf(SectionedRoute* object) {
    const c_RuRdRoadObject* road = ToRoadObject(object);
    return road ? GetRevisionOnGround(*road) : 0;
}

// A section that was read names a calculation that is gone, and a pasted one that of its original.
bool IsGoneOrCalculation(const c_RuMnPrProfil* profile) {
    if (!profile) return true;
    const c_RuRdPrProfilDef* section = c_RuRdPrProfilDef::FromObject(profile->GetProfilDef());
    return section && section->GetCalculation() && &section->GetCalculation()->GetProfil() == profile;
}

// Looks at both ends of every stretch and goes down into all subfolders. An end without a station
// can't match, and differences under LostInShowing count as none.
bool HasEndAt(const c_RuMnDataValFolder& constants, double stac) {
    const auto isAt = [&](const c_RuMnAlgnPosDefinition& end) {
        return end.HasStac() && std::abs(end.GetStac() - stac) < LostInShowing;
    };
    return std::ranges::any_of(constants.GetValues().GetOdseki(),
                               [&](const auto& one) { return isAt(one.from) || isAt(one.to); }) ||
           std::ranges::any_of(constants.GetFolders(),
                               [&](const auto& folder) { return HasEndAt(folder, stac); });
}

bool IsRailwayValue(DataType type) {
    return IsBetween(type, DataType::Track1Station, DataType::Track8Station) ||
           type == DataType::ApexHeight || type == DataType::SectionCant;
}

bool IsBuiltOn(const c_RuMnPrElement& element, const c_RuMnPrPointReference& point) {
    return std::ranges::any_of(element.GetActivePointArray(),
                               [&](const auto& own) { return own->IsBasedOn(point); });
}

// Behind a ditch one slope is begun upwards and one downwards, and only one of them ends on the ground. The
// other isn't there, though its berms have places. Nor is what the user has put on those, and all that is
// built on it.
void DropWhatHangsOnLostSlopes(const c_RuRdPrProfilDef& section) {
    const c_RuMnPrElemTipIdArray types = TypesOfUser(section);
    if (types.empty()) return;
    c_RuMnPrPointReferenceArray lost;
    // Point 0 is left out, so what refers only to the slope's start stays.
    for (const TypeName& name : {Type::CutSlope, Type::FillSlope})
        for (const Side side : BothSides)
            if (const auto* const slope = section.GetProfil().FindElementByName(name[side]);
                slope && !slope->IsCalculated())
                for (int i = 1; i < slope->GetPointCount(); ++i)
                    lost.push_back(slope->GetPointReferenceAt(i));

    // The list grows while it is worked through, hence the index. If a slope loses 3 points and a
    // wall on one of them has 2, the wall's are appended as 4 and 5, and what stands on the wall
    // is found when their turn comes. It ends because an element that was reset is no longer
    // calculated and isn't taken twice.
    for (std::size_t next = 0; next < lost.size(); ++next)
        for (const c_RuMnPrElemTipId& type : types) {
            c_RuMnPrElement* const element = section.GetProfil().FindElement(type);
            if (!element || !element->IsCalculated() || !IsBuiltOn(*element, lost[next])) continue;
            element->ResetCalculated();
            for (int i = 0; i < element->GetPointCount(); ++i)
                lost.push_back(element->GetPointReferenceAt(i));
        }
}

}  // namespace

std::uint64_t GetRevisionOnGround(const c_RuRdRoadObject& road) {
    std::uint64_t revision = road.GetRevision() + GetGroundRevision();
    // The sections of a track show those beside it, and leave them room. Any of these may change or go, and a
    // sum could then come back to what it was.
    constexpr std::uint64_t Prime = 1'000'003;
    // With road and ground at 10 and one track at revision 4 this gives 10 * 1000003 + 5 =
    // 10000035. The added 1 makes a track at revision 0 count even when the sum so far is 0.
    // Overflow just wraps, as the type is unsigned.
    for (const c_RuRdRoadObject* const track : FindRelatedTracks(road))
        revision = revision * Prime + track->GetRevision() + 1;
    return revision;
}

// An outdated result reads as None, though m_detail itself is left unchanged.
SectionDetail c_RuRdPrProfilDef::GetDetail() const {
    return m_revision == RevisionOf(GetDesignObject()) ? m_detail : SectionDetail::None;
}

// Notes the revision along with the detail; setting m_detail alone would leave the two out of
// step.
void c_RuRdPrProfilDef::SetDetail(SectionDetail detail) {
    m_detail = detail;
    m_revision = RevisionOf(GetDesignObject());
}

// The calculation must not be null, as it is used at once. The former one goes first, while the
// profile's reference to it can still be recognised.
void c_RuRdPrProfilDef::SetOwnedObject(std::unique_ptr<c_RuRdPrecniCalculation2> calculation) {
    DeleteOwnedObject();
    m_edgeLevels.clear();
    m_calculation = std::move(calculation);
    m_calculation->GetProfil().AddReferencedProfil(m_calculation->GetDesignObject().GetPrProfil());
    m_calculation->SetName(GetName());
    RenumberChangedSlopes(GetProfil());
}

std::optional<double> c_RuRdPrProfilDef::GetNotedEdgeLevel(const std::string& gradeLine) const {
    const auto found = m_edgeLevels.find(gradeLine);
    return found == m_edgeLevels.end() ? std::nullopt : std::optional(found->second);
}

void c_RuRdPrProfilDef::DeleteOwnedObject() {
    // Must come before the reset: IsGoneOrCalculation compares with the profile of m_calculation,
    // and would no longer know the reference as its own afterwards.
    GetProfil().RemoveReferencedProfilesIf(IsGoneOrCalculation);
    m_calculation.reset();
    m_trupPoints = {};
    m_detail = SectionDetail::None;
}

// Also empties the evaluated elements, which DeleteOwnedObject leaves. The noted edge levels stay
// until the next SetOwnedObject.
void c_RuRdPrProfilDef::ForgetResult() {
    DeleteOwnedObject();
    GetProfil().GetElements() = {};
}

void c_RuRdPrProfilDef::ForgetDefinitions() {
    if (m_calculation) m_calculation->ForgetDefinitions();
}

// Needs a calculation, so SetOwnedObject has to come first.
void c_RuRdPrProfilDef::PassGround() {
    ct_TerrainPointsArray points;
    GetGroundOf(*this).GetTerrainPoints(points);
    m_calculation->SetTerrainPoints(points);
    m_calculation->SetDefPolyline(this);
}

// False where there is something to calculate still: the user's work, or the calculation of a railway, which
// goes on after its profile was last evaluated.
bool c_RuRdPrProfilDef::TakeOverResult(SectionDetail detail) {
    // Only where it counts quantities, the calculation has tried every alternative.
    return detail >= SectionDetail::Whole && GetDesignObject()->GetObjectKind() == DesignObjectKind::Road &&
           GetProfil().TakeOverFrom(m_calculation->GetProfil(), detail < SectionDetail::Quantities);
}

void c_RuRdPrProfilDef::TakeResult(SectionDetail detail) {
    SetDetail(detail);
    if (detail >= SectionDetail::Whole) RenumberBuiltSlopes(GetProfil(), m_calculation->GetProfil());
    GetProfil().AddReferencedProfil(m_calculation->GetProfil());
    {
        // Lives to the end of this block, so it spans both the takeover and the evaluation.
        const EditedLinesAsLaid asLaid(GetProfil(), m_calculation->GetProfil());
        if (detail >= SectionDetail::Whole) m_calculation->BuildTamponInProfil(GetProfil());
        if (!TakeOverResult(detail)) {
            // Needed only where the profile is evaluated here, not where the result could be taken
            // over as it is.
            const ChangedSlopesOnGround asBuilt(GetProfil(), *m_calculation);
            GetProfil().Calculate(detail != SectionDetail::None);
        }
    }
    // Asks which slopes are calculated, so it has to follow the evaluation.
    DropWhatHangsOnLostSlopes(*this);
    // What the calculation evaluated on the way is now in the section's own profile.
    m_calculation->GetProfil().GetElements() = {};
    m_calculation->CollectTrupPoints(m_trupPoints);
}

// An element without a type counts as the user's; otherwise all do but base courses and water
// lines.
bool c_RuRdPrProfilDef::IsOfUser(const c_RuMnPrElement& element) const {
    const c_RuMnPrElemTip* const type = element.GetElemTip();
    return !type || (!IsBaseCourse(type->name) && !IsWaterLine(type->name));
}

bool c_RuRdPrProfilDef::GetDataVal(DataType type, c_RuMnDataVal& value) const {
    // For a railway value the answer is true even if the base class has found none, and `value` is
    // then as that left it.
    if (c_RuMnPrProfilDef::GetDataVal(type, value) || IsRailwayValue(type)) return true;
    if (double height = 0; GetDetail() == SectionDetail::None || !GetNiveletaHeight(height)) return false;
    // Only the edge and base course heights are read from the geometry; all else is looked up
    // among the calculation's quantities.
    if (!IsBetween(type, DataType::LeftAsphaltEdgeHeight, DataType::BaseCourseHeight))
        return m_calculation && m_calculation->GetQuantity(type, value);
    const std::optional<double> height = type == DataType::BaseCourseHeight ? GetBaseCourseHeight()
                                         : type == DataType::LeftAsphaltEdgeHeight
                                             ? GetAsphaltEdgeHeight(Side::Left)
                                             : GetAsphaltEdgeHeight(Side::Right);
    if (height) value.SetDouble(*height);
    return height.has_value();
}

// Empty both without a calculation and where that finds no edge on this side.
std::optional<double> c_RuRdPrProfilDef::GetAsphaltEdgeHeight(Side side) const {
    AcGePoint2d left(0, NAN), right(0, NAN);  // an edge that isn't there stays so
    if (m_calculation) m_calculation->GetAsfaltEndPoints(left, right);
    const double height = side == Side::Left ? left.y : right.y;
    return std::isnan(height) ? std::nullopt : std::optional(height);
}

// True where a stretch of the road's parameters, or the grade line of one of its drains, begins or
// ends.
bool c_RuRdPrProfilDef::IsEndOfStretch(double stac) const {
    const c_RuRdRoadObject* const road = ToRoadObject(GetDesignObject());
    return road && (HasEndAt(road->GetParameters(), stac) ||
                    std::ranges::any_of(GetDrainsOf(*road), [&](const c_RuMnDesignObject* drain) {
                        return BeginsOrEndsAt(drain->GetNiveleta(), stac);
                    }));
}

std::optional<double> c_RuRdPrProfilDef::GetBaseCourseHeight() const {
    if (!GetProfil().FindElementByName(Type::AxisLine.left)) return std::nullopt;
    const double axis = GetProfil().GetXlinePosition(Type::AxisLine.left);
    AcGePoint2dArray points;
    for (const CarriagewayTypes& carriageway : Type::Carriageways)
        if (const c_RuMnPrElement* const baseCourse =
                GetProfil().FindElementByName(carriageway.baseCourse.left))
            baseCourse->GetPoints2d(points);
    for (std::size_t i = 1; i < points.size(); ++i) {
        const AcGePoint2d &a = points[i - 1], &b = points[i];
        // The product isn't positive where the two points lie on either side of the axis or one
        // lies on it. Vertical pieces are left out, as they would divide by zero. With the axis at
        // 0, points (-2, 1.0) and (2, 1.4) give a share of 0.5 and a height of 1.2.
        if (a.x != b.x && (a.x - axis) * (b.x - axis) <= 0)
            return std::lerp(a.y, b.y, (axis - a.x) / (b.x - a.x));
    }
    return std::nullopt;
}

// Neither the calculation nor its detail is written, so a section that was read has to be
// calculated again.
bool c_RuRdPrProfilDef::Save(RecordWriter& out) const {
    out.Int32(ClassVersion);
    return c_RuMnPrProfilDef::Save(out);
}

bool c_RuRdPrProfilDef::Load(RecordReader& in) {
    // The version is read only to get past it; the base class's record begins behind it.
    in.Int32();
    return c_RuMnPrProfilDef::Load(in);
}

// Does nothing for a section that isn't a road's.
void ForgetDefinitions(c_RuMnPrProfilDef& section) {
    if (c_RuRdPrProfilDef* const ofRoad = c_RuRdPrProfilDef::FromObject(&section))
        ofRoad->ForgetDefinitions();
}

bool FillStacOpisDataTypes(c_DataDescArray& types) {
    using enum DataType;
    // Appends, so types already in the array stay in front.
    types.insert(types.end(), {Name, X, Y, Description, Station, GradeLineHeight, TerrainHeight});
    return true;
}

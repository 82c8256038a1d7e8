/*
 * Gives a built section the elements that carry its areas and lengths. Those for the earthworks
 * have no points: each holds a measuring function and a list of pavement lines shared between
 * them, and works out its outlines anew from its owner profile at every call. The area under a
 * sidewalk is an ordinary line instead, strung through points of other lines, so those must be
 * there before it. One entry adds both kinds, and adds neither when a side has no main slope.
 */
#include "xsection/calc/results/Quantities.h"

#include "xsection/calc/building/PointIds.h"
#include "xsection/calc/building/SectionSide.h"
#include "xsection/calc/results/Earthworks.h"
#include "xsection/elements/Quantities.h"

namespace {

using Pavements = std::shared_ptr<const std::vector<PavementLines>>;
using Measure = std::function<std::vector<Band>(const Earthworks&)>;

// A quantity that has no points: it is measured whenever it is asked, between the lines as they lie in its
// profile. An additional axis or the user may move them after the section is built, and then they cross the
// ground elsewhere and more or less often.
template <typename Quantity>
class Measured final : public Quantity {
public:
    Measured(const c_RuMnPrElemTipId& type, Pavements pavements, Measure measure)
        : Quantity(type), m_pavements(std::move(pavements)), m_measure(std::move(measure)) {}

    // The clone shares the pavement list and copies the function. Neither is tied to a profile, so
    // a clone measures the one that owns it.
    std::unique_ptr<c_RuMnPrElement> Clone() const override { return std::make_unique<Measured>(*this); }
    bool IsStorable() const override { return false; }

    std::vector<AcGePoint2dArray> GetOutlines() const override {
        const c_RuMnPrProfil* const profile = this->GetOwnerProfile();
        if (!profile || !this->IsCalculated()) return {};
        std::vector<AcGePoint2dArray> outlines;
        // The bands come back by value, so they outlive the temporary Earthworks and can be taken
        // apart here.
        for (Band& band : m_measure(Earthworks(*profile, *m_pavements))) {
            // The top goes on backwards to make a ring: a bottom of (0,0), (4,0) and a top of
            // (0,2), (4,2) give (0,0), (4,0), (4,2), (0,2). Added forwards, the ring would cross
            // itself. A length keeps the bottom alone.
            if (this->GetKind() == ElementKind::Area)
                band.bottom.insert(band.bottom.end(), band.top.rbegin(), band.top.rend());
            outlines.push_back(std::move(band.bottom));
        }
        return outlines;
    }

private:
    Pavements m_pavements;
    Measure m_measure;
};

// Whether the base course of that carriageway has.
bool HasTwoLayers(const c_RuRdPrecniCalculation& input, Carriageway carriageway) {
    // A thickness at or under this counts as no second layer, so a tiny remainder from rounding
    // doesn't make one.
    constexpr double NoThickness = 1e-6;
    const Side side = SideOf(carriageway);
    return input.GetCarriagewayFolder(side, ParameterFolder::BaseCourse)
               .GetDouble(Parameter::BaseCourseMinThickness2) > NoThickness;
}

Pavements PavementsOf(const c_RuRdPrecniCalculation& input) {
    auto pavements = std::make_shared<std::vector<PavementLines>>();
    for (const Carriageway carriageway : input.GetCarriageways()) {
        const CarriagewayTypes& types = input.GetCarriagewayTypes(carriageway);
        // With a single layer the middle entry stays empty. AddEarthworks looks at it to decide
        // whether the section gets an area for the lower base course.
        pavements->push_back(
            {types.asphaltUndersides.back(),
             HasTwoLayers(input, carriageway) ? std::optional(types.upperBaseCourse) : std::nullopt,
             types.baseCourse});
    }
    return pavements;
}

// Areas of the whole section are added through `section`, those of one side through `half`.
// Without a fill on either side, the foundation is measured here at once to see whether there is
// any, so the lines must already have their places.
void AddEarthworks(const SectionSide& section, const BySide<SideSlopes>& slopes) {
    using MeasuredArea = Measured<c_RuMnPrPovrsina>;
    using MeasuredLength = Measured<c_RuMnPrDolzina>;
    const Pavements pavements = PavementsOf(section.calculation);

    section.NewLine<MeasuredArea>(Type::FillArea, pavements, &Earthworks::Fill);
    section.NewLine<MeasuredArea>(Type::CutArea, pavements, &Earthworks::Cut);
    section.NewLine<MeasuredArea>(Type::StrippedTopsoilArea, pavements, &Earthworks::StrippedTopsoil);
    section.NewLine<MeasuredArea>(Type::UpperBaseCourseArea, pavements, &Earthworks::UpperBaseCourse);
    if (std::ranges::any_of(*pavements,
                            [](const PavementLines& one) { return one.upperBaseCourse.has_value(); }))
        section.NewLine<MeasuredArea>(Type::LowerBaseCourseArea, pavements, &Earthworks::LowerBaseCourse);
    for (const Side side : BothSides) {
        const SectionSide half = section.On(side);
        const auto add = [&](const TypeName& type, std::vector<Band> (Earthworks::*measure)(Side) const) {
            // The element keeps this function after the loop has moved on, so it holds the side
            // and the member pointer by value.
            half.NewLine<MeasuredArea>(
                type, pavements, [side, measure](const Earthworks& earth) { return (earth.*measure)(side); });
        };
        // A ditch on a side without a cut gets no area.
        if (slopes[side].cut && half.Find(Type::Ditch)) add(Type::DitchArea, &Earthworks::Ditch);
        if (half.Find(Type::Trench)) add(Type::TrenchArea, &Earthworks::Trench);
        add(Type::FillCoverArea, &Earthworks::FillCover);
        if (slopes[side].cut) add(Type::CutCoverArea, &Earthworks::CutCover);
        half.NewLine<MeasuredLength>(Type::SlopeLength, pavements,
                                     [side](const Earthworks& earth) { return earth.Slopes(side); });
    }
    // A length is listed even when it has no value.
    if (slopes.left.fill || slopes.right.fill ||
        !Earthworks(section.profile, *pavements).Foundation().empty())
        section.NewLine<MeasuredLength>(Type::FoundationLength, pavements, &Earthworks::Foundation);
}

// An area that runs through points of the section's lines. A line that isn't there is left out, and without
// any the section has no such area.
class AreaOutline {
public:
    // Keeps the side by reference, so an outline must not outlive it.
    AreaOutline(const SectionSide& side, const TypeName& type) : m_side(side), m_type(type) {}

    AreaOutline& Through(const TypeName& type, std::initializer_list<int> ids) {
        if (Has(type))
            for (const int id : ids) Add(m_side.Point(type, id));
        return *this;
    }
    AreaOutline& Along(const TypeName& type) {
        for (int i = 0; i < PointCount(type); ++i) Add(m_side.Find(type)->GetPointReferenceAt(i));
        return *this;
    }

private:
    bool Has(const TypeName& type) const { return PointCount(type) > 0; }
    // A line that isn't calculated counts as one without points, the same as one that isn't there.
    int PointCount(const TypeName& type) const {
        const c_RuMnPrElement* const line = m_side.Find(type);
        return line && line->IsCalculated() ? line->GetPointCount() : 0;
    }
    void Add(const PointRef& point) {
        // The element is made with the first point, so an outline that finds no line leaves no
        // empty element in the profile.
        if (!m_line) m_line.emplace(m_side.NewLine<c_RuMnPrPovrsina>(m_type));
        m_line->Append(At(point));
    }

    const SectionSide& m_side;
    TypeName m_type;
    std::optional<Line> m_line;
};

// Under the slab, from the edging's bed to the kerb's.
void AddTamponPlocnikaArea(const SectionSide& side) {
    // The order of these calls is the order of the points around the area, so they can't be
    // swapped freely. A second slab, where there is one, takes the place of the first.
    AreaOutline(side, Type::SidewalkBaseArea)
        .Along(Type::SidewalkBase)
        .Through(Type::KerbBed, {PointId::KerbBedOuterTop, PointId::KerbBedTop})
        .Along(side.Find(Type::SidewalkSecondSlab) ? Type::SidewalkSecondSlab : Type::SidewalkSlab)
        .Through(Type::EdgingBed, {PointId::EdgingBedInnerTop, PointId::EdgingBedInnerBottom});
}

}  // namespace

void CreateAutoKolicine(c_RuRdPrecniCalculation2& calculation) {
    c_RuMnPrProfil& profile = calculation.GetProfil();
    const BySide<SideSlopes> slopes{{profile, Side::Left}, {profile, Side::Right}};
    if (!slopes.left.Main() || !slopes.right.Main()) return;

    const SectionSide section(calculation, profile, Side::Left);
    AddEarthworks(section, slopes);
    for (const Side side : BothSides)
        if (const SectionSide half = section.On(side); half.Find(Type::SidewalkBase))
            AddTamponPlocnikaArea(half);
}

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

    std::unique_ptr<c_RuMnPrElement> Clone() const override { return std::make_unique<Measured>(*this); }
    bool IsStorable() const override { return false; }

    std::vector<AcGePoint2dArray> GetOutlines() const override {
        const c_RuMnPrProfil* const profile = this->GetOwnerProfile();
        if (!profile || !this->IsCalculated()) return {};
        std::vector<AcGePoint2dArray> outlines;
        for (Band& band : m_measure(Earthworks(*profile, *m_pavements))) {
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

// A quantity that runs through points of the section's lines. A line that isn't there is left out, and
// without any the section has no such quantity.
template <typename Quantity>
class Outline {
public:
    Outline(const SectionSide& side, const TypeName& type) : m_side(side), m_type(type) {}

    Outline& Through(const TypeName& type, std::initializer_list<int> ids) {
        if (Has(type))
            for (const int id : ids) Add(m_side.Point(type, id));
        return *this;
    }
    Outline& Along(const TypeName& type, int firstIndex = 0) {
        for (int i = firstIndex; i < PointCount(type); ++i) AddPointOf(type, i);
        return *this;
    }
    Outline& BackAlong(const TypeName& type) {
        for (int i = PointCount(type) - 1; i >= 0; --i) AddPointOf(type, i);
        return *this;
    }

private:
    bool Has(const TypeName& type) const { return PointCount(type) > 0; }
    int PointCount(const TypeName& type) const {
        const c_RuMnPrElement* const line = m_side.Find(type);
        return line && line->IsCalculated() ? line->GetPointCount() : 0;
    }
    void AddPointOf(const TypeName& type, int index) { Add(m_side.Find(type)->GetPointReferenceAt(index)); }
    void Add(const PointRef& point) {
        if (!m_line) m_line.emplace(m_side.NewLine<Quantity>(m_type));
        m_line->Append(At(point));
    }

    const SectionSide& m_side;
    TypeName m_type;
    std::optional<Line> m_line;
};

using Area = Outline<c_RuMnPrPovrsina>;
using Length = Outline<c_RuMnPrDolzina>;

bool HasTwoLayers(const c_RuRdPrecniCalculation& input, Carriageway carriageway) {
    constexpr double NoThickness = 1e-6;
    const Side side = carriageway == Carriageway::Right ? Side::Right : Side::Left;
    return input.GetCarriagewayFolder(side, ParameterFolder::BaseCourse)
               .GetDouble(Parameter::BaseCourseMinThickness2) > NoThickness;
}

Pavements PavementsOf(const c_RuRdPrecniCalculation& input) {
    auto pavements = std::make_shared<std::vector<PavementLines>>();
    for (const Carriageway carriageway : input.GetCarriageways()) {
        const CarriagewayTypes& types = input.GetCarriagewayTypes(carriageway);
        pavements->push_back(
            {types.asphaltUndersides.back(),
             HasTwoLayers(input, carriageway) ? std::optional(types.upperBaseCourse) : std::nullopt,
             types.baseCourse});
    }
    return pavements;
}

void AddEarthworks(const SectionSide& section, const BySide<SideSlopes>& slopes) {
    using MeasuredArea = Measured<c_RuMnPrPovrsina>;
    const Pavements pavements = PavementsOf(section.calculation);

    section.NewLine<MeasuredArea>(Type::FillArea, pavements, &Earthworks::Fill);
    section.NewLine<MeasuredArea>(Type::CutArea, pavements, &Earthworks::Cut);
    section.NewLine<MeasuredArea>(Type::StrippedTopsoilArea, pavements, &Earthworks::StrippedTopsoil);
    section.NewLine<MeasuredArea>(Type::UpperBaseCourseArea, pavements, &Earthworks::UpperBaseCourse);
    if (std::ranges::any_of(*pavements,
                            [](const PavementLines& one) { return one.upperBaseCourse.has_value(); }))
        section.NewLine<MeasuredArea>(Type::LowerBaseCourseArea, pavements, &Earthworks::LowerBaseCourse);
    for (const Side side : BothSides)
        if (slopes[side].cut && section.On(side).Find(Type::Ditch))
            section.On(side).NewLine<MeasuredArea>(
                Type::DitchArea, pavements, [side](const Earthworks& earth) { return earth.Ditch(side); });
    // A length is listed even when it has no value.
    if (slopes.left.fill || slopes.right.fill ||
        !Earthworks(section.profile, *pavements).Foundation().empty())
        section.NewLine<Measured<c_RuMnPrDolzina>>(Type::FoundationLength, pavements,
                                                   &Earthworks::Foundation);
}

// Out along the surfaces, and back along their covers.
void AddHumuziranjeArea(const SectionSide& side, const SideSlopes& slopes) {
    const bool coversFill = slopes.fill && side.Find(Type::FillSlopeCover);
    Area topsoil(side, Type::FillCoverArea);
    topsoil.Along(Type::Shoulder).Along(Type::SubgradeSlope);
    if (coversFill) topsoil.Along(Type::FillSlope).BackAlong(Type::FillSlopeCover);
    topsoil.BackAlong(Type::SubgradeSlopeCover).BackAlong(Type::ShoulderCover);
}

void AddHumuziranjeVkopArea(const SectionSide& side, const c_RuMnPrElement& slope) {
    // The bank of a ditch has none under the ditch's inner edge.
    int first = 0;
    if (const auto edge = side.Place(side.Point(Type::Ditch, PointId::Start)))
        while (first + 1 < slope.GetPointCount() && slope.GetPointAt(first)->GetPositionRef().y < edge->y)
            ++first;
    Area(side, Type::CutCoverArea).BackAlong(Type::CutSlopeCover).Along(Type::CutSlope, first);
}

// Under the slab, from the edging's bed to the kerb's.
void AddTamponPlocnikaArea(const SectionSide& side) {
    Area(side, Type::SidewalkBaseArea)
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
    for (const Side which : BothSides) {
        const SectionSide side = section.On(which);
        AddHumuziranjeArea(side, slopes[which]);
        if (slopes[which].cut) AddHumuziranjeVkopArea(side, *slopes[which].cut);
        if (side.Find(Type::SidewalkBase)) AddTamponPlocnikaArea(side);
        Area(side, Type::TrenchArea).Along(Type::Trench);
        Length(side, Type::SlopeLength).Along(slopes[which].fill ? Type::FillSlope : Type::CutSlope);
    }
}

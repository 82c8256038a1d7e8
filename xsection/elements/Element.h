#pragma once

#include "xsection/elements/ElementCommand.h"
#include "xsection/points/ElementPoint.h"

#include <span>

class AcDbEntity;
class AcGeCurve2d;
class c_GraphicalInterface;
class c_ObjectArxGraphInt;
struct c_Extents2d;
struct c_RuMnPrElemTip;
struct c_Transform2d;

// Where the user last put an element. From BesideBoth on, each step either way leads it farther onto a
// sidewalk or into a gutter. Files store the numbers.
enum class PlacePut : std::uint8_t {
    InRoad = 0,             // or hanging over the shoulder
    BesideCarriageway = 1,  // earlier files don't tell more
    OnSidewalk = 2,
    AcrossSidewalksEdge = 3,
    BesideBoth = 4,
    AcrossGuttersEdge = 5,
    InGutter = 6,
};

// Files store the numbers of both.
enum class ElementKind : std::int32_t {
    Plain = 0,
    FixedPolyline = 1,
    Offset = 2,
    ConstructionLine = 3,
    Area = 4,
    Block = 5,
    Description = 6,
    Quantity = 7,
    Length = 8,
    Circle = 9,
    Arc = 10,
};

enum class CalcState : std::int32_t { NotCalculated = 0, Calculated = 1, PartlyCalculated = 2 };

// One typed line of a cross section, through points that are defined by other points and elements. The other
// kinds derive from it. A copy has points of its own.
//
// The points are those of its definition, which are stored, until CopyPointsForEvaluation puts a copy in
// their place: from then on every operation works on the copy, and the definition stays as it was.
class c_RuMnPrElement : public c_RuMnBaseObject, public PooledObject {
public:
    explicit c_RuMnPrElement(const c_RuMnPrElemTipId& type = {})
        : c_RuMnPrElement(ElementKind::Plain, type) {}
    virtual std::unique_ptr<c_RuMnPrElement> Clone() const;
    // A copy that belongs to another profile.
    static std::unique_ptr<c_RuMnPrElement> CreateCopy(const c_RuMnPrElement& element,
                                                       const c_RuMnBaseObject* owner);

    ElementKind GetKind() const { return m_kind; }
    const c_RuMnPrElemTipId& GetElemTipId() const { return m_type; }
    // These three give null for what is gone.
    c_RuMnPrElemTip* GetElemTip() const;
    c_RuMnPrProfil* GetOwnerProfile() const;
    const c_RuMnObjectRef& GetTemplate() const { return m_template; }
    void SetOwnerProfile(const c_RuMnBaseObject* profile) { m_owner.SetObject(profile); }
    void SetTemplate(const c_RuMnBaseObject* holder) { m_template.SetObject(holder); }

    // A new point gets the highest id so far plus 1, wherever it stands, and leaves the element not
    // calculated. An index past the end appends. An empty reference means that the point named isn't there:
    // the new one is dropped.
    c_RuMnPrPointReference AddPoint(std::unique_ptr<c_RuMnPrElemPoint> point);
    c_RuMnPrPointReference InsertPointAtStart(std::unique_ptr<c_RuMnPrElemPoint> point);
    c_RuMnPrPointReference InsertPointAt(int index, std::unique_ptr<c_RuMnPrElemPoint> point);
    c_RuMnPrPointReference InsertPointBefore(const c_RuMnPrPointReference& place,
                                             std::unique_ptr<c_RuMnPrElemPoint> point);
    // The new point takes over the id, so what refers to the old one follows it.
    c_RuMnPrPointReference ReplacePoint(const c_RuMnPrPointReference& old,
                                        std::unique_ptr<c_RuMnPrElemPoint> point);
    // Appends a fixed point at each place.
    void AddFixedPoints(std::span<const AcGePoint2d> places);
    bool RemovePoint(const c_RuMnPrPointReference& reference);
    void CopyPointsForEvaluation() { m_evaluationPoints = m_points; }

    // Where there is no such point these give null, -1, or a reference without a point.
    const c_RuMnPrPointArray& GetActivePointArray() const {
        return m_evaluationPoints.empty() ? m_points : m_evaluationPoints;
    }
    int GetPointCount() const { return static_cast<int>(GetActivePointArray().size()); }
    c_RuMnPrElemPoint* GetPointAt(int index) const;
    c_RuMnPrElemPoint* GetFirstPoint() const { return GetPointAt(0); }
    c_RuMnPrElemPoint* GetLastPoint() const { return GetPointAt(GetPointCount() - 1); }
    c_RuMnPrElemPoint* FindPointById(std::int32_t id) const {
        const int index = IndexOfId(id);
        return index < 0 ? nullptr : GetActivePointArray()[index].get();
    }
    int FindPointIndex(const c_RuMnPrElemPoint* point) const {
        return point ? IndexOfId(point->GetId()) : -1;
    }
    c_RuMnPrPointReference GetPointReference(std::int32_t id) const { return {m_type, id}; }
    c_RuMnPrPointReference GetPointReferenceAt(int index) const;
    c_RuMnPrPointReference GetFirstPointReference() const { return GetPointReferenceAt(0); }
    c_RuMnPrPointReference GetLastPointReference() const { return GetPointReferenceAt(GetPointCount() - 1); }

    // Among the calculated points. Of equals the rightmost is the later one, the others are the earlier one.
    c_RuMnPrElemPoint* GetRightmostPoint(c_RuMnPrPointReference* reference = nullptr) const;
    c_RuMnPrElemPoint* GetLeftmostPoint(c_RuMnPrPointReference* reference = nullptr) const;
    c_RuMnPrElemPoint* FindNearestPoint(const AcGePoint2d& position) const;
    bool FindPointAt(const AcGePoint2d& position, c_RuMnPrPointReference& reference) const;
    bool HasSelectivePoints() const;

    // An element from an older file names a slope's points by their place in the line, until the section has
    // been calculated: only then is it known which of them is the end.
    bool NamesSlopesInOrder() const { return m_namesSlopesInOrder; }
    void SetNamesSlopesInOrder(bool inOrder) { m_namesSlopesInOrder = inOrder; }

    PlacePut GetPlacePut() const { return m_placePut; }
    void SetPlacePut(PlacePut place) { m_placePut = place; }
    bool IsPutBesideRoad() const { return m_placePut != PlacePut::InRoad; }
    // Whether it reached down to the ground there, as a founded wall does.
    bool IsPutInGround() const { return m_isPutInGround; }
    void SetPutInGround(bool isInGround) { m_isPutInGround = isInGround; }

    const c_RuMnPrElementCommandArray& GetCommands() const { return m_commands; }
    bool AddCommand(c_RuMnPrElementCommand command);
    bool RemoveCommand(int index);

    // Evaluates each point once, finding what it names in `context`: those that aren't calculated or, when
    // forced, all. Gives the number of points that were newly calculated or have moved.
    virtual int Calculate(const c_RuMnPrElementArray* context, bool force);
    // In the order in which the points were made instead of that in which they stand. It isn't stored.
    void SetCalculateInIdOrder(bool inIdOrder) { m_inIdOrder = inIdOrder; }
    void ResetCalculated();
    bool IsCalculated() const { return m_state == CalcState::Calculated || IsGiven(); }
    bool HasCalcState() const { return m_state != CalcState::NotCalculated || IsGiven(); }
    bool IsPartlyCalculated() const { return m_state == CalcState::PartlyCalculated; }

    // The geometry, of which an element that isn't calculated has none: null, 0 or false.
    //
    // Appends the places of the points and gives their number.
    virtual int GetPoints2d(AcGePoint2dArray& points) const;
    // The same places for a quick look, in `buffer` or in the element's own storage. A construction line
    // gives a long stretch of itself.
    virtual std::span<const AcGePoint2d> GetPath(AcGePoint2dArray& buffer) const;
    // An entity outside any drawing: a lightweight polyline, or for some kinds an arc, circle or endless
    // line.
    virtual std::unique_ptr<AcDbEntity> GetPolyline() const;
    // Whether that entity is the polyline through its path.
    virtual bool IsPolyline() const;
    virtual std::unique_ptr<AcGeCurve2d> GetCurve2d() const;
    // Of the curve.
    virtual bool GetBoundBlock(AcGeBoundBlock2d& bounds) const;
    virtual bool IsPointOn(const AcGePoint2d& position) const;
    // Of the entity.
    bool GetGeomExtents(c_Extents2d& extents) const;
    // Mirrors the places, not the definitions, about the axis. True only when the mirroring lasts: a fixed
    // polyline's.
    virtual bool MirrorX();

    // Draws it on its type's layer, linked to itself and its profile. False without a type, and when it isn't
    // calculated.
    virtual bool CreateDbEntity(c_GraphicalInterface& drawing, const c_Transform2d& view) const;
    // Draws it standing in the plan: x runs from the base in the direction, y is the height.
    bool Draw(c_ObjectArxGraphInt& drawing, const AcGePoint2d& base, const AcGeVector2d& direction) const;

    // An element that has been read may say that it is calculated, with the places of when it was saved.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    // False for one that has no record, which arrays leave out.
    virtual bool IsStorable() const { return true; }

protected:
    c_RuMnPrElement(ElementKind kind, const c_RuMnPrElemTipId& type);
    // A copy that is of another kind.
    c_RuMnPrElement(ElementKind kind, const c_RuMnPrElement& other);

    void SetCalcState(CalcState state) { m_state = state; }

    // How the record of each other kind begins: a version of its own, and the record of the plain element.
    bool SaveWithKindVersion(RecordWriter& out) const;
    bool LoadWithKindVersion(RecordReader& in);

private:
    // Its geometry is there from the start, and it has nothing to evaluate.
    bool IsGiven() const {
        return m_kind == ElementKind::FixedPolyline || m_kind == ElementKind::ConstructionLine;
    }
    c_RuMnPrPointArray& ActivePoints() { return m_evaluationPoints.empty() ? m_points : m_evaluationPoints; }
    int IndexOfId(std::int32_t id) const;
    std::int32_t NextPointId() const;

    ElementKind m_kind;
    CalcState m_state = CalcState::NotCalculated;
    bool m_inIdOrder = false;
    bool m_namesSlopesInOrder = false;
    PlacePut m_placePut = PlacePut::InRoad;
    bool m_isPutInGround = false;
    c_RuMnPrElemTipId m_type;
    c_RuMnObjectRef m_owner;
    c_RuMnObjectRef m_template;
    c_RuMnPrPointArray m_points;
    c_RuMnPrPointArray m_evaluationPoints;
    c_RuMnPrElementCommandArray m_commands;
};

// Those of its points; empty for an element that isn't calculated.
AcGePoint2dArray PlacesOf(const c_RuMnPrElement& element);

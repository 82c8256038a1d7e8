#pragma once

#include "platform/geometry/Points.h"
#include "xsection/points/CloningPtr.h"
#include "xsection/points/ObjectPool.h"
#include "xsection/points/PointReference.h"

class c_RuMnPrElement;
class c_RuMnPrElementArray;
class c_RuMnPrElemPoint;
class c_RuMnPrProfil;

// Files store the numbers of both.
enum class PointKind : std::int32_t {
    Fixed = 1,
    GlobalIntersection = 2,
    Global = 3,
    Intersection = 4,
    Middle = 5,
    SeparateXY = 6,
    Vector = 7,
    ElementIntersection = 8,
    RayIntersection = 9,
    Conditional = 11,
};

enum class PointStatus : std::int32_t {
    NotCalculated = 0,  // not yet: it waits for another point, or a condition doesn't hold
    Calculated = 1,
    Failed = 2,  // what it names is missing or has failed, or the geometry has no answer
};

// What the last calculation found, apart from the definition.
struct PointState {
    AcGePoint2d position;
    AcGeVector2d way;  // from its base, of a vector or an intersection point
    PointStatus status = PointStatus::NotCalculated;

    bool operator==(const PointState&) const = default;
};

// Where a point that is being evaluated finds what it names. Each of the three may be null.
struct PointContext {
    const c_RuMnPrProfil* profile = nullptr;   // null also for the element's own, which few points ask for
    const c_RuMnPrElement* element = nullptr;  // that holds the point
    const c_RuMnPrElementArray* elements = nullptr;

    const c_RuMnPrProfil* GetProfile() const;
    const c_RuMnPrElement* FindElement(const c_RuMnPrElemTipId& type) const;
    const c_RuMnPrElemPoint* FindPoint(const c_RuMnPrPointReference& reference) const;
    // Also in the point's own element, which may not be among the elements yet.
    const c_RuMnPrElemPoint* FindPointOrOwn(const c_RuMnPrPointReference& reference) const;
};

// A point of a cross-section element: a definition of how its place follows from other points and elements,
// and the place that was calculated last. x runs across the road, 0 at the axis and positive to the right; y
// is the height. The definitions of the kinds are their public members.
class c_RuMnPrElemPoint : public PooledObject {
public:
    virtual ~c_RuMnPrElemPoint() = default;
    virtual std::unique_ptr<c_RuMnPrElemPoint> Clone() const = 0;
    static std::unique_ptr<c_RuMnPrElemPoint> Copy(const c_RuMnPrElemPoint& point) { return point.Clone(); }

    PointKind GetKind() const { return m_kind; }
    // Unique within its element, which gives it.
    std::int32_t GetId() const { return m_id; }
    void SetId(std::int32_t id) { m_id = id; }

    PointStatus GetStatus() const { return m_status; }
    bool IsCalculated() const { return m_status == PointStatus::Calculated; }
    void ResetCalculated() { m_status = PointStatus::NotCalculated; }

    // The last place, whatever the status; (0, 0) before the first.
    const AcGePoint2d& GetPositionRef() const { return m_position; }
    PointStatus GetPosition(AcGePoint2d& position) const {
        position = m_position;
        return m_status;
    }
    void SetPosition(const AcGePoint2d& position) { m_position = position; }
    void SetPosition(double x, double y) { m_position = {x, y}; }
    // All of it together. A way that is part of the definition stays.
    PointState GetState() const;
    void SetState(const PointState& state);

    // Works the place out from what the points and elements that it names hold now; it evaluates none of
    // them.
    PointStatus Calculate(const c_RuMnPrProfil* profile, const c_RuMnPrElement* element,
                          const c_RuMnPrElementArray* elements) {
        return Calculate({profile, element, elements});
    }
    PointStatus Calculate(const PointContext& context) { return m_status = Locate(context); }
    // Matters to conditional points only.
    virtual void SetFullCalculation(bool /*full*/) {}

    // Whether it starts from that point. Points that give only a direction or a target don't count.
    virtual bool IsBasedOn(const c_RuMnPrPointReference& /*reference*/) const { return false; }
    // Whether it chooses among several places.
    bool IsSelective() const { return m_kind == PointKind::Intersection || m_kind == PointKind::Conditional; }

    static bool IsSamePosition(const c_RuMnPrElemPoint& a, const c_RuMnPrElemPoint& b, double tolerance);
    // The base of a vector or intersection point, also of one that is the valid alternative of a conditional
    // point. For others false, and the reference names no point.
    static bool GetSourcePointReference(const c_RuMnPrElemPoint& point, c_RuMnPrPointReference& source);

    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

protected:
    explicit c_RuMnPrElemPoint(PointKind kind) : m_kind(kind) {}
    c_RuMnPrElemPoint(const c_RuMnPrElemPoint&) = default;
    c_RuMnPrElemPoint& operator=(const c_RuMnPrElemPoint&) = default;

    // Sets the position, and gives the new status.
    virtual PointStatus Locate(const PointContext& context) = 0;
    PointStatus PlaceAt(const AcGePoint2d& position) {
        m_position = position;
        return PointStatus::Calculated;
    }
    void SetStatus(PointStatus status) { m_status = status; }
    // The status that a point gets from those it is made of, which are null when they are missing: calculated
    // when it can go on.
    static PointStatus StatusOfInput(const c_RuMnPrElemPoint* input);
    static PointStatus StatusOfInputs(const c_RuMnPrElemPoint* first, const c_RuMnPrElemPoint* second);

    // The part of the record that belongs to the kind, and its version.
    virtual std::int32_t GetClassVersion() const { return 1; }
    virtual void SaveDefinition(RecordWriter& /*out*/) const {}
    virtual void LoadDefinition(RecordReader& /*in*/, std::int32_t /*version*/) {}

private:
    // A byte each: there are millions of points.
    PointKind m_kind : 8;
    PointStatus m_status : 8 = PointStatus::NotCalculated;
    std::int32_t m_id = 0;
    AcGePoint2d m_position;
};

// A point that is where it was put.
class c_RuMnPrElemPointFix final : public c_RuMnPrElemPoint {
public:
    c_RuMnPrElemPointFix() : c_RuMnPrElemPoint(PointKind::Fixed) {}
    c_RuMnPrElemPointFix(double x, double y) : c_RuMnPrElemPointFix() { SetStatus(PlaceAt({x, y})); }
    std::unique_ptr<c_RuMnPrElemPoint> Clone() const override;

private:
    PointStatus Locate(const PointContext&) override { return PointStatus::Calculated; }
};

// A direction in a record: dx and dy.
void WriteVector(RecordWriter& out, const AcGeVector2d& vector);
AcGeVector2d ReadVector(RecordReader& in);

// Owns points; a copy has points of its own.
class c_RuMnPrPointArray : public std::vector<CloningPtr<c_RuMnPrElemPoint>> {
public:
    bool Save(RecordWriter& out) const;
    bool Load(RecordReader& in);

    // One point with its kind in front. Null, and the record failed, when it can't be read.
    static void SavePoint(RecordWriter& out, const c_RuMnPrElemPoint& point);
    static std::unique_ptr<c_RuMnPrElemPoint> LoadPoint(RecordReader& in);
};

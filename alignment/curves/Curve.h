#pragma once

#include "alignment/positions/RelativePosition.h"
#include "host/geometry/Point2d.h"
#include "model/objects/BaseObject.h"
#include "model/objects/LinkedList.h"

#include <any>
#include <optional>

class AcDbPolyline;
class c_DataDescArray;
class c_RuMnAcGeCurveDataArray;
class c_RuMnAlgnPolyline;
class c_RuMnAlignment;
class c_RuMnDataVal;
class Route;
class c_RuMnUnits;
enum class DataType : std::uint32_t;
struct c_Arc2d;
struct c_Extents2d;
struct c_Line2d;

// What an alignment's record stores before each element.
enum class CurveKind : std::uint32_t {
    HorizontalCurve = 3,
    Transition = 4,  // only within a horizontal curve
    GradeBreak = 5,
    RelativePoint = 6,
    RailGradeBreak = 7,
    Cascade = 8,
};

// A kind's definition and computed geometry as plain data, for undo: a struct of its own without base
// objects, links, owner, index or id.
using CurveSnapshot = std::any;

// An element of an alignment: a bend of an axis or a break of a grade line. The straights between elements
// aren't stored. Points lie in the plane of the alignment: the plan, or station (x) and height (y).
// Directions are radians counter-clockwise from the x axis; a local station is the length from the element's
// start. What an element doesn't have is answered with false or 0.
//
// An element is changed between BeginEdit and EndEdit, by the setters of its kind.
class c_RuMnKrivina : public c_RuMnBaseObject, public c_DbListElement<c_RuMnKrivina> {
public:
    virtual CurveKind GetType() const = 0;

    // Null for a transition.
    c_RuMnAlignment* GetAlignment() const { return m_alignment; }
    void SetAlignment(c_RuMnAlignment* alignment) { m_alignment = alignment; }
    // The owner of the alignment; null without either.
    Route* GetDesignObject() const;

    // The length along the alignment up to the element's start; -1 until calculated. On a grade line it is
    // measured along the slopes, and is no station of the axis.
    double GetStac() const { return m_stac; }
    double GetEndStac() const { return m_stac + GetLength(); }
    void SetStac(double stac);

    // The place in the alignment, from 1; -1 until inserted.
    int GetIndex() const { return m_index; }
    void SetIndex(int index) { m_index = index; }
    // The number that the user sees, counted from the design object's first curve number; none without a
    // design object.
    std::optional<int> GetNumber() const;

    // A modified element has its alignment recomputed.
    bool EndEdit() override;
    void SetModified(bool modified) override;

    // Geometry and station, from the neighbours; either may be null. The alignment calls it for each element
    // in order.
    virtual bool Calculate(c_RuMnKrivina* prev, c_RuMnKrivina* next) = 0;

    // A kind gives `return m_state;` and takes `m_state = std::any_cast<State>(snapshot);`. Restoring tells
    // nobody and computes nothing. A kind that can't be edited needs neither.
    virtual CurveSnapshot TakeSnapshot() const { return {}; }
    virtual void RestoreSnapshot(const CurveSnapshot& /*snapshot*/) {}

    // When the axis under its grade line runs the other way: what comes first in it comes last.
    virtual void TurnRound() {}

    // Shape

    virtual double GetLength() const = 0;
    // Start and end.
    virtual bool GetZacetek(c_Point2d& out) const = 0;
    virtual bool GetKonec(c_Point2d& out) const = 0;
    // The apex: where the straights before and after meet.
    virtual bool GetTeme(c_Point2d& /*out*/) const { return false; }
    // The turn as c_Arc2d has it: 1 clockwise, 2 counter-clockwise; 0 for an element without a bend.
    virtual int GetSmer() const = 0;
    virtual void GetExtents(c_Extents2d& out) const = 0;

    // The deflection at the apex, in [0, pi]; false for the first and the last element.
    bool GetOdklonskiKot(double& angle) const;
    // The direction of the bisector into the bend, not brought into [0, 2 pi); at an end of the alignment,
    // square to the left.
    bool GetKotSimetrale(double& angle) const;
    // The grade of the straight before and after, in per cent; false without that neighbour.
    bool GetNaklonPrej(double& percent) const;
    bool GetNaklonPotem(double& percent) const;

    // The entry (1) and exit (2) transitions: their lengths L, and parameters A = sqrt(R L).
    virtual bool HasPrehodnica1() const { return false; }
    virtual bool HasPrehodnica2() const { return false; }
    virtual double GetDolzinaPrehodnice1() const { return 0; }
    virtual double GetDolzinaPrehodnice2() const { return 0; }
    virtual double GetKlotoidaA1() const { return 0; }
    virtual double GetKlotoidaA2() const { return 0; }

    // The circular arc: radius, length, the stations of its start and end, and its distance from the apex.
    virtual bool HasLok() const { return false; }
    virtual double GetRadij() const { return 0; }
    virtual double GetDolzinaLoka() const { return 0; }
    virtual double GetStacZacetkaLoka() const { return m_stac; }
    virtual double GetStacKoncaLoka() const { return m_stac; }
    virtual double GetZunanjiOdmik() const { return 0; }

    // Points

    virtual c_Point2d GetNearestPoint(const c_Point2d& p, double& localStac) const = 0;
    // False beyond the element. `angle`, if given, receives the direction of travel; an element without
    // length may leave it alone.
    virtual bool GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const = 0;
    // For grade lines.
    virtual bool GetPointAtX(double x, c_Point2d& out) const = 0;
    virtual bool GetRelativePoint(RelativeKind kind, double value, c_Point2d& out) const = 0;
    virtual bool GetRelativeLocalStac(RelativeKind kind, double value, double& out) const = 0;

    // Straights

    // What lies between the previous element's end and this one's start; none when either is missing.
    std::optional<c_Line2d> GetStraightBefore() const;

    // From the previous element to this one, and from this one to the next. Each asks the neighbour for one
    // of the four below.
    virtual bool GetTangentaPrej(const c_RuMnKrivina* prev, c_Line2d& out) const = 0;
    virtual bool GetTangentaPotem(const c_RuMnKrivina* next, c_Line2d& out) const = 0;
    // Leaving this element towards a circle or a point.
    virtual bool GetTangentaToKrog(const c_Arc2d& circle, c_Line2d& out) const = 0;
    virtual bool GetTangentaToTocka(const c_Point2d& p, c_Line2d& out) const = 0;
    // Arriving at this element from a circle or a point.
    virtual bool GetTangentaFromKrog(const c_Arc2d& circle, c_Line2d& out) const = 0;
    virtual bool GetTangentaFromTocka(const c_Point2d& p, c_Line2d& out) const = 0;

    // Outlines. These append, and give the new number of vertices.

    virtual int AddToPolyline(AcDbPolyline& polyline) const = 0;
    virtual int AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const = 0;
    virtual int AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac,
                                       double toStac) const = 0;
    // For grade lines; an element of the plan adds nothing.
    virtual int AddToAlgnPolylineX(c_RuMnAlgnPolyline&, double /*fromX*/, double /*toX*/) const { return 0; }
    virtual int AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const = 0;

    // Values for tables and labels

    // False for an id that the kind doesn't know. A value that can't be had now is marked as not available.
    virtual bool GetDataVal(DataType id, c_RuMnDataVal& out) const;
    bool GetDataValText(DataType id, std::string& out, const c_RuMnUnits& units) const;
    // Appends the ids that a table may show.
    virtual void GetDataValIds(c_DataDescArray& ids) const;

    // The base object, station and index. Each kind appends its own fields.
    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

protected:
    c_RuMnKrivina(ObjectType type, c_RuMnAlignment* alignment)
        : c_RuMnBaseObject(type), m_alignment(alignment) {}

    // What Calculate does once the start point is known: the station is that of prev's end plus the straight
    // from there, or 0 without prev.
    void SetStacAfter(const c_RuMnKrivina* prev);

    // What every setter begins with. False outside an edit; else it records the present state for undo, if
    // asked to, and marks the element modified.
    bool BeginChange(bool undo);

private:
    c_RuMnAlignment* m_alignment;
    double m_stac = -1;
    int m_index = -1;
};

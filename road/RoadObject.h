#pragma once

#include "design/objects/DesignObject.h"
#include "xsection/calc/Side.h"

class AcDbObjectId;
class AcDbPolyline;
class c_DataDescArray;
class c_PolyLine2d;
class c_RuMnDataVal;
class c_RuMnDataValFolder;
class c_RuMnDistancePointsSeznam;
class c_RuMnPrecniToRedrawList;
class c_RuMnStacFlagPolyline;
class c_RuRdDodatniPas;
class c_RuRdDodatniPasoviArray;
class c_RuRdPrecniCalculation2;
class c_RuRdPrometneOznake;
class c_RuRdPrProfilDef;
class c_RuRdPrSkloniOdsekArray;
class c_RuRdRazsiritev;
class c_RuRdRazsiritveList;
class c_RuRdRezultirajociNaklonSeznam;
class c_Table;
class BodiesInTime;
class DrawnSections;
class EndsOfGradeLines;
class FormerCurves;
class ReachOfRoad;
class ct_PrSkloniMap;
enum class DataType : std::uint32_t;
enum class LaneStatus;
enum class SectionDetail;
enum class SuperelevationMode;
enum class TransitionType : std::uint32_t;
struct AcGePoint2d;
struct c_RuMnDodatnaOsElementPoint;
struct c_RuRdPrecniOdvodnja;
struct c_RuRdPrecniSklonKrivina;
struct WideningValues;
struct c_RuRdProfiliListDesc;
struct StationRun;

using c_RuRdVisSitTableList = std::vector<std::unique_ptr<c_Table>>;

// A road: a design object whose cross sections are calculated from a tree of parameters, with cross-falls,
// widenings and lanes along its axis, drainage beside it and traffic equipment on it. Railways and river
// regulations derive from it. It follows every edit of its alignments and draws itself again, but calculates
// sections only when asked.
class c_RuRdRoadObject : public c_RuMnDesignObject {
public:
    explicit c_RuRdRoadObject(c_RuMnFolderOfObjects* parent, std::string_view name = {});
    ~c_RuRdRoadObject() override;

    DesignObjectKind GetObjectKind() const override { return DesignObjectKind::Road; }
    // Of the transitions that a new curve gets.
    virtual TransitionType GetPrehodnicaTip() const;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;
    void FinishLoading() override;

    void MarkOutOfDate() override { ++m_revision; }
    // Its drains get it too.
    void SetStacOffset(double offset) override;
    void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                            const c_Extents2d& extents) override;
    void TurnRound() override;
    // The drawn stretches of cross-fall too.
    void VisitRelativePositions(
        const std::function<void(const c_RuMnKrivRelativePos&)>& visit) const override;
    // Its widening and cross-fall.
    std::any TakeCurveValues(const c_RuMnKrivina& curve) const override;
    void RestoreCurveValues(const c_RuMnKrivina& curve, const std::any& values) override;

    // --- What it is made of

    // The root of the sections' parameters.
    const c_RuMnDataValFolder& GetParameters() const { return OwnParameters(); }
    Changing<c_RuMnDataValFolder> ChangeParameters() { return {OwnParameters(), *this, &Route::MarkChanged}; }
    const c_RuMnDistancePointsSeznam& GetDistancePointsSeznam() const { return *m_distancePoints; }
    Changing<c_RuMnDistancePointsSeznam> ChangeDistancePointsSeznam() {
        return {*m_distancePoints, *this, &Route::MarkToSave};
    }
    // The drainage objects along the left side, and along the right. Each marks the road as changed.
    c_RuMnFolderOfObjects& GetOdvodnjaFolder1() const { return *m_drainage.left; }
    c_RuMnFolderOfObjects& GetOdvodnjaFolder2() const { return *m_drainage.right; }
    // The last of them whose grade line reaches the station. Always true: the result says if there is one.
    bool FindFolder1ObjectAtStac(double stac, c_RuRdPrecniOdvodnja& result) const;
    bool FindFolder2ObjectAtStac(double stac, c_RuRdPrecniOdvodnja& result) const;
    // A river's sections are then mirrored; a road only keeps it.
    bool GetRegulacijaOption() const { return m_regulacijaOption; }
    void SetRegulacijaOption(bool on);

    // One carriageway always turns about its crown, whatever was chosen for two.
    SuperelevationMode GetPrecniMode() const;
    // Whether the road has two carriageways.
    bool IsSetting15007On() const;
    // The element types of the carriageways' surfaces, from left to right.
    c_RuMnPrElemTipIdArray GetAsfaltTypes() const;

    // --- Values of a curve, for labels and lists

    // Its superelevation, and what the curve itself knows.
    virtual bool GetPrecniSklonKrivine(const c_RuMnKrivina& curve, DataType type, c_RuMnDataVal& value) const;
    // In the road's units. The text stays as it is when there is no such value.
    void GetKrivinaDataVal(const c_RuMnKrivina& curve, DataType type, std::string& text) const;

    // --- Calculating the sections

    std::unique_ptr<c_RuMnPrProfilDef> CreatePrProfilDef(std::uint32_t flags, std::string_view name,
                                                         const c_RuMnAlgnPosDefinition* position) override;

    // False for a definition of another kind, and one that isn't on the axis.
    bool CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) override;
    // The carriageway alone, with the additional axes that its points follow. False likewise.
    bool CalcPrecniSurface(c_RuMnPrProfilDef& def);
    // What draws or lists heights or areas of a section calls this first: it calculates the section unless
    // that has been done in such detail since the last change. False when its heights are not to be used: it
    // can't be calculated, or lies outside the grade line.
    bool EnsurePrecni(c_RuMnPrProfilDef& def, SectionDetail detail);
    // Rises with each change, and so tells a section whether it is out of date.
    std::uint64_t GetRevision() const { return m_revision; }

    // All sections with their ground, and the body in plan, profile and space: through all points, or the
    // marked ones. Tells the user where sections lack something; see SectionProblems.h.
    // False when the user has stopped it: the body is then that of before.
    bool RecalcPrecniAll(bool allPoints = false);
    // Recalculates unless that was done since the last change. False when the user has stopped it.
    bool EnsureBody();
    // These two calculate the carriageway alone, and the body through it in the plan. A section off the axis
    // is passed over; at another that can't be calculated they stop, and leave the body as it was. Without
    // the construction lines no point follows an additional axis.
    void UpdateOsTrup(bool withXlines) override;
    // Only along the stretches given: elsewhere the plan has no body then.
    bool RecalcPrecniRange(std::span<const StationRun> runs);

    // Fills in what the road has at the station.
    virtual void EvalPrecniAtStac(c_RuRdPrecniCalculation2& calculation, double stac);
    // Puts the section's axes and grade lines into the road's own profile, as construction lines, and lets
    // the section's points follow them. Additional axes count within the widths. False outside the grade
    // line.
    bool BuildPrecniXlines(c_RuMnPrProfilDef& def, double leftWidth, double rightWidth);
    // Whether only an exit lane tilts to the grade line that an edge of a motorway follows, or else all of
    // the carriageway. One answer holds along the whole line, as the carriageway would jump where it changed.
    bool IsOfExitLane(const c_RuMnDodatnaOsElementPoint& gradeLine) const;

    // --- Cross-falls, in percent from left to right. Their lines, of (station, value), are handed in empty.

    // False for a curve without a record. A computed slope is that of the curve and the speed as they are.
    bool GetPrecniSklonKrivineRecord(const c_RuMnKrivina* curve, c_RuRdPrecniSklonKrivina& record) const;
    bool SetPrecniSklonKrivine(const c_RuMnKrivina* curve, const c_RuRdPrecniSklonKrivina& record);
    // The stretches that the user has drawn.
    const c_RuRdPrSkloniOdsekArray& GetPrSkloniOdseki() const { return *m_crossFallSections; }
    Changing<c_RuRdPrSkloniOdsekArray> ChangePrSkloniOdseki() {
        return {*m_crossFallSections, *this, &Route::MarkChanged};
    }

    // As the curves alone give them, and with the drawn stretches.
    bool BuildPrecniSkloniKrivine(c_PolyLine2d& left, c_PolyLine2d& right) const;
    bool GetPrecniSkloni(c_PolyLine2d& left, c_PolyLine2d& right) const;
    // False beyond the lines, with the values at their end.
    bool GetPrecniSkloniAtStac(double stac, double* left, double* right) const;
    // Whether the two sides fall otherwise anywhere.
    bool HasCrown() const;
    // The edges' heights in metres, over the centre or the inner edge of a carriageway that turns about that.
    // Else the cross-falls.
    bool GetRobAsfaltaVisine(c_PolyLine2d& left, c_PolyLine2d& right) const;

    // Fills the list anew, for each strip of the asphalt in each section that has heights. False, with an
    // empty list, when a section can't be calculated. The list isn't saved.
    bool CalcRezultirajociNakloni();
    const c_RuRdRezultirajociNaklonSeznam& GetRezultirajociNakloni() const { return *m_resultantSlopes; }
    c_RuRdRezultirajociNaklonSeznam& GetRezultirajociNakloni() { return *m_resultantSlopes; }

    // --- Widenings and additional lanes. Each moves points of the asphalt by additional axes of its own.
    // Building or removing those draws nothing.

    // From the crown to the edge of the lanes, where nothing is widened.
    double GetPolSirinaVozisca() const;
    // These append offsets: the extra widths along the whole axis, and a curve's widening, if it has one.
    bool GetPrecniSkloniConst(c_RuMnStacFlagPolyline& left, c_RuMnStacFlagPolyline& right) const;
    bool GetRazsiritevLines(const c_RuMnKrivina* curve, c_RuMnStacFlagPolyline& left,
                            c_RuMnStacFlagPolyline& right) const;

    const c_RuRdRazsiritveList& GetRazsiritve() const { return *m_widenings; }
    // A curve whose values aren't set has no widening. The axes follow when the road hears of the curve.
    void SetRazsiritev(const c_RuMnKrivina& curve, const WideningValues& values);
    void BuildRazsiritevOsi(const c_RuRdRazsiritev& widening, const c_RuMnKrivina& curve);
    // Build the axes that are missing: of one widening, and of all.
    void EnsureRazsiritevOsi(const c_RuRdRazsiritev& widening, const c_RuMnKrivina& curve);
    void EnsureRazsiritveOsi();
    void RemoveRazsiritevOsi(c_RuMnBaseObjectId widening);
    // The stations along which the axis of a widening or of an additional lane is an edge of this road; none
    // for any other axis.
    std::optional<StationRun> FindEdgeRun(std::string_view axisName) const;

    const c_RuRdDodatniPasoviArray& GetDodatniPasovi(Side side) const { return *m_lanes[side]; }
    Changing<c_RuRdDodatniPasoviArray> ChangeDodatniPasovi(Side side) {
        return {*m_lanes[side], *this, &Route::MarkChanged};
    }
    // With a new id, and no parameters yet.
    c_RuRdDodatniPas& AddDodatniPas(Side side);
    // Null for an axis that is no lane's.
    const c_RuRdDodatniPas* FindDodatniPasOfOs(std::string_view axisName) const;
    // Appends the lane's outer edge, and gives its fillets the measures that weren't entered. It calculates
    // the carriageway there, and with it the body, anew.
    bool BuildDodatniPasPolyline(AcDbPolyline& outline, Side side, c_RuRdDodatniPas& lane,
                                 LaneStatus& status);
    void RemoveDodatniPasOs(Side side, std::uint32_t laneId);
    // Of all lanes, or of those that a change of the axis within a box of the plan concerns; one without an
    // outline has none afterwards.
    void UpdateDodatniPasOsi(const c_Extents2d* changed = nullptr);

    // --- The plan and the body

    // Each of these replaces what it drew before; the parts of the plan are in road/plan.
    //
    // The axis with its labels, the sections' markers and the traffic equipment. With the body as it was last
    // built, or else with the edges of the asphalt.
    void DrawOs(bool withTrup) override;
    // The sections' markers, and their ground if the settings ask for it or the drawing has it already.
    void DrawOsPrecni() override;
    void DrawPrecniZemin(bool eraseOnly) override;
    // The stake-out points and tables.
    void DrawPrecniOpisi(std::string_view layer);
    // The resultant slopes as they were last calculated, and their removal.
    void DrawRezultirajociNakloni();
    void EraseGroup24();
    // Axis, sections and body in space, recalculated first if the road has changed.
    void DrawOs3D() override;
    // With its drains, its sheets and the body in space.
    void EraseDrawing() override;
    // The stake-out tables in the drawing. They aren't saved: see FindStakeOutTables.
    c_RuRdVisSitTableList& GetVisSitTables() { return m_visSitTables; }
    // Erases the table. False when it is none of them.
    bool RemoveVisSitTabela(const AcDbObjectId& table);

    // --- The drawn sections

    // Calculates the section and adds its picture, with the grade line's point at the placement's origin.
    // False for a section of another kind, and one without a station or outside the grade line.
    virtual bool DrawPrecniAt(c_RuMnPrProfilDef& def, const c_Transform2d& placement, bool placedByHand);
    // The same for a section through a point of the plan, which isn't kept. False, with a message, when the
    // point has no place on the axis.
    bool ShowTempPrecniAtPoint(const c_Point2d& point, const c_Transform2d& placement, bool placedByHand);
    // Sheets with a section in each cell, which is listed to be drawn again. They replace the sheets
    // that began at the same corner. Gives the box around them.
    bool DrawPrecniOkvir(const c_RuRdProfiliListDesc& layout, AcGePoint2d& minimum, AcGePoint2d& maximum);
    // Erases them, and draws those of the list again.
    void RedrawQueuedPrecni() override;
    // Lets them follow an edit, and knows what waits for the end of a command.
    DrawnSections& GetDrawnSections() { return *m_drawnSections; }
    bool DrawWhatWaits();
    // How the user's bodies stood in the sections before the last edit.
    BodiesInTime& GetBodiesInTime() { return *m_bodiesInTime; }
    c_RuMnPrecniToRedrawList& GetPrecniToRedrawList();
    // It isn't saved.
    c_RuRdProfiliListDesc& GetProfiliListDesc() const { return *m_sheetLayout; }

    // --- The longitudinal profile

    // The profiles of a workspace's objects stand one above the other.
    void GetVpTransform(c_Transform2d& out) const override;
    // Replaces the profile with its table; the parts are in road/profile. Without an axis it does nothing.
    void DrawVp() override;
    // While plan and profile are drawn because an alignment was edited. That must be quick, so they calculate
    // no section then: stake-out points and calculated values wait until they are drawn on request.
    bool IsFollowingEdit() const { return m_isFollowingEdit; }
    // The profile's ground as a line in the plan.
    void DrawVpZemin(bool eraseOnly) override;
    bool ZoomOs(bool always) override;
    bool ZoomVp() override;
    // Inserts a break where its station belongs, as a step that can be undone. Null is the main grade line.
    bool CreateVertLom(c_RuMnAlignment* gradeLine, double stac, double height, double radius);
    // How a curve is banked, for its label in the band of directions: "q=7.0".
    virtual std::string GetKrivinaNagibText(const c_RuMnKrivina& curve) const;
    // Of the diagram in which the cross-falls are edited. It isn't saved.
    c_Transform2d& GetPrecniSklonTransform() const { return *m_crossFallView; }

    // --- Traffic equipment

    const c_RuRdPrometneOznake& GetPrometneOznake() const { return *m_traffic; }
    Changing<c_RuRdPrometneOznake> ChangePrometneOznake() { return {*m_traffic, *this, &Route::MarkToSave}; }
    // Replaces what was drawn of it.
    void DrawPrometnaOprema();

protected:
    virtual c_RuMnDataValFolder& OwnParameters() const { return *m_parameters; }

    // Parts of the plan that another kind draws in its own way: an axis as one polyline, and the edges that
    // stand for the body.
    virtual void DrawOs2D(const c_RuMnAlignment& axis);
    virtual void DrawRobAsfalta();
    // A break of the kind that this object's grade lines have.
    virtual std::unique_ptr<c_RuMnKrivina> MakeVertLom(c_RuMnAlignment& gradeLine,
                                                       const c_RuMnAlgnPosDefinition& position, double height,
                                                       double radius) const;

private:
    void DrawOsTrup(bool withTrup);
    // Kept until the road or its axis changes.
    const BySide<c_PolyLine2d>& GetCrossFallLines() const;
    // Likewise.
    const c_RuMnDodatnaOsElementPointList& GetGradeLinesOfExitLanes() const;

    bool LoadOldBeginning(RecordReader& in);
    bool LoadOldTableRows(RecordReader& in);
    bool LoadOldStationList(RecordReader& in);
    void FinishLoadingWidenings();

    std::unique_ptr<c_RuMnDataValFolder> m_parameters;
    BySide<std::unique_ptr<c_RuMnFolderOfObjects>> m_drainage;
    std::unique_ptr<c_RuMnDistancePointsSeznam> m_distancePoints;
    bool m_regulacijaOption = false;
    std::unique_ptr<ct_PrSkloniMap> m_curveCrossFalls;
    std::unique_ptr<FormerCurves> m_formerCurves;
    std::unique_ptr<ReachOfRoad> m_reach;
    std::unique_ptr<EndsOfGradeLines> m_endsOfGradeLines;
    std::unique_ptr<c_RuRdPrSkloniOdsekArray> m_crossFallSections;
    std::unique_ptr<c_RuRdRazsiritveList> m_widenings;
    BySide<std::unique_ptr<c_RuRdDodatniPasoviArray>> m_lanes;
    std::unique_ptr<c_RuRdPrometneOznake> m_traffic;

    std::unique_ptr<c_RuRdRezultirajociNaklonSeznam> m_resultantSlopes;
    std::unique_ptr<DrawnSections> m_drawnSections;
    std::unique_ptr<BodiesInTime> m_bodiesInTime;
    std::unique_ptr<c_RuRdProfiliListDesc> m_sheetLayout;
    std::unique_ptr<c_Transform2d> m_crossFallView;
    c_RuRdVisSitTableList m_visSitTables;

    std::uint64_t m_revision = 0;
    bool m_isFollowingEdit = false;
    std::optional<std::uint64_t> m_revisionOfBody;
    mutable std::unique_ptr<BySide<c_PolyLine2d>> m_crossFalls;
    mutable std::uint64_t m_revisionOfCrossFalls = 0;  // with that of the axis
    mutable std::unique_ptr<c_RuMnDodatnaOsElementPointList> m_gradeLinesOfExitLanes;
    mutable std::uint64_t m_revisionOfExitLanes = 0;  // likewise
};

// Null when the object is null, or neither a road nor derived from one.
inline c_RuRdRoadObject* ToRoadObject(c_RuMnBaseObject* object) {
    return dynamic_cast<c_RuRdRoadObject*>(object);
}

// Lets workspace files and the clipboard make roads, their sections and drains, and sewers.
void RegisterRoadKinds();

// Appends what the label of a curve can show.
void FillKrivinaOpisDataTypes(c_DataDescArray& types);

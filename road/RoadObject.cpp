/*
 * Builds a road with the parts it owns and its default settings, and answers questions about its
 * drains, carriageways and curves. The constructor first creates the containers, then fills in
 * parameters, settings and units, and registers the element types ahead of the table rows and
 * point marks that refer to such types. The number of carriageways is read from the settings at
 * each question, so a changed setting takes effect at once. Work on drawn sections is handed to
 * DrawnSections. The functions at the end register the makers through which objects are created by
 * their kind.
 */
#include "road/RoadObject.h"

#include "alignment/curves/HorizontalCurve.h"
#include "alignment/route/DistancePoints.h"
#include "design/objects/DesignObjectMakers.h"
#include "design/objects/DesignObjectPointer.h"
#include "design/workspace/Folder.h"
#include "host/drawing/DrawingTable.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "road/FormerCurves.h"
#include "road/RoadDefaults.h"
#include "road/crossfall/CrossFallSections.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/crossfall/ResultantSlopes.h"
#include "road/drainage/DrainageObject.h"
#include "road/drawing/DrawnSections.h"
#include "road/lanes/AdditionalLane.h"
#include "road/plan/PlacedSections.h"
#include "road/sections/BodiesInTime.h"
#include "road/sections/BoundLines.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/sections/RoadDefinition.h"
#include "road/sections/SheetLayout.h"
#include "road/sewer/SewerObject.h"
#include "road/traffic/TrafficEquipment.h"
#include "road/widening/Widening.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"

namespace {

// A sewer isn't built in sections, and so doesn't take the place of what is.
c_RuRdPrecniOdvodnja FindDrainAtStac(c_RuMnFolderOfObjects& drains, double stac) {
    // Stays as not found when the folder is empty or no grade line reaches the station.
    c_RuRdPrecniOdvodnja result;
    // A later drain replaces an earlier one, but a sewer counts only while nothing has been found.
    // With a sewer and then a drain of another kind the drain wins, in either order; of two sewers
    // the first stays.
    for (c_RuMnDesignObject& object : drains.GetObjects().Items()) {
        const c_RuRdOdvodnjaObject* const drain = ToOdvodnjaObject(&object);
        if (!drain || (result.found && drain->GetVrsta() == DrainageKind::Sewer)) continue;
        if (double height = 0; drain->GetVisinaNivelete(stac, height))
            result = {true, height, drain->GetVrsta(), {}};
    }
    return result;
}

}  // namespace

// The base class is complete before the members are made, so they can take the address of its
// axis. Both drainage folders get the road as their parent.
c_RuRdRoadObject::c_RuRdRoadObject(c_RuMnFolderOfObjects* parent, std::string_view name)
    : c_RuMnDesignObject(parent, name),
      m_parameters(std::make_unique<c_RuMnDataValFolder>()),
      m_drainage{std::make_unique<c_RuMnFolderOfObjects>(this),
                 std::make_unique<c_RuMnFolderOfObjects>(this)},
      m_distancePoints(std::make_unique<c_RuMnDistancePointsSeznam>(&GetOs())),
      m_curveCrossFalls(std::make_unique<ct_PrSkloniMap>()),
      m_formerCurves(std::make_unique<FormerCurves>()),
      m_reach(std::make_unique<ReachOfRoad>()),
      m_endsOfGradeLines(std::make_unique<EndsOfGradeLines>()),
      m_crossFallSections(std::make_unique<c_RuRdPrSkloniOdsekArray>()),
      m_widenings(std::make_unique<c_RuRdRazsiritveList>()),
      m_lanes{std::make_unique<c_RuRdDodatniPasoviArray>(), std::make_unique<c_RuRdDodatniPasoviArray>()},
      m_resultantSlopes(std::make_unique<c_RuRdRezultirajociNaklonSeznam>()),
      m_drawnSections(std::make_unique<DrawnSections>(*this)),
      m_bodiesInTime(std::make_unique<BodiesInTime>()),
      m_sheetLayout(std::make_unique<c_RuRdProfiliListDesc>()),
      m_crossFallView(std::make_unique<c_Transform2d>(c_Transform2d{0, 0, 1, 1})) {
    // Has to be a named local: it then lives to the end of the constructor and spans all the
    // defaults set below, where a temporary would be gone at once.
    const Following theDefaults(*this);
    m_parameters->AddRoadDefaults();
    ChangeNastavitve()->AddRoadDefaults();
    m_traffic = CreatePrometneOznake(*this);
    const auto units = ChangeUnits();
    (*units)[UnitFor::Angles].unit = c_RuMnUnit::Degrees;
    (*units)[UnitFor::Coordinates].decimals = 2;
    // The types come before the section tables and the marks, as both are set for points of such
    // types.
    RegisterSectionTypes(GetPrElemTipMap());
    InitVpTabelaKljuci(*ChangeVpTabela());
    InitPrecniSloji(*this);
    InitPrikazImena(*this);
}

// Releases the pointers to the road while its members still exist, since those are destroyed after
// this body. It is defined here because the unique_ptr members need their complete types, which
// the header only declares.
c_RuRdRoadObject::~c_RuRdRoadObject() {
    DesignObjectPointer::Release(*this);
}

TransitionType c_RuRdRoadObject::GetPrehodnicaTip() const {
    return TransitionType::Clothoid;
}

void c_RuRdRoadObject::SetStacOffset(double offset) {
    c_RuMnDesignObject::SetStacOffset(offset);
    for (c_RuMnDesignObject* drain : GetDrainsOf(*this)) drain->SetStacOffset(offset);
}

// Replaces the whole result, so nothing that the caller had in it survives. The caller must look
// at found, not at the return value.
bool c_RuRdRoadObject::FindFolder1ObjectAtStac(double stac, c_RuRdPrecniOdvodnja& result) const {
    result = FindDrainAtStac(*m_drainage.left, stac);
    return true;
}

bool c_RuRdRoadObject::FindFolder2ObjectAtStac(double stac, c_RuRdPrecniOdvodnja& result) const {
    result = FindDrainAtStac(*m_drainage.right, stac);
    return true;
}

void c_RuRdRoadObject::SetRegulacijaOption(bool on) {
    m_regulacijaOption = on;
    MarkChanged();
}

// With one carriageway the stored choice is passed over but not changed, so it counts again once
// the road has two. The setting holds the enumerator's number, so renumbering the enum would
// change the meaning of stored settings.
SuperelevationMode c_RuRdRoadObject::GetPrecniMode() const {
    if (!IsSetting15007On()) return SuperelevationMode::Centre;
    return static_cast<SuperelevationMode>(GetNastavitve().GetInt(Setting::SuperelevationMode));
}

bool c_RuRdRoadObject::IsSetting15007On() const {
    return GetNastavitve().IsOn(Setting::DualCarriageway);
}

// Names without a type in this object are left out, so the list may be shorter than the number of
// carriageways, or empty.
c_RuMnPrElemTipIdArray c_RuRdRoadObject::GetAsfaltTypes() const {
    if (!IsSetting15007On()) return FindElementTypes(*this, {Type::SingleCarriageway.surface.left});
    return FindElementTypes(*this, {Type::LeftCarriageway.surface.left, Type::RightCarriageway.surface.left});
}

// For superelevation it returns true even if the curve has no record, and the value is then left
// cleared. Other types are answered by the curve itself.
bool c_RuRdRoadObject::GetPrecniSklonKrivine(const c_RuMnKrivina& curve, DataType type,
                                             c_RuMnDataVal& value) const {
    if (type != DataType::Superelevation) return curve.GetDataVal(type, value);
    value.Clear();
    // The record is read just to learn whether there is one; the number comes from FallInCurve.
    if (c_RuRdPrecniSklonKrivina record; GetPrecniSklonKrivineRecord(&curve, record))
        value.SetDouble(FallInCurve(*this, curve));
    return true;
}

// A cascade writes its text itself, in the road's units. For other curves the value comes through
// the virtual GetPrecniSklonKrivine, so a derived kind can supply its own.
void c_RuRdRoadObject::GetKrivinaDataVal(const c_RuMnKrivina& curve, DataType type, std::string& text) const {
    if (c_RuMnDataVal value; curve.GetType() == CurveKind::Cascade)
        curve.GetDataValText(type, text, GetUnits());
    else if (GetPrecniSklonKrivine(curve, type, value))
        text = GetUnits().FormatByDataType(type, value);
}

std::unique_ptr<c_RuMnPrProfilDef> c_RuRdRoadObject::CreatePrProfilDef(
    std::uint32_t flags, std::string_view name, const c_RuMnAlgnPosDefinition* position) {
    return std::make_unique<c_RuRdPrProfilDef>(&GetPrProfilDefSeznam(), flags, name, position);
}

bool c_RuRdRoadObject::RemoveVisSitTabela(const AcDbObjectId& table) {
    // The list isn't saved, so it is brought in line with the drawing before it is searched.
    FindStakeOutTables(*this);
    const auto found = std::ranges::find(m_visSitTables, table, &c_Table::GetTableId);
    if (found == m_visSitTables.end()) return false;
    (*found)->EraseTable();
    // Comes last, because it destroys the object through which the table was erased.
    m_visSitTables.erase(found);
    return true;
}

void c_RuRdRoadObject::RedrawQueuedPrecni() {
    m_drawnSections->Redraw();
}

bool c_RuRdRoadObject::DrawWhatWaits() {
    return m_drawnSections->DrawWhatWaits();
}

c_RuMnPrecniToRedrawList& c_RuRdRoadObject::GetPrecniToRedrawList() {
    return m_drawnSections->GetList();
}

// Each maker returns an object without content of its own, which loading then fills. The written
// return type is needed, as make_unique would otherwise give a pointer to the derived class.
void RegisterRoadKinds() {
    RegisterDesignObjectKind(DesignObjectKind::Road,
                             [](c_RuMnFolderOfObjects* parent) -> std::unique_ptr<c_RuMnDesignObject> {
                                 return std::make_unique<c_RuRdRoadObject>(parent);
                             });
    RegisterDesignObjectKind(
        DesignObjectKind::Drainage, [](c_RuMnFolderOfObjects* parent) -> std::unique_ptr<c_RuMnDesignObject> {
            return std::make_unique<c_RuRdOdvodnjaObject>(parent, nullptr, DrainageKind::None, "");
        });
    RegisterDesignObjectKind(DesignObjectKind::Sewer,
                             [](c_RuMnFolderOfObjects* parent) -> std::unique_ptr<c_RuMnDesignObject> {
                                 return std::make_unique<c_RuSwSewerObject>(parent);
                             });
    // Sections are made for the list that holds them, not for a folder, and so have a registration
    // of their own.
    RegisterPrProfilDefKind(PrProfilDefKind::Road,
                            [](c_RuMnPrProfilDefSeznam* list) -> std::unique_ptr<c_RuMnPrProfilDef> {
                                return std::make_unique<c_RuRdPrProfilDef>(list);
                            });
}

// The curve object is a temporary without an alignment, made just to ask which values a curve can
// give. Superelevation is added by hand because the road supplies it, in GetPrecniSklonKrivine.
void FillKrivinaOpisDataTypes(c_DataDescArray& types) {
    const WithoutIds withoutIds;
    c_RuMnKrivLokPreh(nullptr).GetDataValIds(types);
    types.push_back(DataType::Superelevation);
}

/*
 * Packs ids, numbers and view transforms into the extended data of drawing entities, and turns
 * them back into model objects. Each builder starts with BeginLink, and each getter reads through
 * a LinkReader that expects the same items in the same order, so both sides must change together.
 * The two share the linked project and the query for open projects, which are set from outside.
 * Writing turns the project into a number of the drawing, and reading uses that number to refuse
 * links into projects that aren't open.
 */
#include "xsection/links/EntityLinks.h"

#include "host/stored/DrawingProjects.h"
#include "model/application/DesignResources.h"
#include "platform/database/Database.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/Prompts.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"

namespace {

constexpr const char* Application = "RuviRegApp";

enum class LinkText { OtherProject = 54160 };

// Drawings store these numbers.
enum class LinkKind {
    Object = 0,
    Element = 1,
    Section = 7,
    DesignObject = 8,
    Point = 9,
    Description = 10,
    Dimension = 11,
    Hatch = 12,
    BodyLine = 13,
};

// The group codes that AutoCAD uses for extended data. The reader compares them to check the type
// of each item.
enum GroupCode { ApplicationName = 1001, Real = 1040, Int16 = 1070, Int32 = 1071 };

// Element links name the design object of the element's type from this version on.
constexpr int WithTypeOwner = 2;

// A link with this number is never taken for one to another project, so it is followed in whatever
// workspace is open.
constexpr int NoProject = 0;

std::string linkedProject;  // its GUID text
// While this is null, every project counts as open.
ProjectQuery isOpenProject = nullptr;

bool IsOpen(std::string_view project) {
    return !isOpenProject || isOpenProject(project);
}

// Each drawing numbers its projects anew. A marker may be drawn when no project of this workspace has yet been
// named.
int GetProjectNumber() {
    return IsOpen(linkedProject) ? GetProjectIndexOrAdd(linkedProject) : NoProject;
}

bool IsOfOtherProject(int number) {
    std::string project;
    // A number for which the drawing has no project name also counts as another project's.
    return number != NoProject && !(GetProjectNameByIndex(number, project) && IsOpen(project));
}

// Once for all that a command reads.
void TellOtherProject() {
    static std::optional<std::uint64_t> toldIn;
    // The exchange stores the present run and returns the one before, so only the first refused
    // link of a command prints the message. At the very first call the optional is empty, which
    // differs from any run.
    if (std::exchange(toldIn, GetCommandRun()) != GetCommandRun())
        acedPrompt("\n" + LoadRuviString(LinkText::OtherProject));
}

// A link begins with its kind, its version and the project number; but not every kind in that order.
bool HasProjectFirst(LinkKind kind) {
    // These two kinds run: name, project, kind, version. The others run: name, kind, version,
    // project, and a body line leaves out the version.
    return kind == LinkKind::DesignObject || kind == LinkKind::Point;
}

bool HasVersion(LinkKind kind) {
    return kind != LinkKind::BodyLine;
}

ResultBuffer BeginLink(LinkKind kind, int version = 1) {
    // AutoCAD requires the application name to be registered in a drawing whose entities carry
    // such data. Without a current drawing the link is built all the same.
    if (AcDbDatabase* drawing = GetCurrentDatabase()) drawing->registerApplication(Application);
    const int projectNumber = GetProjectNumber();
    // An element link is the longest: 4 items of beginning, 3 for profile, type owner and type
    // number, 4 of the view and 1 for the point.
    constexpr std::size_t ItemsOfLongest = 12;
    ResultBuffer link;
    link.reserve(ItemsOfLongest);
    link.add(ApplicationName, Application);
    if (HasProjectFirst(kind)) link.add(Int32, projectNumber);
    link.add(Int16, static_cast<int>(kind));
    if (HasVersion(kind)) link.add(Int16, version);
    if (!HasProjectFirst(kind)) link.add(Int32, projectNumber);
    return link;
}

std::int32_t IdOf(const auto& objectOrReference) {
    // Extended data has only signed integers, so an id above 2147483647 is stored negative:
    // 3000000000 as -1294967296. LinkReader::Id casts it back to the same unsigned id.
    return static_cast<std::int32_t>(objectOrReference.GetId().GetId());
}

ResultBuffer BuildElementLink(c_RuMnBaseObjectId profile, const c_RuMnPrElemTipId& type,
                              const c_Transform2d& view, int point) {
    ResultBuffer link = BeginLink(LinkKind::Element, WithTypeOwner);
    link.add(Int32, static_cast<std::int32_t>(profile.GetId()));
    link.add(Int32, IdOf(type.designObject)).add(Int32, type.number);
    link.add(Real, view.originX).add(Real, view.originY).add(Real, view.scaleX).add(Real, view.scaleY);
    link.add(Int32, point);
    return link;
}

// Takes the items of a link one after the other, from behind its beginning. Once an item is missing or of
// another type, and for an entity without a link of the kind or with one to another project, every read is
// false and changes nothing.
class LinkReader {
public:
    LinkReader(const AcDbObjectId& entity, LinkKind kind) {
        // If the entity can't be opened, the items stay empty and every later read fails.
        if (const Opened<AcDbObject> opened{entity}) m_items = opened->xData(Application);
        Next(ApplicationName);
        int project = NoProject;
        if (HasProjectFirst(kind)) Integer(project);
        // Clearing the items, not just stopping, lets the test for emptiness below tell a link of
        // another kind from one to another project, so that the user gets no message for it.
        if (int found = 0; !Integer(found, Int16) || LinkKind(found) != kind) m_items.clear();
        if (HasVersion(kind)) Integer(m_version, Int16);
        if (!HasProjectFirst(kind)) Integer(project);
        if (m_items.empty() || !IsOfOtherProject(project)) return;
        TellOtherProject();
        m_items.clear();
    }

    // 0 for a body line, which has no version, and when the beginning couldn't be read.
    int Version() const { return m_version; }

    bool Integer(int& value, GroupCode code = Int32) {
        const ResultItem* item = Next(code);
        if (item) value = item->integer();
        return item;
    }

    bool Id(c_RuMnBaseObjectId& id) {
        const ResultItem* item = Next(Int32);
        if (item) id.SetId(static_cast<std::uint32_t>(item->integer()));
        return item;
    }

    // False, with the object null, also when the id names no T.
    template <typename T>
    bool Object(T*& object) {
        c_RuMnBaseObjectId id;
        // The object is set to null on failure, so callers needn't clear it before this call. They
        // must clear those whose read may be skipped by an earlier failure.
        object = Id(id) ? FindObject<T>(id) : nullptr;
        return object;
    }

    bool View(c_Transform2d& view) {
        // A braced list is evaluated from left to right, so the four reads keep their order. Since
        // a failed read makes all later ones fail, the last pointer tells whether all are there,
        // and the view is changed as a whole or not at all.
        const ResultItem* items[] = {Next(Real), Next(Real), Next(Real), Next(Real)};
        if (items[3]) view = {items[0]->real(), items[1]->real(), items[2]->real(), items[3]->real()};
        return items[3];
    }

private:
    const ResultItem* Next(GroupCode code) {
        if (m_next < m_items.size() && m_items[m_next].code == code) return &m_items[m_next++];
        // Going to the end makes the failure last. Otherwise a later read could take an item that
        // belongs to another field.
        m_next = m_items.size();
        return nullptr;
    }

    ResultBuffer m_items;
    std::size_t m_next = 0;
    int m_version = 0;
};

bool ReadProfileObjectLink(LinkReader link, c_RuMnPrProfil*& profil, c_RuMnBaseObject*& object,
                           c_Transform2d& view) {
    // Cleared first, because the second lookup is skipped when the profile isn't found.
    object = nullptr;
    if (!link.Object(profil) || !link.Object(object)) return false;
    // The view is optional here: without it the result is still true and the caller's transform
    // stays as it was.
    link.View(view);
    return true;
}

}  // namespace

void SetXDataProjectNumber(std::string_view projectKey) {
    linkedProject = projectKey;
    // Called for its effect: the project gets its number in the drawing now, before any link needs
    // it. The number is looked up again for each link.
    GetProjectIndexOrAdd(projectKey);
}

void SetProjectQuery(ProjectQuery isOpen) {
    isOpenProject = isOpen;
}

// --- Writing

ResultBuffer BuildXDataObjectLink(const c_RuMnBaseObject& object) {
    return BeginLink(LinkKind::Object).add(Int32, IdOf(object));
}

ResultBuffer BuildXDataPrElementLink(const c_RuMnPrProfil& profil, const c_RuMnPrElement& element,
                                     const c_Transform2d& view, const c_RuMnPrElemPoint* point) {
    return BuildElementLink(profil.GetId(), element.GetElemTipId(), view, point ? point->GetId() : 0);
}

ResultBuffer BuildXDataPrProfilDefLink(const c_RuMnPrProfilDef& def) {
    return BeginLink(LinkKind::Section).add(Int32, IdOf(def));
}

ResultBuffer BuildXDataDesignObjectLink(const SectionedRoute& object) {
    return BeginLink(LinkKind::DesignObject).add(Int32, IdOf(object));
}

ResultBuffer BuildXDataPrPointLink(const c_RuMnPrElemPoint& point) {
    return BeginLink(LinkKind::Point).add(Int32, point.GetId());
}

ResultBuffer BuildXDataSrafuraLink(const SectionedRoute& object, const c_RuMnBaseObject& srafura) {
    return BeginLink(LinkKind::Hatch).add(Int32, IdOf(object)).add(Int32, IdOf(srafura));
}

ResultBuffer BuildXDataTrupLineLink(const SectionedRoute& object, const c_RuMnPrElemTipId& tip, int line,
                                    bool inProfile) {
    ResultBuffer link = BeginLink(LinkKind::BodyLine);
    // Only the type's number is written, since the reader takes its owner to be the object named
    // just before.
    link.add(Int32, IdOf(object)).add(Int32, tip.number).add(Int32, line).add(Int16, inProfile ? 1 : 0);
    return link;
}

void SetXDataObjectLink(AcDbObject& entity, const c_RuMnBaseObject& object) {
    entity.setXData(BuildXDataObjectLink(object));
}

void SetXDataPrElementLink(AcDbObject& entity, const c_RuMnPrProfil& profil, const c_RuMnPrElement& element,
                           const c_Transform2d& view, const c_RuMnPrElemPoint* point) {
    entity.setXData(BuildXDataPrElementLink(profil, element, view, point));
}

// --- Reading

bool GetXDataObjectLink(const AcDbObjectId& entity, c_RuMnBaseObject*& object) {
    return LinkReader(entity, LinkKind::Object).Object(object);
}

bool GetXDataPrElementLink(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnPrElement*& element,
                           c_Transform2d& view, int* pointNumber) {
    LinkReader link(entity, LinkKind::Element);
    // Cleared before the first return, so the caller never sees an old element when the profile is
    // missing.
    element = nullptr;
    if (!link.Object(profil)) return false;

    // Links before WithTypeOwner have no owner item, so their type is taken to belong to the
    // profile's own design object.
    c_RuMnPrElemTipId type(profil->GetDesignObject(), 0);
    // The version must be tested before the read: in a version 1 link the next item is the type
    // number, and Id would use it up as the owner.
    if (c_RuMnBaseObjectId owner; link.Version() >= WithTypeOwner && link.Id(owner))
        type.designObject = c_RuMnObjectRef(owner);
    if (!link.Integer(type.number)) return false;
    element = profil->FindElement(type);
    // Drawings may name a type that the profile no longer has under that number, so the areas are
    // searched as well. This too may find nothing.
    if (!element) element = FindAreaOfOldType(*profil, type);
    // Read even when no element was found, since FindLinkedProfil needs the view together with the
    // profile alone.
    if (link.View(view) && pointNumber) link.Integer(*pointNumber);
    return element;
}

bool GetXDataPrAreaLink(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnPrElement*& element,
                        c_Transform2d& view) {
    // The kind is only asked for after success, when the element can't be null. For an element
    // that is no area the result is false, but the element stays set.
    return GetXDataPrElementLink(entity, profil, element, view) && element->GetKind() == ElementKind::Area;
}

c_RuMnPrProfil* FindLinkedProfil(const AcDbObjectId& entity, c_Transform2d* view) {
    c_RuMnPrProfil* profil = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d unwanted{};
    // The result is ignored on purpose: it is false when the element is missing, while the profile
    // has already been set.
    GetXDataPrElementLink(entity, profil, element, view ? *view : unwanted);
    return profil;
}

ResultBuffer BuildXDataProfilLink(const AcDbObjectId& entity) {
    LinkReader link(entity, LinkKind::Element);
    c_RuMnBaseObjectId profile, typeOwner;
    int type = 0;
    c_Transform2d view{};
    // Ids are read as bare numbers and not looked up, so the profile needn't exist. The owner is
    // read only to get past it to the type and the view.
    if (!link.Id(profile) || (link.Version() >= WithTypeOwner && !link.Id(typeOwner)) ||
        !link.Integer(type) || !link.View(view))
        return {};
    // Type and point are left out, so entities that differ only in these give equal links. The
    // beginning is written anew, with the present version and project number.
    return BuildElementLink(profile, {}, view, 0);
}

bool GetXDataPrProfilDefLink(const AcDbObjectId& entity, c_RuMnPrProfilDef*& def) {
    return LinkReader(entity, LinkKind::Section).Object(def);
}

bool GetXDataDesignObjectLink(const AcDbObjectId& entity, SectionedRoute*& object) {
    return LinkReader(entity, LinkKind::DesignObject).Object(object);
}

bool GetXDataPrPointLink(const AcDbObjectId& entity, int& pointNumber) {
    return LinkReader(entity, LinkKind::Point).Integer(pointNumber);
}

bool GetXDataLink10(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnBaseObject*& object,
                    c_Transform2d& view) {
    return ReadProfileObjectLink({entity, LinkKind::Description}, profil, object, view);
}

bool GetXDataLink11(const AcDbObjectId& entity, c_RuMnPrProfil*& profil, c_RuMnBaseObject*& object,
                    c_Transform2d& view) {
    return ReadProfileObjectLink({entity, LinkKind::Dimension}, profil, object, view);
}

bool GetXDataSrafuraLink(const AcDbObjectId& entity, SectionedRoute*& object, c_RuMnBaseObject*& srafura) {
    LinkReader link(entity, LinkKind::Hatch);
    // Cleared here because the second lookup doesn't run when the first fails.
    srafura = nullptr;
    return link.Object(object) && link.Object(srafura);
}

bool GetXDataTrupLineLink(const AcDbObjectId& entity, SectionedRoute*& object, c_RuMnPrElemTipId& tip,
                          int& line, bool& inProfile) {
    LinkReader link(entity, LinkKind::BodyLine);
    int typeNumber = 0;
    if (!link.Object(object) || !link.Integer(typeNumber)) return false;
    // An unknown type doesn't end the reading: line and flag are still delivered, and the result
    // can be true with the tip unchanged.
    if (const c_RuMnPrElemTip* found = object->GetPrElemTipMap().FindById({object, typeNumber}))
        tip = found->id;
    int flag = 0;
    if (!link.Integer(line) || !link.Integer(flag, Int16)) return false;
    // Set only once both numbers were read, while the line may already have changed when the flag
    // is missing.
    inProfile = flag != 0;
    return true;
}

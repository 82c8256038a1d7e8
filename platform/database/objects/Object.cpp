/*
 * Keeps the state that drawing objects share and files the part of their records that needs no
 * derived class. setXData and dwgInFields call assertWriteEnabled before they touch any data. In
 * reading, dxfInFields offers the groups to the virtual takeItem, where extended data collects
 * item by item in file order; what is refused goes to the filer to be kept. Extended data and the
 * record name of an unknown class live in the extras, made on first need.
 */
#include "platform/database/objects/Object.h"

#include "platform/database/Database.h"
#include "platform/database/objects/ObjectExtras.h"

#include <algorithm>

namespace {

// Nobody can tell what it looks like.
class UnknownEntity final : public AcDbEntity {
public:
    void drawVisible(PlanPainter&) const override {}
    void move(const AcGeVector3d&) override {}
};

}  // namespace

AcDbObject::AcDbObject() = default;
AcDbObject::~AcDbObject() = default;

const AcRxClass* AcDbObject::desc() {
    static const AcRxClass description = HostClass<AcDbObject>("AcDbObject", nullptr, "");
    return &description;
}

const AcRxClass* AcDbObject::isA() const {
    return desc();
}

AcDbObject::Extras& AcDbObject::extras() {
    if (!m_extras) m_extras = std::make_unique<Extras>();
    return *m_extras;
}

std::unique_ptr<AcDbObject> AcDbObject::makeUnknown(std::string_view dxfName, bool isEntity) {
    std::unique_ptr<AcDbObject> object;
    if (isEntity)
        object = std::make_unique<UnknownEntity>();
    else
        object = std::make_unique<AcDbObject>();
    // A record name that isn't empty is what marks the object as unknown to isUnknown and dxfName.
    object->extras().toKeep().recordName = dxfName;
    return object;
}

bool AcDbObject::isUnknown() const {
    return m_extras && !m_extras->kept().recordName.empty();
}

std::string_view AcDbObject::dxfName() const {
    return isUnknown() ? m_extras->kept().recordName : isA()->dxfName;
}

ErrorStatus AcDbObject::erase(bool erasing) {
    // Nothing is told twice: erasing again gives eWasErased, bringing back what isn't erased gives
    // eOk.
    if (m_erased == erasing) return erasing ? ErrorStatus::eWasErased : ErrorStatus::eOk;
    // Set first, so that isErased already gives the new answer when the object and then its
    // drawing are told.
    m_erased = erasing;
    erased(erasing);
    if (AcDbDatabase* const drawing = database()) drawing->objectWasErased(*this);
    return ErrorStatus::eOk;
}

void AcDbObject::assertWriteEnabled() {
    m_changed = true;
    // What is drawn gets its look before it comes into the drawing.
    AcDbDatabase* const drawing = m_id ? database() : nullptr;
    if (!drawing) return;
    // Undo has to see the object while it still holds its old state, which is why callers come
    // here before they change anything.
    drawing->m_undo.willChange(*this);
    drawing->setModified(true);
}

void AcDbObject::setXData(const ResultBuffer& data) {
    assertWriteEnabled();
    StoredXData& stored = extras().xdata;
    AcDbDatabase* const drawing = database();
    // Each run reaches from one application name to the next; items before the first name are
    // passed over. With A, 5, B the 5 replaces the data of A, and B, which has nothing after it,
    // loses its own.
    auto next = std::find_if(data.begin(), data.end(), IsApplicationName);
    while (next != data.end()) {
        const auto first = next;
        next = std::find_if(first + 1, data.end(), IsApplicationName);
        stored.Remove(first->text());
        if (next - first == 1) continue;
        stored.Add({first, next});
        if (drawing) drawing->registerApplication(first->text());
    }
}

ResultBuffer AcDbObject::xData(std::string_view application) const {
    if (!m_extras) return {};
    return application.empty() ? m_extras->xdata.Items() : m_extras->xdata.ItemsOf(application);
}

// The host's own data of an object stands in the drawing file's groups, so a binary record begins with that
// of the class below.
ErrorStatus AcDbObject::dwgInFields(AcDbDwgFiler& filer) {
    assertWriteEnabled();
    return filer.filerStatus();
}

ErrorStatus AcDbObject::dwgOutFields(AcDbDwgFiler& filer) const {
    return filer.filerStatus();
}

// Ends before the first subclass marker, from where a class may read on by itself.
ErrorStatus AcDbObject::dxfInFields(AcDbDxfFiler& filer) {
    for (DxfItem item; filer.readItem(item);) {
        // The AcDbEntity marker is passed over, so that the groups common to entities still go
        // through takeItem. The next marker is pushed back for the derived class to find.
        if (item.code == 100 && item.text != AcDbEntity::desc()->name) {
            filer.pushBackItem();
            break;
        }
        if (item.code != 100 && !takeItem(item, filer)) filer.keepItem(*this, item);
    }
    return filer.filerStatus();
}

ErrorStatus AcDbObject::dxfOutFields(AcDbDxfFiler& filer) const {
    filer.writeOwnership(*this);
    return filer.filerStatus();
}

bool AcDbObject::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    // Elsewhere these codes belong to the record itself.
    if (item.code < 1000 || (item.code != 1001 && (!m_extras || m_extras->xdata.IsEmpty()))) return false;
    if (item.code == 1001) filer.database().registerApplication(item.text);
    StoredXData& data = extras().xdata;
    if (item.code < 1010)
        data.Add({item.code, std::string(item.text)});
    else if (item.code < 1020)
        data.Add({item.code, AcGePoint3d{item.real(), 0, 0}});
    else if (item.code < 1040) {
        // The y and z of the point before.
        ResultItem last = data.TakeLast();
        AcGePoint3d* const point = std::get_if<AcGePoint3d>(&last.value);
        // The groups of one point share their last digit: 1021 and 1031 both want a 1011 before
        // them, as 1021 % 10 + 1010 gives. TakeLast has removed that item, so it is added back in
        // either case.
        if (!point || last.code != item.code % 10 + 1010)
            filer.setError(ErrorStatus::eBadDxfSequence, "A point in extended data lacks its beginning.");
        else
            (item.code < 1030 ? point->y : point->z) = item.real();
        data.Add(last);
    } else if (item.code < 1070)
        data.Add({item.code, item.real()});
    else
        data.Add({item.code, item.integer()});
    return true;
}

/*
 * Keeps the list of curve elements of an axis or a grade line, and brings what is derived from it
 * up to date after a change. Link and Unlink alter the list; Refresh renumbers and, unless an
 * update is open, has Renew compute the elements, take a new revision and tie the owner's relative
 * positions again; NotifyOwner passes the touched area on. KeepPlaces has to run while the old
 * neighbours are still linked. The revisions come from one counter shared by all alignments, by
 * which a lookup that depends on another alignment is found to be out of date.
 */
#include "alignment/Alignment.h"

#include "alignment/CurveLookup.h"
#include "alignment/curves/OrderOfBreaks.h"
#include "alignment/route/Route.h"
#include "alignment/undo/UndoManager.h"

namespace {

// Counts the changes of all alignments, so that no two states of any share a number.
std::uint64_t latestRevision = 0;

// The box starts as the extents so far, so an element that leaves it untouched adds nothing.
void Include(c_Extents2d& extents, const c_RuMnKrivina& krivina) {
    c_Extents2d own = extents;
    krivina.GetExtents(own);
    extents.Include({own.xmin, own.ymin});
    extents.Include({own.xmax, own.ymax});
}

}  // namespace

c_RuMnAlignment::c_RuMnAlignment(Route* owner) : c_RuMnBaseObject(ObjectType::Alignment), m_owner(owner) {
    NewRevision();
}

c_RuMnAlignment::~c_RuMnAlignment() {
    c_RuUndoManager::GetInstance()->Forget(*this);
}

double c_RuMnAlignment::GetEndStac() const {
    return IsEmpty() ? 0 : GetLastKrivina()->GetEndStac();
}

c_RuMnKrivina* c_RuMnAlignment::GetNextKrivina(const c_RuMnKrivina* krivina) const {
    return krivina ? krivina->GetNext() : nullptr;
}

c_RuMnKrivina* c_RuMnAlignment::GetPrevKrivina(const c_RuMnKrivina* krivina) const {
    return krivina ? krivina->GetPrev() : nullptr;
}

bool c_RuMnAlignment::InsertKrivina(const c_RuMnKrivina* before, std::unique_ptr<c_RuMnKrivina> krivina,
                                    bool notify, bool undo) {
    if (!krivina || (before && !Lists(before))) return false;
    c_RuMnKrivina* inserted = Link(before, std::move(krivina), undo);
    Refresh();
    if (notify) NotifyOwner(AlignmentChange::Inserted, inserted, before);
    return true;
}

bool c_RuMnAlignment::RemoveKrivina(c_RuMnKrivina* krivina, bool undo) {
    if (!Lists(krivina)) return false;
    c_RuMnKrivina* next = krivina->GetNext();
    std::unique_ptr<c_RuMnKrivina> removed = Unlink(krivina);
    if (undo) {
        const UndoGroup step(UndoKind::RemoveCurve);
        c_RuUndoManager::GetInstance()->AddRemoveKrivina(removed, next);
    }
    // Still owned here when no undo step has taken it. It lives until the function returns, so the
    // notification below can still read the element.
    if (removed) c_RuUndoManager::GetInstance()->Forget(*removed, next);
    Refresh();
    NotifyOwner(AlignmentChange::Removed, krivina, next);
    return true;
}

bool c_RuMnAlignment::RemoveKrivinaAt(int index) {
    return index >= 0 && RemoveKrivina(GetKrivinaAt(index), true);
}

void c_RuMnAlignment::DeleteAll() {
    c_RuUndoManager::GetInstance()->Forget(*this);
    m_curves.DeleteAll();
    m_extents = {};
    NewRevision();
}

bool c_RuMnAlignment::BeginUpdate() {
    ++m_updateDepth;
    return true;
}

bool c_RuMnAlignment::EndUpdate() {
    if (m_updateDepth > 0) --m_updateDepth;
    // Goes past the check in Refresh, so that an inner EndUpdate computes too.
    Renew();
    if (m_owner) m_owner->OnAlignmentChanged(*this, AlignmentChange::Whole, nullptr, {});
    return true;
}

void c_RuMnAlignment::Recalc() {
    if (!IsAxis()) KeepBreaksInOrder(*this);
    for (c_RuMnKrivina& krivina : Items()) krivina.Calculate(krivina.GetPrev(), krivina.GetNext());
    CalcExtents();
    ForgetLookup();
}

void c_RuMnAlignment::CalcExtents() {
    m_extents = {};
    // Begins with the first element's box: added to the zero box, the elements would draw the
    // origin in.
    if (!IsEmpty()) GetFirstKrivina()->GetExtents(m_extents);
    for (const c_RuMnKrivina& krivina : Items()) Include(m_extents, krivina);
}

void c_RuMnAlignment::UpdateExtents(c_RuMnKrivina* krivina) {
    if (!Lists(krivina)) return;
    Refresh();
    NotifyOwner(AlignmentChange::Changed, krivina, krivina->GetNext());
}

void c_RuMnAlignment::TurnRound() {
    m_curves.Reverse();
    for (c_RuMnKrivina& krivina : Items()) krivina.TurnRound();
    Refresh();
}

bool c_RuMnAlignment::Lists(const c_RuMnKrivina* krivina) const {
    // The alignment pointer alone doesn't tell, as a new element is constructed with it before it
    // is linked. What has no predecessor and isn't the head is not in the list.
    return krivina && krivina->GetAlignment() == this && (krivina->GetPrev() || krivina == GetFirstKrivina());
}

c_RuMnKrivina* c_RuMnAlignment::Link(const c_RuMnKrivina* before, std::unique_ptr<c_RuMnKrivina> krivina,
                                     bool undo) {
    KeepPlaces(before ? before->GetPrev() : GetLastKrivina(), nullptr, before);
    c_RuMnKrivina* linked = m_curves.InsertBefore(before, std::move(krivina));
    linked->SetAlignment(this);
    linked->Unerase();
    // During an update Refresh doesn't get as far as dropping the lookup, so it has to go here.
    ForgetLookup();
    if (undo) {
        const UndoGroup step(UndoKind::InsertCurve);
        c_RuUndoManager::GetInstance()->AddInsertKrivina(linked);
    }
    return linked;
}

std::unique_ptr<c_RuMnKrivina> c_RuMnAlignment::Unlink(c_RuMnKrivina* krivina) {
    KeepPlaces(krivina->GetPrev(), krivina, krivina->GetNext());
    krivina->SetErased();
    ForgetLookup();
    return m_curves.Remove(krivina);
}

void c_RuMnAlignment::Refresh() {
    RenumberKrivine();
    if (!IsUpdateSuspended()) Renew();
}

void c_RuMnAlignment::Renew() {
    Recalc();
    // The revision follows the computing, so that the history takes the new geometry.
    const bool isTurned = NewRevision();
    if (!m_owner || this != &m_owner->GetOs()) return;
    m_owner->VisitRelativePositions(&c_RuMnKrivRelativePos::TieAgain);
    if (isTurned) m_owner->TurnRound();
}

// Of elements A B C D E, removing C keeps the places tied to B, C or D, and those on the straight
// after A or before E.
void c_RuMnAlignment::KeepPlaces(const c_RuMnKrivina* prev, const c_RuMnKrivina* krivina,
                                 const c_RuMnKrivina* next) const {
    if (!m_owner || this != &m_owner->GetOs()) return;
    // The neighbours' curves change too, or come and go, and with them the length of the straights beyond.
    m_owner->VisitRelativePositions([&](const c_RuMnKrivRelativePos& position) {
        const c_RuMnKrivina* tiedTo = position.GetKrivina();
        if (!tiedTo) return;
        const bool isBeforePrev =
            prev && tiedTo == prev->GetPrev() && position.GetKind() == RelativeKind::StraightAfter;
        const bool isAfterNext =
            next && tiedTo == next->GetNext() && position.GetKind() == RelativeKind::StraightBefore;
        if (tiedTo == prev || tiedTo == krivina || tiedTo == next || isBeforePrev || isAfterNext)
            position.KeepPlace();
    });
}

void c_RuMnAlignment::NotifyOwner(AlignmentChange change, c_RuMnKrivina* krivina, const c_RuMnKrivina* next) {
    if (!m_owner) return;
    // After a removal, next already has the element's old predecessor before it. After an
    // insertion or a change it has the element itself, and one more step back is needed. Without
    // next, the last element is treated the same way.
    const c_RuMnKrivina* prev = next ? next->GetPrev() : GetLastKrivina();
    if (prev == krivina) prev = krivina->GetPrev();

    c_Extents2d extents;
    krivina->GetExtents(extents);
    if (prev) Include(extents, *prev);
    if (next) Include(extents, *next);
    m_owner->OnAlignmentChanged(*this, change, krivina, extents);
}

void c_RuMnAlignment::RenumberKrivine() {
    int index = 0;
    for (c_RuMnKrivina& krivina : Items()) krivina.SetIndex(++index);
}

bool c_RuMnAlignment::IsAxis() const {
    return !IsEmpty() && GetFirstKrivina()->GetType() == CurveKind::HorizontalCurve;
}

bool c_RuMnAlignment::NewRevision() {
    m_revision = ++latestRevision;
    ForgetLookup();
    // An empty alignment has no first element to tell its kind by, so its state is recorded too. A
    // grade line with elements is left out and gives false.
    return (IsEmpty() || IsAxis()) && m_history.Add(*this, m_revision);
}

const CurveLookup& c_RuMnAlignment::Lookup() const {
    // A lookup built from this alignment alone lasts until ForgetLookup. One that depends on
    // others is made again once any alignment has taken a new revision.
    if (!m_lookup || (m_lookup->DependsOnOtherAlignments() && m_lookupRevision != latestRevision)) {
        m_lookup = std::make_unique<CurveLookup>(*this);
        m_lookupRevision = latestRevision;
    }
    return *m_lookup;
}

void c_RuMnAlignment::ForgetLookup() {
    m_lookup.reset();
}

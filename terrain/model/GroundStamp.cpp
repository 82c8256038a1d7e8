/*
 * Compares stamps with one global counter, so a single increment outdates those renewed before it.
 */
#include "terrain/model/GroundStamp.h"

#include "terrain/model/AddedByJob.h"

namespace {

std::uint64_t revision = 2;  // the first two are no revisions, see GroundStamp
std::uint64_t revisionOfFile = 0;

}  // namespace

bool GroundStamp::IsCurrent() const {
    return m_revision == revision || (m_revision == OfFile && revision == revisionOfFile);
}

void GroundStamp::Renew() {
    m_revision = revision;
}

void NoteGroundChanged() {
    ++revision;
}

void NoteGroundRead() {
    revisionOfFile = ++revision;
}

// Stamps renewed at the earlier revision are current again, without a new collection.
void ReturnToGroundRevision(std::uint64_t earlier) {
    revision = earlier;
}

std::uint64_t GetGroundRevision() {
    return revision;
}

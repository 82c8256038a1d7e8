#pragma once

#include <cstdint>

// Tells whether what a design object has taken from the terrain still holds. Asking costs a comparison.
class GroundStamp {
public:
    // False at first, and once anything has changed that heights or points are taken from.
    bool IsCurrent() const;
    // Of the terrain as it is now.
    void Renew();
    void Expire() { m_revision = Expired; }
    // For what comes from one file with its terrain: current as soon as that has been read too.
    void ComesWithTerrain() { m_revision = OfFile; }

private:
    enum : std::uint64_t { Expired = 0, OfFile = 1 };

    std::uint64_t m_revision = Expired;
};

// Surfaces and the terrain database call this at each change of theirs, but not for the calculated points
// that sampling leaves in them.
void NoteGroundChanged();
// The terrain has been read from a file together with the design objects on it.
void NoteGroundRead();
// Rises with each change.
std::uint64_t GetGroundRevision();

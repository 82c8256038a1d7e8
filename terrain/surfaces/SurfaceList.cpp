/*
 * Keeps the one list of surfaces and passes drawing commands and the project's record on to them.
 * The list registers itself with the application when it is made. Operations that take a surface
 * ask Has first, so one that isn't listed is left alone. AddCdt gives out new ids, while Read
 * brings back the saved ones.
 */
#include "terrain/surfaces/SurfaceList.h"

#include "terrain/surfaces/GridSurface.h"
#include "terrain/surfaces/TinSurface.h"

#include <algorithm>

namespace {

std::unique_ptr<c_trPovrsinaList> list;

// Null for a type that doesn't exist.
std::unique_ptr<c_trPovrsina> MakeSurface(std::int32_t type) {
    switch (type) {
        case c_trPovrsina::Tin:
            return std::make_unique<c_trPovrsinaCdt>();
        case c_trPovrsina::Grid:
            return std::make_unique<c_trPovrsinaGrid>();
        default:
            return nullptr;
    }
}

}  // namespace

void c_trPovrsinaList::Create() {
    // The constructor is private, which rules out make_unique. A second call keeps the list that
    // stands.
    if (!list) list.reset(new c_trPovrsinaList);
}

void c_trPovrsinaList::Destroy() {
    list.reset();
}

c_trPovrsinaList* c_trPovrsinaList::Get() {
    return list.get();
}

c_trPovrsinaList::c_trPovrsinaList() {
    SetProjectSurfaces(this);
}

c_trPovrsinaList::~c_trPovrsinaList() {
    // Otherwise the application would keep a pointer to a destroyed list.
    SetProjectSurfaces(nullptr);
}

c_trPovrsina* c_trPovrsinaList::GetFirst() const {
    return m_surfaces.empty() ? nullptr : m_surfaces.front().get();
}

// Id 0 finds nothing, even if a surface carries it, so GetActive falls back to the first while
// none is chosen.
c_trPovrsina* c_trPovrsinaList::Find(std::uint32_t id) const {
    for (const auto& surface : m_surfaces)
        if (id != 0 && surface->GetId() == id) return surface.get();
    return nullptr;
}

c_trPovrsina* c_trPovrsinaList::GetActive() const {
    c_trPovrsina* const active = Find(m_activeId);
    return active ? active : GetFirst();
}

c_trPovrsinaCdt* c_trPovrsinaList::AddCdt(std::string_view name) {
    // Counted up before use: the first id is 1, and 0 stays free for "none chosen".
    auto surface = std::make_unique<c_trPovrsinaCdt>(++m_lastId, name);
    c_trPovrsinaCdt* added = surface.get();
    m_surfaces.push_back(std::move(surface));
    return added;
}

bool c_trPovrsinaList::Remove(c_trPovrsina* surface) {
    // Drawings go before the surface is destroyed, as erasing needs the object and its key.
    // EraseDrawing spares the crossings, so EraseTinPictures follows.
    EraseDrawing(surface);
    if (Has(surface)) EraseTinPictures(surface->GetKey());
    std::erase_if(m_surfaces, [&](const auto& one) { return one.get() == surface; });
    return true;
}

void c_trPovrsinaList::RemoveAll() {
    m_surfaces.clear();
    m_lastId = 0;
}

// Compares addresses without following the pointer, so null is simply not listed.
bool c_trPovrsinaList::Has(const c_trPovrsina* surface) const {
    return std::any_of(m_surfaces.begin(), m_surfaces.end(),
                       [&](const auto& one) { return one.get() == surface; });
}

void c_trPovrsinaList::EraseDrawing(c_trPovrsina* surface) {
    if (Has(surface)) surface->EraseDrawing();
}

void c_trPovrsinaList::Draw(c_trPovrsina* surface) {
    if (Has(surface)) surface->Draw();
}

std::int64_t c_trPovrsinaList::DrawPointsInArea(c_trPovrsina* surface, const AcGeBoundBlock2d& area) {
    return Has(surface) ? surface->DrawPoints(&area, nullptr) : 0;
}

std::int64_t c_trPovrsinaList::DrawPointsInPolygons(c_trPovrsina* surface,
                                                    const std::vector<c_PolyLine2d*>& polygons) {
    return Has(surface) ? surface->DrawPoints(nullptr, &polygons) : 0;
}

void c_trPovrsinaList::DrawTriangles(c_trPovrsina* surface, const AcGeBoundBlock2d& area) {
    if (Has(surface)) surface->DrawTriangles(&area);
}

bool c_trPovrsinaList::Write(RecordWriter& out) const {
    out.Int32(1);  // the version
    out.UInt32(m_lastId);
    out.List(m_surfaces, [&](const std::unique_ptr<c_trPovrsina>& surface) {
        // Read needs the type ahead of the record to make an object of the right class.
        out.Int32(surface->GetType());
        surface->Write(out);
    });
    return true;
}

// Reads into a local vector that replaces the old one only at the end, so a failure leaves the
// list and its last id as they were. An unknown type, more than 1024 surfaces or bytes left over
// at the end all make it fail.
bool c_trPovrsinaList::Read(RecordReader& in) {
    constexpr std::uint32_t MostSurfaces = 1024;
    if (in.Int32() > 1) return false;
    const std::uint32_t lastId = in.UInt32();
    const std::uint32_t count = in.UInt32();
    if (count > MostSurfaces) return false;
    std::vector<std::unique_ptr<c_trPovrsina>> surfaces;
    for (std::uint32_t i = 0; i < count; ++i) {
        surfaces.push_back(MakeSurface(in.Int32()));
        if (!surfaces.back() || !surfaces.back()->Read(in)) return false;
    }
    if (!in.Ok() || in.Remaining() > 0) return false;
    m_lastId = lastId;
    m_surfaces = std::move(surfaces);
    return true;
}

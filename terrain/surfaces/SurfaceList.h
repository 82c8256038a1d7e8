#pragma once

#include "terrain/application/TerrainApplication.h"
#include "terrain/surfaces/Surface.h"

class c_trPovrsinaCdt;

// The surfaces that the open terrain project has beside its database, in the order in which they came. The
// list owns them. The operations that take one leave alone what isn't listed.
class c_trPovrsinaList : public ProjectSurfaces {
public:
    // The one list, from the start of the terrain application to its end. Get gives null outside.
    static void Create();
    static void Destroy();
    static c_trPovrsinaList* Get();
    ~c_trPovrsinaList() override;

    const std::vector<std::unique_ptr<c_trPovrsina>>& GetSurfaces() const { return m_surfaces; }
    // Null when there is none with this id.
    c_trPovrsina* Find(std::uint32_t id) const;
    // Null when the list is empty.
    c_trPovrsina* GetFirst() const;
    // The surface that the terrain commands work on: the one chosen, or the first when that isn't listed.
    c_trPovrsina* GetActive() const;
    void SetActiveId(std::uint32_t id) { m_activeId = id; }

    // An empty TIN; never null.
    c_trPovrsinaCdt* AddCdt(std::string_view name);
    // Destroys the surface with all that it has drawn. Always true.
    bool Remove(c_trPovrsina* surface);
    // The next surface has id 1 again.
    void RemoveAll();

    // What these do stands at c_trPovrsina.
    void EraseDrawing(c_trPovrsina* surface);
    void Draw(c_trPovrsina* surface);
    std::int64_t DrawPointsInArea(c_trPovrsina* surface, const AcGeBoundBlock2d& area);
    std::int64_t DrawPointsInPolygons(c_trPovrsina* surface, const std::vector<c_PolyLine2d*>& polygons);
    void DrawTriangles(c_trPovrsina* surface, const AcGeBoundBlock2d& area);

    bool Write(RecordWriter& out) const override;
    bool Read(RecordReader& in) override;

private:
    c_trPovrsinaList();
    bool Has(const c_trPovrsina* surface) const;

    std::uint32_t m_lastId = 0;
    std::uint32_t m_activeId = 0;  // 0 when none was chosen
    std::vector<std::unique_ptr<c_trPovrsina>> m_surfaces;
};

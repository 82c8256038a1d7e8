#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform_database/Picture.h"

#include <numbers>

namespace {

// The drawing that a file with these entities holds.
std::unique_ptr<AcDbDatabase> ReadEntities(const std::string& records) {
    const TemporaryFolder folder;
    SaveFile(folder / "drawing.dxf", "0\nSECTION\n2\nENTITIES\n" + records + "0\nENDSEC\n0\nEOF\n");
    std::string error;
    auto drawing = ReadDrawing(folder / "drawing.dxf", error);
    EXPECT_TRUE(drawing) << error;
    return drawing;
}

Opened<AcDbEntity> OnlyEntity(AcDbDatabase& drawing) {
    const Opened<AcDbBlockTableRecord> space(drawing.modelSpace());
    return Opened<AcDbEntity>(space->entities().at(0));
}

// Other programs leave entities that were mirrored in space as they were drawn, and turn their plane over.
TEST(EntityRecords, WhatIsSeenFromBelowLiesWhereOtherProgramsShowIt) {
    const struct {
        const char* record;
        AcGePoint2d min, max;
    } cases[] = {
        {"0\nCIRCLE\n8\n0\n10\n5\n20\n1\n40\n1\n", {-6, 0}, {-4, 2}},
        {"0\nARC\n8\n0\n10\n0\n20\n0\n40\n2\n50\n0\n51\n90\n", {-2, 0}, {0, 2}},
        {"0\nLWPOLYLINE\n8\n0\n90\n2\n70\n0\n10\n0\n20\n0\n42\n1\n10\n4\n20\n0\n", {-4, -2}, {0, 0}},
        {"0\nTEXT\n8\n0\n10\n10\n20\n0\n40\n1\n1\n8\n", {-10 - 14 / 21.0, 0}, {-10, 1}},
        {"0\nSOLID\n8\n0\n10\n1\n20\n0\n11\n3\n21\n0\n12\n1\n22\n2\n13\n3\n23\n2\n", {-3, 0}, {-1, 2}},
    };
    for (const auto& [record, min, max] : cases) {
        SCOPED_TRACE(record);
        const auto drawing = ReadEntities(record + std::string("210\n0\n220\n0\n230\n-1\n"));
        ExpectBox(*OnlyEntity(*drawing), min, max);
    }
}

TEST(EntityRecords, APolylineThatIsWideAtItsBeginningCanBeEdited) {
    const auto drawing = ReadEntities(
        "0\nLWPOLYLINE\n8\n0\n90\n3\n70\n0\n10\n0\n20\n0\n40\n2\n41\n1\n10\n4\n20\n0\n10\n8\n20\n0\n");
    const Opened<AcDbEntity> entity = OnlyEntity(*drawing);
    auto& line = static_cast<AcDbPolyline&>(*entity);
    line.appendVertex({9, 9});
    line.removeVertexAt(2);
    line.removeVertexAt(0);
    EXPECT_EQ(line.vertices(), (BulgePath{{{4, 0}}, {{9, 9}}}));
}

TEST(EntityRecords, HatchesOfAllKindsOfEdgesAreRead) {
    const auto drawing = ReadEntities(
        "0\nHATCH\n100\nAcDbEntity\n8\n0\n100\nAcDbHatch\n10\n0\n20\n0\n30\n7\n2\nsolid\n70\n1\n71\n0\n91\n2"
        "\n"
        // a half circle, clockwise over the top, and the line back
        "92\n1\n93\n2\n72\n2\n10\n0\n20\n0\n40\n5\n50\n180\n51\n360\n73\n0\n72\n1\n10\n5\n20\n0\n11\n-"
        "5\n21\n0\n97\n0\n"
        // a parabola as a spline
        "92\n0\n93\n1\n72\n4\n94\n2\n73\n0\n74\n0\n95\n6\n96\n3\n40\n0\n40\n0\n40\n0\n40\n1\n40\n1\n40\n1\n"
        "10\n-1\n20\n1\n10\n0\n20\n3\n10\n1\n20\n1\n97\n0\n"
        "75\n0\n76\n1\n98\n1\n10\n100\n20\n100\n");
    const Opened<AcDbEntity> entity = OnlyEntity(*drawing);
    ExpectBox(*entity, {-5, 0}, {5, 5});
    EXPECT_EQ(entity->geometricExtents()->min.z, 7);
    const BulgePath& spline = static_cast<const AcDbHatch&>(*entity).loops().at(1);
    ASSERT_EQ(spline.size(), 12u);
    EXPECT_NEAR(spline[6].point.x, 0, 1e-9);
    EXPECT_NEAR(spline[6].point.y, 2, 1e-9);
}

}  // namespace

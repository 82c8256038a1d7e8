/*
 * Feeds short DXF records through the reader and checks what becomes of them: where the entities
 * lie, how they move and are edited, and what is written back. ReadEntities wraps the records in a
 * whole file, and OnlyEntity takes the first entity of model space, so the one under test has to
 * come first. Places are compared with ExpectBox, written groups with the text that RecordOf
 * returns.
 */
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/dxf/DxfOutFiler.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform_database/Picture.h"

#include <numbers>

namespace {

// The drawing that a file with these entities holds. Its block HOOK is the lower half of a circle from 0,0 to
// 4,0.
std::unique_ptr<AcDbDatabase> ReadEntities(const std::string& records) {
    const TemporaryFolder folder;
    // Group 42 is the bulge, the tangent of a quarter of the arc's angle: 1 means 180 degrees,
    // counterclockwise. From 0,0 to 4,0 that runs through 2,-2, so the block fills 0,-2 to 4,0,
    // from which the boxes of the INSERT cases follow.
    SaveFile(folder / "drawing.dxf",
             "0\nSECTION\n2\nBLOCKS\n0\nBLOCK\n2\nHOOK\n"
             "0\nLWPOLYLINE\n8\n0\n90\n2\n10\n0\n20\n0\n42\n1\n10\n4\n20\n0\n0\nENDBLK\n0\nENDSEC\n"
             "0\nSECTION\n2\nENTITIES\n" +
                 records + "0\nENDSEC\n0\nEOF\n");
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
    // The plane has the normal 0,0,-1, so its own x axis points to -x while y stays. The circle at
    // 5,1 thus lies at -5,1 and with radius 1 fills -6,0 to -4,2. The hook turned by 90 degrees at
    // 10,0 fills 10,0 to 12,4 in its plane, -12,0 to -10,4 in the drawing. An MTEXT gives place
    // and direction in the drawing itself, so it stays at 10,0. 14 / 21 is the width of an 8 of
    // height 1.
    const struct {
        const char* record;
        AcGePoint2d min, max;
        const char* rest = "";  // behind the groups of the plane
    } cases[] = {
        {"0\nCIRCLE\n8\n0\n10\n5\n20\n1\n40\n1\n", {-6, 0}, {-4, 2}},
        {"0\nARC\n8\n0\n10\n0\n20\n0\n40\n2\n50\n0\n51\n90\n", {-2, 0}, {0, 2}},
        {"0\nLWPOLYLINE\n8\n0\n90\n2\n70\n0\n10\n0\n20\n0\n42\n1\n10\n4\n20\n0\n", {-4, -2}, {0, 0}},
        {"0\nTEXT\n8\n0\n10\n10\n20\n0\n40\n1\n1\n8\n", {-10 - 14 / 21.0, 0}, {-10, 1}},
        {"0\nSOLID\n8\n0\n10\n1\n20\n0\n11\n3\n21\n0\n12\n1\n22\n2\n13\n3\n23\n2\n", {-3, 0}, {-1, 2}},
        {"0\nMTEXT\n8\n0\n10\n10\n20\n0\n40\n1\n1\n8\n11\n-1\n21\n0\n", {10 - 14 / 21.0, -1}, {10, 0}},
        // Its centre and axis aren't turned, only its way round.
        {"0\nELLIPSE\n8\n0\n10\n1\n20\n0\n11\n4\n21\n0\n40\n0.5\n41\n0\n42\n1.570796326794897\n",
         {1, -2},
         {5, 0}},
        {"0\nPOLYLINE\n8\n0\n66\n1\n",
         {-4, -2},
         {0, 0},
         "0\nVERTEX\n10\n0\n20\n0\n42\n1\n0\nVERTEX\n10\n4\n20\n0\n0\nSEQEND\n"},
        {"0\nHATCH\n100\nAcDbEntity\n8\n0\n100\nAcDbHatch\n",
         {-4, -2},
         {0, 0},
         "2\nSOLID\n91\n1\n92\n2\n72\n1\n73\n1\n93\n2\n10\n0\n20\n0\n42\n1\n10\n4\n20\n0\n42\n0\n97\n0\n"},
        {"0\nINSERT\n8\n0\n2\nHOOK\n10\n10\n20\n0\n50\n90\n", {-12, 0}, {-10, 4}},
    };
    for (const auto& [record, min, max, rest] : cases) {
        SCOPED_TRACE(record);
        // The plane goes before `rest`, since a 0 group begins a new record: behind the vertices
        // it would belong to SEQEND and no longer to the POLYLINE.
        const auto drawing = ReadEntities(record + std::string("210\n0\n220\n0\n230\n-1\n") + rest);
        ExpectBox(*OnlyEntity(*drawing), min, max);
    }
}

TEST(EntityRecords, TheArcsOfAMirroredOrStretchedBlockGoWithIt) {
    // `bow` is where the hook's point 3.2,-1.6 goes. Being off the middle, it tells an ellipse
    // from a circle: stretched by 3 and 0.5, an arc through 0,0, 6,-1 and 12,0 would pass x = 9.6
    // at about -0.65, the true curve passes it at -0.8.
    const struct {
        const char* groups;
        AcGePoint2d min, max, bow;
    } cases[] = {
        {"41\n-1\n", {-4, -2}, {0, 0}, {-3.2, -1.6}},
        {"41\n3\n42\n0.5\n", {0, -1}, {12, 0}, {9.6, -0.8}},
        {"41\n-3\n42\n0.5\n", {-12, -1}, {0, 0}, {-9.6, -0.8}},
        {"41\n1\n42\n-2\n50\n90\n", {-4, 0}, {0, 4}, {-3.2, 3.2}},
    };
    for (const auto& [groups, min, max, bow] : cases) {
        SCOPED_TRACE(groups);
        const auto drawing = ReadEntities(std::string("0\nINSERT\n8\n0\n2\nHOOK\n10\n0\n20\n0\n") + groups);
        ExpectBox(*OnlyEntity(*drawing), min, max);
        const auto drawn = CurveOfPath(Picture(*OnlyEntity(*drawing)).strokes().at(0).path, false);
        EXPECT_LT(drawn->closestPoint(bow).point.distanceTo(bow), 0.001);
    }
    // Pressed flat it is still a line.
    const auto flat = ReadEntities("0\nINSERT\n8\n0\n2\nHOOK\n10\n0\n20\n0\n42\n0\n");
    ExpectBox(*OnlyEntity(*flat), {0, 0}, {4, 0});
}

TEST(EntityRecords, AllOfAnEntityMovesWithIt) {
    for (const char* record : {
             "0\nPOINT\n10\n1\n20\n2\n",
             "0\nSOLID\n10\n1\n20\n0\n11\n3\n21\n0\n12\n1\n22\n2\n13\n3\n23\n2\n",
             "0\nELLIPSE\n10\n1\n20\n0\n11\n4\n21\n0\n40\n0.5\n41\n0\n42\n2\n",
             "0\nPOLYLINE\n0\nVERTEX\n10\n0\n20\n0\n42\n1\n0\nVERTEX\n10\n4\n20\n0\n0\nSEQEND\n",
             "0\nPOLYLINE\n70\n8\n0\nVERTEX\n10\n0\n20\n0\n30\n1\n0\nVERTEX\n10\n4\n20\n0\n30\n2\n0\nSEQEND"
             "\n",
             "0\nINSERT\n2\nHOOK\n10\n0\n20\n0\n0\nATTRIB\n10\n9\n20\n9\n40\n1\n1\n8\n2\nA\n0\nSEQEND\n",
         }) {
        SCOPED_TRACE(record);
        const auto drawing = ReadEntities(record);
        // Only the copy moves. The original's box, read afterwards, gives the expected place, so a
        // copy that shared its points with the original would fail too.
        const std::unique_ptr<AcDbEntity> copy = OnlyEntity(*drawing)->clone();
        const AcGeVector3d by{100, -50, 7};
        copy->move(by);
        const auto [min, max] = OnlyEntity(*drawing)->geometricExtents().value();
        ExpectBox(*copy, (min + by).plan(), (max + by).plan());
        // ExpectBox leaves z out, so the height is compared here: the polyline with heights 1 and
        // 2 must reach 2 + 7 = 9.
        EXPECT_EQ(copy->heights().upper, max.z + by.z);
    }
}

TEST(EntityRecords, APolylineThatIsWideAtItsBeginningCanBeEdited) {
    const auto drawing = ReadEntities(
        "0\nLWPOLYLINE\n8\n0\n90\n3\n70\n0\n10\n0\n20\n0\n40\n2\n41\n1\n10\n4\n20\n0\n10\n8\n20\n0\n");
    const Opened<AcDbEntity> entity = OnlyEntity(*drawing);
    auto& line = static_cast<AcDbPolyline&>(*entity);
    line.appendVertex({9, 9});
    // Of 0,0 4,0 8,0 9,9 this takes out 8,0, then comes the wide 0,0. With the higher index first,
    // neither removal shifts the other.
    line.removeVertexAt(2);
    line.removeVertexAt(0);
    EXPECT_EQ(line.vertices(), (BulgePath{{{4, 0}}, {{9, 9}}}));
}

TEST(EntityRecords, HatchesOfAllKindsOfEdgesAreRead) {
    // The first loop's arc has 73 = 0, so its angles count clockwise: 180 to 360 runs from -5,0
    // over 0,5 to 5,0. The spline has the control points -1,1, 0,3 and 1,1 and stays inside that
    // half circle.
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
    // The curve's x is 2t - 1, so x = 0 means t = 0.5, where y is 1/4 + 3/2 + 1/4 = 2.
    EXPECT_NEAR(spline[6].point.x, 0, 1e-9);
    EXPECT_NEAR(spline[6].point.y, 2, 1e-9);
}

// The record without what stands before its first subclass.
std::string RecordOf(const AcDbEntity& entity) {
    // What is cut off holds the handle, which would make the records of an entity and its copy
    // differ. The entity must already be in a drawing, as its database is dereferenced.
    std::string record;
    DxfOutFiler(*entity.database(), record).writeObject(entity);
    return record.substr(record.find("100\n"));
}

AcDbObjectId AddCopy(AcDbDatabase& drawing, const AcDbEntity& entity) {
    std::unique_ptr<AcDbEntity> copy = entity.clone();
    return Opened<AcDbBlockTableRecord>(drawing.modelSpace())->appendEntity(copy);
}

TEST(EntityRecords, AMovedVertexChangesItsCoordinatesAndNothingElse) {
    const auto drawing = ReadEntities(
        // Its linetype runs through the vertices, which have numbers; it has a lineweight.
        "0\nLWPOLYLINE\n100\nAcDbEntity\n8\n0\n370\n25\n100\nAcDbPolyline\n90\n2\n70\n129\n43\n0.0\n"
        "10\n1.0\n20\n2.0\n91\n7\n10\n3.0\n20\n4.0\n91\n8\n"
        // The same, seen from below.
        "0\nLWPOLYLINE\n100\nAcDbEntity\n8\n0\n100\nAcDbPolyline\n90\n2\n70\n128\n"
        "10\n-1.0\n20\n2.0\n42\n0.5\n10\n-3.0\n20\n4.0\n210\n0.0\n220\n0.0\n230\n-1.0\n");
    const Opened<AcDbBlockTableRecord> space(drawing->modelSpace());
    // Beside the first vertex only the closed flag changes: 129 is 128 + 1 and becomes 128. Vertex
    // numbers, lineweight, bulge and plane must come back as they were read.
    const char* const moved[] = {
        "100\nAcDbEntity\n8\n0\n370\n25\n100\nAcDbPolyline\n90\n2\n70\n128\n43\n0.0\n"
        "10\n5.0\n20\n6.0\n91\n7\n10\n3.0\n20\n4.0\n91\n8\n",
        "100\nAcDbEntity\n8\n0\n100\nAcDbPolyline\n90\n2\n70\n128\n"
        "10\n-5.0\n20\n6.0\n42\n0.5\n10\n-3.0\n20\n4.0\n210\n0.0\n220\n0.0\n230\n-1.0\n"};
    for (int i = 0; i < 2; ++i) {
        const Opened<AcDbPolyline> line(space->entities()[i], OpenMode::Write);
        // The point is given as the drawing shows it; the second line, seen from below, has to
        // store it as -5,6.
        line->setPointAt(0, {5, 6});
        line->setClosed(false);  // a flag among others
        EXPECT_EQ(RecordOf(*line), moved[i]);
        EXPECT_EQ(RecordOf(*line), RecordOf(*Opened<AcDbEntity>(AddCopy(*drawing, *line))));
    }
}

TEST(EntityRecords, AHiddenEntityIsKeptAndNotDrawn) {
    const auto drawing = ReadEntities("0\nLINE\n8\n0\n60\n1\n10\n0\n20\n0\n11\n9\n21\n9\n");
    EXPECT_FALSE(OnlyEntity(*drawing)->geometricExtents());
    EXPECT_NE(RecordOf(*OnlyEntity(*drawing)).find("\n60\n1\n"), std::string::npos);
}

TEST(EntityRecords, AHatchMovesWithItsEllipsesAndSplines) {
    const auto drawing = ReadEntities(
        "0\nHATCH\n100\nAcDbEntity\n8\n0\n100\nAcDbHatch\n10\n0.0\n20\n0.0\n30\n0.0\n210\n0.0\n220\n0."
        "0\n230\n1.0\n"
        "2\nSOLID\n70\n1\n71\n0\n91\n1\n92\n1\n93\n1\n72\n3\n10\n1.0\n20\n2.0\n11\n4.0\n21\n0.0\n40\n0."
        "5\n50\n0.0\n"
        "51\n360.0\n73\n1\n97\n0\n75\n2\n76\n1\n98\n1\n10\n1.0\n20\n2.0\n");
    const Opened<AcDbEntity> hatch = OnlyEntity(*drawing);
    // Taken before the move, this becomes the expected text. A replaced point no longer matches
    // the pattern, so the search below can go on from the same place and still ends.
    std::string record = RecordOf(*hatch);
    hatch->move({10, 20, 0});
    ExpectBox(*hatch, {7, 20}, {15, 24});
    // The centre and the picked point; the axis stays.
    for (std::size_t place = 0; (place = record.find("10\n1.0\n20\n2.0\n", place)) != std::string::npos;)
        record.replace(place, 14, "10\n11.0\n20\n22.0\n");
    EXPECT_EQ(RecordOf(*hatch), record);
}

TEST(EntityRecords, AHatchNamesOnlyOutlinesThatAreThere) {
    // The hatch names A2 and A3 before they are read. Group 97 counts a loop's outlines, 330 holds
    // their handles, and 71 tells whether the hatch follows them, so it must fall to 0 with the
    // last one.
    const auto drawing = ReadEntities(
        "0\nHATCH\n5\nA1\n100\nAcDbEntity\n8\n0\n100\nAcDbHatch\n2\nSOLID\n70\n1\n71\n1\n91\n1\n92\n7\n72\n0"
        "\n73\n1\n"
        "93\n3\n10\n0.0\n20\n0.0\n10\n4.0\n20\n0.0\n10\n4.0\n20\n4.0\n97\n2\n330\nA2\n330\nA3\n75\n0\n76\n1\n"
        "0\nLINE\n5\nA2\n8\n0\n10\n0\n20\n0\n11\n4\n21\n0\n0\nLINE\n5\nA3\n8\n0\n10\n4\n20\n0\n11\n4\n21\n4"
        "\n");
    const Opened<AcDbEntity> hatch = OnlyEntity(*drawing);
    EXPECT_NE(RecordOf(*hatch).find("\n97\n2\n330\nA2\n330\nA3\n75\n"), std::string::npos);
    Opened<AcDbEntity>(drawing->getObjectId(0xA2), OpenMode::Write)->erase();
    EXPECT_NE(RecordOf(*hatch).find("\n97\n1\n330\nA3\n75\n"), std::string::npos);
    Opened<AcDbEntity>(drawing->getObjectId(0xA3), OpenMode::Write)->erase();
    EXPECT_NE(RecordOf(*hatch).find("\n97\n0\n75\n"), std::string::npos);
    EXPECT_NE(RecordOf(*hatch).find("\n71\n0\n"), std::string::npos);
}

}  // namespace

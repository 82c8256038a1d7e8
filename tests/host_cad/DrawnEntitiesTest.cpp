/*
 * Draws through the graphics interface, saves the drawing as DXF and compares what a Python script
 * using ezdxf reads from it with an expected listing. The script prints the entities of model
 * space in drawing order and then the findings of its audit, so a malformed entity shows up as an
 * additional line. The tests move the interface's origin to (100, 50) before drawing, which makes
 * the shift visible in the listing, and set it back to zero before they compare. Calls that must
 * be refused leave no line at all.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "host/drawing/ObjectGroup.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyLine2d.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "platform/database/entities/Blocks.h"
#include "platform/os/Files.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <numbers>

namespace {

constexpr double Quarter = std::numbers::pi / 2;

class DrawnEntities : public testing::Test {
protected:
    // What another program makes of the saved drawing: a line for each entity of model space, and one for
    // each fault it finds.
    std::string SeenByOthers() {
        std::string error, seen;
        EXPECT_TRUE(GetDocumentManager().saveDrawing(folder / "drawing.dxf", error)) << error;
        // The script prints only attributes that the entity really has, so one left out of the
        // file is also missing from the listing. Numbers are rounded to six decimals and then
        // shown with six significant digits: a quarter turn, 1.570796, appears as 1.5708. Where a
        // text has an align_point, its insert is dropped, because it follows from the former.
        SaveFile(folder / "look.py", R"(
import sys, ezdxf

def show(value):
    if isinstance(value, (int, str)): return str(value)
    if isinstance(value, float): return '%g' % round(value, 6)
    return '(' + ' '.join(show(v) for v in value) + ')'

def describe(entity, *names):
    given = [n for n in names if entity.dxf.hasattr(n)]
    if 'align_point' in given: given.remove('insert')  # follows from it
    return ' '.join([entity.dxftype()] + [n + '=' + show(entity.dxf.get(n)) for n in given])

fields = {
    'LINE': ['start', 'end', 'layer', 'color', 'linetype'],
    'CIRCLE': ['center', 'radius'],
    'ARC': ['center', 'radius', 'start_angle', 'end_angle'],
    'ELLIPSE': ['center', 'major_axis', 'ratio', 'start_param', 'end_param'],
    'SOLID': ['vtx0', 'vtx1', 'vtx2', 'vtx3'],
    'TEXT': ['text', 'insert', 'align_point', 'halign', 'valign', 'height', 'rotation', 'width', 'style'],
    'ATTRIB': ['tag', 'text', 'insert', 'align_point', 'height', 'rotation'],
    'MTEXT': ['insert', 'attachment_point', 'char_height', 'bg_fill'],
    'INSERT': ['name', 'insert', 'rotation', 'xscale', 'color'],
    'DIMENSION': ['defpoint', 'defpoint2', 'defpoint3', 'angle'],
    'LWPOLYLINE': ['flags', 'elevation', 'thickness'],
    'POLYLINE': ['flags'],
}
doc = ezdxf.readfile(sys.argv[1])
with open(sys.argv[2], 'w') as out:
    for entity in doc.modelspace():
        print(describe(entity, *fields[entity.dxftype()]), file=out)
        if entity.dxftype() == 'LWPOLYLINE': print(' ', show(entity.get_points('xyb')), file=out)
        if entity.dxftype() == 'POLYLINE': print(' ', show([v.dxf.location for v in entity.vertices]), file=out)
        if entity.dxftype() == 'DIMENSION':
            print('  says', *[part.text for part in entity.get_geometry_block().query('MTEXT')], file=out)
        if entity.dxftype() == 'INSERT':
            for attribute in entity.attribs: print(' ', describe(attribute, *fields['ATTRIB']), file=out)
    audit = doc.audit()
    for entry in audit.errors + audit.fixes: print(entry.code, entry.message, file=out)
)");
        const std::string command = "/usr/bin/python3 " + (folder / "look.py") + " " +
                                    (folder / "drawing.dxf") + " " + (folder / "seen");
        // A script that fails, for instance on an entity type without an entry in its table of
        // fields, ends with a status other than 0 and is noticed here, before the listing is
        // compared.
        EXPECT_EQ(std::system(command.c_str()), 0);
        ReadFile(folder / "seen", seen);
        return seen;
    }

    TestHost host;
    TemporaryFolder folder;
    c_ObjectArxGraphInt& graphics = GetGraphicalInterface();
};

TEST_F(DrawnEntities, StandWhereOtherProgramsSeeThem) {
    // The group opened below keeps its list in objects of these classes, so they have to be
    // registered first.
    Ruvi_AcListObjects::rxInit();
    Ruvi_AcListProjects::rxInit();
    c_ObjectGroupGuard group("Road A", 1, 1, 0);
    graphics.SetOrigin(100, 50);
    AcDbObjectId id;
    EXPECT_TRUE(graphics.AddCircle(id, {0, 0}, 1, "", ColourByLayer, {}));
    // The erased circle must not appear in the listing, nor may the group's leftover mention of it
    // make the saved drawing faulty.
    EXPECT_TRUE(graphics.EraseEntity(id)) << "the group still names it";
    EXPECT_TRUE(graphics.AddLine({0, 0, 5}, {1, 1, 5}, "AXIS", 3, "DASHED"));
    EXPECT_TRUE(graphics.AddCircle(id, {2, 3}, 4, "AXIS", ColourByLayer, {}));
    c_Arc2d arc;
    // A clockwise arc from 90 to 0 degrees. DXF arcs run counterclockwise, so the ends are swapped
    // and the listing shows 0 to 90.
    arc.Set({1, 1}, 10, Quarter, 0, c_Arc2d::Clockwise);
    EXPECT_TRUE(graphics.AddArc(arc, "", ColourByLayer));
    EXPECT_TRUE(graphics.AddEllipse({0, 0}, {5, 0}, 0.5, 0, Quarter, ""));
    EXPECT_FALSE(graphics.AddEllipse({0, 0}, {0, 0}, 0.5, 0, Quarter, ""))
        << "others would refuse the drawing";
    EXPECT_FALSE(graphics.AddEllipse({0, 0}, {5, 0}, 2, 0, Quarter, ""));
    EXPECT_TRUE(graphics.AddSolid({0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}, ""));
    // AutoCAD's colour indexes end at 256, so 257 is one too many; the drawing still has to pass
    // the audit.
    EXPECT_TRUE(graphics.AddPolyline({{0, 0}, {5, 0}, {5, 5}}, true, "", 257, 1, ""));
    c_PolyArc2d path;
    path.AddVertex(0, 0, 1);
    path.AddVertex(2, 0, 0);
    EXPECT_TRUE(graphics.AddPolyArc(path, false, {}, 1, 1, ""));
    c_Point2d turned(4, 1);
    // The point lies 3 to the right of the centre (1, 1); a quarter turn puts it 3 above, at (1,
    // 4), and the origin makes that (101, 54) in the listing.
    graphics.RotatePointAbout({1, 1}, turned, Quarter);
    const ResultBuffer mark = ResultBuffer().add(1001, "RuviRegApp").add(1071, 7);
    EXPECT_TRUE(graphics.AddPolylineWithXData({{1, 1}, turned}, false, {}, mark, 1));
    EXPECT_EQ(host.All().back()->xData("RuviRegApp").size(), 2u);
    // The origin isn't applied to this entity: the listing shows the vertices exactly as they are
    // given here.
    EXPECT_TRUE(graphics.Add3dPolyline(id, {{1, 2, 3}, {4, 5, 6}}, "", 1, 0, ""));
    // The aligned dimension measures the distance between its points, 5 for the sides 3 and 4. The
    // rotated one below, at angle 0, measures only along x and says 3.
    EXPECT_TRUE(graphics.AddAlignedDimension({0, 0, 0}, {3, 4, 0}, {0, 1, 0}, "", 0, {}));
    EXPECT_TRUE(graphics.AddRotatedDimension(0, {0, 0, 0}, {3, 4, 0}, {0, 8, 0}, "", 0, {}, {}));
    EXPECT_TRUE(graphics.DrawMarker({10, 20, 0}, "310.25", "HEIGHTS", ""));
    // The interface is reached through a reference and keeps its origin from call to call, so a
    // test that leaves it shifted would move what is drawn after it.
    graphics.SetOrigin(0, 0);
    EXPECT_EQ(SeenByOthers(), R"(LINE start=(100 50 5) end=(101 51 5) layer=AXIS color=3 linetype=DASHED
CIRCLE center=(102 53 0) radius=4
ARC center=(101 51 0) radius=10 start_angle=0 end_angle=90
ELLIPSE center=(100 50 0) major_axis=(5 0 0) ratio=0.5 start_param=0 end_param=1.5708
SOLID vtx0=(100 50 0) vtx1=(101 50 0) vtx2=(100 51 0) vtx3=(101 51 0)
LWPOLYLINE flags=1 thickness=1
  ((100 50 0) (105 50 0) (105 55 0))
LWPOLYLINE flags=0 thickness=1
  ((100 50 0) (102 50 0))
LWPOLYLINE flags=0
  ((101 51 0) (101 54 0))
POLYLINE flags=8
  ((1 2 3) (4 5 6))
DIMENSION defpoint=(100 51 0) defpoint2=(100 50 0) defpoint3=(103 54 0)
  says 5.00
DIMENSION defpoint=(100 58 0) defpoint2=(100 50 0) defpoint3=(103 54 0) angle=0
  says 3.00
LINE start=(109.83 70.17 0) end=(110 70 0) layer=HEIGHTS
LINE start=(110.17 70.17 0) end=(110 70 0) layer=HEIGHTS
LINE start=(109.83 70.17 0) end=(111.03 70.17 0) layer=HEIGHTS
TEXT text=310.25 align_point=(110.5 70.2 0) halign=1 valign=1 height=0.2 style=Standard
)");
}

TEST_F(DrawnEntities, BlocksAndTextsToo) {
    const Opened<AcDbTextStyleTableRecord> standard(host.Database().textStyles().find("STANDARD"),
                                                    OpenMode::Write);
    // Set before the texts are drawn, which take their width of 0.8 from the style. The text that
    // asks for an unknown style ends up with Standard and has the same width.
    standard->setXScale(0.8);
    AcDbObjectId post, id;
    EXPECT_TRUE(graphics.CreateBlockDefinition("POST", post, false, nullptr));
    EXPECT_TRUE(graphics.AddLineToBlock(post, {0, 0, 0}, {0, 2, 0}, "", 0, ""));
    {
        const Opened<AcDbBlockTableRecord> block(post, OpenMode::Write);
        // Four definitions for four outcomes on insertion. NAME gets its value, KM is asked for
        // without a value and becomes an empty attribute, H isn't asked for and is left out, and
        // FIXED is constant, so it gets no attribute although it is asked for.
        for (const char* tag : {"NAME", "KM", "H", "FIXED"}) {
            auto definition = std::make_unique<AcDbAttributeDefinition>();
            definition->setTag(tag);
            definition->setPosition({1, 2, 0});
            definition->setHeight(0.5);
            definition->setConstant(tag == std::string_view("FIXED"));
            std::unique_ptr<AcDbEntity> entity = std::move(definition);
            block->appendEntity(entity);
        }
    }
    graphics.SetOrigin(100, 50);
    // Attributes follow the reference: (1, 2) scaled by 2 is (2, 4), turned by 90 degrees (-4, 2),
    // and from the insertion point (110, 70) that leads to (106, 72). The height grows from 0.5 to
    // 1. The reference itself ends up at height 0, not at the 7 given here.
    EXPECT_TRUE(graphics.InsertBlockRefByName("post", id, {10, 20, 7}, Quarter, 2, "POSTS",
                                              {"name", "Km", "FIXED"}, {"A1"}, {}));
    // Such an attribute is placed by the origin alone: (1, 1) becomes (101, 51) and the height
    // stays 0.3, whatever the scale and rotation of the reference.
    EXPECT_TRUE(graphics.AddAttributeToBlockRefById(id, "extra", "NOTE", {1, 1, 0}, "", "", 0.3, 0,
                                                    TextHorizontal::Left, TextVertical::Baseline, {}));
    EXPECT_TRUE(graphics.InsertBlockRefWithAttributes(post, id, {0, 0, 0}, 0, 1, "", {}, {}, {}, 5));
    EXPECT_TRUE(graphics.AddText("left", {1, 2, 3}, "", "no such style", 2.5, Quarter, TextHorizontal::Left,
                                 TextVertical::Baseline, {}, {}));
    // With any alignment other than left on the baseline the second point counts, here (1, 2, 3),
    // and the first one is ignored; the text above is placed by its first point.
    EXPECT_TRUE(graphics.AddText("middle", {0, 0, 0}, "", "", 1, 0, TextHorizontal::Left,
                                 TextVertical::Middle, {1, 2, 3}, {}));
    EXPECT_TRUE(graphics.AddMText("one\\Ptwo", {5, 6, 0}, "", "", 1, 0, 9, 9, {9, 9, 9}, {}));
    EXPECT_TRUE(graphics.AddMTextWithBackground("masked", {5, 6, 0}, "", "", 1, 0, 5, {}, true, {}));
    graphics.SetOrigin(0, 0);
    EXPECT_EQ(SeenByOthers(), R"(INSERT name=POST insert=(110 70 0) rotation=90 xscale=2
  ATTRIB tag=NAME text=A1 insert=(106 72 0) height=1 rotation=90
  ATTRIB tag=KM text= insert=(106 72 0) height=1 rotation=90
  ATTRIB tag=NOTE text=extra insert=(101 51 0) height=0.3
INSERT name=POST insert=(100 50 0) color=5
TEXT text=left insert=(101 52 3) height=2.5 rotation=90 width=0.8 style=Standard
TEXT text=middle align_point=(101 52 3) halign=0 valign=2 height=1 width=0.8 style=Standard
MTEXT insert=(105 56 0) attachment_point=1 char_height=1
MTEXT insert=(105 56 0) attachment_point=5 char_height=1 bg_fill=2
)");
}

}  // namespace

"""Stands for another CAD program in the tests of drawing files.

    other_program.py make FOLDER            a drawing with everything it knows, one a release
    other_program.py audit FILE [save]      prints what is wrong with a drawing, and may save it anew
    other_program.py compare FOLDER OTHER   prints what is wrong with the drawings of the other folder and
                                            what they have lost
    other_program.py survey FILE            a surveyor's drawing: points as blocks with heights, two break
                                            lines, and a frame at height 0
"""
import re
import sys
from collections import Counter
from pathlib import Path

import ezdxf
from ezdxf.entities import factory
from ezdxf.lldxf.extendedtags import ExtendedTags
from ezdxf.lldxf.tagwriter import TagCollector
from ezdxf.sections.headervars import HEADER_VAR_MAP

RELEASES = ['R12', 'R2000', 'R2004', 'R2007', 'R2010', 'R2013', 'R2018']


def add_what_release_12_knows(doc):
    space = doc.modelspace()
    doc.header['$LTSCALE'] = 0.25
    doc.appids.new('OTHERAPP')
    doc.layers.new('Čmrlj', dxfattribs={'color': 3, 'linetype': 'DASHED'})
    doc.layers.new('Off', dxfattribs={'color': -5})
    doc.ucs.new('Slope', dxfattribs={'origin': (1, 2, 3)})
    doc.views.new('Whole', dxfattribs={'center': (5, 5), 'height': 10})

    block = doc.blocks.new('Znak š', base_point=(1, 1))
    block.add_line((0, 0), (1, 1))
    block.add_attdef('TAG', (0, 0), 'text', dxfattribs={'prompt': 'Vpiši'})
    array = {'rotation': 30, 'xscale': 2, 'yscale': 2, 'column_count': 2, 'column_spacing': 5}
    space.add_blockref('Znak š', (3, 4), dxfattribs=array).add_attrib('TAG', 'vrednost žabe', (3, 4))

    attributes = {'layer': 'Čmrlj', 'color': 2, 'thickness': 0.5, 'extrusion': (0, 0, -1)}
    line = space.add_line((0, 0, 0), (1, 2, 3), dxfattribs=attributes)
    line.set_xdata('OTHERAPP', [(1000, 'some text'), (1010, (1, 2, 3)), (1070, 5), (1071, 70000), (1040, 1.5),
                                (1002, '{'), (1005, line.dxf.handle), (1002, '}')])
    space.add_point((1, 2))
    space.add_circle((1, 2), 3)
    space.add_arc((1, 2), 3, 350, 20)
    space.add_arc((1, 2, 3), 3, 350, 20, dxfattribs={'extrusion': (0, -0.6, 0.8)})
    front = {'extrusion': (0, -1, 0), 'rotation': 30, 'height': 2}
    space.add_text('Pogled č', dxfattribs=front).set_pos((1, 2, 3), align='MIDDLE')
    space.add_blockref('Znak š', (3, 4), dxfattribs={'extrusion': (1, 0, 0)})
    space.add_text('Črta 100% č', dxfattribs={'height': 2.5, 'style': 'OpenSans'}).set_pos((1, 1), align='MIDDLE')
    space.add_solid([(0, 0), (1, 0), (0, 1), (1, 1)])
    space.add_trace([(0, 0), (1, 0), (0, 1), (1, 1)])
    space.add_3dface([(0, 0, 0), (1, 0, 1), (1, 1, 2), (0, 1, 3)])
    space.add_polyline2d([(0, 0, 0, 0, 0.5), (1, 0, 0.1, 0.2, 0), (1, 1, 0, 0, 0)], format='xyseb')
    fitted = space.add_polyline2d([(0, 0), (1, 0), (1, 1)], dxfattribs={'flags': 128 | 2, 'smooth_type': 6})
    fitted.vertices[1].dxf.flags = 2
    fitted.vertices[1].dxf.tangent = 45
    fitted.vertices[1].dxf.layer = 'Off'
    fitted.vertices[1].set_xdata('OTHERAPP', [(1000, 'surveyed')])
    space.add_polyline3d([(0, 0, 1), (1, 0, 2), (1, 1, 3)])
    mesh = space.add_polymesh((3, 3))
    for i in range(3):
        for j in range(3):
            mesh.set_mesh_vertex((i, j), (i, j, i * j))
    space.add_polyface().append_faces([[(0, 0, 0), (1, 0, 0), (1, 1, 0), (0, 1, 1)]])
    space.add_linear_dim(base=(3, 2), p1=(0, 0), p2=(3, 0)).render()
    space.add_aligned_dim(p1=(0, 0), p2=(3, 3), distance=1).render()
    space.add_radius_dim(center=(0, 0), radius=2.5, angle=45).render()
    space.add_angular_dim_2l(base=(0, 5), line1=((-1, 0), (-3, 4)), line2=((1, 0), (3, 4))).render()
    return line


def add_table_style(doc):
    """With a text style, a height, a colour and borders of its own for each kind of row."""
    rows = ''
    for size in (2, 3, 4):
        doc.styles.new(f'ROW{size}')
        colours = ''.join(f'{code}\n{size * code % 250}\n' for code in range(64, 70))
        rows += f'7\nROW{size}\n140\n{size}\n170\n2\n62\n{size}\n274\n35\n284\n1\n{colours}'
    styles = doc.rootdict['ACAD_TABLESTYLE']
    record = f'0\nTABLESTYLE\n5\n{doc.entitydb.next_handle()}\n330\n{styles.dxf.handle}\n100\nAcDbTableStyle\n{rows}'
    styles['Načrt'] = style = factory.load(ExtendedTags.from_text(record), doc)
    factory.bind(style, doc)
    doc.objects.add_object(style)


def add_what_is_set_by_hand(doc):
    """What only shows when somebody works on with the drawing."""
    space = doc.modelspace()
    doc.layers.new('site|road', dxfattribs={'flags': 48})  # of a referenced drawing
    doc.dimstyles.duplicate_entry('Standard', 'Kote Č').dxf.dimscale = 0
    add_table_style(doc)
    space.add_leader([(0, 0), (9, 9)], 'Kote Č')
    space.add_linear_dim(base=(0, -20), p1=(0, -10), p2=(50, -10), location=(20, -30), text='<> m').render()
    space.add_mtext('framed', dxfattribs={'bg_fill': 16, 'box_fill_scale': 1.5})

    outline = space.add_lwpolyline([(0, 0), (10, 0), (10, 10)], close=True)
    outline.dxf.flags |= 128  # the linetype runs through the vertices
    hatch = space.add_hatch(dxfattribs={'hatch_style': 2})
    hatch.associate(hatch.paths.add_polyline_path(outline.get_points('xy')), [outline])
    hatch.set_seed_points([(9, 1), (8, 2)])
    edges = space.add_hatch().paths.add_edge_path()
    edges.add_spline(control_points=[(0, 0), (5, 9), (9, 5), (0, 0)], knot_values=[0, 0, 0, 0, 1, 1, 1, 1])
    space.add_hatch().paths.add_edge_path().add_ellipse((5, 5), (4, 0), 0.5, 0, 360)

    marks = space.add_blockref('Znak š', (7, 7))
    marks.add_attrib('TAG', 'na sredini').set_pos((5, 5), align='MIDDLE_CENTER')
    marks.add_attrib('TAG', 'zrcaljeno', (7, 7)).dxf.text_generation_flag = 2


def add_what_later_releases_know(doc, line):
    add_what_is_set_by_hand(doc)
    space = doc.modelspace()
    line.dxf.lineweight = 35
    line.set_app_data('OTHERDATA', [(70, 1), (40, 0.5)])
    sheet = doc.layout('Layout1')
    sheet.add_text('Na listu', dxfattribs={'height': 5}).set_pos((10, 10))
    sheet.add_viewport(center=(100, 100), size=(50, 50), view_center_point=(5, 5), view_height=10)
    doc.layouts.new('Drugi list').add_line((0, 0), (5, 5))

    space.add_lwpolyline([(0, 0, 0.1, 0.2, 0), (1, 0, 0, 0, 1), (1, 1, 0, 0, 0)], format='xyseb')
    space.add_mtext('Prva\\PDruga {\\H2;velika} ž' + 'x' * 300, dxfattribs={'char_height': 0.7})
    space.add_ellipse((0, 0), (3, 0), 0.3, 0, 2)
    space.add_ray((0, 0), (1, 0))
    space.add_xline((0, 0), (1, 1))
    space.add_spline([(0, 0, 0), (1, 2, 0), (3, 1, 0), (5, 5, 0)])
    space.add_hatch(color=2).paths.add_polyline_path([(0, 0), (5, 0, 0.4), (5, 5)], is_closed=True)
    pattern = space.add_hatch(color=3)
    pattern.set_pattern_fill('ANSI31', scale=0.5)
    pattern.paths.add_polyline_path([(0, 0), (5, 0), (5, 5)])
    space.add_leader([(0, 0), (5, 5), (8, 5)])
    space.add_mline([(0, 0), (5, 0), (5, 5)])
    with space.add_mesh().edit_data() as data:
        data.vertices = [(0, 0, 0), (1, 0, 0), (1, 1, 0)]
        data.faces = [(0, 1, 2)]
    space.add_image(doc.add_image_def('slika ž.png', (100, 50)), (0, 0), (10, 5))
    space.add_wipeout([(0, 0), (3, 3)])

    doc.groups.new('skupina').extend(list(space)[:3])
    doc.materials.new('Beton')
    record = line.new_extension_dict().add_xrecord('DATA')
    record.reset([(1, 'ž ^ text'), (5, 'ABC'), (40, 1.5), (330, line.dxf.handle), (102, '{X'), (70, 1),
                  (102, '}'), (1071, 5), (290, 1)])
    doc.rootdict.add_xrecord('OTHER').reset([(1, 'a'), (1, 'b'), (62, 3), (8, '0')])


def make(folder):
    for release in RELEASES:
        doc = ezdxf.new(release, setup=True)
        line = add_what_release_12_knows(doc)
        if release != 'R12':
            add_what_later_releases_know(doc, line)
        doc.saveas(Path(folder) / f'{release}.dxf')


def survey(file):
    doc = ezdxf.new('R2010', setup=True)
    space = doc.modelspace()
    block = doc.blocks.new('GEO_TOČKA')
    block.add_circle((0, 0), 0.3)
    block.add_attdef('KOTA', (0.5, 0), dxfattribs={'height': 1})
    block.add_attdef('ŠT', (0.5, 1.5), dxfattribs={'height': 1})
    # The ground rises by 0.1 a metre to the east.
    for number in range(100):
        x, y = 500000 + number % 10 * 10, 100000 + number // 10 * 10
        space.add_blockref('GEO_TOČKA', (x, y)).add_auto_attribs(
            {'KOTA': f'{300 + (x - 500000) / 10:.2f}', 'ŠT': f'D{number}'})
    space.add_polyline3d([(500005, 100005, 300.5), (500045, 100025, 304.5), (500085, 100005, 308.5)])
    space.add_lwpolyline([(500033, 100052), (500033, 100088)], dxfattribs={'elevation': 303.3})
    space.add_lwpolyline([(499990, 99990), (500100, 99990), (500100, 100100)], close=True)
    doc.saveas(file)


def print_faults(doc):
    findings = doc.audit()
    for entry in findings.errors + findings.fixes:
        print(entry.code, entry.message)


def audit(file, save=None):
    doc = ezdxf.readfile(file)
    print_faults(doc)
    if save:
        doc.save()


# What may be said in another way: the text "<>" of a measure.
FREE_CODES = {
    'DIMENSION': {1}, 'LTYPE': {5},
    'DICTIONARY': {350, 360}, 'BLOCK': {67}, 'ENDBLK': {67},
}


def groups(entity, free):
    collector = TagCollector(dxfversion='AC1032', optional=True)
    entity.export_dxf(collector)
    for code, value in collector.tags:
        if isinstance(value, float):
            value = round(value, 9)
        if isinstance(value, str):
            value = re.sub(r'\\U\+(....)', lambda found: chr(int(found[1], 16)), value).upper()
        if code not in free:
            yield code, value


def compare(folder, other):
    for release in RELEASES:
        old, new = (ezdxf.readfile(Path(place) / f'{release}.dxf') for place in (folder, other))
        # Release 12 has no owners and nothing but entities and tables.
        free = {330, 340, 342, 347, 390} if release == 'R12' else set()
        # The reader gives a mark of the end to each reference that may have attributes.
        kept_types = {'SEQEND'} | ({'TABLE', 'BLOCK_RECORD', 'DICTIONARY', 'ACDBDICTIONARYWDFLT'} if release == 'R12' else set())
        known = set(line.strip() for line in open(Path(folder) / f'{release}.dxf', errors='replace'))
        for handle, entity in old.entitydb.items():
            kind = entity.dxftype()
            if kind in kept_types or handle not in known:
                continue
            same = new.entitydb.get(handle)
            if same is None or same.dxftype() != kind:
                print(release, 'lost', entity)
                continue
            free_here = free | FREE_CODES.get(kind, set())
            lost = Counter(groups(entity, free_here)) - Counter(groups(same, free_here))
            if lost:
                print(release, entity, 'lost', list(lost))
        print_faults(new)
        for name in set(old.header.varnames()) - set(new.header.varnames()):
            if HEADER_VAR_MAP[name].maxdxf >= 'AC1032':
                print(release, 'lost', name)


globals()[sys.argv[1]](*sys.argv[2:])

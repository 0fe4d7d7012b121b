"""What stands about in the snow."""
import math

from mathutils import Matrix, Vector

from kit import cylinder, icosphere, lathe, mix, shade

from levels.parts.props import thick_sheet
from levels.scene import COURSE, turned

SIDES = 10                        # of a log in a pile: with fewer, its side is a sawtooth to whoever looks along it
HANGER = 3.1                      # metres from a cabin's floor to its cable


def log_stack(level, box):
    """Trunks that fill a box, with snow on top."""
    (width, depth), (x, y) = box.size, box.middle
    place, long, wide = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth), min(width, depth)
    rows = max(2, round(box.height / 0.4))
    radius = box.height / rows / 2 * 1.02
    across = max(1, round(wide / (2 * radius)))
    for row in range(rows):
        for i in range(across):
            shift = (i + 0.5 - across / 2) * wide / across
            length, z = long * level.random.uniform(0.985, 1.0), radius * 0.98 * (1 + 2 * row)
            log = cylinder(radius, length, SIDES, centre=(-long / 2, shift, z), axis='x')
            for end, side in ((-long / 2, -1), (length - long / 2, 1)):
                year_rings(level, place @ Matrix.Translation((end, shift, z)), radius, side)
            if 0 < i < across - 1 and row < rows - 1:                      # only the ends show
                level.add('Props', (log[0], log[1][SIDES:]), level.vary('cut', 0.05), place)
                continue
            bark, cut = level.vary('bark', 0.07), level.vary('cut', 0.05)
            level.add('Props', log, lambda _, face, bark=bark, cut=cut: cut if face >= SIDES else bark, place)
    for side in (-long * 0.32, long * 0.32):
        for edge in (-wide / 2 - 0.07, wide / 2 - 0.01):
            level.block('Props', side - 0.05, side + 0.05, edge, edge + 0.08, 0, box.height + 0.02, 'wood2', place, 'b')
            snow_cap(level, place @ Matrix.Translation((side, edge + 0.04, box.height + 0.02)), -0.07, 0.07, -0.055, 0.055, 0.05)
    ends = long / 2 - 0.15                                               # the cut ends look out from under the snow that they carry
    snow_heap(level, place @ Matrix.Translation((0, 0, box.height - 0.13)), -ends, ends, -wide / 2, wide / 2, 0.26)
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def year_rings(level, place, radius, side):
    """On the cut end of a log that looks to +x or -x."""
    turn = math.pi * (place.translation.y + 3 * place.translation.z)          # each lies as it fell
    for coat, (share, corners, tone) in enumerate(((0.82, 8, 0.80), (0.70, 8, 1.05), (0.26, 5, 0.74)), 1):
        ring = [Vector((side * 0.003 * coat, radius * share * math.cos(a), radius * share * math.sin(a))) for a in (turn + side * 2 * math.pi * k / corners for k in range(corners))]
        level.add('Props', (ring, [tuple(range(corners))]), shade(level.colour('cut'), tone), place)


def hay_stack(level, box):
    """Bales that fill a box."""
    (width, depth), layers = box.size, max(1, round(box.height / 0.8))
    along, across, is_long = max(width, depth), min(width, depth), width >= depth
    place = turned(*box.middle, box.z, 0 if is_long else 90)
    count = max(1, round(along / 1.3))
    for layer in range(layers):
        for i in range(count):
            a, b = i * along / count + 0.02 - along / 2, (i + 1) * along / count - 0.02 - along / 2
            low, high = layer * box.height / layers, (layer + 1) * box.height / layers - 0.02
            bale(level, place, a, b, across / 2, low, high)
            for side, ends in ((0, (a, b)), (180, (-b, -a))):
                straws(level, place @ turned(degrees=side), across / 2, *ends, low, high)
        for side in (-90, 90):                                           # the ends of the stack
            straws(level, place @ turned(degrees=side), along / 2 - 0.02, -across / 2, across / 2, low, high)
    dark_core(level, box, 0.07, '#7a5630')
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def bale(level, place, start, end, half, low, high):
    """Pressed straw in two red bands, lighter along its edges, where it frays."""
    side, middle = level.vary('bale', 0.04), place @ Vector(((start + end) / 2, 0, (low + high) / 2))

    def colour(centre, _):
        is_edge = sum(abs(distance) > 0.01 for distance in centre - middle) > 1
        return level.colour('straws') if is_edge else side
    level.block('Props', start, end, -half, half, low, high, colour, place, bevel=0.045)
    for share in (0.28, 0.68):
        band = start + (end - start) * share
        level.block('Props', band, band + 0.05, -half - 0.012, half + 0.012, low + 0.02, high + 0.012, 'red', place, 'lrb')


def straws(level, place, half, start, end, low, high):
    """What stands out of one side of a bale that was bound in a hurry: some on it, more along its upper edge."""
    rough, tones = level.random.uniform, (shade(level.colour('bale'), 0.76), level.colour('straws'))
    for i in range(4):
        x, z = rough(start + 0.1, end - 0.34), low + (high - low) * (0.16 + 0.18 * i + rough(-0.05, 0.05))
        straw = [(x, z), (x + rough(0.16, 0.3), z + rough(-0.07, 0.07)), (x + 0.02, z + 0.034)]
        level.add('Props', ([Vector((u, -half - 0.006, v)) for u, v in straw], [(0, 1, 2)]), tones[i % 2], place)
    count = round((end - start) / 0.18)
    for i in range(count):
        x, wide = start + 0.05 + (end - start - 0.1) * (i + rough(0.1, 0.6)) / count, rough(0.04, 0.07)
        straw = [(x, high - rough(0.1, 0.2)), (x + wide, high - 0.08), (x + rough(-0.05, 0.12), high + rough(0.0, 0.035))]
        level.add('Props', ([Vector((u, -half - 0.008, v)) for u, v in straw], [(0, 1, 2)]), tones[min(i % 3, 1)], place)


def dark_core(level, box, inset, colour):
    """What shows between the pieces that fill a box, so that nobody sees through."""
    level.layer('Gaps', 0.5, is_whole=True)                              # nobody sees enough of it to keep it
    level.block('Gaps', box.x0 + inset, box.x1 - inset, box.y0 + inset, box.y1 - inset, box.z, box.z + box.height - 0.1, colour, skip='b')


def snow_bricks(level, box):
    """A wall that children built."""
    (width, depth), rows = box.size, max(2, round(box.height / 0.4))
    along = max(width, depth)
    for row in range(rows):
        count = max(1, round(along / 0.7))
        for i in range(count):
            a, b = i * along / count, (i + 1) * along / count - 0.015
            low, high = box.z + row * box.height / rows, box.z + (row + 1) * box.height / rows - 0.015
            push = level.random.uniform(-0.02, 0.02)
            sides = ((box.x0 + a, box.x0 + b, box.y0 + push, box.y1 + push) if width >= depth else
                     (box.x0 + push, box.x1 + push, box.y0 + a, box.y0 + b))
            level.block('Props', *sides, low, high, level.vary('snow', 0.025), skip='' if row == rows - 1 else 'tb')
    dark_core(level, box, 0.06, '#3f4c5c')
    level.solid_block('Ground', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def snow_cap(level, matrix, x0, x1, y0, y1, height, layer='Props'):
    """A soft slab of snow on something flat; too thin to matter for players."""
    inset = min(0.12, height)
    low = [Vector(p) for p in ((x0, y0, 0), (x1, y0, 0), (x1, y1, 0), (x0, y1, 0))]
    high = [Vector(p) for p in ((x0 + inset, y0 + inset, height), (x1 - inset, y0 + inset, height), (x1 - inset, y1 - inset, height),
                                (x0 + inset, y1 - inset, height))]
    faces = [(0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7), (4, 5, 6, 7)]
    level.add(layer, (low + high, faces), level.vary('snow', 0.01), matrix)


def snow_heap(level, matrix, x0, x1, y0, y1, height, layer='Props'):
    """Snow on something that players lean on, where it fills much of their view: a crest that wanders between a few large facets, and a darker rim.
    Its top is bluer than snow is elsewhere, or the sun would burn it to one white."""
    top, rim = (mix(level.colour('snow'), level.colour('blue'), share) for share in (0.27, 0.42))
    count, rough = max(2, round((x1 - x0) / 0.9)), level.random.uniform
    middle, half = (y0 + y1) / 2, (y1 - y0) / 2
    inwards = [1, *[0] * (count - 1), -1]                               # at both ends its sides lean back
    xs = [x0 + (x1 - x0) * (i + (0 if inwards[i] else rough(-0.2, 0.2))) / count for i in range(count + 1)]
    profile = ((0.03, 0.0, 0.027), (0.0, 0.38, 0.0), (min(0.16, half / 3), 0.80, 0.144))              # from its foot to its shoulder: back, up, and back at the ends
    near, far = ([[Vector((x + end * lean, middle + side * (half - back), up * height)) for back, up, end in profile] for x, lean in zip(xs, inwards)] for side in (-1, 1))
    crest = [Vector((x + 0.284 * lean, middle + half * (0.34, -0.26)[i % 2] * rough(0.7, 1.2), height * rough(0.94, 1.0))) for i, (x, lean) in enumerate(zip(xs, inwards))]

    def add(corners, colour, order):
        level.add(layer, (corners[::order], [tuple(range(len(corners)))]), colour, matrix)

    def add_side(a, b, order):
        """Between two profiles."""
        add([a[0], b[0], b[1], a[1]], shade(rim, 0.92), order)
        add([a[1], b[1], b[2], a[2]], rim, order)
    for i in range(count):
        for side, order, tones in ((near, 1, (1.08, 0.97)), (far, -1, (0.88, 1.02))):
            (*_, a), (*_, b) = side[i:i + 2]
            is_folded = (i + (side is far)) % 2        # along one diagonal of the slope or the other
            add_side(*side[i:i + 2], order)
            add([a, b, crest[i + is_folded]], shade(top, tones[0] * rough(0.98, 1.02)), order)
            add([crest[i], a if is_folded else b, crest[i + 1]], shade(top, tones[1] * rough(0.98, 1.02)), order)
    for i, order in ((0, -1), (count, 1)):
        add_side(near[i], far[i], order)
        add([near[i][2], far[i][2], crest[i]], shade(top, 0.97), order)


def drift(level, x, y, z, radius, height=0.22, stretch=1.0, degrees=0.0):
    """A shallow heap of snow against a wall or a trunk, along x or y. Players walk through it, and the dead lie on it."""
    profile = [(radius, -0.02), (radius * 0.72, height * 0.55), (radius * 0.34, height * 0.95), (0.0, height)]
    corners, faces = lathe(profile, 9, cap_start=False, cap_end=False)
    rough = level.random.uniform
    corners = [Vector((p.x * rough(0.88, 1.1), p.y * rough(0.88, 1.1), p.z)) for p in corners]
    level.add('Ground', (corners, faces), level.vary('snow', 0.012), turned(x, y, z, degrees) @ Matrix.Diagonal((stretch, 1, 1, 1)))
    along, across = 0.6 * radius * stretch, 0.6 * radius
    if degrees:
        along, across = across, along
    level.loose_ground.append(('Ground', (x - along, x + along, y - across, y + across, z - 1.0, z + 0.8 * height)))


def snowman(level, x, y, z=0.0, degrees=0.0):
    place = turned(x, y, z, degrees)
    for radius, height in ((0.46, 0.36), (0.33, 0.98), (0.23, 1.44)):
        level.add('Round', icosphere(radius, 2, 1, 0.0, (1, 1, 0.94), (0, 0, height)), 'snow', place)
    level.add('Props', lathe([(0.30, 1.60), (0.30, 1.63), (0.17, 1.64), (0.16, 1.90), (0.0, 1.90)], 9, cap_end=False), 'night', place)
    level.add('Props', lathe([(0.285, 1.17), (0.31, 1.22), (0.27, 1.28)], 10, cap_start=False, cap_end=False), 'red', place)
    level.add('Props', cylinder(0.035, 0.22, 5, end_radius=0.004, centre=(0, -0.21, 1.45), axis='-y'), 'orange', place)
    for across in (-0.08, 0.08):
        level.add('Props', icosphere(0.028, 1, centre=(across, -0.205, 1.52)), 'night', place)
    figure = [(0.3, 0), (0.46, 0.36), (0.28, 0.72), (0.33, 0.98), (0.19, 1.25), (0.23, 1.44), (0.17, 1.64), (0.16, 1.9)]
    level.solid('Ground', lathe(figure, 9), place)
    level.fence(-0.38, 0.38, -0.38, 0.38, 0, 1.65, place)


def firewood(level, x, y, z=0.0, degrees=0.0, length=2.2):
    """Split logs, stacked against the wall behind them (towards +y) up to a player's chest."""
    place = turned(x, y, z, degrees)
    for post in (-length / 2, length / 2 - 0.08):
        level.block('Props', post, post + 0.08, -0.42, -0.02, 0, 1.25, 'dark', place, 'bk')
    for row in range(5):
        for i in range(int(length / 0.27)):
            across = -length / 2 + 0.2 + i * 0.27 + (row % 2) * 0.06
            log = cylinder(0.125, 0.36, 5, centre=(across, -0.40 + level.random.uniform(0, 0.05), 0.13 + row * 0.22), axis='y')
            level.add('Props', (log[0], log[1][:6]), level.vary('cut', 0.08), place)
    snow_cap(level, place @ Matrix.Translation((0, 0, 1.22)), -length / 2 - 0.06, length / 2 + 0.06, -0.46, 0, 0.12)
    level.solid_block('Wood', -length / 2, length / 2, -0.42, 0.05, 0, 1.25, place)


def sledge(level, x, y, z=0.0, degrees=0.0):
    """A big sledge loaded with sacks."""
    place = turned(x, y, z, degrees)
    for side in (-0.42, 0.38):
        level.block('Props', -1.0, 0.95, side, side + 0.05, 0.02, 0.09, 'red', place)
        level.add('Props', ([Vector(p) for p in ((0.95, side, 0.02), (1.3, side, 0.36), (1.24, side, 0.40), (0.95, side, 0.09))],
                            [(0, 1, 2, 3), (3, 2, 1, 0)]), 'red', place)
        for post in (-0.8, 0, 0.8):
            level.block('Props', post - 0.03, post + 0.03, side, side + 0.05, 0.09, 0.36, 'dark', place, 'tb')
    for plank in range(4):
        level.block('Props', -1.0, 1.0, -0.45 + plank * 0.23, -0.26 + plank * 0.23, 0.36, 0.41, 'plank', place)
    for i, (sx, sy, sz) in enumerate(((-0.6, 0, 0.66), (0.05, 0.08, 0.68), (0.62, -0.06, 0.64), (-0.28, 0, 1.02), (0.3, 0.02, 1.0))):
        level.add('Round', icosphere(0.36, 2, i, 0.06, (1.0, 1.05, 0.78), (sx, sy, sz)),
                  level.vary(('hay', 'teal', 'hay', 'red', 'hay')[i], 0.04), place)
    level.solid_block('Wood', -1.0, 1.0, -0.45, 0.46, 0.36, 0.41, place)
    level.solid_heap('Cardboard', -0.95, 0.97, -0.4, 0.42, 0.41, 1.25, (0.6, 0.7), place)
    level.fence(-1.0, 1.0, -0.46, 0.46, 0, 1.15, place)


def stone_wall(level, x0, x1, y0, y1, z, height, snow=0.16):
    """Grey stones with snow along the top."""
    level.block('Masonry', x0, x1, y0, y1, z, z + height, 'rock', skip='b')
    for matrix, length in ((turned(x0, y0, z), x1 - x0), (turned(x1, y0, z, 90), y1 - y0),
                           (turned(x1, y1, z, 180), x1 - x0), (turned(x0, y1, z, -90), y1 - y0)):
        ledges(level, 'Walk', matrix, length, height)
        if length < 0.6:
            courses(level, 'Walk', matrix, length, height)
    rim, foot = (x0 - 0.06, x1 + 0.06, y0 - 0.06, y1 + 0.06), z + height - 0.04          # it hangs over the stones: from below, one must not see into it
    snow_cap(level, Matrix.Translation((0, 0, foot)), *rim, snow + 0.04, 'Walk')
    level.layer('Gaps', 0.5, is_whole=True)
    level.block('Gaps', *rim, foot, foot, 'field', skip='fklrt')
    level.solid_block('Concrete', x0, x1, y0, y1, z, z + height + snow * 0.7)


def courses(level, layer, matrix, length, height):
    """The end of a wall, where one stone lies on the other: whoever takes cover there sees nothing else."""
    for k in range(math.ceil(height / (2 * COURSE))):
        low, high = 2 * k * COURSE + 0.012, min(2 * (k + 1) * COURSE - 0.012, height)
        joints = (0.0, length * (0.34, 0.62)[k // 2 % 2], length) if k % 2 and length > 0.4 else (0.0, length)
        for i, (left, right) in enumerate(zip(joints, joints[1:])):
            level.panel(layer, left + 0.012, right - 0.012, -0.012, low, high, shade(level.colour('rock'), (1.14, 0.80, 1.02, 0.90)[(k + 2 * i) % 4]), matrix)


def ledges(level, layer, matrix, length, height):
    """Snow that stuck between the courses of a wall that runs along +x."""
    columns, rows = int((length - 0.1) / 0.8), int((height - 0.1) / 0.36)
    for i in range(columns):
        for k in range(rows):
            if level.random.random() > 0.24:
                continue
            x, z = 0.05 + (i + level.random.uniform(0, 0.2)) * 0.8, k * 2 * COURSE - 0.012
            shown = shade(level.colour('snow'), level.random.choice((0.92, 0.95, 0.98, 1.0)))
            long, thick = level.random.uniform(0.4, 0.62), level.random.uniform(0.22, 0.3) * 0.14
            if 0 < k and z + thick < height:
                level.panel(layer, x, x + long, -0.012, z, z + thick, shown, matrix)


def skis(level, x, y, z, degrees, colour='red'):
    """Two pairs that lean against the wall behind them (towards +y)."""
    for i, shown in enumerate((colour, colour, 'white', 'white')):
        lean = turned(x, y, z, degrees) @ Matrix.Translation(((i // 2) * 0.5 + (i % 2) * 0.12, -0.42, 0)) @ Matrix.Rotation(-0.2, 4, 'X')
        level.block('Props', -0.045, 0.045, -0.012, 0.012, 0, 1.75, shown, lean, 'b')
        level.block('Props', -0.04, 0.04, -0.05, -0.012, 0.78, 0.92, 'night', lean)


def icicles(level, matrix, x0, x1, y, z):
    """Small points of ice under the eaves."""
    x = x0
    while x < x1:
        length = level.random.uniform(0.12, 0.42)
        if length > 0.16:                                                # nobody sees shorter ones from the ground
            tip = [Vector(point) for point in ((x - 0.03, y, z), (x + 0.03, y, z), (x, y + 0.01, z - length))]
            level.add('Roofs', (tip, [(0, 2, 1), (1, 2, 0)]), 'ice', matrix)
        x += level.random.uniform(0.18, 0.7)


def fence(level, start, end, z, height=1.0, end_z=None):
    """Posts and two rails between two points (x, y); thin wood that bullets pass."""
    a, b = Vector((*start, z)), Vector((*end, z if end_z is None else end_z))
    length, flat = (b - a).length, Vector((b.x - a.x, b.y - a.y, 0))
    turn = math.degrees(math.atan2(flat.y, flat.x))
    count = max(2, round(length / 1.7) + 1)
    for i in range(count):
        post = a.lerp(b, i / (count - 1))
        level.block('Walk', -0.07, 0.07, -0.07, 0.07, 0, height, 'dark', turned(*post, turn), 'b')
        snow_cap(level, turned(post.x, post.y, post.z + height, turn), -0.09, 0.09, -0.09, 0.09, 0.07, 'Walk')
    slope = math.atan2(b.z - a.z, flat.length)
    rail = turned(*a, turn) @ Matrix.Rotation(-slope, 4, 'Y')
    for low in (0.35, 0.72):
        level.block('Walk', 0, length, -0.03, 0.03, low * height, low * height + 0.12, 'plank', rail, 'lr')
    level.fence(0, length, -0.07, 0.07, 0, height, rail)


def gondola(level, x, y, z, degrees, colour='red', size=None):
    """A cabin that hangs on its cable, HANGER times its size above it, or without a size stands on the ground."""
    place = turned(x, y, z, degrees, size or 1.0)
    level.block('Roofs', -1.3, 1.3, -0.9, 0.9, 0, 0.85, colour, place, bevel=0.12)
    level.block('Roofs', -1.22, 1.22, -0.82, 0.82, 0.85, 1.65, 'night', place, 'tb')
    for cx in (-1.22, 1.12):
        for cy in (-0.84, 0.74):
            level.block('Roofs', cx, cx + 0.1, cy, cy + 0.1, 0.85, 1.65, 'white', place, 'tb')
    level.block('Roofs', -1.32, 1.32, -0.92, 0.92, 1.65, 1.85, 'white', place, bevel=0.05)
    snow_cap(level, place @ Matrix.Translation((0, 0, 1.85)), -1.2, 1.2, -0.8, 0.8, 0.14, 'Roofs')
    if size:
        level.block('Roofs', -0.05, 0.05, -0.05, 0.05, 1.85, HANGER, 'night', place, 'tb')


def cable(level, start, end, sag=0.8, parts=6):
    a, b = Vector(start), Vector(end)
    points = [a.lerp(b, i / parts) - Vector((0, 0, sag * 4 * (i / parts) * (1 - i / parts))) for i in range(parts + 1)]
    side = (b - a).cross(Vector((0, 0, 1))).normalized() * 0.03
    for p, q in zip(points, points[1:]):
        for order in ((p - side, q - side, q + side, p + side), (p + side, q + side, q - side, p - side)):
            level.quad('Roofs', *order, 'night')
        up = Vector((0, 0, 0.03))
        for order in ((p - up, q - up, q + up, p + up), (p + up, q + up, q - up, p - up)):
            level.quad('Roofs', *order, 'night')


def lift_mast(level, x, y, foot, top, across):
    """Carries both cables of a lift, which hang `across` metres apart."""
    level.block('Roofs', x - 0.22, x + 0.22, y - 0.22, y + 0.22, foot, top + 0.25, 'night', skip='tb')
    level.block('Roofs', x - across / 2 - 0.5, x + across / 2 + 0.5, y - 0.16, y + 0.16, top + 0.1, top + 0.4, 'red')
    snow_cap(level, Matrix.Translation((0, 0, top + 0.4)), x - across / 2 - 0.52, x + across / 2 + 0.52, y - 0.2, y + 0.2, 0.12, 'Roofs')
    for side in (-across / 2, across / 2):
        level.add('Roofs', cylinder(0.34, 0.12, 8, centre=(x + side - 0.06, y, top - 0.18), axis='x'), 'white')


def well(level, x, y, z=0.0):
    """A stone well under a small snowy roof."""
    place = turned(x, y, z)
    level.add('Props', lathe([(1.0, 0), (1.0, 0.78), (1.08, 0.80), (1.08, 0.92), (0.74, 0.92), (0.72, 0.4)], 10, cap_start=False,
                             cap_end=False),
              lambda p, i: mix(level.colour('rock'), level.colour('snow'), 0.0 if p.z - z < 0.8 else 1.0), place)
    level.add('Props', cylinder(0.73, 0.42, 10), 'ice', place)
    for side in (-0.95, 0.95):
        level.block('Props', side - 0.07, side + 0.07, -0.07, 0.07, 0.8, 2.25, 'dark', place, 'tb')
    for order in (1, -1):
        slope = place @ Matrix.Rotation(0 if order > 0 else math.pi, 4, 'Z')
        level.quad('Props', (-1.25, -0.85, 2.0), (1.25, -0.85, 2.0), (1.25, 0, 2.72), (-1.25, 0, 2.72), 'snow', slope)
        level.quad('Props', (-1.25, 0, 2.6), (1.25, 0, 2.6), (1.25, -0.85, 1.88), (-1.25, -0.85, 1.88), 'dark', slope)
        level.quad('Props', (-1.25, -0.85, 1.88), (1.25, -0.85, 1.88), (1.25, -0.85, 2.0), (-1.25, -0.85, 2.0), 'snow', slope)
        level.quad('Props', (1.25, -0.85, 1.88), (1.25, 0, 2.6), (1.25, 0, 2.72), (1.25, -0.85, 2.0), 'snow', slope)
    level.solid('Concrete', cylinder(1.08, 0.95, 10), place)
    for side in (0, math.pi):
        slope = [(-1.25, -0.85, 1.88), (1.25, -0.85, 1.88), (1.25, 0, 2.6), (-1.25, 0, 2.6)]
        level.solid('Wood', thick_sheet(slope, 0.12), place @ Matrix.Rotation(side, 4, 'Z'))
    # Nobody reaches so far in, so nothing that was thrown may stay on it: a bomb would be lost.
    for width, depth in ((1.04, 0.42), (0.42, 1.04), (0.78, 0.78)):
        level.loose_ground.append(('Concrete', (x - width, x + width, y - depth, y + depth, z + 0.9, z + 1.95)))
    level.fence(-1.25, 1.25, -0.7, 0.7, 1.95, 2.65, place)
    level.fence(-1.25, 1.25, -0.7, 0.7, 2.65, 7, place)
    for side in (-0.95, 0.95):
        level.solid_block('Wood', side - 0.08, side + 0.08, -0.08, 0.08, 0.8, 2.3, place)

"""Things that stand about and give cover. Each draws itself and adds its own colliders."""
import math

from mathutils import Matrix, Vector

from kit import cylinder, icosphere, lathe, loft, mix, shade, turn

from levels.parts.plants import low_planting
from levels.scene import GLOW, airy, turned


def crate(level, x=0.0, y=0.0, z=0.0, degrees=0.0, size=1.0, place=None, solid=True):
    """`place` may stretch the crate of 1 m."""
    place = turned(x, y, z, degrees, size) if place is None else place
    boards, rails = level.vary('crate', 0.06), level.vary('crate2', 0.05)
    worn = mix(rails, level.colour('white'), 0.42)
    level.block('Props', -0.45, 0.45, -0.45, 0.45, 0.05, 0.95, boards, place, 'b')
    for side in range(4):
        face = place @ turn(90 * side, 'Z')
        level.block('Props', -0.50, -0.38, -0.50, -0.38, 0, 1, rails, face, 'kb')
        for z0, z1, hidden in ((0, 0.12, 'klrb'), (0.88, 1.0, 'klr')):
            level.block('Props', -0.38, 0.38, -0.495, -0.44, z0, z1, rails, face, hidden)
        brace = face @ Matrix.Translation((0, -0.45, 0.5)) @ turn(45 if side % 2 else -45, 'Y')
        level.panel('Props', -0.05, 0.05, -0.018, -0.54, 0.54, shade(rails, 1.08), brace)
        for seam in (-0.13, 0.13):                        # between its boards
            level.panel('Props', seam - 0.008, seam + 0.008, -0.455, 0.12, 0.88, shade(boards, 0.72), face)
        level.panel('Props', -0.5, -0.478, -0.505, 0, 1, worn, face)                     # where many have brushed past
    for plank in (-0.30, 0, 0.30):
        level.block('Props', plank - 0.138, plank + 0.138, -0.5, 0.5, 0.96, 1.012 if plank else 1.006,
                    level.vary(boards, 0.05), place, 'b')
    if solid:
        level.solid_block('Wood', -0.5, 0.5, -0.5, 0.5, 0, 1, place)


def barrel(level, x=0.0, y=0.0, z=0.0, colour='blue', place=None, solid=True):
    """`place` may stretch the barrel, which is 0.62 m wide and 0.93 m high."""
    place = turned(x, y, z) if place is None else place
    colour, lid = level.colour(colour), (place @ Vector((0, 0, 0.9))).z
    profile = [(0.285, 0), (0.31, 0.31), (0.29, 0.33), (0.31, 0.62), (0.285, 0.93), (0.245, 0.93), (0.24, 0.905)]
    level.add('Props', lathe(profile, 8, cap_start=False), lambda p, _: shade(colour, 0.8) if p.z > lid else colour, place)
    if solid:
        level.solid('ThinMetal', cylinder(0.30, 0.93, 8), place)


def awning(level, matrix, width, depth, low, high, colour, other='white', solid=True):
    """Striped cloth with a scalloped edge, seen from both sides."""
    stripes = max(4, round(width / 0.34))
    stripes += stripes % 2
    each = width / stripes
    for i in range(stripes):
        shown = level.colour(colour if i % 2 else other)
        a, b = -width / 2 + i * each, -width / 2 + (i + 1) * each
        cloth = [Vector((a, 0, high)), Vector((a, -depth, low)), Vector((b, -depth, low)), Vector((b, 0, high))]
        hem = [Vector((a, -depth, low)), Vector((a, -depth, low - 0.16)), Vector(((a + b) / 2, -depth, low - 0.24)),
               Vector((b, -depth, low - 0.16)), Vector((b, -depth, low))]
        level.add('Props', (cloth, [(0, 1, 2, 3)]), shown, matrix)
        level.add('Props', (hem, [(0, 1, 2, 3, 4)]), shown, matrix)
        level.add('Props', ([p + Vector((0, 0.015, 0)) for p in hem], [(4, 3, 2, 1, 0)]), shown, matrix)
    lining = [(x, y, z - 0.025) for x, y, z in ((-width / 2, 0, high), (width / 2, 0, high), (width / 2, -depth, low), (-width / 2, -depth, low))]
    level.quad('Props', *lining, mix(level.colour(colour), (1.0, 1.0, 1.0), 0.55), matrix)         # pale, as light comes through: dark stripes below look like slats
    if not solid:
        return
    sheet = [(-width / 2, -depth, low - 0.04), (width / 2, -depth, low - 0.04), (width / 2, 0, high - 0.04), (-width / 2, 0, high - 0.04)]
    level.solid('Cardboard', thick_sheet(sheet, 0.05), matrix)


def thick_sheet(corners, thickness):
    """A closed slab on four corners given counter-clockwise from above."""
    below = [Vector(p) for p in corners]
    points = below + [p + Vector((0, 0, thickness)) for p in below]
    return points, [(3, 2, 1, 0), (4, 5, 6, 7), (0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7)]


def planter(level, x0, x1, y0, y1, height=1.0, colour='white', z=0.0):
    """A low wall to crouch behind, with plants on top. Whoever stands behind it is seen from the chest up."""
    top = z + height
    level.block('Props', x0, x1, y0, y1, z, top - 0.08, colour, skip='b')
    level.block('Props', x0 - 0.05, x1 + 0.05, y0 - 0.05, y1 + 0.05, top - 0.09, top, 'stone3')
    level.block('Props', x0 - 0.04, x1 + 0.04, y0 - 0.04, y1 + 0.04, z, z + 0.16, 'stone2', skip='bt')
    shown = level.colour(colour)
    for side in range(4):                                                 # panels, each worn along its upper edge
        long, front = (x1 - x0, (y1 - y0) / 2) if side % 2 == 0 else (y1 - y0, (x1 - x0) / 2)
        place, count = turned((x0 + x1) / 2, (y0 + y1) / 2, z, 90 * side), max(1, round(long / 0.8))
        for i in range(count):
            middle, half = (i + 0.5 - count / 2) * long / count, long / count / 2 - 0.06
            level.panel('Props', middle - half, middle + half, -front - 0.008, 0.24, height - 0.18, shade(shown, 0.84), place)
            level.panel('Props', middle - half, middle + half, -front - 0.014, height - 0.205, height - 0.18, shade(shown, 1.10), place)
    level.solid_block('Concrete', x0 - 0.05, x1 + 0.05, y0 - 0.05, y1 + 0.05, z, top)
    low_planting(level, x0, x1, y0, y1, top)


def lamp_post(level, x, y, z=0.0):
    place = turned(x, y, z)
    post, iron = [(0.16, 0), (0.15, 0.12), (0.05, 0.26), (0.04, 3.0)], level.colour('iron')
    level.add('Props', lathe(post, 5, cap_start=False, cap_end=False), lambda p, _: iron if p.z - z < 0.3 else airy(iron), place)       # its shadow would be a row of blots
    head = lathe([(0.07, 3.0), (0.17, 3.42), (0.0, 3.58)], 6, cap_end=False)
    level.add('Props', head, lambda p, _: airy(iron) if p.z - z > 3.4 else GLOW, place)
    level.solid('SolidMetal', cylinder(0.06, 3.0, 6, end_radius=0.04), place)
    level.solid('Glass', cylinder(0.09, 0.5, 6, end_radius=0.14, centre=(0, 0, 3.0)), place)
    level.fence(-0.12, 0.12, -0.12, 0.12, 0, 3.5, place)
    level.fence(-0.2, 0.2, -0.2, 0.2, 3.5, 8, place)                     # nobody lands on it from above


def lantern(level, x, y, z, drop=0.3, watts=0.0):
    """Hangs from `drop` above; gives light when it has watts."""
    level.add('Props', cylinder(0.008, drop, 4, centre=(x, y, z)), 'iron')
    body = lathe([(0.03, -0.26), (0.10, -0.24), (0.14, -0.02), (0.05, 0.02)], 8, (x, y, z))
    level.add('Props', body, lambda p, _: GLOW if p.z < z - 0.01 else level.colour('iron'))
    if watts:
        level.lamps.append(((x, y, z - 0.42), watts))


def bunting(level, start, end, sag=0.7, colours=('white', 'teal', 'white', 'yellow', 'white', 'blue')):
    """Pennants on a rope. None is red or orange: from afar, they hang at the heads of those who wear that."""
    start, end = Vector(start), Vector(end)
    count = int((end - start).length / 0.5)
    rope = [start.lerp(end, i / count) - Vector((0, 0, sag * 4 * (i / count) * (1 - i / count))) for i in range(count + 1)]
    along = Vector(((end - start).x, (end - start).y, 0)).normalized()
    side = Vector((along.y, -along.x, 0))
    for i, (a, b) in enumerate(zip(rope, rope[1:])):
        corners = [a, a.lerp(b, 0.82)]
        tip = a.lerp(b, 0.41) - Vector((0, 0, 0.34)) + side * level.random.uniform(-0.06, 0.06)
        colour = airy(level.vary(colours[i % len(colours)], 0.04))
        for offset, flag, rope_order in ((0.004, (0, 1, 2), (3, 2, 1, 0)), (-0.004, (2, 1, 0), (0, 1, 2, 3))):
            shift = side * offset
            level.add('Props', ([corners[0] + shift, tip + shift, corners[1] + shift], [flag]), colour)
            half = Vector((0, 0, 0.012))
            if i % 2 == 0:
                far = rope[min(i + 2, count)]
                strip = [a - half + shift * 2.5, far - half + shift * 2.5, far + half, a + half]
                level.add('Props', (strip, [rope_order]), airy(level.colour('white')))


def fountain(level):
    """The middle of the square."""
    def octagon(radius, z):
        return [Vector((math.cos(math.pi / 4 * (i + 0.5)) * radius, math.sin(math.pi / 4 * (i + 0.5)) * radius, z)) for i in range(8)]
    basin = [(2.25, 0.035), (2.25, 0.14), (2.08, 0.14), (2.02, 0.52), (2.14, 0.56), (2.14, 0.70), (1.72, 0.70), (1.70, 0.42)]
    level.add('Props', loft([octagon(*step) for step in basin], False, False), 'white')
    water = level.colour('water')
    for radius, z, colour in ((1.71, 0.50, water), (1.2, 0.505, tuple(w * 0.75 + 0.25 * c for w, c in zip(water, level.colour('white')))),
                              (0.80, 1.68, water)):
        level.add('Props', (octagon(radius, z), [tuple(range(8))]), colour)
    bowl = [(0.42, 0.4), (0.36, 0.62), (0.17, 0.80), (0.15, 1.35), (0.22, 1.42), (0.85, 1.62), (0.88, 1.72), (0.80, 1.72), (0.70, 1.66)]
    level.add('Props', lathe(bowl, 12, cap_end=False), 'white')
    top = [(0.16, 1.66), (0.10, 1.80), (0.08, 2.1), (0.14, 2.16), (0.42, 2.28), (0.43, 2.34), (0.36, 2.34)]
    level.add('Props', lathe(top, 10), 'white')
    level.add('Props', icosphere(0.11, 1, centre=(0, 0, 2.42)), 'yellow')
    level.solid('Concrete', lathe([(2.25, 0), (2.25, 0.14), (2.08, 0.14), (2.02, 0.50)], 8))
    rim = [(1.72, 0.45), (2.02, 0.45), (2.14, 0.70), (1.72, 0.70), (1.72, 0.45)]
    level.solid('Concrete', lathe(rim, 8, cap_start=False, cap_end=False))
    level.solid('Concrete', cylinder(0.17, 2.4, 8))
    level.solid('Concrete', cylinder(0.88, 0.14, 8, centre=(0, 0, 1.6)))
    level.fence(-0.45, 0.45, -0.45, 0.45, 0.5, 1.7)
    level.fence(-0.8, 0.8, -0.8, 0.8, 1.7, 7)


def boat_ribs():
    """The outer and the inner skin of a boat, 4.1 m long, from bow to stern."""
    hull, inside = [], []
    for along, half, rim in ((-2.1, 0.05, 0.72), (-1.6, 0.42, 0.52), (-0.6, 0.74, 0.44), (0.6, 0.76, 0.44), (1.6, 0.56, 0.50), (2.0, 0.48, 0.56)):
        hull.append([Vector(p) for p in ((along, -half, rim), (along, -half * 0.86, rim * 0.45), (along, 0, 0.0),
                                         (along, half * 0.86, rim * 0.45), (along, half, rim))])
        inside.append([Vector(p) for p in ((along, half * 0.88, rim - 0.01), (along, 0, 0.14), (along, -half * 0.88, rim - 0.01))])
    return hull, inside


def boat_shell():
    """A boat's planks as one closed shape."""
    return loft([outer + inner for outer, inner in zip(*boat_ribs())])


def fishing_boat(level, place, colour='blue'):
    """A small wooden boat, which `place` may stretch. It is solid nowhere, see boat_shell."""
    hull, inside = boat_ribs()
    paint, bottom = level.colour(colour), level.colour('white')
    level.add('Props', loft(hull, False, False, closed=False), lambda _, i: (paint, bottom, bottom, paint)[i % 4], place)
    level.add('Props', loft(inside, False, False, closed=False), 'crate', place)
    for a, b, c, d in zip(hull, hull[1:], inside, inside[1:]):
        level.quad('Props', a[0], b[0], d[2], c[2], 'crate2', place)
        level.quad('Props', b[4], a[4], c[0], d[0], 'crate2', place)
    level.add('Props', (hull[-1], [(0, 1, 2, 3, 4)]), paint, place)
    for seat in (-0.7, 0.5, 1.5):
        level.block('Props', seat - 0.13, seat + 0.13, -0.62, 0.62, 0.34, 0.38, 'crate2', place, 'b')


def bench(level, x, y, degrees=0.0, colour='crate', z=0.0):
    place = turned(x, y, z, degrees)
    for side in (-0.7, 0.7):
        level.block('Props', side - 0.04, side + 0.04, -0.2, 0.22, 0, 0.42, 'iron', place, 'bt')
    for y0 in (-0.22, -0.06, 0.10):
        level.block('Props', -0.85, 0.85, y0, y0 + 0.13, 0.42, 0.46, colour, place)
    for z0 in (0.60, 0.76):
        level.block('Props', -0.85, 0.85, 0.24, 0.28, z0, z0 + 0.12, colour, place)
    level.solid_block('Wood', -0.85, 0.85, -0.22, 0.26, 0, 0.46, place)
    level.solid_block('Wood', -0.85, 0.85, 0.22, 0.30, 0, 0.88, place)


def cart(level, x, y, degrees=0.0, colour='teal', has_sacks=True):
    """A hand cart, most often loaded with sacks."""
    place = turned(x, y, 0, degrees)
    level.block('Props', -0.9, 0.9, -0.5, 0.5, 0.50, 0.58, 'crate', place)
    for y0, y1 in ((-0.5, -0.46), (0.46, 0.5)):
        level.block('Props', -0.9, 0.9, y0, y1, 0.58, 0.86, colour, place, 'b')
    level.block('Props', -0.9, -0.86, -0.46, 0.46, 0.58, 0.86, colour, place, 'b')
    for y0 in (-0.58, 0.54):
        level.add('Props', cylinder(0.42, 0.05, 12, centre=(-0.15, y0, 0.42), axis='y'), 'crate2', place)
        level.add('Props', cylinder(0.09, 0.07, 6, centre=(-0.15, y0 - 0.01, 0.42), axis='y'), 'iron', place)
        level.block('Props', 0.9, 1.7, y0 * 0.7, y0 * 0.7 + 0.05, 0.52, 0.57, 'crate2', place)
    for i, (sx, sy, sz) in enumerate(((-0.45, -0.2, 0.78), (0.1, 0.12, 0.80), (0.55, -0.15, 0.76), (-0.35, 0.22, 0.80), (0.0, -0.05, 1.05)) if has_sacks else ()):
        sack = lathe([(0.16, -0.24), (0.33, -0.10), (0.32, 0.08), (0.12, 0.22), (0.08, 0.30)], 7, (sx, sy, sz), cap_start=False)
        level.add('Props', sack, level.vary('cream', 0.05), place)
    level.solid_block('Wood', -0.9, 0.9, -0.5, 0.5, 0.50, 0.86, place)
    level.solid_heap('Cardboard', -0.85, 0.85, -0.48, 0.48, 0.86, 1.25, (0.4, 0.5), place)
    for y0 in (-0.58, 0.54):
        level.solid('Wood', cylinder(0.42, 0.05, 8, centre=(-0.15, y0, 0.42), axis='y'), place)
    level.fence(-0.9, 0.9, -0.58, 0.58, 0, 1.05, place)


def site_mark(level, x, y, z, letter, radius=2.2):
    """A ring with the letter of a bomb site, painted over whatever lies on its floor, and readable from the side the attackers come from."""
    level.site_marks.append((x, y, z, radius + 0.22))
    segments, coat = 28, 8                # over flagstones, drains and rugs, see floors.py
    for i in range(segments):
        if i % 7 == 6:
            continue
        a, b = 2 * math.pi * i / segments, 2 * math.pi * (i + 1) / segments
        level.strew([(x + math.cos(t) * r, y + math.sin(t) * r) for t, r in ((a, radius), (a, radius + 0.22), (b, radius + 0.22), (b, radius))], 'red', z, coat)
    for stroke in LETTERS[letter]:
        level.strew([(x - u, y - v) for u, v in stroke], 'red', z, coat)


LETTERS = {
    'A': (((-0.95, -1.1), (-0.55, -1.1), (0.1, 1.2), (-0.2, 1.2)), ((0.55, -1.1), (0.95, -1.1), (0.2, 1.2), (-0.1, 1.2)),
          ((-0.5, -0.5), (0.5, -0.5), (0.38, -0.15), (-0.38, -0.15))),
    'B': (((-0.75, -1.1), (-0.35, -1.1), (-0.35, 1.2), (-0.75, 1.2)), ((-0.35, -1.1), (0.45, -1.1), (0.30, -0.75), (-0.35, -0.75)),
          ((-0.35, -0.12), (0.45, -0.12), (0.45, 0.23), (-0.35, 0.23)), ((-0.35, 0.85), (0.30, 0.85), (0.45, 1.2), (-0.35, 1.2)),
          ((0.40, -0.95), (0.78, -0.75), (0.78, -0.20), (0.40, -0.02)), ((0.40, 0.13), (0.74, 0.33), (0.74, 0.85), (0.40, 1.05))),
}

"""Houses of clay, and what stands in their shade."""
import math
import random

from mathutils import Matrix, Vector

from kit import cylinder, icosphere, lathe, mix, shade, slab, tube

from levels.parts.emblems import disc, medallion, motif, star, tiles
from levels.parts.facades import ON_WALL, between, painted_foot
from levels.parts.houses import WALL, door, inside_above, keep_off_sills
from levels.parts.plants import bead
from levels.parts.walls import LINING, Opening, frame, wall, way_through
from levels.scene import GLOW, shines, turned


LOW = 3.4                         # metres: a house over which one sees the desert


def clay_front(level, matrix, width, height, colour, trim, pale, cell, numbers, doors=(), holes=None, signs=()):
    """A pale ground floor, a band of tiles, and coloured clay above. `holes` are openings that one walks through, `signs` what hangs on the wall
    as (along, height, figure, field)."""
    low = min(height, 2.9)
    pale, signs = level.colour(pale), list(signs)                         # players stand before it and must stand out
    openings = list(holes) if holes else list(front_openings(width, doors))
    is_stone = numbers.random() < 0.16
    wall(level, 'Masonry' if is_stone else 'Plaster', matrix, width, low, WALL, openings, pale,
         back=pale if holes else False, surface='Plaster', reveal=shade(pale, 0.9), caps=False, lining=LINING if holes else 0)
    for opening in openings:
        if holes:
            way_through(level, matrix, opening, trim)
        elif opening.bottom > 0:
            lattice_window(level, matrix, opening, trim)
        else:
            door(level, matrix, opening, trim)
            frame(level, 'Houses', matrix, opening, 0.16, 0.05, 'plaster')
    left = 0.0
    for start, end in [(o.start - 0.16, o.end + 0.16) for o in openings if o.bottom == 0] + [(width, width)]:
        if start - left > 0.05:
            level.block('Houses', left, start, -0.05, 0, 0, 0.4, shade(pale, 0.8), matrix, 'k')
            level.solid_block('Concrete', left, start, -0.05, 0.02, 0, 0.4, matrix)
        left = end
    ground_floor(level, matrix, width, openings, pale, trim, cell, numbers)
    if openings and not holes:
        keep_off_sills(level, matrix, width, height)
    for x, z, figure, field in signs:
        medallion(level, matrix @ Matrix.Translation((x, 0, z)), figure, 0.78, 'glass2', 'brass', field)
    if height - low < 0.3:
        return
    upper = matrix @ Matrix.Translation((0, 0, low))
    level.panel('Upper', 0, width, 0, 0, height - low, colour, upper)
    if holes:
        inside_above(level, upper, width, pale)
    level.solid_block('Plaster', 0, width, 0, WALL, 0, height - low, upper)
    level.block('Houses', 0, width, -0.04, 0, -0.08, 0.1, trim, upper, 'k')
    if height - low > 1.9 and width > 1.8:
        for opening in front_openings(width, ()):
            middle = (opening.start + opening.end) / 2
            if not any(abs(middle - x) < 1.5 for x, *_ in signs):
                high_window(level, upper, middle, trim)
    cornice(level, upper, width, height - low)


def ground_floor(level, matrix, width, openings, pale, trim, cell, numbers):
    """A foot in the quarter's colour, and in the widest place between windows and doors a niche or a cloth, unless one is near."""
    wash = mix(level.colour(trim), pale, 0.42)
    painted_foot(level, matrix, width, openings, 0.4, 1.06, wash, level.colour(trim))
    if numbers.random() < 0.5:
        tiles(level, matrix, width, openings, 0.7, 0.14, (mix(wash, level.colour('white'), 0.5),), apart=0.52, cell=cell)
    start, end = max(between(width, openings, margin=0.3), key=lambda place: place[1] - place[0], default=(0, 0))
    if width > 2.4 and end - start > 1.25:
        place = matrix @ Matrix.Translation(((start + end) / 2, 0, 0))
        for find, name in numbers.sample(((alcove, 'alcove'), (hanging, 'rug')), 2):
            if level.may_hang(name, place.translation):
                find(level, place, trim, pale, numbers)
                break


ALCOVE = ((0.40, 1.32), (0.40, 2.02), (0.27, 2.30), (0.0, 2.50))         # half of its outline, from the sill to the tip
SURROUND = ((0.51, 1.32), (0.51, 2.07), (0.35, 2.40), (0.0, 2.64))


def alcove(level, matrix, trim, pale, numbers, out=0.085):
    """A pointed arch of stone round a picture of tiles, a lamp or a jar. It stands out of the wall: bullets meet what one sees."""
    inner, outer = [[(-x, z) for x, z in half] + [(x, z) for x, z in half[-2::-1]] for half in (ALCOVE, SURROUND)]
    stone = level.colour('plaster')
    field = mix(level.colour(trim), level.colour('night'), 0.25)
    level.add('Houses', ([Vector((x, -0.012, z)) for x, z in inner[::-1]], [tuple(range(len(inner)))]), field, matrix)
    for (a, b), (c, d) in zip(zip(inner, inner[1:]), zip(outer, outer[1:])):
        front = [Vector((x, -out, z)) for x, z in (a, b, d, c)]
        level.quad('Houses', *front, stone, matrix)
        level.quad('Houses', front[1], front[0], Vector((a[0], 0, a[1])), Vector((b[0], 0, b[1])), shade(stone, 0.9), matrix)
        level.quad('Houses', front[3], front[2], Vector((d[0], 0, d[1])), Vector((c[0], 0, c[1])), stone, matrix)
    level.block('Houses', -0.56, 0.56, -0.17, 0, 1.24, 1.32, 'sandstone', matrix, 'k')
    inside = matrix @ Matrix.Translation((0, 0, 1.82))
    kind = numbers.randrange(3)
    if kind == 0:
        motif(level, 'Houses', inside, numbers.choice(('star', 'sun', 'moon', 'planet')), 0.36, [level.colour(name) for name in ('yellow', 'plaster', trim)],
              0.013)
    elif kind == 1:
        level.add('Houses', lathe([(0.07, 1.32), (0.11, 1.47), (0.05, 1.64), (0.08, 1.70)], 6, (0, -0.08, 0), cap_start=False),
                  numbers.choice(('terra', 'turquoise', 'mustard')), matrix)
        for x, z in ((-0.06, 1.80), (0.06, 1.88)):
            level.add('Foliage', icosphere(0.14, 1, int(z * 100), 0.2, centre=(x, -0.08, z)), numbers.choice(('leaf', 'leaf2', 'pink2')), matrix)
    else:
        motif(level, 'Houses', inside, 'star', 0.44, [mix(field, level.colour('glow'), 0.30), mix(field, level.colour('glow'), 0.55), field], 0.013)
        level.add('Houses', lathe([(0.035, 1.62), (0.085, 1.72), (0.085, 1.90), (0.0, 2.04)], 6, (0, -0.08, 0)),
                  lambda p, _: GLOW if p.z < (matrix @ Vector((0, 0, 1.91))).z else level.colour('brass'), matrix)


def hanging(level, matrix, trim, pale, numbers):
    """A woven cloth from a rod, with a star on it."""
    first, second = numbers.choice((('night', 'mustard'), ('turquoise', 'plaster'), ('purple', 'plaster'), ('blue', 'plaster')))
    half, top, low = 0.5, 2.5, 1.28
    level.block('Houses', -half - 0.1, half + 0.1, -0.06, 0, top, top + 0.05, 'wood2', matrix, 'k')
    level.panel('Houses', -half, half, -0.015, low, top, first, matrix)
    for z in (low + 0.08, top - 0.16):
        level.panel('Houses', -half, half, -0.021, z, z + 0.08, second, matrix)
    motif(level, 'Houses', matrix @ Matrix.Translation((0, 0, (low + top) / 2)), numbers.choice(('star', 'sun', 'palm', 'comet')), 0.36,
          [level.colour(name) for name in (second, 'plaster' if second != 'plaster' else 'yellow', first)], 0.016)
    for i in range(5):                                                    # its fringe
        x = -half + (i + 0.5) * 2 * half / 5
        level.add('Houses', ([Vector((x - 0.1, -0.015, low)), Vector((x, -0.015, low - 0.1)), Vector((x + 0.1, -0.015, low))], [(0, 1, 2)]), second, matrix)


def front_openings(width, doors):
    count = int((width - 0.6) / 3.0) if width > 1.9 else 0
    for i in range(count):
        middle = (i + 0.5) * width / count
        if i in doors:
            yield Opening(middle - 0.575, middle + 0.575, 0, 2.3, 1, 0.2)
        else:
            yield Opening(middle - 0.38, middle + 0.38, 1.2, 2.15, 1, 0.14)


def lattice_window(level, matrix, opening, trim):
    """A small arched window, lit from inside. Behind some stands a jar, or hangs half a blind; others have closed leaves with a star cut into them."""
    depth, (a, b), foot, top = 0.14, (opening.start, opening.end), opening.bottom, opening.top
    at = matrix @ Vector((a, 0, foot))
    numbers = random.Random(f'{at.x:.1f} {at.y:.1f} {matrix[0][0]:.0f}')
    kind, middle = numbers.randrange(5), (a + b) / 2
    if kind == 0:
        leaf = level.colour(numbers.choice(('turquoise', 'crate', 'blue', 'crate')))
        level.panel('Houses', a, b, depth, foot, top, leaf, matrix)
        level.panel('Houses', middle - 0.016, middle + 0.016, depth - 0.006, foot, top, shade(leaf, 0.6), matrix)
        for side in (-0.19, 0.19):
            level.panel('Houses', middle + side - 0.13, middle + side + 0.13, depth - 0.006, foot + 0.10, foot + 0.36, shade(leaf, 0.80), matrix)
            cut = [Vector((middle + side + u, depth - 0.006, foot + 0.58 + v)) for u, v in star(4, 0.13, 0.06)]
            level.add('Houses', (cut, [tuple(range(8))]), shines(level.colour('glass2')), matrix)
    else:
        level.panel('Houses', a, b, depth, foot, top, 'glass', matrix)
        dark = shines(shade(level.colour('wood2'), 0.62))                     # before a lamp: as dark in the sun as in shade
        if kind == 1:
            shape = ((-0.09, 0), (0.09, 0), (0.16, 0.18), (0.13, 0.32), (0.05, 0.38), (0.08, 0.46), (-0.08, 0.46), (-0.05, 0.38), (-0.13, 0.32), (-0.16, 0.18))
            aside = middle + numbers.choice((-0.16, 0.16))
            level.add('Houses', ([Vector((aside + u, depth - 0.012, foot + v)) for u, v in shape], [tuple(range(len(shape)))]), dark, matrix)
        elif kind == 2:
            cloth, low = level.colour(numbers.choice(('blue', 'turquoise', 'purple', 'mint'))), foot + numbers.uniform(0.34, 0.6)
            for k in range(3):
                level.panel('Houses', a, b, depth - 0.012, low + k * (top - low) / 3, low + (k + 1) * (top - low) / 3, (cloth, shade(cloth, 0.82))[k % 2], matrix)
        for x in (a + 0.25, b - 0.25) if kind != 3 else (middle,):
            level.panel('Houses', x - 0.03, x + 0.03, depth - 0.03, foot, top, trim, matrix)
        for z in (foot + 0.33, foot + 0.62) if kind != 3 else (foot + 0.5,):
            level.panel('Houses', a, b, depth - 0.034, z - 0.03, z + 0.03, trim, matrix)
    frame(level, 'Houses', matrix, opening, 0.10, 0.03, 'plaster')
    level.solid_block('Wood', a, b, depth - 0.02, WALL, foot, top, matrix)


def high_window(level, matrix, middle, trim, z=0.55):
    """The same, flat on the wall of the upper floor; two in five are shut."""
    is_shut = random.Random(f'{(matrix @ Vector((middle, 0, 0))).xy}').random() < 0.4
    for y, grow, colour in ((-0.012, 0.09, 'plaster'), (-0.02, 0.0, mix(level.colour(trim), level.colour('plaster'), 0.25) if is_shut else 'glass')):
        outline = [Vector((middle + math.cos(a) * (0.34 + grow), y, z + 0.72 + math.sin(a) * (0.34 + grow))) for a in
                   (math.pi * i / 5 for i in range(6))]
        outline += [Vector((middle - 0.34 - grow, y, z - grow)), Vector((middle + 0.34 + grow, y, z - grow))]
        level.add('Houses', (outline, [tuple(range(len(outline)))]), colour, matrix)
    level.panel('Houses', middle - 0.03, middle + 0.03, -0.026, z, z + 1.05, trim, matrix)
    for rail in (z + 0.12, z + 0.66) if is_shut else (z + 0.5,):
        level.panel('Houses', middle - 0.34, middle + 0.34, -0.028, rail, rail + 0.06, trim, matrix)


def cornice(level, matrix, length, height):
    """A ledge under the parapet."""
    level.block('Houses', 0, length, -0.09, 0, height - 0.16, height, 'plaster', matrix, 'ktlr')


def flat_roof(level, x0, x1, y0, y1, z, colour):
    """A parapet with raised corners."""
    edge, shown = 0.34, level.vary(colour, 0.02)
    level.tile('Roofs', x0, x1, y0, y1, z, shade(shown, 0.95))
    for a, b, c, d in ((x0, x1, y0, y0 + edge), (x0, x1, y1 - edge, y1), (x0, x0 + edge, y0 + edge, y1 - edge),
                       (x1 - edge, x1, y0 + edge, y1 - edge)):
        level.block('Roofs', a, b, c, d, z, z + 0.4, shown, skip='b')
    level.solid_block('Plaster', x0, x1, y0, y1, z, z + 0.4)
    for x, y in ((x0, y0), (x1, y0), (x1, y1), (x0, y1)):
        inwards = (math.copysign(0.26, x0 + x1 - 2 * x), math.copysign(0.26, y0 + y1 - 2 * y))
        tip = lathe([(0.37, z + 0.3), (0.29, z + 0.95)], 4, (x + inwards[0], y + inwards[1], 0), cap_start=False, cap_end=False)
        level.add('Roofs', tip, shown)


def carpet(level, matrix, width, colours=('red', 'mustard', 'purple', 'mustard', 'red')):
    """Hangs on a wall, centred on the matrix, with a fringe."""
    tall, each = width * 0.62, width / len(colours)
    for i, colour in enumerate(colours):
        x = -width / 2 + i * each
        level.panel('Houses', x, x + each, -0.02, -tall, 0, level.vary(colour, 0.04), matrix)
    level.panel('Houses', -width / 2, width / 2, -0.026, -tall * 0.58, -tall * 0.42, 'plaster', matrix)
    level.block('Houses', -width / 2 - 0.12, width / 2 + 0.12, -0.05, 0, -0.02, 0.05, 'wood2', matrix, 'k')


def canopy(level, corners, colours, stripes=6, sag=0.45):
    """Cloth stretched over a lane between four points, given counter-clockwise from above. It only gives shade."""
    a, b, c, d = (Vector(p) for p in corners)
    rows = 4

    def point(u, v):
        flat = a.lerp(b, u).lerp(d.lerp(c, u), v)
        return flat - Vector((0, 0, sag * 4 * v * (1 - v) * (0.7 + 0.3 * 4 * u * (1 - u))))
    for i in range(stripes):
        shown = level.vary(colours[i % len(colours)], 0.03)
        for j in range(rows):
            cloth = [point(i / stripes, j / rows), point((i + 1) / stripes, j / rows), point((i + 1) / stripes, (j + 1) / rows),
                     point(i / stripes, (j + 1) / rows)]
            level.quad('Cloth', *cloth, shown)
            level.quad('Cloth', *[p - Vector((0, 0, 0.02)) for p in reversed(cloth)], shade(shown, 0.94))


def palm(level, x, y, z=0.0, height=6.0, solid=True, lean=None):
    """`lean` is how far its crown stands beside its foot."""
    lean = lean or (level.random.uniform(-0.5, 0.5), level.random.uniform(-0.5, 0.5))
    place = turned(x, y, z)
    crown = Vector((lean[0], lean[1], height))
    stations = []
    for i in range(6):
        share = i / 5
        stations.append((Vector((lean[0] * share ** 2, lean[1] * share ** 2, height * share)), 0.20 - 0.07 * share, 0.20 - 0.07 * share))
    level.add('Props', tube(stations, up=(0, 1, 0), count=6 if solid else 4, caps=False), lambda _, i: level.vary('bark', 0.08), place)
    leaves = 10 if solid else 8                        # those behind the houses are far away
    for i in range(leaves):
        angle = 2 * math.pi * i / leaves + level.random.uniform(-0.2, 0.2)
        palm_leaf(level, place, crown, angle, level.random.uniform(1.9, 2.6), level.random.uniform(0.1, 0.8))
    for i in range(3 if solid else 0):
        level.add('Foliage', icosphere(0.14, 1, centre=crown + Vector((math.cos(i * 2.1) * 0.2, math.sin(i * 2.1) * 0.2, -0.2))),
                  'orange', place)
    if solid:
        level.solid('Wood', tube(stations, up=(0, 1, 0), count=6), place)


def palm_leaf(level, place, crown, angle, length, lift):
    """A folded blade that rises and droops, seen from both sides."""
    along, side = Vector((math.cos(angle), math.sin(angle), 0)), Vector((-math.sin(angle), math.cos(angle), 0))
    spine, width = [], (0.10, 0.34, 0.30, 0.02)
    for share in (0, 0.35, 0.7, 1.0):
        spine.append(crown + along * (length * share) + Vector((0, 0, lift * math.sin(share * 2.4) - 1.1 * share ** 2)))
    green = level.vary(level.random.choice(('leaf', 'leaf2', 'leaf')), 0.07)
    for (p, w), (q, v) in zip(zip(spine, width), zip(spine[1:], width[1:])):
        for sign in (-1, 1):
            drop, below = Vector((0, 0, -0.5)), Vector((0, 0, -0.008))
            blade = [p, q, q + side * (sign * v) + drop * v, p + side * (sign * w) + drop * w]
            shown = green if sign > 0 else shade(green, 0.9)
            level.quad('Foliage', *(blade if sign > 0 else blade[::-1]), shown, place)
            level.quad('Foliage', *[point + below for point in (blade[::-1] if sign > 0 else blade)], shade(shown, 0.86), place)


def jar(level, x, y, z=0.0, size=1.0, colour='terra', solid=True):
    """A big clay jar, chest-high at size 1."""
    place = turned(x, y, z, 0, size)
    profile = [(0.20, 0), (0.42, 0.34), (0.46, 0.62), (0.34, 0.92), (0.20, 1.02), (0.26, 1.12), (0.18, 1.12), (0.16, 0.98)]
    band = level.colour('plaster')
    level.add('Round', lathe(profile, 10, cap_start=False), lambda p,
              i: band if 0.5 < (p.z - z) / size < 0.72 and i % 2 else level.colour(colour), place)
    if solid:
        level.solid('Brick', lathe([(0.20, 0), (0.43, 0.4), (0.45, 0.62), (0.24, 1.12)], 8), place)


def pool(level, x0, x1, y0, y1, rim=0.42):
    """A tiled basin with a rim to crouch behind."""
    level.tile('Props', x0 + 0.4, x1 - 0.4, y0 + 0.4, y1 - 0.4, rim - 0.12, 'water')
    for a, b, c, d in ((x0, x1, y0, y0 + 0.45), (x0, x1, y1 - 0.45, y1), (x0, x0 + 0.45, y0 + 0.45, y1 - 0.45),
                       (x1 - 0.45, x1, y0 + 0.45, y1 - 0.45)):
        level.block('Props', a, b, c, d, 0, rim - 0.08, 'turquoise', skip='b')
        level.block('Props', a - 0.04, b + 0.04, c - 0.04, d + 0.04, rim - 0.08, rim, 'plaster', skip='b')
    level.solid_block('Tile', x0, x1, y0, y1, 0, rim)


def brazier(level, x, y, z=0.0, watts=30.0):
    """A bowl of embers on three legs."""
    place = turned(x, y, z)
    for i in range(3):
        angle = 2 * math.pi * i / 3
        foot = Vector((math.cos(angle) * 0.32, math.sin(angle) * 0.32, 0))
        level.add('Props', tube([(foot, 0.025, 0.025), (foot * 0.4 + Vector((0, 0, 0.85)), 0.025, 0.025)], up=(0, 0.3, 1), count=3, caps=False),
                  'iron', place)
    level.add('Props', lathe([(0.10, 0.78), (0.34, 0.96), (0.36, 1.02), (0.28, 1.0)], 8), lambda p,
              _: level.colour('iron') if p.z - z < 0.985 else level.colour('glow'), place)
    for i in range(2):
        bead(level, (math.cos(i * 3.1) * 0.12, math.sin(i * 3.1) * 0.12, 1.02), 0.14, 'glow', 0.2, i, place)
    level.lamps.append(((x, y, z + 1.35), watts))
    level.flames.append(('Fire', (x, y, z + 1.03)))
    level.solid('SolidMetal', lathe([(0.10, 0.78), (0.34, 0.96), (0.34, 1.04)], 7), place)
    level.fence(-0.32, 0.32, -0.32, 0.32, 0, 1.05, place)


def dome(level, x, y, z, radius, colour='turquoise', ribs=True, slit=False):
    """A pointed dome on a drum; with a slit it is an observatory's."""
    place, is_large = turned(x, y, z), radius > 3
    sides, angles = (16, (0, 0.22, 0.45, 0.7, 0.95, 1.2, 1.4)) if is_large else (12, (0, 0.36, 0.74, 1.12))
    level.add('Roofs', lathe([(radius * 1.04, 0), (radius * 1.04, 0.7), (radius * 0.98, 0.75)], sides, cap_start=False, cap_end=False),
              'plaster', place)
    profile = [(radius * math.cos(a), 0.75 + radius * 1.06 * math.sin(a)) for a in angles] + [(0.0, 0.75 + radius * 1.16)]
    tiles = level.colour(colour)
    level.add('Round', lathe(profile, sides, cap_start=False, cap_end=False), lambda _, i: shade(tiles, 1.06 if i % 2 else 0.97), place)
    level.add('Roofs', lathe([(0.16, 0.7 + radius * 1.12), (0.07, 1.1 + radius * 1.16), (0.2, 1.4 + radius * 1.16),
                              (0.0, 1.9 + radius * 1.16)], 7), 'brass', place)
    if ribs:
        for i in range(8):
            rib = place @ Matrix.Rotation(math.pi * i / 4, 4, 'Z')
            for (r0, z0), (r1, z1) in zip(profile, profile[1:]):
                level.quad('Roofs', (r0 + 0.05, -0.07, z0), (r0 + 0.05, 0.07, z0), (r1 + 0.05, 0.07, z1 + 0.03),
                           (r1 + 0.05, -0.07, z1 + 0.03), 'brass', rib)
    if slit:
        cut = place @ Matrix.Rotation(math.radians(-70), 4, 'Z')
        for (r0, z0), (r1, z1) in list(zip(profile, profile[1:]))[1:6]:
            level.quad('Roofs', (r0 + 0.09, -0.55, z0), (r0 + 0.09, 0.55, z0), (r1 + 0.09, 0.55, z1 + 0.05),
                       (r1 + 0.09, -0.55, z1 + 0.05), 'night', cut)
        telescope = tube([((radius * 0.4, 0, 0.75 + radius * 0.5), 0.34, 0.34), ((radius * 1.35, 0, 0.75 + radius * 1.15), 0.40, 0.40)],
                         up=(0, 1, 0), count=10)
        level.add('Roofs', telescope, 'brass', cut)


# ---- cover: each piece fills a box of the plan ------------------------------------------------

def jars(level, box, colours=('plaster', 'blue', 'turquoise', 'mint')):
    """Clay jars side by side."""
    (width, depth), height = box.size, box.height
    across, along = max(1, round(width / 0.72)), max(1, round(depth / 0.72))
    for i in range(across):
        for k in range(along):
            jar(level, box.x0 + (i + 0.5) * width / across, box.y0 + (k + 0.5) * depth / along, box.z,
                height / 1.12 * (1 - 0.1 * ((i + k) % 2)),
                colours[(i + 2 * k) % len(colours)])
    level.fence(box.x0 + 0.03, box.x1 - 0.03, box.y0 + 0.03, box.y1 - 0.03, box.z, box.z + height)


def sacks(level, box, colours=('cream', 'plaster', 'crate')):
    (width, depth) = box.size
    columns, rows, layers = max(1, round(width / 0.62)), max(1, round(depth / 0.55)), max(1, round(box.height / 0.4))
    for n in range(layers):
        for i in range(columns):
            for k in range(rows):
                centre = (box.x0 + (i + 0.5) * width / columns, box.y0 + (k + 0.5) * depth / rows, box.z + (n + 0.5) * box.height / layers)
                sack = icosphere(0.36, 1, i + 3 * k + 5 * n, 0.08, (width / columns / 0.66,
                                 depth / rows / 0.66, box.height / layers / 0.62), centre)
                level.add('Round', sack, level.vary(colours[(i + k + n) % 3], 0.05))
    level.solid_block('Cardboard', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def carpet_rolls(level, box, colours=('turquoise', 'plaster', 'sky', 'mint', 'blue')):
    """Rolled up and stacked, with the weave showing at the ends."""
    (width, depth), (x, y) = box.size, box.middle
    place, long, wide = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth), min(width, depth)
    rows = max(1, round(box.height / 0.38))
    across, radius = max(1, round(wide / 0.4)), box.height / rows / 2
    for n in range(rows):
        for i in range(across):
            shift = (i + 0.5 - across / 2) * wide / across
            roll = cylinder(radius, long * level.random.uniform(0.92, 1.0), 8, centre=(-long / 2, shift, radius * (1 + 2 * n)), axis='x')
            shown = level.colour(colours[(i + 2 * n) % len(colours)])
            level.add('Round', roll, lambda _, face, shown=shown: level.colour('plaster') if face >= 8 else shown, place)
    level.solid_block('Cardboard', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def loom(level, box, field='blue', border='plaster', figure='turquoise', yarns=('turquoise', 'white', 'mustard', 'blue', 'mint')):
    """A tall frame with a half-woven carpet under its threads: closes a view like a wall."""
    (width, depth), (x, y) = box.size, box.middle
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    for side, degrees in ((-half, -90), (half - 0.16, 90)):
        level.block('Props', side, side + 0.16, -deep, deep, 0, box.height + 0.1, 'crate2', place, 'b')
        end = place @ Matrix.Translation((math.copysign(half, side), 0, 0)) @ Matrix.Rotation(math.radians(degrees), 4, 'Z')
        level.panel('Props', 0.08 - deep, deep - 0.08, ON_WALL, 0.34, box.height - 0.12, 'crate', end)
        each = (2 * deep - 0.28) / len(yarns)
        for i, yarn in enumerate(yarns):                                  # dyed yarn hangs to dry where one walks past
            x = 0.14 - deep + i * each
            level.panel('Props', x + 0.015, x + each - 0.015, 2 * ON_WALL, 0.62 + 0.16 * (i % 3), box.height - 0.26, yarn, end)
    for low in (0.3, box.height - 0.16):
        level.block('Props', -half + 0.16, half - 0.16, -0.1, 0.1, low, low + 0.16, 'crate', place)
    inner, foot, top = half - 0.16, 0.46, box.height - 0.16
    woven = foot + 0.66 * (top - foot)
    level.block('Props', -inner, inner, -0.05, 0.05, foot, top, mix(level.colour(border), level.colour('white'), 0.5), place, 'tblr')
    for side in (0, math.pi):
        front = place @ Matrix.Rotation(side, 4, 'Z')
        count = round(2 * inner / 0.13)
        for i in range(count):                                            # threads
            a = -inner + (i + 0.5) * 2 * inner / count
            level.panel('Props', a - 0.014, a + 0.014, -0.056, woven, top, mix(level.colour(border), level.colour('crate2'), 0.35), front)
        level.block('Props', -inner, inner, -0.09, -0.05, woven + 0.10, woven + 0.15, 'wood2', front, 'klr')          # the rod that keeps them apart
        level.panel('Props', -inner, inner, -0.056, foot, woven, field, front)
        for a, b, c, d in ((-inner + 0.10, inner - 0.10, foot + 0.08, foot + 0.15), (-inner + 0.10, -inner + 0.17, foot + 0.15, woven), (inner - 0.17, inner - 0.10, foot + 0.15, woven)):
            level.panel('Props', a, b, -0.062, c, d, border, front)
        middle, reach = (foot + woven) / 2 + 0.05, (woven - foot) * 0.36
        across = max(1, round((2 * inner - 0.5) / (2.5 * reach)))
        for i in range(across):
            a = -inner + 0.25 + (i + 0.5) * (2 * inner - 0.5) / across
            for size, colour, before in ((1.0, border, 0.062), (0.82, figure, 0.066), (0.40, 'mustard', 0.070)):
                level.quad('Props', *[(a + u * reach * size * 1.15, -before, middle + v * reach * size) for u, v in ((0, -1), (1, 0), (0, 1), (-1, 0))], colour, front)
    level.block('Props', -half + 0.2, half - 0.2, -deep + 0.05, deep - 0.05, 0, 0.3, 'crate', place, 'b')
    level.solid_block('ThinWood', -half, half, -0.1, 0.1, 0, box.height, place)
    level.solid_block('ThinWood', -half, half, -deep, deep, 0, 0.3, place)
    for side in (-half, half - 0.16):
        level.solid_block('ThinWood', side, side + 0.16, -deep, deep, 0.3, box.height, place)
    level.fence(-half, half, -deep, deep, 0.3, box.height, place)


def wagon(level, box, colour='turquoise'):
    """A covered cart of the caravan."""
    (width, depth), (x, y) = box.size, box.middle
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    level.block('Props', -half, half, -deep + 0.12, deep - 0.12, 0.48, 0.92, colour, place)
    level.block('Props', -half + 0.1, half - 0.1, -deep + 0.3, deep - 0.3, 0.1, 0.48, 'crate2', place, 'tb')
    steps = 6
    arch = [(math.cos(math.pi * i / steps) * (deep - 0.1), 0.92 + math.sin(math.pi * i / steps) * (box.height - 0.9)) for i in range(steps + 1)]
    for i, ((y0, z0), (y1, z1)) in enumerate(zip(arch, arch[1:])):
        level.quad('Cloth', (-half, y0, z0), (-half, y1, z1), (half, y1, z1), (half, y0, z0),
                   level.vary('plaster' if i % 2 else 'mint', 0.02), place)
    for side, order in ((half, 1), (-half, -1)):
        end = [Vector((side, y_, z_)) for y_, z_ in arch]
        level.add('Cloth', (end, [tuple(range(len(end)))[::order]]), 'cream', place)
    for along in (-half * 0.55, half * 0.55):
        for across in (-deep, deep - 0.08):
            wheel = cylinder(0.36, 0.08, 9, centre=(along, across, 0.36), axis='y')
            level.add('Props', wheel, 'crate2', place)
            level.solid('Wood', wheel, place)
    level.solid_block('Wood', -half, half, -deep + 0.12, deep - 0.12, 0.48, 0.92, place)
    level.solid_block('Wood', -half + 0.1, half - 0.1, -deep + 0.3, deep - 0.3, 0.1, 0.48, place)
    level.solid('Cardboard', slab(arch, -half, half), place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def trough_palm(level, box, lean, height=6.4):
    """A palm in a walled bed, as high as somebody who stands."""
    level.block('Masonry', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height - 0.12, 'plaster', skip='b')
    level.block('Props', box.x0 - 0.05, box.x1 + 0.05, box.y0 - 0.05, box.y1 + 0.05, box.z + box.height - 0.12, box.z + box.height,
                'turquoise', skip='b')
    level.solid_block('Concrete', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)
    palm(level, *box.middle, box.z + box.height - 0.4, height - box.height, lean=lean)


def wing_wall(level, box, trim, cap='sandstone'):
    """A thin wall that hides a door from the side. Whoever comes round it sees nothing else for a moment: a gate is painted on both its faces."""
    level.block('Masonry', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height - 0.1, 'plaster', skip='b')
    level.block('Walls', box.x0 - 0.05, box.x1 + 0.05, box.y0 - 0.05, box.y1 + 0.05, box.z + box.height - 0.1, box.z + box.height, cap,
                skip='b')
    level.block('Walls', box.x0 - 0.03, box.x1 + 0.03, box.y0 - 0.03, box.y1 + 0.03, box.z, box.z + 0.35, 'stone3', skip='tb')
    level.solid_block('Plaster', box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + box.height, box.z + 7)
    (width, depth), (x, y) = box.size, box.middle
    half, deep, pale, strong = max(width, depth) / 2, min(width, depth) / 2, level.colour('plaster'), level.colour(trim)
    reach, top = half - 0.30, box.height - 0.24
    gate = [(-reach, 1.05), (reach, 1.05), (reach, top - 0.62), (reach * 0.66, top - 0.20), (0, top), (-reach * 0.66, top - 0.20), (-reach, top - 0.62)]
    for degrees in (0, 180):
        face = turned(x, y, box.z, degrees + (0 if width >= depth else 90)) @ Matrix.Translation((0, -deep, 0))
        level.panel('Houses', -half, half, ON_WALL, 0.35, 0.98, mix(strong, pale, 0.42), face)
        level.panel('Houses', -half, half, ON_WALL, 0.98, 1.05, strong, face)
        level.add('Houses', ([Vector((u, ON_WALL, v)) for u, v in gate], [tuple(range(len(gate)))]), mix(strong, pale, 0.62), face)
        level.add('Houses', ([Vector((u, 1.5 * ON_WALL, v)) for u, v in disc(0.52, 14, 0, 1.60)], [tuple(range(14))]), mix(pale, level.colour('yellow'), 0.35), face)
        motif(level, 'Houses', face @ Matrix.Translation((0, 0, 1.60)), 'star', 0.60, [mix(strong, pale, 0.30), level.colour('yellow'), strong], -1.5 * ON_WALL)

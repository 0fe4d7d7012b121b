"""Houses of clay, and what stands in their shade."""
import math

from mathutils import Matrix, Vector

from kit import cylinder, icosphere, lathe, shade, tube

from levels.parts.houses import WALL, door
from levels.parts.walls import Opening, doorway, frame, placed, wall
from levels.scene import turned


def four_sides(x0, x1, y0, y1, z=0.0):
    """(matrix, length) of the walls of a house: south, east, north, west."""
    return ((placed(x0, y0, z), x1 - x0), (placed(x1, y0, z, 90), y1 - y0), (placed(x1, y1, z, 180), x1 - x0),
            (placed(x0, y1, z, -90), y1 - y0))


def clay_house(level, x0, x1, y0, y1, z=0.0, height=4.6, colour='clay', trim='turquoise', doors=(), carpets=()):
    """A closed house with a flat roof. `doors` and `carpets` name sides 0...3: south, east, north, west."""
    for side, (matrix, length) in enumerate(four_sides(x0, x1, y0, y1, z)):
        for floor, low, high in floors(height):
            openings = list(house_openings(length, floor, side in doors, side in carpets))
            place = matrix @ Matrix.Translation((0, 0, low))
            wall(level, 'Houses', place, length, high - low, WALL, openings, colour, back=False, surface='Plaster',
                 reveal=shade(level.colour(colour), 0.9), caps=False)
            for opening in openings:
                if opening.bottom > 0:
                    lattice_window(level, place, opening, trim)
                else:
                    door(level, place, opening, trim)
                    frame(level, 'Houses', place, opening, 0.16, 0.05, 'plaster')
        level.block('Houses', 0, length, -0.05, 0, 0, 0.4, shade(level.colour(colour), 0.8), matrix, 'bk')
        if side in carpets:
            carpet(level, matrix @ Matrix.Translation((length / 2, -0.03, height * 0.68)), min(2.4, length * 0.4))
        if side in (0, 2):
            beam_ends(level, matrix, length, height)
    level.solid_block('Plaster', x0 + WALL, x1 - WALL, y0 + WALL, y1 - WALL, z, z + height)
    level.occluder(x0 + 0.3, x1 - 0.3, y0 + 0.3, y1 - 0.3, z, z + height)
    flat_roof(level, x0, x1, y0, y1, z + height, colour)


def floors(height):
    return ((0, 0, height),) if height < 4.2 else ((0, 0, height * 0.56), (1, height * 0.56, height))


def house_openings(length, floor, with_door, with_carpet):
    count = max(1, int((length - 0.8) / 2.6))
    bay = length / count
    for i in range(count):
        middle = (i + 0.5) * bay
        if floor == 0 and with_door and i == count // 2:
            yield Opening(middle - 0.575, middle + 0.575, 0, 2.3, 1, 0.2)
        elif floor == 0 or not with_carpet or abs(middle - length / 2) > 1.6:
            yield Opening(middle - 0.36, middle + 0.36, 1.25 if floor == 0 else 0.55, 2.15 if floor == 0 else 1.45, 1, 0.14)


def lattice_window(level, matrix, opening, trim):
    """A small arched window behind a wooden lattice, lit from inside."""
    depth, (a, b) = 0.14, (opening.start, opening.end)
    level.panel('Houses', a, b, depth, opening.bottom, opening.top, 'glass', matrix)
    for x in (a + 0.24, b - 0.24):
        level.panel('Houses', x - 0.03, x + 0.03, depth - 0.03, opening.bottom, opening.top, trim, matrix)
    for z in (opening.bottom + 0.03, opening.bottom + 0.33, opening.bottom + 0.60):
        level.panel('Houses', a, b, depth - 0.034, z - 0.03, z + 0.03, trim, matrix)
    frame(level, 'Houses', matrix, opening, 0.10, 0.03, 'plaster')
    level.solid_block('Wood', a, b, depth - 0.02, WALL, opening.bottom, opening.top, matrix)


def beam_ends(level, matrix, length, height):
    """The round beams of the roof, showing through the wall."""
    for i in range(int(length / 1.1)):
        x = 0.6 + i * 1.1
        if x < length - 0.4:
            end = cylinder(0.09, 0.34, 6, centre=(x, -0.32, height - 0.42), axis='y')
            level.add('Houses', (end[0], end[1][:7]), 'wood2', matrix)


def flat_roof(level, x0, x1, y0, y1, z, colour):
    """A parapet with raised, softly rounded corners."""
    edge, shown = 0.34, level.vary(colour, 0.02)
    level.tile('Roofs', x0, x1, y0, y1, z, shade(shown, 0.95))
    for a, b, c, d in ((x0, x1, y0, y0 + edge), (x0, x1, y1 - edge, y1), (x0, x0 + edge, y0 + edge, y1 - edge),
                       (x1 - edge, x1, y0 + edge, y1 - edge)):
        level.block('Roofs', a - 0.02, b + 0.02, c - 0.02, d + 0.02, z, z + 0.42, shown, bevel=0.07)
        level.solid_block('Plaster', a, b, c, d, z, z + 0.42)
    for x, y in ((x0, y0), (x1, y0), (x1, y1), (x0, y1)):
        inwards = (math.copysign(0.3, x0 + x1 - 2 * x), math.copysign(0.3, y0 + y1 - 2 * y))
        tip = lathe([(0.42, z), (0.42, z + 0.55), (0.26, z + 0.82), (0.0, z + 0.92)], 8, (x + inwards[0], y + inwards[1], 0),
                    cap_start=False, cap_end=False)
        level.add('Roofs', tip, shown)


def city_wall(level, matrix, length, height=5.0, colour='sandstone'):
    """The town's edge: buttresses, a dark foot and rounded battlements. Runs along +x, its front faces -y."""
    level.panel('Walls', 0, length, 0, 0, height, colour, matrix)
    level.block('Walls', 0, length, -0.10, 0, 0, 0.5, shade(level.colour(colour), 0.8), matrix, 'bk')
    level.block('Walls', 0, length, -0.12, 0, height - 0.5, height - 0.3, 'plaster', matrix, 'k')
    level.tile('Walls', 0, length, 0, 1.2, height, colour, matrix)
    merlons = max(1, round(length / 1.5))
    for i in range(merlons):
        x = (i + 0.5) * length / merlons
        outline = [Vector((x + dx, y, height + dz)) for y in (-0.06, 0.5) for dx,
                   dz in ((-0.42, 0), (0.42, 0), (0.42, 0.62), (0.2, 0.88), (-0.2, 0.88), (-0.42, 0.62))]
        faces = [(0, 1, 2, 3, 4, 5), (11, 10, 9, 8, 7, 6)] + [(i, i + 6, (i + 1) % 6 + 6, (i + 1) % 6) for i in range(1, 6)]
        level.add('Walls', (outline, faces), level.vary(colour, 0.03), matrix)
    buttresses = max(1, round(length / 5.5))
    for i in range(buttresses + 1):
        x = min(max(i * length / buttresses, 0.4), length - 0.4)
        level.add('Walls', buttress(x, height), level.vary(colour, 0.02), matrix)
        level.solid_block('Plaster', x - 0.4, x + 0.4, -0.42, 0, 0, height - 0.6, matrix)
    for i in range(0, buttresses, 2):
        blind_arch(level, matrix, (i + 0.5) * length / buttresses, colour)
    level.solid_block('Plaster', 0, length, 0, 1.2, 0, height + 0.9, matrix)
    level.occluder_in(matrix, 0, length, 0.2, 1.0, 0, height)


def blind_arch(level, matrix, middle, colour):
    """A walled-up window: breaks long stretches of wall."""
    opening = Opening(middle - 0.95, middle + 0.95, 1.0, 3.3, 1.1)
    outline = [Vector((point.x, -0.012, point.z)) for point in opening.outline()]
    level.add('Walls', (outline, [tuple(range(len(outline)))]), shade(level.colour(colour), 0.88), matrix)
    frame(level, 'Walls', matrix, opening, 0.15, 0.05, 'plaster')


def buttress(x, height):
    corners = [Vector((x + side, y, z)) for side in (-0.4, 0.4) for y, z in ((-0.5, 0), (0, 0), (0, height - 0.6), (-0.26, height - 0.75))]
    return corners, [(0, 3, 2, 1), (4, 5, 6, 7), (0, 4, 7, 3), (3, 7, 6, 2)]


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


def palm(level, x, y, z=0.0, height=6.0, solid=True):
    lean = level.random.uniform(-0.5, 0.5), level.random.uniform(-0.5, 0.5)
    place = turned(x, y, z)
    crown = Vector((lean[0], lean[1], height))
    stations = []
    for i in range(6):
        share = i / 5
        stations.append((Vector((lean[0] * share ** 2, lean[1] * share ** 2, height * share)), 0.20 - 0.07 * share, 0.20 - 0.07 * share))
    level.add('Foliage', tube(stations, up=(0, 1, 0), count=6), lambda _, i: level.vary('bark', 0.08), place)
    leaves = 10
    for i in range(leaves):
        angle = 2 * math.pi * i / leaves + level.random.uniform(-0.2, 0.2)
        palm_leaf(level, place, crown, angle, level.random.uniform(1.9, 2.6), level.random.uniform(0.1, 0.8))
    for i in range(3):
        level.add('Foliage', icosphere(0.14, 1, centre=crown + Vector((math.cos(i * 2.1) * 0.2, math.sin(i * 2.1) * 0.2, -0.2))),
                  'orange', place)
    if solid:
        level.solid('Wood', cylinder(0.24, height * 0.8, 6), place)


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


def jar(level, x, y, z=0.0, size=1.0, colour='terra'):
    """A big clay jar, chest-high at size 1."""
    place = turned(x, y, z, 0, size)
    profile = [(0.20, 0), (0.42, 0.34), (0.46, 0.62), (0.34, 0.92), (0.20, 1.02), (0.26, 1.12), (0.18, 1.12), (0.16, 0.98)]
    band = level.colour('plaster')
    level.add('Round', lathe(profile, 10, cap_start=False), lambda p,
              i: band if 0.5 < (p.z - z) / size < 0.72 and i % 2 else level.colour(colour), place)
    level.solid('Brick', cylinder(0.42, 1.08, 8), place)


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
        level.add('Props', tube([(foot, 0.025, 0.025), (foot * 0.4 + Vector((0, 0, 0.85)), 0.025, 0.025)], up=(0, 0.3, 1), count=4),
                  'iron', place)
    level.add('Props', lathe([(0.10, 0.78), (0.34, 0.96), (0.36, 1.02), (0.28, 1.0)], 9), lambda p,
              _: level.colour('iron') if p.z - z < 0.985 else level.colour('glow'), place)
    for i in range(4):
        level.add('Props', icosphere(0.10, 1, i, 0.2, centre=(math.cos(i * 1.6) * 0.13, math.sin(i * 1.6) * 0.13, 1.03)), 'glow', place)
    level.lamps.append(((x, y, z + 1.35), watts))
    level.solid('SolidMetal', cylinder(0.34, 1.05, 6), place)


def dome(level, x, y, z, radius, colour='turquoise', ribs=True, slit=False):
    """A pointed dome on a drum; with a slit it is an observatory's."""
    place = turned(x, y, z)
    level.add('Roofs', lathe([(radius * 1.04, 0), (radius * 1.04, 0.7), (radius * 0.98, 0.75)], 16, cap_start=False, cap_end=False),
              'plaster', place)
    profile = [(radius * math.cos(a), 0.75 + radius * 1.06 * math.sin(a)) for a in (0, 0.22, 0.45, 0.7, 0.95, 1.2, 1.4)] + [(0.05,
                                                                                                                             0.75 + radius * 1.16)]
    tiles = level.colour(colour)
    level.add('Round', lathe(profile, 16, cap_start=False, cap_end=False), lambda _, i: shade(tiles, 1.06 if i % 2 else 0.97), place)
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


def gate_arch(level, x, y, degrees, width=3.2, height=3.6):
    """A free-standing arch over a lane."""
    matrix = placed(x, y, 0, degrees) @ Matrix.Translation((-width / 2 - 0.6, -0.35, 0))
    opening = doorway(width / 2 + 0.6, width, height - 0.6, 1.0)
    wall(level, 'Walls', matrix, width + 1.2, height + 0.3, 0.7, [opening], 'sandstone', surface='Plaster')
    frame(level, 'Walls', matrix, opening, 0.2, 0.05, 'turquoise')
    level.block('Walls', -0.1, width + 1.3, -0.08, 0.78, height + 0.3, height + 0.5, 'plaster', matrix)

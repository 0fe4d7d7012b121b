"""Hedges, tubs and glass of a botanic garden. Each piece fills a box of the plan, so that it hides as much as was measured."""
import math

from mathutils import Matrix, Vector

from kit import cylinder, icosphere, lathe, mix, shade, turn

from levels.parts.plants import GOLDEN_ANGLE, spiral, sprig, tulip, unshaded
from levels.parts.props import thick_sheet
from levels.scene import airy, shines, turned

LOW = 1.5                         # metres: one shoots over what is lower
GLAZING = '#d9eef0'               # of panes, which pipeline/glass.py paints over
FOOT, PANES, BAR = 0.7, (1.7, 2.75), 0.07          # metres above the ground: where the glasshouse's panes begin, and bars between them; their width


def yew(level, box, flowers):
    """A clipped hedge; pipeline/hedges.py paints its leaves. New shoots stand out of its edges, and it carries flowers, low ones more of them."""
    (width, depth), top, is_low = box.size, box.z + box.height, box.height < LOW
    level.block('Hedges', box.x0, box.x1, box.y0, box.y1, box.z, top, 'yew', skip='b')
    with unshaded(level):
        for side in range(4):
            long, deep = box.size if side % 2 == 0 else box.size[::-1]
            place = turned(*box.middle, box.z, 90 * side) @ Matrix.Translation((-long / 2, -deep / 2, 0))
            shoots(level, place, long, box.height, is_low)
            for x, z, size in flowers_on(level, long, box.height, is_low):
                sprig(level, (x, -0.03, z), (level.random.uniform(-0.3, 0.3), -1, 0.35), size, level.random.choice(flowers), x, place)
        for i in range(int(max(width, depth) / 0.5) if is_low else 0):
            at = (level.random.uniform(box.x0 + 0.1, box.x1 - 0.1), level.random.uniform(box.y0 + 0.1, box.y1 - 0.1), top + 0.025)
            sprig(level, at, (level.random.uniform(-0.3, 0.3), level.random.uniform(-0.3, 0.3), 1), level.random.uniform(0.07, 0.10), flowers[i % len(flowers)], i)
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, top)


def shoots(level, place, long, height, is_low):
    """Sprouts of three leaves along the upper edge of one side of a hedge, which begins at `place` and runs along x, and up its corner. Every other one
    hangs over. One shoots over low hedges, so theirs are short."""
    rough, size = level.random.uniform, 0.13 if is_low else 0.19
    count = round(long / 0.25)
    for i in range(count):
        foot = Vector(((i + rough(0.2, 0.8)) * long / count, 0.03, height - 0.03))
        for lean in (-0.9, 0.1, 0.9):
            ahead = (lean + rough(-0.3, 0.3), -0.25, 1 - 0.3 * abs(lean)) if i % 2 else (lean + rough(-0.3, 0.3), -1, rough(-0.8, -0.2))
            leaf(level, place, foot + Vector((lean * 0.05, 0, 0)), ahead, size * rough(0.8, 1.25))
    for i in range(round(height / 0.35)):
        foot = Vector((0.02, 0.02, (i + rough(0.1, 0.9)) * 0.35))
        for way in ((-1.1, -0.6, rough(-0.9, -0.1)), (-0.3, -1, rough(-0.8, 0.4))):
            leaf(level, place, foot, way, rough(0.12, 0.20))


def leaf(level, place, foot, ahead, long):
    """One leaf that grows from `foot` along `ahead`, folded along its spine. It is seen from before the hedge and from above."""
    ahead = Vector(ahead).normalized()
    across = ahead.cross(Vector((0, -1, 0.6))).normalized() * 0.36 * long
    middle = foot + ahead * long * 0.45 - across.cross(ahead) * 0.35
    corners = [foot, middle + across, foot + ahead * long, middle - across]
    lit, dark = (shade(level.vary(level.random.choice(('yew2', 'yew')), 0.06), tone) for tone in (1.0, 0.80))
    level.add('Foliage', (corners, [(0, 1, 2), (0, 2, 3)]), lambda _, number: (lit, dark)[number], place)


def flowers_on(level, long, height, is_low):
    """Where one side of a hedge is in flower: (along, up, how large), in groups of three with much green between them."""
    rough = level.random.uniform
    for i in range(round(long / (1.5 if is_low else 2.2))):
        x, z = rough(0.3, long - 0.3), rough(0.35, height - 0.25)
        for dx, dz, size in ((0, 0, 0.10), (0.17, 0.09, 0.075), (0.03, -0.18, 0.065)):
            yield x + dx, z + dz, size * rough(0.9, 1.15)


def tubs(level, box, flowers):
    """A white tub with a round bush in flower, as high as somebody who stands."""
    (width, depth), (x, y) = box.size, box.middle
    level.block('Props', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 0.75, 'white', skip='b')
    level.block('Props', box.x0 - 0.04, box.x1 + 0.04, box.y0 - 0.04, box.y1 + 0.04, box.z + 0.68, box.z + 0.78, 'copper', skip='b')
    middle = Vector((x, y, box.z + 1.14))
    level.add('Hedges', lathe([(width * out, up) for out, up in ((0.38, -0.40), (0.50, -0.08), (0.46, 0.24), (0.28, 0.47), (0.0, 0.56))], 9, cap_start=False), 'yew',
              Matrix.Translation(middle))
    with unshaded(level):
        for i in range(30):                           # leaves and flowers all round, up to its top
            up, angle = 1 - 1.35 * (i + 0.5) / 30, i * GOLDEN_ANGLE
            around = math.sqrt(1 - up * up)
            if i % 3 == 1:
                ahead = Vector((math.cos(angle) * around, math.sin(angle) * around, up))
                sprig(level, middle + Vector((ahead.x * width * 0.52, ahead.y * width * 0.52, ahead.z * 0.54)), ahead, 0.17, flowers[i % len(flowers)], i)
            else:
                leaf(level, turned(*middle, math.degrees(angle)), Vector((0, -around * width * 0.47, up * 0.5)), (0.8 - i % 3 * 0.8, -1, up), 0.22)
    level.solid_block('Wood', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 0.78)
    bush = [(width * 0.48, 0.78), (width * 0.6, 1.05), (width * 0.48, 1.4), (width * 0.22, 1.78)]
    level.solid('Cardboard', lathe(bush, 8, (x, y, box.z)))
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def urn(level, box, flowers):
    """A stone urn on its foot."""
    (width, _), (x, y) = box.size, box.middle
    level.block('Props', box.x0 + 0.06, box.x1 - 0.06, box.y0 + 0.06, box.y1 - 0.06, box.z, box.z + 0.8, 'stone3', skip='b')
    level.block('Props', box.x0, box.x1, box.y0, box.y1, box.z + 0.74, box.z + 0.84, 'white', skip='b')
    profile = [(0.16, 0.84), (0.12, 0.94), (width * 0.46, 1.22), (width * 0.5, 1.38), (width * 0.42, 1.4)]
    level.add('Round', lathe(profile, 10, (x, y, box.z), cap_start=False), 'white')
    for i, _, dx, dy in spiral(7, width * 0.3):
        sprig(level, (x + dx, y + dy, box.z + 1.5), (dx * 3, dy * 3, 0.8), 0.20, (*flowers, 'leaf')[i % (len(flowers) + 1)], i)
    level.solid_block('Concrete', box.x0, box.x1, box.y0, box.y1, box.z, box.z + 0.84)
    level.solid('Concrete', lathe(profile, 8, (x, y, box.z)))
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + 0.84, box.z + box.height)


def trellis(level, box, flowers):
    """Lattice with climbing roses on a trough."""
    (width, depth), (x, y) = box.size, box.middle
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    level.block('Props', -half, half, -deep, deep, 0, 0.5, 'white', place, 'b')
    level.block('Props', -half + 0.03, half - 0.03, -0.04, 0.04, 0.5, box.height - 0.08, 'yew', place, 'tblr')
    for i in range(int(half * 2 / 0.5) + 1):
        post = -half + i * (2 * half - 0.06) / int(half * 2 / 0.5)
        level.block('Props', post, post + 0.06, -0.07, 0.07, 0.5, box.height, 'white', place, 'b')
    level.block('Props', -half, half, -0.08, 0.08, box.height - 0.08, box.height, 'white', place)
    for i in range(int(half * 6)):
        at = (level.random.uniform(-half + 0.15, half - 0.15), level.random.choice((-0.1, 0.1)), level.random.uniform(0.6, box.height - 0.05))
        sprig(level, at, (0.2, at[1] * 10, 0.2), level.random.uniform(0.16, 0.25), (*flowers, 'leaf', 'leaf2')[i % (len(flowers) + 2)], i, place)
    level.solid_block('Wood', -half, half, -deep, deep, 0, 0.5, place)
    level.solid_block('ThinWood', -half, half, -0.07, 0.07, 0.5, box.height, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def plant_table(level, box):
    """Seedlings in rows on a table with a closed front."""
    (width, depth), (x, y) = box.size, box.middle
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    level.block('Props', -half, half, -deep, deep, 0, 0.84, 'wood3', place, 'tb')
    level.block('Props', -half - 0.04, half + 0.04, -deep - 0.03, deep + 0.03, 0.78, 0.86, 'wood2', place)
    for side in (0, 180):
        front = place @ turn(side, 'Z')
        for i in range(0, round(half * 2 / 0.3), 2):
            level.panel('Props', -half + i * 0.3, min(half, -half + i * 0.3 + 0.3), -deep - 0.008, 0.05, 0.78, 'wood', front)
    seedlings(level, place, half, 0.86)
    level.solid_block('Wood', -half, half, -deep, deep, 0, 0.86, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def seedlings(level, place, half, z):
    """Two rows of small pots."""
    for i in range(int(half * 2 / 0.36)):
        for k in (-0.18, 0.18):
            x = -half + 0.2 + i * 0.36
            level.add('Props', lathe([(0.07, z), (0.1, z + 0.16)], 5, (x, k, 0), cap_start=False), 'terra', place)
            sprig(level, (x, k, z + 0.22), (0.2 * (i % 3 - 1), 3 * k * (i % 2), 1), 0.16, ('leaf', 'leaf2', 'pink', 'leaf', 'yellow')[(i + (k > 0)) % 5], i, place)


def garden_bench(level, box, cushions='red'):
    """A stone bench whose back is as high as somebody who crouches, with arms and cushions: nobody takes it for a block."""
    (width, depth), (x, y) = box.size, box.middle
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    level.block('Props', -half, half, deep - 0.2, deep, 0, box.height - 0.08, 'stone3', place, 'b')
    level.block('Props', -half - 0.04, half + 0.04, deep - 0.24, deep + 0.04, box.height - 0.08, box.height, 'white', place)
    level.block('Props', -half, half, -deep, deep - 0.2, 0.38, 0.46, 'white', place)
    for side in (-half + 0.1, half - 0.3):
        level.block('Props', side, side + 0.2, -deep + 0.06, deep - 0.2, 0, 0.38, 'stone3', place, 'bt')
    for side in (-half, half - 0.13):
        level.block('Props', side, side + 0.13, -deep, deep - 0.2, 0.46, 0.68, 'stone3', place, 'b')
    count, shown = max(2, round((2 * half - 0.26) / 0.62)), level.colour(cushions)
    for i in range(count):
        a, b = (-half + 0.14 + (i + share) * (2 * half - 0.28) / count for share in (0.03, 0.97))
        tone = shade(shown, 1.0 if i % 2 else 0.88)
        level.block('Props', a, b, -deep + 0.03, deep - 0.24, 0.46, 0.53, tone, place, 'b')
        level.block('Props', a, b, deep - 0.25, deep - 0.2, 0.55, box.height - 0.14, tone, place, 'k')
        back = place @ Matrix.Translation((0, deep, 0)) @ turn(180, 'Z')                     # most benches stand with it towards the way
        level.panel('Props', -b + 0.05, -a - 0.05, -0.012, 0.2, box.height - 0.2, tone, back)
    level.solid_block('Concrete', -half, half, -deep, deep, 0, 0.46, place)
    level.solid_block('Concrete', -half, half, deep - 0.22, deep, 0.46, box.height, place)


def wheelbarrow(level, box, load='pink'):
    (width, depth), (x, y) = box.size, box.middle
    place = turned(x, y, box.z, 0 if width >= depth else 90) @ Matrix.Diagonal((max(width, depth) / 1.4, min(width, depth) / 1.2, 1, 1))
    tray = [Vector(p) for p in ((-0.45, -0.32, 0.42), (0.42, -0.32, 0.42), (0.42, 0.32, 0.42), (-0.45, 0.32, 0.42),
                                (-0.62, -0.5, 0.82), (0.6, -0.5, 0.82), (0.6, 0.5, 0.82), (-0.62, 0.5, 0.82))]
    sides = [(0, 1, 5, 4), (1, 2, 6, 5), (2, 3, 7, 6), (3, 0, 4, 7), (3, 2, 1, 0)]
    level.add('Props', (tray, sides), 'copper', place)
    level.solid('ThinMetal', (tray, [*sides, (4, 5, 6, 7)]), place)
    level.block('Props', -0.55, 0.54, -0.44, 0.44, 0.7, 0.76, 'wood2', place, 'b')
    level.add('Props', cylinder(0.24, 0.1, 9, centre=(-0.5, -0.05, 0.24), axis='y'), 'iron', place)
    for side in (-0.34, 0.30):
        level.block('Props', -0.4, 0.7, side, side + 0.05, 0.38, 0.43, 'wood3', place)
        level.block('Props', 0.34, 0.4, side, side + 0.05, 0, 0.4, 'iron', place, 'b')
    for i, _, dx, dy in spiral(9, 0.42):
        sprig(level, (dx, dy * 0.8, 0.88 + 0.1 * (i % 2)), (dx * 2, dy * 2, 0.8), 0.20, (load, 'leaf', 'leaf2')[i % 3], i, place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + box.height)


def tree_fern(level, box, frond):
    """A mossy rock with ferns round it, and the giant that grows out of it. `frond` draws one leaf."""
    (width, _), (x, y) = box.size, box.middle
    corners, faces = icosphere(1.0, 2, 3, 0.12, (width * 0.52, width * 0.52, 1.35), (x, y, box.z + 0.85))
    is_green = [sum(corners[i].z for i in face) / len(face) > box.z + 1.0 or number % 3 == 0 for number, face in enumerate(faces)]
    for layer, colour, wanted in (('Hedges', 'moss', True), ('Round', 'stone2', False)):
        level.add(layer, (corners, [face for face, green in zip(faces, is_green) if green == wanted]), lambda *_, colour=colour: level.vary(colour, 0.05))
    for i in range(9):
        angle = 2 * math.pi * i / 9
        foot = Vector((math.cos(angle) * width * 0.42, math.sin(angle) * width * 0.42, 0.5 + 0.5 * (i % 2)))
        frond(level, turned(x, y, box.z), foot, angle, 0.95, 0.5)
    trunk = [(0.34, 1.9), (0.24, 2.6), (0.2, 3.4), (0.26, 3.7)]
    level.add('Props', lathe(trunk, 8, (x, y, box.z), cap_start=False), lambda *_: level.vary('bark', 0.1))
    for i in range(13):
        angle = 2 * math.pi * i / 13
        frond(level, turned(x, y, box.z), Vector((0, 0, 3.6)), angle + level.random.uniform(-0.1, 0.1), level.random.uniform(2.3, 2.9), 0.9)
    wide = width * 0.52
    level.solid('Concrete', lathe([(wide * 0.78, 0), (wide * 0.98, 0.85), (wide * 0.72, 1.75), (wide * 0.2, 2.2)], 8, (x, y, box.z)))
    level.solid('Wood', lathe(trunk, 8, (x, y, box.z)))
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z, box.z + 7)


def glass_wall(level, box):
    """White iron and tall panes, with the stone foot that carries them. Nobody sees through: pipeline/glass.py paints what is behind on both sides."""
    (width, depth), (x, y) = box.size, box.middle
    place, half, deep = turned(x, y, box.z, 0 if width >= depth else 90), max(width, depth) / 2, min(width, depth) / 2
    foot, top = box.low, box.height
    if foot == 0:
        level.block('Glasshouse', -half, half, -deep, deep, 0, min(FOOT, top), 'stone3', place, 'b')
        foot = min(FOOT, top)
        level.solid_block('Concrete', -half, half, -deep, deep, 0, foot, place)
    if top > foot:
        level.solid_block('Glass', -half, half, -0.05, 0.05, foot, top, place)
    bars, white = max(1, round(half * 2 / 0.7)), airy(level.colour('white'))
    for i in range(bars + 1):
        post = -half + i * (2 * half - BAR) / bars
        level.block('Glasshouse', post, post + BAR, -0.08, 0.08, foot, top, white, place, 'tb')
    for z in PANES:
        if foot < z < top - 0.1:
            level.block('Glasshouse', -half, half, -0.07, 0.07, z, z + BAR, white, place, 'lr')
    for side in (0, 180):
        level.panel('Panes', -half, half, -0.03, foot, top - 0.12, airy(level.colour(GLAZING)), place @ turn(side, 'Z'))
    level.block('Glasshouse', -half, half, -deep, deep, top - 0.12, top, 'rib', place)
    level.fence(box.x0, box.x1, box.y0, box.y1, box.z + box.low, box.z + box.height)


def tiled_floor(level, x0, x1, y0, y1, colours, size=1.0):
    """Large tiles in two colours."""
    columns, rows = round((x1 - x0) / size), round((y1 - y0) / size)
    for i in range(columns):
        for k in range(rows):
            level.tile('Ground', x0 + i * (x1 - x0) / columns, x0 + (i + 1) * (x1 - x0) / columns, y0 + k * (y1 - y0) / rows,
                       y0 + (k + 1) * (y1 - y0) / rows, 0.004, level.vary(colours[(i + k) % 2], 0.02))


def glass_roof(level, x0, x1, y0, y1, eaves, ridge):
    """Ribs under clear glass: of that, one sees only where it glints. The upper panes stand open after the rain. White ribs would break up into bright
    dots from afar."""
    middle, count, iron = (y0 + y1) / 2, round((x1 - x0) / 1.0), airy(level.colour('rib'))
    shine = shines(mix(level.colour('white'), level.colour('pane2'), 0.5))

    def facing_both(corners, colour, before=0.012):
        """A strip of the roof or of a gable, seen from outside and from inside."""
        normal = (corners[1] - corners[0]).cross(corners[2] - corners[0]).normalized() * before
        level.quad('Glasshouse', *[corner + normal for corner in corners], colour)
        level.quad('Glasshouse', *[corner - normal for corner in corners[::-1]], colour)
    for edge in (y0, y1):
        def at(x, share, edge=edge):
            return Vector((x, edge + (middle - edge) * share, eaves + (ridge - eaves) * math.sin(share * math.pi / 2)))
        steps = (0, 0.25, 0.5, 0.75, 1.0)
        for i in range(count + 1):
            x = x0 + (x1 - x0 - 0.06) * i / count
            for a, b in zip(steps, steps[1:]):
                facing_both([at(x, a), at(x + 0.06, a), at(x + 0.06, b), at(x, b)], iron)
            if i < count and i % 3 == 0:
                a, wide = x + 0.12 + level.random.uniform(0, 0.2), (0.13, 0.05)[i % 2]
                for low, high, shift in ((0.04, 0.25, 0), (0.25, 0.46, 0.24)):
                    facing_both([at(a + shift, low), at(a + shift + wide, low), at(a + shift + wide + 0.24, high), at(a + shift + 0.24, high)], shine, 0.004)
        for a, b in ((0, 0.25), (0.25, 0.5)):
            pane = [at(x0, a), at(x1, a), at(x1, b), at(x0, b)]
            level.solid('Glass', thick_sheet(pane if edge == y0 else pane[::-1], 0.03))
        for share in (0.5, 1.0):
            _, y, z = at(x0, share)
            level.block('Glasshouse', x0, x1, y - 0.05, y + 0.05, z - 0.04, z + 0.04, iron)
    for x in (x0, x1):
        arch = [Vector((x, y0 + (y1 - y0) * (0.5 - 0.5 * math.cos(t)), eaves + (ridge - eaves) * math.sin(t))) for t in (math.pi * i / 8 for i in range(9))]
        for top in arch[1:-1]:                        # bars that go on where those of the wall end
            facing_both([Vector((x, top.y + side, z)) for side, z in ((-0.035, eaves), (0.035, eaves), (0.035, top.z), (-0.035, top.z))], iron)
        for start, wide in ((-1.6, 0.16), (-1.2, 0.06), (1.2, 0.12)):
            facing_both([Vector((x, middle + start + aside, eaves + up)) for aside, up in ((0, 0.1), (wide, 0.1), (wide + 0.8, 1.3), (0.8, 1.3))], shine, 0.004)


def border(level, start, end, wide, flowers, z=0.0):
    """A bed of tulips along a wall, from (x, y) to (x, y). People walk through it."""
    a, b = Vector((*start, z)), Vector((*end, z))
    across = Vector((a.y - b.y, b.x - a.x, 0)).normalized()
    edges = [point + across * out + Vector((0, 0, 0.006)) for point, out in ((a, 0), (b, 0), (b, wide), (a, wide))]
    level.quad('Marks', *edges, 'soil')
    count = int((b - a).length / 0.75)                # few and large: many small ones are specks from afar
    for i in range(count):
        foot = a.lerp(b, (i + 0.5) / count) + across * (wide * level.random.uniform(0.2, 0.85))
        height, turned_by = level.random.uniform(0.30, 0.50), level.random.uniform(0, math.pi)
        side = Vector((math.cos(turned_by), math.sin(turned_by), 0))
        stalk = [foot - side * 0.06, foot + side * 0.06, foot + Vector((0, 0, height))]
        level.add('Foliage', (stalk, [(0, 1, 2), (2, 1, 0)]), airy(level.colour('leaf3')))
        tulip(level, foot + Vector((0, 0, height + 0.06)), 0.085, airy(level.vary(flowers[i % len(flowers)], 0.05)), turned_by)

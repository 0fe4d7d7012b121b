"""Trees, shrubs and flowers. Their leaves stand in rosettes on a dark core; hidden ones cost nothing, see pipeline/visibility.py."""
import contextlib
import math

from mathutils import Matrix, Vector

from kit import cylinder, lathe, mix, shade, tube

from levels.scene import airy, turned

GOLDEN_ANGLE = 2.399963
GREENS = ('leaf', 'leaf2', 'leaf3')


def looking(centre, ahead, spin=0.0):
    """A place whose z runs along a direction."""
    return Matrix.Translation(centre) @ Vector(ahead).to_track_quat('Z', 'Y').to_matrix().to_4x4() @ Matrix.Rotation(spin, 4, 'Z')


def rosette(level, place, radius, colour, leaves=5, droop=0.42, rise=0.30, waist=0.52, tones=(1.10, 0.86)):
    """Pointed leaves round a middle that looks along z. Each is folded along its spine, so that one half lies in the light."""
    corners, faces = [Vector((0, 0, rise * radius))], []
    for k in range(leaves):
        a, half, long = 2 * math.pi * k / leaves, math.pi / leaves, radius * (0.86, 1.08, 0.94, 1.14, 0.98)[k % 5]
        corners += [Vector((math.cos(a - half) * waist * radius, math.sin(a - half) * waist * radius, (0.5 * (rise - droop) - 0.14) * radius)),
                    Vector((math.cos(a) * long, math.sin(a) * long, -droop * radius))]
        valley, tip, following = 2 * k + 1, 2 * k + 2, (2 * k + 2) % (2 * leaves) + 1
        faces += [(0, valley, tip), (0, tip, following)]
    shown = [shade(level.colour(colour), tone) for tone in tones]
    level.add('Foliage', (corners, faces), lambda _, number: shown[number % 2], place)


def blossom(level, place, radius, colour):
    """Five petals round a yellow eye."""
    rosette(level, place, radius, colour, 5, -0.10, 0.0, 0.68, (1.06, 0.90))
    eye = [Vector((x * radius * 0.26, y * radius * 0.26, 0.06 * radius)) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))]
    level.add('Foliage', (eye, [(0, 1, 2, 3)]), 'yellow', place)


def tulip(level, centre, radius, colour, turned_by=0.0):
    """A cup whose three petals stand up."""
    x, y, z = centre
    rim = [Vector((x + math.cos(a) * radius, y + math.sin(a) * radius, z + radius * (1.5, 0.5)[i % 2])) for i, a in ((i, turned_by + math.pi * i / 3) for i in range(6))]
    faces = [face for i in range(6) for face in ((i, (i + 1) % 6, 6), ((i + 1) % 6, i, 7))]
    shown = level.colour(colour)
    inside = (*shade(shown[:3], 0.8), *shown[3:])
    level.add('Foliage', ([*rim, Vector((x, y, z + radius * 0.2)), Vector((x, y, z - radius * 1.2))], faces), lambda _, i: shown if i % 2 else inside)


def sprig(level, centre, ahead, radius, colour, spin=0.0, matrix=None):
    """A blossom, or leaves where `colour` is one of theirs, that look along `ahead`."""
    place = looking(centre, ahead, spin)
    place = matrix @ place if matrix is not None else place
    (rosette if colour in GREENS else blossom)(level, place, radius, level.vary(colour, 0.05))


def bead(level, centre, radius, colour, height=None, turned_by=0.0, matrix=None):
    """A bud, a small flower or a fruit in eight facets."""
    x, y, z = centre
    high = radius if height is None else height / 2
    ring = [Vector((x + math.cos(a) * radius, y + math.sin(a) * radius, z)) for a in (turned_by + math.pi * i / 2 for i in range(4))]
    faces = [face for i in range(4) for face in ((i, (i + 1) % 4, 4), ((i + 1) % 4, i, 5))]
    level.add('Foliage', ([*ring, Vector((x, y, z + high)), Vector((x, y, z - high))], faces), colour, matrix)


def spiral(count, radius):
    """Points that fill a disc evenly, from the middle outwards, with their share of the way."""
    for i in range(count):
        share = i / max(1, count - 1)
        distance = radius * math.sqrt(share)
        yield i, share, math.cos(i * GOLDEN_ANGLE) * distance, math.sin(i * GOLDEN_ANGLE) * distance


def pot(level, x, y, z=0.0, scale=1.0, plant='bush', glaze=('white', 'teal')):
    """Glazed, with a rim in another colour: attackers wear what clay looks like."""
    matrix = turned(x, y, z, level.random.uniform(0, 90), scale)
    profile = [(0.20, 0), (0.30, 0.36), (0.345, 0.38), (0.345, 0.47), (0.28, 0.44)]
    body, rim, soil = level.colour(glaze[0]), level.colour(glaze[1]), level.colour('leaf3')
    level.add('Props', lathe(profile, 7, cap_start=False), lambda _, i: body if i < 7 else rim if i < 28 else soil, matrix)
    {'bush': pot_bush, 'flower': pot_flowers, 'tree': orange_tree, 'fir': pot_fir}[plant](level, matrix)
    level.solid('Brick', cylinder(0.21, 0.47, 8, end_radius=0.345), matrix)


def pot_bush(level, matrix):
    for i in range(7):
        is_low, angle = i < 5, 2.0 * math.pi * (i / 5 if i < 5 else (i - 4.6) / 2)
        out, lean = (0.17, 1.15) if is_low else (0.10, 0.62)
        ahead = (math.cos(angle) * lean, math.sin(angle) * lean, 0.7)
        centre = (math.cos(angle) * out, math.sin(angle) * out, (0.58 if is_low else 0.72) + 0.03 * (i % 2))
        rosette(level, matrix @ looking(centre, ahead, i), 0.30, level.vary(('leaf3', 'leaf')[i % 2] if is_low else ('leaf', 'leaf2')[i % 2], 0.05))


def pot_flowers(level, matrix):
    for i in range(5):
        angle = 2 * math.pi * i / 5
        rosette(level, matrix @ looking((math.cos(angle) * 0.16, math.sin(angle) * 0.16, 0.58), (math.cos(angle), math.sin(angle), 0.7), i), 0.32,
                level.vary(('leaf3', 'leaf')[i % 2], 0.05))
    for i, share, x, y in spiral(5, 0.25):
        blossom(level, matrix @ looking((x, y, 0.70 + 0.17 * (1 - share)), (x * 3.4, y * 3.4, 0.7), i), 0.185, level.vary(('bloom', 'bloom2')[i % 2], 0.05))


def orange_tree(level, matrix):
    """Leaves all round a dark core, lighter towards the sky, and fruit between them."""
    trunk = tube([((0, 0, 0.4), 0.05, 0.05), ((0.04, 0, 0.9), 0.04, 0.04), ((0, 0.03, 1.75), 0.035, 0.035)], count=6)
    level.add('Props', trunk, 'wood2', matrix)
    middle, wide, tall, count = Vector((0, 0, 2.22)), 0.60, 0.46, 14
    level.add('Foliage', lathe([(0.30, -0.36), (0.58, -0.06), (0.46, 0.30)], 6), shade(level.colour('leaf3'), 0.82), matrix @ Matrix.Translation(middle))
    for i in range(count):
        up = 1 - 1.72 * (i + 0.5) / count                                # few look straight down
        around = math.sqrt(1 - up * up)
        ahead = Vector((math.cos(i * GOLDEN_ANGLE) * around, math.sin(i * GOLDEN_ANGLE) * around, up))
        centre = middle + Vector((ahead.x * wide, ahead.y * wide, ahead.z * tall))
        green = mix(level.colour('leaf3'), level.colour('leaf2'), min(1.0, max(0.0, 0.5 + 0.6 * up)))
        rosette(level, matrix @ looking(centre, ahead + Vector((0, 0, 0.25)), i), 0.46, level.vary(green, 0.05))
        if i % 5 == 3:
            bead(level, centre + ahead * 0.13, 0.075, 'orange', 0.15, i, matrix)


def pot_fir(level, matrix):
    fir_tree(level, 0, 0, 0.4, 1.7, 0.55, matrix=matrix)


def fir_tree(level, x, y, z, height, radius, snow=None, matrix=None, sides=7, layer='Foliage'):
    """Stacked cones; snow lies on the upper part of each."""
    place = turned(x, y, z, level.random.uniform(0, 60))
    place = matrix @ place if matrix is not None else place
    level.add(layer, cylinder(radius * 0.14, height * 0.25, 5), 'wood2', place)
    tiers = 4 if height > 3 else 3
    for tier in range(tiers):
        low = height * (0.14 + 0.80 * tier / tiers)
        high = min(height, low + height * 0.86 / tiers * 1.45)
        wide = radius * (1 - 0.78 * tier / tiers)
        middle = low + (high - low) * 0.42
        cone = [(wide * 0.55, low + 0.03 * height), (wide, low), (wide * 0.52, middle), (0.0, high)]
        green, white = level.vary(GREENS[tier % 2], 0.05), level.colour(snow) if snow else None

        def colour(centre, _, middle=middle, green=green, white=white):
            local = (place.inverted() @ centre).z
            return white if white and local > middle else green
        level.add(layer, lathe(cone, sides, cap_end=False), colour, place)


def cypress(level, x, y, height, scale=1.35):
    profile = ((0.05, 0.5), (0.55, 0.9), (0.72, 1.9), (0.62, 0.40 * height + 1), (0.40, 0.72 * height), (0.15, 0.93 * height), (0, height))
    corners, faces = lathe([(radius * scale, z) for radius, z in profile], 8, cap_end=False)
    rough = level.random.uniform
    corners = [Vector((p.x * (1 + rough(-0.12, 0.12)), p.y * (1 + rough(-0.12, 0.12)), p.z + rough(-0.1, 0.1))) for p in corners]
    level.add('Foliage', (corners, faces), lambda _, i: level.vary('cypress' if i % 2 else 'cypress2', 0.06), turned(x, y))


@contextlib.contextmanager
def unshaded(level):
    """All leaves that are made within throw no shadow: those of leaves near a wall would be one stain."""
    colours = level.layers['Foliage'].colours
    before = len(colours)
    yield
    colours[before:] = [airy(colour) for colour in colours[before:]]


def forked(level, matrix, fork, crowns, wide=0.22):
    """A trunk up to `fork`, and a bough from there to each of its crowns."""
    level.add('Foliage', tube([((0, 0, 0), wide, wide), (fork, wide * 0.75, wide * 0.75)], count=5, caps=False), 'bark', matrix)
    for crown in crowns:
        level.add('Foliage', tube([(fork, wide * 0.55, wide * 0.55), (crown, wide * 0.3, wide * 0.3)], up=(1, 0, 0), count=4, caps=False), 'bark', matrix)


def crown(level, matrix, centre, wide, tall, colours):
    """A cloud of leaves in two tones: the sky's light lies on its upper half."""
    upper, lower = (level.vary(colour, 0.04) for colour in colours)
    rough, rims = level.random.uniform, [(0.5, -0.5), (1.0, -0.12), (0.82, 0.45), (0.0, 1.0)]
    points, faces = lathe([(out * wide, up * tall) for out, up in rims], 7, cap_end=False)
    part = [Vector(centre) + Vector((p.x * rough(0.88, 1.12), p.y * rough(0.88, 1.12), p.z + tall * rough(-0.1, 0.1))) for p in points], faces
    level.add('Foliage', part, lambda middle, _: upper if middle.z > matrix.translation.z + centre[2] else lower, matrix)


def umbrella_pine(level, matrix, size):
    """Bare up to flat dark crowns."""
    crowns = [(-1.5, 0.3, 10.4), (1.3, 0.9, 11.4), (0.5, -1.4, 10.8)]
    forked(level, matrix, (0.2, 0, 8.2 * size), [(x, y, z * size) for x, y, z in crowns])
    for i, (x, y, z) in enumerate(crowns):
        crown(level, matrix, (x, y, z * size), (1.9, 2.2, 1.7)[i] * size, 0.75, ('leaf', 'leaf3'))


def lime(level, matrix, size):
    """A broad crown in several clouds, with sky between them."""
    crowns = [(0.0, 0.0, 11.4), (-1.9, 0.4, 9.7), (1.8, 0.5, 9.9), (0.2, -1.7, 9.3)]
    forked(level, matrix, (0, 0.1, 7.2 * size), [(x, y, z * size) for x, y, z in crowns])
    for i, (x, y, z) in enumerate(crowns):
        crown(level, matrix, (x, y, z * size), (1.7, 1.35, 1.5, 1.3)[i] * size, (1.5, 1.0, 1.1, 0.9)[i], ('leaf2', 'leaf'))


def cherry(level, matrix, size):
    """In flower, with dark boughs that one sees between its clouds."""
    crowns = [(0.3, 0.2, 10.3), (-1.9, -0.2, 9.2), (1.9, 0.6, 9.0), (0.4, -1.9, 8.9)]
    forked(level, matrix, (0.1, 0, 6.9 * size), [(x, y, z * size) for x, y, z in crowns])
    for i, (x, y, z) in enumerate(crowns):
        crown(level, matrix, (x, y, z * size), (1.4, 1.15, 1.25, 1.0)[i] * size, (1.0, 0.8, 0.85, 0.7)[i], ('pink2', 'pink'))


def poplar(level, matrix, size):
    """Slender, and taller than all others. Its leaves begin behind the roofs, or it would hang in the air."""
    rough = level.random.uniform
    corners, faces = lathe([(0.7, 2.0), (1.05, 5.0), (1.05, 8.8), (0.68, 11.8), (0.0, 14.2)], 7, cap_end=False)
    corners = [Vector((p.x * rough(0.85, 1.15) * size, p.y * rough(0.85, 1.15) * size, p.z * size)) for p in corners]
    level.add('Foliage', (corners, faces), lambda _, i: level.vary(('leaf3', 'leaf')[i % 2], 0.05), matrix)


def climber(level, matrix, start, end, low, high, seed=0, colours=('pink', 'pink2', 'pink', 'leaf', 'leaf2'), dense=2.1):
    """A flowering climber: a stem comes up from the ground and branches under leaves and flowers."""
    random_numbers = level.random.__class__(seed)
    middle = start + (end - start) * random_numbers.uniform(0.35, 0.65)
    fork = (middle, low + (high - low) * 0.3)
    branches = [((middle, 0), fork)] + [(fork, (start + (end - start) * share, low + (high - low) * up))
                 for share, up in ((0.2, 0.75), (0.5, 0.9), (0.82, 0.7))]
    with unshaded(level):
        for (x0, z0), (x1, z1) in branches:
            wide = 0.045 if z0 == 0 else 0.025
            level.quad('Foliage', (x0 - wide, -0.03, z0), (x0 + wide, -0.03, z0), (x1 + wide, -0.03, z1), (x1 - wide, -0.03, z1), 'wood2', matrix)
        for i in range(int((end - start) * (high - low) * dense)):
            across, up = random_numbers.random(), 1 - random_numbers.random() ** 1.8
            if up < abs(across - 0.5) * 1.4 - 0.05:
                continue
            colour, size = random_numbers.choice(colours), random_numbers.uniform(0.19, 0.30)
            centre = (start + across * (end - start), -0.07 - random_numbers.random() * 0.10, low + up * (high - low))
            ahead = (random_numbers.uniform(-0.5, 0.5), -1, random_numbers.uniform(-0.35, 0.35))
            sprig(level, centre, ahead, size * (1.35 if colour in GREENS else 1.0), colour, i, matrix)


def low_planting(level, x0, x1, y0, y1, z):
    """Leaves and flowers that fill a trough. They lie flat and keep inside: one shoots over them, and near the eye a leaf that stands up is as large as
    a soldier."""
    long, half, along_x = max(x1 - x0, y1 - y0), min(x1 - x0, y1 - y0) / 2, x1 - x0 > y1 - y0
    level.block('Foliage', x0 + 0.04, x1 - 0.04, y0 + 0.04, y1 - 0.04, z - 0.04, z + 0.015, shade(level.colour('leaf3'), 0.80), skip='b')
    numbers = level.random.__class__(f'{x0:.2f} {y0:.2f}')
    radius = min(0.21, half * 0.92)
    count = max(2, round(long / (radius * 1.35)))
    for i in range(count):
        along, across = (i + 0.5) / count * (long - 2 * radius) + radius, half + (half - 0.86 * radius) * (-1, 1)[i % 2]
        ahead = (numbers.uniform(-0.22, 0.22), numbers.uniform(-0.22, 0.22), 1)
        centre = (x0 + along, y0 + across, z + 0.055) if along_x else (x0 + across, y0 + along, z + 0.055)
        rosette(level, looking(centre, ahead, numbers.uniform(0, 6)), radius, level.vary(GREENS[i % 3], 0.05), droop=0.12, rise=0.26)
        if i % 3 == 1:
            blossom(level, looking((centre[0], centre[1], z + 0.115), ahead, i), 0.085, numbers.choice(('pink', 'pink2')))

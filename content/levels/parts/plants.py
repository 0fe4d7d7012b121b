"""Trees, shrubs and flowers. Leaves are small many-sided balls; hidden ones cost nothing, see pipeline/visibility.py."""
import math

from mathutils import Vector

from kit import cylinder, icosphere, lathe, tube

from levels.scene import turned

GOLDEN_ANGLE = 2.399963
GREENS = ('leaf', 'leaf2', 'leaf3')


def leaf(level, centre, radius, colour, seed=0, jitter=0.2, stretch=(1, 1, 1), matrix=None, vary=0.06):
    level.add('Foliage', icosphere(radius, 1, seed, jitter, stretch, centre), level.vary(colour, vary), matrix)


def crown(level, centre, radius, colour, seed, matrix):
    """A round part of a tree's top, which people stand close to."""
    profile = [(radius * wide, radius * up) for wide, up in ((0.40, -0.80), (0.97, -0.22), (0.90, 0.36), (0.40, 0.84))]
    level.add('Foliage', lathe(profile, 7), level.vary(colour, 0.06), matrix @ turned(*centre, seed * 31))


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
    level.add('Props', lathe(profile, 8, cap_start=False), lambda _, i: body if i < 8 else rim if i < 32 else soil, matrix)
    {'bush': pot_bush, 'flower': pot_flowers, 'tree': orange_tree, 'fir': pot_fir}[plant](level, matrix)
    level.solid('Brick', cylinder(0.21, 0.47, 8, end_radius=0.345), matrix)


def pot_bush(level, matrix):
    for i, share, x, y in spiral(7, 0.24):
        height = 0.66 + 0.12 * (1 - share) + level.random.uniform(-0.05, 0.1)
        leaf(level, (x, y, height), 0.25, GREENS[i % 2], i, 0.22, matrix=matrix)


def pot_flowers(level, matrix):
    for i, share, x, y in spiral(7, 0.33):
        colour = ('pink', 'leaf', 'pink2', 'leaf2', 'pink')[i % 5]
        leaf(level, (x, y, 0.60 + 0.24 * (1 - share)), level.random.uniform(0.16, 0.22), colour, i, 0.25, matrix=matrix)


def orange_tree(level, matrix):
    trunk = tube([((0, 0, 0.4), 0.05, 0.05), ((0.04, 0, 0.9), 0.04, 0.04), ((0, 0.03, 1.75), 0.035, 0.035)], count=6)
    level.add('Props', trunk, 'wood2', matrix)
    for i, share, x, y in spiral(6, 0.41):
        centre = Vector((x, y, 1.95 + 0.46 * (1 - share) + level.random.uniform(-0.08, 0.08)))
        radius = level.random.uniform(0.34, 0.41)
        crown(level, centre, radius, ('leaf', 'leaf2', 'leaf3', 'leaf')[i % 4], i, matrix)
        if i > 2:
            outwards = Vector((x, y, level.random.uniform(-0.14, 0.04))).normalized()
            bead(level, centre + outwards * (radius * 0.97 + 0.03), 0.075, 'orange', 0.15, i, matrix)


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


def climber(level, matrix, start, end, low, high, seed=0, colours=('pink', 'pink2', 'pink', 'leaf', 'leaf2'), dense=2.6):
    """A flowering climber: a stem comes up from the ground and branches under leaves and flowers."""
    random_numbers = level.random.__class__(seed)
    middle = start + (end - start) * random_numbers.uniform(0.35, 0.65)
    fork = (middle, low + (high - low) * 0.3)
    branches = [((middle, 0), fork)] + [(fork, (start + (end - start) * share, low + (high - low) * up))
                 for share, up in ((0.2, 0.75), (0.5, 0.9), (0.82, 0.7))]
    for (x0, z0), (x1, z1) in branches:
        wide = 0.045 if z0 == 0 else 0.025
        level.quad('Foliage', (x0 - wide, -0.03, z0), (x0 + wide, -0.03, z0), (x1 + wide, -0.03, z1), (x1 - wide, -0.03, z1), 'wood2', matrix)
    for i in range(int((end - start) * (high - low) * dense)):
        across, up = random_numbers.random(), 1 - random_numbers.random() ** 1.8
        if up < abs(across - 0.5) * 1.4 - 0.05:
            continue
        centre = (start + across * (end - start), -0.05 - random_numbers.random() * 0.12, low + up * (high - low))
        leaf(level, centre, random_numbers.uniform(0.17, 0.3), random_numbers.choice(colours), i, 0.25, (1, 0.55, 1), matrix)


def hedge(level, x0, x1, y0, y1, z, flowers=0.22):
    """Low planting that fills a trough."""
    long, wide, along_x = max(x1 - x0, y1 - y0), min(x1 - x0, y1 - y0), x1 - x0 > y1 - y0
    count = int(long / 0.24)
    for i in range(count):
        along = (i + 0.5) / count * long
        across = wide / 2 + ((i % 3) - 1) * wide * 0.34 + level.random.uniform(-0.04, 0.04)
        height = z + level.random.uniform(0, 0.10) + (0.10 if i % 3 == 1 else 0)
        x, y = (x0 + along, y0 + across) if along_x else (x0 + across, y0 + along)
        if level.random.random() < flowers:
            leaf(level, (x, y, height + 0.12), 0.10, level.random.choice(('pink', 'pink2')), i, 0.25)
        else:
            leaf(level, (x, y, height), level.random.uniform(0.2, 0.27), level.random.choice(GREENS), i, 0.25)

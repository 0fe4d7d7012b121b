"""Paints what time does to a town into the baked light: mended plaster, stains above the ground, courses of stones, trodden paving.

The light map multiplies every surface anyway: what is painted there costs neither a triangle nor a moment of a frame. The map
holds full sun as its highest value, so sunlit places are a little darker on the whole, to have room for brighter ones.
"""
import numpy
from scipy import ndimage

from levels.pipeline.meshes import triangle_corners

UPRIGHT = 0.5                     # of a normal's length: what points up more is ground
COURSE, STONE = 0.36, 0.74        # metres: height and length of a dressed stone
SUNLIT = 0.76                     # of the sun: full light would burn all wear out of pale walls
WARM = numpy.array((0.05, 0.0, -0.08), numpy.float32)
BLOCK = 1 << 18                   # texels at a time
CELL = 0.5                        # metres: how finely the height of the ground is known


def paint_wear(light, objects, reached):
    """`light` is the light map as bytes, √light; `objects` are the baked layers, `reached` the points where players stand. Returns the map
    with wear."""
    result = light.astype(numpy.float32)
    ground = GroundHeights(reached)
    for layer in objects:
        if layer.name not in WEAR:
            continue
        places, _, corners, _ = triangle_corners(layer, True)
        places = places.reshape(-1, 3, 3)
        normals = numpy.cross(places[:, 1] - places[:, 0], places[:, 2] - places[:, 0])
        normals /= numpy.linalg.norm(normals, axis=1, keepdims=True) + 1e-12
        rows, columns, points, owner = texels_of(corners.reshape(-1, 3, 2) / 65535 * (light.shape[1], light.shape[0]), places, light.shape[:2])
        is_floor = numpy.abs(normals[owner, 1]) > UPRIGHT
        for texels, wear in zip((numpy.flatnonzero(~is_floor), numpy.flatnonzero(is_floor)), WEAR[layer.name]):
            for part in numpy.array_split(texels, len(texels) // BLOCK + 1):
                shade, warmth = wear(Place(points[part], normals[owner[part]], ground))
                result[rows[part], columns[part], :3] *= numpy.sqrt(shade[:, None] * (1 + warmth[:, None] * WARM))
                result[rows[part], columns[part], 3] *= numpy.sqrt(numpy.minimum(SUNLIT * shade, 1))
    return numpy.clip(numpy.rint(result), 0, 255).astype(numpy.uint8)


# ---- kinds of wear: how light each point is, 1 on average, and how warm (1) or cool (-1)

def plaster(place):
    """Mended in places, stained by rain from the eaves and by the street at the foot."""
    bent = place.points + 0.16 * wobble(place.points, 0.45)
    mended, warmth = patches(bent, 1.5, 0.95)
    shade = 1.12 - 0.26 * (mended < 0.36) - 0.13 * (mended > 0.76) + 0.40 * slow(place.points, 2.6)
    still = 0 * place.along
    splashed = 0.55 + 0.5 * slow(numpy.stack([place.along * 2.2, place.height * 0.2, still], 1), 1.0)
    shade -= 0.16 * fade(place.above, splashed + 0.45, splashed)
    streaks = slow(numpy.stack([place.along * 5.5, place.height * 0.45, still], 1), 1.0)
    shade -= 0.13 * numpy.clip(streaks * 2.2 - 0.25, 0, 1) * fade(place.above, 1.3, 2.5)
    return shade + darker_below(place), warmth * 0.8


def courses(place):
    """Dressed stones, each with its own shade, in joints."""
    row = numpy.floor(place.height / COURSE)
    number = hashed(numpy.stack([row, 0 * row, 0 * row], 1).astype(numpy.int64))
    across = place.along / STONE + 0.5 * (row % 2) + 0.3 * share(number, 4)
    stone = hashed(numpy.stack([numpy.floor(across), row, 7 + 0 * row], 1).astype(numpy.int64))
    joint = numpy.minimum((place.height / COURSE - row) * COURSE, (across - numpy.floor(across)) * STONE)
    shade = 1.10 + 0.42 * (share(stone, 6) - 0.5) - 0.46 * fade(joint, 0.10, 0.035) + 0.2 * slow(place.points, 4.5)
    return shade + darker_below(place), 0.8 * (share(stone, 14) * 2 - 1)


def darker_below(place):
    """Towards the street, walls see less of the sky and more feet."""
    return 0.13 * numpy.clip(place.above / 1.45 - 1, -1, 1)


def paving(place):
    """Trodden where many walk, with patches that dried at different times."""
    light, warmth = patches(place.points + 0.2 * wobble(place.points, 0.6), 1.9, 1.9)
    return 1.04 + 0.36 * (light - 0.5) + 0.44 * slow(place.points, 3.0), warmth


def boards(place):
    light, warmth = patches(place.points, 0.9, 0.56)
    return 1 + 0.14 * (light - 0.5) + 0.34 * slow(place.points, 3.0), warmth


def leaves(place):
    light, warmth = patches(place.points, 0.33, 0.21)
    return 1 + 0.8 * (light - 0.5) + 0.3 * slow(place.points, 4.5), warmth


# For each layer: its upright parts, and those one walks on.
WEAR = {'Plaster': (plaster, boards), 'Upper': (plaster, boards), 'Walls': (plaster, boards), 'Cottage': (plaster, boards), 'Masonry': (courses, boards),
        'Hall': (boards, paving), 'Walk': (boards, paving), 'Ground': (boards, paving), 'Houses': (boards, boards), 'Barn': (boards, boards),
        'Props': (boards, boards), 'Hedges': (leaves, leaves)}


# ---- where a texel lies in the town

class Place:
    """Points on walls or floors. `along` runs along a wall, `above` is the height above the ground before it, and `height` counts from
    ground that is level, also beside a slope."""

    def __init__(self, points, normals, ground):
        foot = ground.under(points)
        self.points = points
        self.along = numpy.where(numpy.abs(normals[:, 0]) > numpy.abs(normals[:, 2]), points[:, 2], points[:, 0])
        self.above = points[:, 1] - foot
        self.height = points[:, 1] - ground.level(foot)


class GroundHeights:
    """Height of the ground that a wall stands on. Over one place lie two at most."""

    def __init__(self, reached):
        self.corner = reached[:, [0, 2]].min(0) - 2
        cells = ((reached[:, [0, 2]] - self.corner) / CELL).astype(int)
        size = cells.max(0) + int(2 / CELL)
        low, high = numpy.full(size, numpy.inf), numpy.full(size, -numpy.inf)
        numpy.minimum.at(low, tuple(cells.T), reached[:, 1])
        numpy.maximum.at(high, tuple(cells.T), reached[:, 1])
        self.low, self.high = ndimage.minimum_filter(low, 5), ndimage.maximum_filter(high, 5)

    def under(self, points):
        cells = ((points[:, [0, 2]] - self.corner) / CELL).astype(int).clip(0, numpy.array(self.low.shape) - 1)
        low, high = self.low[tuple(cells.T)], self.high[tuple(cells.T)]
        found = numpy.where(high < points[:, 1] + 0.15, high, low)
        return numpy.where(numpy.isfinite(found), found, 0)

    def level(self, foot):
        """The lowest or the highest ground."""
        top = self.high.max()
        return numpy.where(foot > top - 0.1, top, 0)


def texels_of(corners, places, shape):
    """Each texel that the triangles touch, with a margin for smoothing, the point of the world that it lights, and its triangle."""
    height, width = shape
    world = numpy.zeros((height, width, 3), numpy.float32)
    owner = numpy.full((height, width), -1, numpy.int32)
    for number, ((a, b, c), (place_a, place_b, place_c)) in enumerate(zip(corners, places)):
        ab, ac = b - a, c - a
        doubled = ab[0] * ac[1] - ab[1] * ac[0]
        if abs(doubled) < 1e-6:
            continue
        left, top = numpy.maximum(numpy.floor(numpy.minimum(numpy.minimum(a, b), c) - 0.5).astype(int), 0)
        right, bottom = numpy.minimum(numpy.ceil(numpy.maximum(numpy.maximum(a, b), c) + 0.5).astype(int), (width, height))
        x, y = numpy.meshgrid(numpy.arange(left, right) + 0.5 - a[0], numpy.arange(top, bottom) + 0.5 - a[1])
        towards_b = (x * ac[1] - y * ac[0]) / doubled
        towards_c = (y * ab[0] - x * ab[1]) / doubled
        margin = 1 / max(1.0, abs(doubled) ** 0.5)
        inside = (towards_b > -margin) & (towards_c > -margin) & (towards_b + towards_c < 1 + margin) & (owner[top:bottom, left:right] < 0)
        points = place_a + towards_b[..., None] * (place_b - place_a) + towards_c[..., None] * (place_c - place_a)
        world[top:bottom, left:right][inside] = points[inside]
        owner[top:bottom, left:right][inside] = number
    rows, columns = numpy.nonzero(owner >= 0)
    return rows, columns, world[rows, columns], owner[rows, columns]


# ---- chance that always falls the same way

def patches(points, wide, high):
    """For each point two numbers of the patch that it lies in: one from 0 to 1, one from -1 to 1."""
    cells = points / (wide, high, wide)                                   # the game's y points up
    nearest, owner = numpy.full(len(cells), 1e9), numpy.zeros(len(cells), numpy.uint32)
    base = numpy.floor(cells).astype(numpy.int64)
    for step in numpy.ndindex(3, 3, 3):
        cell = base + step - 1
        number = hashed(cell)
        middle = cell + 0.15 + 0.7 * numpy.stack([share(number, shift) for shift in (0, 8, 16)], 1)
        distance = ((cells - middle) ** 2).sum(1)
        closer = distance < nearest
        nearest[closer], owner[closer] = distance[closer], number[closer]
    return share(owner, 3), share(owner, 11) * 2 - 1


def slow(points, metres):
    """Between -0.75 and 0.75, through values at the corners of a grid."""
    points = points / metres
    base = numpy.floor(points).astype(numpy.int64)
    part = points - base
    part = part * part * (3 - 2 * part)
    total = numpy.zeros(len(points))
    for corner in numpy.ndindex(2, 2, 2):
        total += numpy.prod(numpy.where(corner, part, 1 - part), 1) * (share(hashed(base + corner), 5) - 0.5)
    return total * 1.5


def wobble(points, metres):
    """Bends straight borders."""
    return numpy.stack([slow(points + shift, metres) for shift in (0.0, 31.7, 73.1)], 1)


def fade(value, start, end):
    """0 at the start, 1 at the end and beyond."""
    share_ = numpy.clip((value - start) / (end - start), 0, 1)
    return share_ * share_ * (3 - 2 * share_)


def hashed(cells):
    """A number for each cell that looks like chance."""
    x, y, z = (cells[:, i].astype(numpy.uint32) for i in range(3))
    number = x * numpy.uint32(73856093) ^ y * numpy.uint32(19349663) ^ z * numpy.uint32(83492791)
    for shift in (15, 13, 16):
        number = (number ^ (number >> numpy.uint32(shift))) * numpy.uint32(2246822519)
    return number


def share(number, shift):
    """Eight bits of a number as a share, from 0 to 1."""
    return ((number >> numpy.uint32(shift)) & numpy.uint32(255)) / numpy.float32(255)

"""Paints what time and lamps do to a town into the baked light: rain under the eaves, splashes above the ground, trodden paving, panes with
somebody at home.

The light map multiplies every surface anyway: what is painted there costs neither a triangle nor a moment of a frame. It is soft, though:
whatever needs an edge lies in cladding.py. The map holds full sun as its highest value, so sunlit places are a little darker on the whole, to
have room for brighter ones.
"""
import numpy
from scipy import ndimage

from kit.lightmap import BRIGHTEST

from levels.pipeline.meshes import triangle_corners

UPRIGHT = 0.5                     # of a normal's length: what points up more is ground
SUNLIT = 0.76                     # of the sun: full light would burn all wear out of pale walls
WARM = numpy.array((0.05, 0.0, -0.08), numpy.float32)
EMBERS, LAMP = numpy.array((0.92, 0.47, 0.22)), numpy.array((1.80, 1.36, 0.82))         # through a pane: at its edge, and at its brightest
EVEN = 0.85                       # of a ceiling's light
BLOCK = 1 << 18                   # texels at a time
CELL = 0.5                        # metres: how finely the height of the ground is known


def paint_wear(light, objects, ground, lit, tint):
    """`light` is the light map as bytes, √light; `objects` are the baked layers, `lit` the colours of panes with somebody at home, `tint` what
    the game multiplies ambient light by. Returns the map with wear."""
    result = light.astype(numpy.float32)
    for layer in objects:
        if layer.name not in WEAR:
            continue
        places, _, corners, centres = triangle_corners(layer, True)
        places = places.reshape(-1, 3, 3)
        normals = numpy.cross(places[:, 1] - places[:, 0], places[:, 2] - places[:, 0])
        normals /= numpy.linalg.norm(normals, axis=1, keepdims=True) + 1e-12
        rows, columns, points, owner = texels_of(corners.reshape(-1, 3, 2) / 65535 * (light.shape[1], light.shape[0]), places, light.shape[:2])
        up = normals[owner, 1]
        even_ceilings(result, rows, columns, centres[owner], numpy.flatnonzero(up < -UPRIGHT))
        for texels, wear in zip((numpy.flatnonzero(numpy.abs(up) <= UPRIGHT), numpy.flatnonzero(up > UPRIGHT)), WEAR[layer.name]):
            for part in numpy.array_split(texels, len(texels) // BLOCK + 1):
                shade, warmth = wear(Place(points[part], normals[owner[part]], ground))
                result[rows[part], columns[part], :3] *= numpy.sqrt(shade[:, None] * (1 + warmth[:, None] * WARM))
                result[rows[part], columns[part], 3] *= numpy.sqrt(numpy.minimum(SUNLIT * shade, 1))
    for layer in objects:
        light_panes(result, layer, lit, tint)
    return numpy.clip(numpy.rint(result), 0, 255).astype(numpy.uint8)


def even_ceilings(light, rows, columns, centres, texels):
    """Lamps hang close under ceilings, and their own shadows look like soot there: each face gets nearly one light."""
    if not len(texels):
        return
    _, face = numpy.unique(centres[texels].round(3), axis=0, return_inverse=True)
    face, rows, columns = face.ravel(), rows[texels], columns[texels]
    means = numpy.stack([numpy.bincount(face, light[rows, columns, channel]) for channel in range(3)], 1) / numpy.bincount(face)[:, None]
    light[rows, columns, :3] = EVEN * means[face] + (1 - EVEN) * light[rows, columns, :3]


def light_panes(light, layer, lit, tint):
    """A lamp behind each pane, not quite in its middle: bright there, and like embers towards the frame."""
    places, colours, corners, centres = triangle_corners(layer, True)
    is_lit = (colours.reshape(-1, 3, 4)[:, 0, None, :3] == lit).all(2).any(1)
    if not is_lit.any():
        return
    places, corners = places.reshape(-1, 3, 3)[is_lit], corners.reshape(-1, 3, 2)[is_lit]
    rows, columns, points, owner = texels_of(corners / 65535 * (light.shape[1], light.shape[0]), places, light.shape[:2])
    _, pane = numpy.unique(centres[is_lit].round(3), axis=0, return_inverse=True)         # a triangle of a pane reaches as far as the whole
    low, high = numpy.full((pane.max() + 1, 3), numpy.inf), numpy.full((pane.max() + 1, 3), -numpy.inf)
    numpy.minimum.at(low, pane.ravel(), places.min(1))
    numpy.maximum.at(high, pane.ravel(), places.max(1))
    low, high = low[pane.ravel()], high[pane.ravel()]
    size = numpy.maximum(high - low, 0.01)[owner]
    number = hashed(numpy.rint((low + high) * 2).astype(numpy.int64))[owner]
    part = (points - low[owner]) / size - 0.5
    part[:, 1] += 0.16
    aside = (part[:, 0] + part[:, 2]) * (size.max(1) > 0.1) - 0.3 * (share(number, 4) - 0.5)
    glow = numpy.exp(-(aside ** 2 / 0.16 + part[:, 1] ** 2 / 0.2)) * (0.75 + 0.4 * share(number, 12))
    colour = EMBERS + (LAMP - EMBERS) * glow[:, None]
    light[rows, columns, :3] = 255 * numpy.sqrt(numpy.clip(colour / BRIGHTEST / tint, 0, 1))
    light[rows, columns, 3] = 0


# ---- kinds of wear: how light each point is, 1 on average, and how warm (1) or cool (-1)

def plaster(place):
    """Stained by rain from the eaves and by the street at the foot."""
    shade = 1.08 + 0.34 * slow(place.points, 2.6)
    still = 0 * place.along
    splashed = 0.55 + 0.5 * slow(numpy.stack([place.along * 2.2, place.height * 0.2, still], 1), 1.0)
    shade -= 0.16 * fade(place.above, splashed + 0.45, splashed)
    streaks = slow(numpy.stack([place.along * 5.5, place.height * 0.45, still], 1), 1.0)
    shade -= 0.10 * numpy.clip(streaks * 2.2 - 0.25, 0, 1) * fade(place.above, 1.3, 2.5)
    return shade + darker_below(place), warmth_at(place, 2.2)


def panels(place):
    """Plaster between scored joints. Each panel has a tone of its own, and the stones behind it show through: one wall would be one large area of
    one colour near the eye. The lowest row lies behind painted feet."""
    panel, across, up = panel_at(place.along, place.height)
    upper = up > 0.5
    parted = 0.32 + 0.36 * share(panel, numpy.where(upper, 8, 16))
    stone_ = hashed(numpy.stack([panel.astype(numpy.int64), upper, across > parted], -1))
    tone = PANEL_TONES[(share(panel, 0) * 3.99).astype(int)] * STONE_TONES[(share(stone_, 0) * 3.99).astype(int)]
    shade, warmth = plaster(place)
    shown = place.height > PANEL[1]
    return numpy.where(shown, shade * tone, shade), warmth + shown * (3 * (share(panel, 24) - 0.5) + 4 * (share(stone_, 8) - 0.5))


def stone(place):
    return 1.10 + 0.26 * slow(place.points, 3.5) + darker_below(place), warmth_at(place, 3.0)


def darker_below(place):
    """Towards the street, walls see less of the sky and more feet."""
    return 0.13 * numpy.clip(place.above / 1.45 - 1, -1, 1)


def paving(place):
    """Trodden where many walk."""
    return 1.04 + 0.44 * slow(place.points, 3.0), warmth_at(place, 2.4)


def boards(place):
    return 1 + 0.34 * slow(place.points, 3.0), 0.6 * warmth_at(place, 1.5)


def leaves(place):
    """Light and dark clumps: between the leaves that lie before it, a hedge is one surface."""
    return 1 + 0.4 * slow(place.points, 1.1) + 0.5 * slow(place.points, 0.34), warmth_at(place, 1.6) + 2 * slow(place.points + 19.1, 0.4)


def warmth_at(place, metres):
    return 1.4 * slow(place.points + 57.3, metres)


# ---- joints in plaster, shared with cladding.py

PANEL = (1.25, 0.92)              # metres: what the joints enclose
PANEL_TONES, STONE_TONES = numpy.array(((0.82, 0.94, 1.04, 1.12), (0.74, 0.90, 1.04, 1.18)), numpy.float32)


def joint(column, row):
    """Where the left side of a panel lies along its wall."""
    return (column + 0.5 * (row % 2) + 0.25 * share(hashed(numpy.stack([column, row, numpy.full_like(row, 41)], -1)), 0)) * PANEL[0]


def panel_at(along, height):
    """A number for the panel that each point lies in, and how far the point is across and up in it, from 0 to 1."""
    row = numpy.floor(height / PANEL[1]).astype(numpy.int64)
    column = numpy.floor(along / PANEL[0] - 0.5 * (row % 2)).astype(numpy.int64)
    column -= along < joint(column, row)
    left, right = joint(column, row), joint(column + 1, row)
    return hashed(numpy.stack([column, row, numpy.full_like(row, 43)], -1)), (along - left) / (right - left), height / PANEL[1] - row


# For each layer: its upright parts, and those one walks on.
WEAR = {'Plaster': (panels, boards), 'Upper': (plaster, boards), 'Walls': (panels, boards), 'Cottage': (panels, boards), 'Masonry': (stone, boards),
        'Hall': (boards, paving), 'Walk': (boards, paving), 'Ground': (boards, paving), 'Houses': (boards, boards), 'Barn': (boards, boards),
        'Props': (boards, boards), 'Hedges': (leaves, leaves)}


# ---- where a texel lies in the town

class Place:
    """Points on walls or floors. `along` runs along a wall as in Blender, `above` is the height above the ground before it, and `height` counts from
    ground that is level, also beside a slope."""

    def __init__(self, points, normals, ground):
        foot = ground.under(points)
        self.points = points
        self.along = numpy.where(numpy.abs(normals[:, 0]) > numpy.abs(normals[:, 2]), -points[:, 2], points[:, 0])
        self.above = points[:, 1] - foot
        self.height = points[:, 1] - ground.level(foot)


class GroundHeights:
    """Height of the ground that a wall stands on. Over one place lie two at most. Axes are the file's: the game's x runs the other way."""

    def __init__(self, reached):
        reached = reached * (-1, 1, 1)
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
    first = numpy.clip(numpy.floor(corners.min(1) - 0.5).astype(int), 0, (width, height))
    size = numpy.clip(numpy.ceil(corners.max(1) + 0.5).astype(int), 0, (width, height)) - first
    counts = size.prod(1)
    cuts = numpy.searchsorted(numpy.cumsum(counts), numpy.arange(BLOCK * 4, counts.sum(), BLOCK * 4))
    for some in numpy.split(numpy.arange(len(corners)), cuts):
        number = numpy.repeat(some, counts[some])[::-1]                 # where two touch one texel, the one before has it: it is written last
        place = (numpy.arange(len(number)) - numpy.repeat(numpy.cumsum(counts[some]) - counts[some], counts[some]))[::-1]
        column, row = first[number, 0] + place % size[number, 0], first[number, 1] + place // size[number, 0]
        (a, b, c), (place_a, place_b, place_c) = corners[number].transpose(1, 0, 2), places[number].transpose(1, 0, 2)
        ab, ac, x, y = b - a, c - a, column + 0.5 - a[:, 0], row + 0.5 - a[:, 1]
        doubled = ab[:, 0] * ac[:, 1] - ab[:, 1] * ac[:, 0]
        doubled = numpy.where(numpy.abs(doubled) < 1e-6, numpy.nan, doubled)
        towards_b, towards_c = (x * ac[:, 1] - y * ac[:, 0]) / doubled, (y * ab[:, 0] - x * ab[:, 1]) / doubled
        margin = 1 / numpy.maximum(1.0, numpy.abs(doubled) ** 0.5)
        inside = (towards_b > -margin) & (towards_c > -margin) & (towards_b + towards_c < 1 + margin) & (owner[row, column] < 0)
        points = place_a + towards_b[:, None] * (place_b - place_a) + towards_c[:, None] * (place_c - place_a)
        world[row[inside], column[inside]] = points[inside]
        owner[row[inside], column[inside]] = number[inside]
    rows, columns = numpy.nonzero(owner >= 0)
    return rows, columns, world[rows, columns], owner[rows, columns]


# ---- chance that always falls the same way

GRID = (numpy.random.default_rng(3).random((64, 64, 64), numpy.float32) - 0.5) * 1.5


def slow(points, metres):
    """Between -0.75 and 0.75, through values at the corners of a grid."""
    points = (points / metres).T
    base = numpy.floor(points)
    part = points - base
    return ndimage.map_coordinates(GRID, base + part * part * (3 - 2 * part), order=1, mode='grid-wrap')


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

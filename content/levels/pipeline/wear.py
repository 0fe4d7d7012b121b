"""Paints what time and lamps do to a town into the baked light: walls that darken towards the street, trodden paving, panes with somebody at home.

The light map multiplies every surface anyway: what is painted there costs neither a triangle nor a moment of a frame. Near the eye one of its
texels is as large as a hand, so only what is soft and larger than somebody belongs here: smaller patches look like a blurred picture over sharp
stones. Whatever needs an edge lies in cladding.py; only hedges and panes have texels small enough for leaves. The map holds full sun as its highest
value, so sunlit places are a little darker on the whole, to have room for brighter ones.
"""
import numpy
from scipy import ndimage

from kit.lightmap import BRIGHTEST
from kit.occlusion import build_tree

from levels.pipeline.chance import hashed, share, slow
from levels.pipeline.glass import GLASS, paint_glass
from levels.pipeline.hedges import hedge
from levels.pipeline.meshes import triangle_corners
from levels.pipeline.windows import throw_light, windows

UPRIGHT = 0.5                     # of a normal's length: what points up more is ground
SUNLIT = 0.76                     # of the sun: full light would burn all wear out of pale walls
IN_SUN = 1.5                      # how much more wear the sun needs to show as much of it: the game evens out what is baked there
WARM = numpy.array((0.05, 0.0, -0.08), numpy.float32)
EMBERS, LAMP = numpy.array((0.92, 0.47, 0.22)), numpy.array((1.80, 1.36, 0.82))         # through a pane: at its edge, and at its brightest
EVEN, EVEN_SHADE = 1.0, 0.7       # of a ceiling's light, and of that of timber and furniture which the sun never strikes
NO_SUN = 12                       # of 255
LEAST = 70                        # of 255: no wall is much darker. One that stands close to the eye would fill the view with black
LEAST_LEAVES = 0.80               # of the mean light of all leaves
BLOCK = 1 << 18                   # texels at a time
CELL = 0.5                        # metres: how finely the height of the ground is known


def paint_wear(light, objects, ground, lit, tint):
    """`light` is the light map as bytes, √light; `objects` are the baked layers, `lit` the colours of panes with somebody at home, `tint` what
    the game multiplies ambient light by. Returns the map with wear."""
    result, homes = light.astype(numpy.float32), [window for layer in objects for window in windows(layer, lit, ground)]
    tree = build_tree(objects) if homes else None
    for layer in objects:
        if layer.name not in WEAR and layer.name not in ('Foliage', *GLASS):
            continue
        places, _, corners, centres = triangle_corners(layer, True)
        places = places.reshape(-1, 3, 3)
        normals = numpy.cross(places[:, 1] - places[:, 0], places[:, 2] - places[:, 0])
        normals /= numpy.linalg.norm(normals, axis=1, keepdims=True) + 1e-12
        rows, columns, points, owner = texels_of(corners.reshape(-1, 3, 2) / 65535 * (light.shape[1], light.shape[0]), places, light.shape[:2])
        if layer.name == 'Foliage':
            lighten_leaves(result, rows, columns)
            continue
        if layer.name in GLASS:
            paint_glass(result, rows, columns, points, normals[owner], tint, layer.name == 'Windows')
            continue
        up = normals[owner, 1]
        even(result, rows, columns, centres[owner], numpy.flatnonzero(up < -UPRIGHT), EVEN)
        if layer.name in INDOORS:
            even(result, rows, columns, centres[owner], numpy.flatnonzero(numpy.abs(up) <= UPRIGHT), EVEN_SHADE, NO_SUN)
        for texels, wear in zip((numpy.flatnonzero(numpy.abs(up) <= UPRIGHT), numpy.flatnonzero(up > UPRIGHT)), WEAR[layer.name]):
            for part in numpy.array_split(texels, len(texels) // BLOCK + 1):
                shade, warmth = wear(Place(points[part], normals[owner[part]], ground))
                result[rows[part], columns[part], :3] *= numpy.sqrt(shade[:, None] * (1 + warmth[:, None] * WARM))
                result[rows[part], columns[part], 3] *= numpy.sqrt(numpy.minimum(SUNLIT * shade ** IN_SUN, 1))
        lift_shade(result, rows, columns)
        floor = numpy.flatnonzero(up > UPRIGHT)
        throw_light(result, rows[floor], columns[floor], points[floor], homes, tree, tint)
    for layer in objects:
        light_panes(result, layer, lit, tint)
    return numpy.clip(numpy.rint(result), 0, 255).astype(numpy.uint8)


def lift_shade(light, rows, columns):
    """Walls in deep shade get some light that the bake has lost, in their own tint; what is brighter stays as it is."""
    ambient = light[rows, columns, :3]
    mean = numpy.maximum(ambient.mean(1, keepdims=True), 1.0)
    light[rows, columns, :3] = numpy.maximum(ambient, 1.0) * (mean ** 4 + LEAST ** 4) ** 0.25 / mean


def lighten_leaves(light, rows, columns):
    """Leaves let light through: without it, those in the shade of others would be black lumps."""
    ambient = light[rows, columns, :3]
    light[rows, columns, :3] = numpy.maximum(ambient, LEAST_LEAVES * ambient.mean(0))


def even(light, rows, columns, centres, texels, part, most_sun=255):
    """Lamps hang close under ceilings and before walls, and their own shadows look like soot there: each face that gets no more than some sun gets nearly one
    light."""
    if not len(texels):
        return
    _, face = numpy.unique(centres[texels].round(3), axis=0, return_inverse=True)
    face, rows, columns = face.ravel(), rows[texels], columns[texels]
    means = numpy.stack([numpy.bincount(face, light[rows, columns, channel]) for channel in range(3)], 1) / numpy.bincount(face)[:, None]
    suns = numpy.bincount(face, light[rows, columns, 3]) / numpy.bincount(face)
    part = part * (suns[face, None] <= most_sun)
    light[rows, columns, :3] = part * means[face] + (1 - part) * light[rows, columns, :3]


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

def walls(place):
    """Warm and dark towards the street, where they see less of the sky and more feet, and bleached by the sun towards the eaves."""
    up = numpy.clip(place.above / 1.5 - 1, -1, 1)
    return 1.06 + 0.24 * slow(place.points, 4.0) + 0.36 * up, warmth_at(place) - 1.2 * up


def upper_floors(place):
    """The same anew from one band to the next: each floor was painted by itself."""
    up = numpy.clip((place.above - 4.5) / 1.5, -1, 1)
    return 1.06 + 0.14 * slow(place.points, 4.0) + 0.20 * up, warmth_at(place) - 0.9 * up


def paving(place):
    """Trodden where many walk."""
    return 1.04 + 0.20 * slow(place.points, 4.0), warmth_at(place)


def boards(place):
    return 1 + 0.18 * slow(place.points, 4.0), 0.6 * warmth_at(place)


def indoors(place):
    """Calm: under a roof, large soft patches look like dirt or like the shadows of clouds."""
    return numpy.ones(len(place.points)), numpy.zeros(len(place.points))


def warmth_at(place):
    return 1.4 * slow(place.points + 57.3, 3.0)


# For each layer: its upright parts, and those one walks on.
WEAR = {'Plaster': (walls, boards), 'Upper': (upper_floors, boards), 'Walls': (walls, boards), 'Cottage': (walls, boards), 'Masonry': (walls, boards),
        'Hall': (indoors, paving), 'Walk': (boards, paving), 'Ground': (boards, paving), 'Houses': (boards, boards), 'Barn': (indoors, indoors), 'Timbered': (walls, boards),
        'Props': (boards, boards), 'Roofs': (boards, boards), 'Hedges': (hedge, hedge),
        'Glasshouse': (indoors, indoors)}

INDOORS = ('Houses', 'Props')


# ---- where a texel lies in the town

class Place:
    """Points on walls or floors, where they look, and how high they are above the ground before them."""

    def __init__(self, points, normals, ground):
        self.points, self.normals, self.above = points, normals, points[:, 1] - ground.under(points)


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
        """The lowest or the highest ground, also beside a slope."""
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

"""Paints what one sees in panes: plants that climb behind them and the sky that mirrors in them. Nobody sees through: where one does, there is a way. So the
panes of a glasshouse are overgrown as high as somebody stands, and frosted above, on each side in the colour of the garden's walls over there. All of it
lies in the light map, and a whole wall costs two triangles.
"""
import math

import numpy

from kit import hex_colour
from kit.lightmap import BRIGHTEST

from levels.parts.garden import BAR, FOOT, GLAZING, PANES
from levels.pipeline.chance import hashed, share, slow
from levels.pipeline.foliage import TEXEL, WITHIN, Spray, tufts

SKY, CLOUD, DEEP, FAR, NEAR, DEW = (numpy.array(hex_colour(colour)) for colour in ('#8fd0ec', '#e6f4f6', '#5d9f9a', '#8ec8b0', '#4c9a76', '#eef8f6'))
IVY, SHADE = (numpy.array(hex_colour(colour)) for colour in ('#72b277', '#3c7a62'))
FROST = numpy.array([hex_colour(colour) for colour in ('#f2e3ad', '#bfe0ee', '#c9e6bd', '#f4cfc4')])          # west, east, north, south
GLASS = ('Panes', 'Windows')      # layers: of a glasshouse, and of the houses round it
PANE = numpy.array(hex_colour(GLAZING))
LIGHT = numpy.linspace(0, 4, 400)
SHOWN = numpy.sqrt(LIGHT * (1.98904 * LIGHT + 0.092) / (LIGHT * (1.77744 * LIGHT + 0.6624) + 0.10))        # as the game's shaders bring light to the screen
SILLS = (FOOT, *(bar + BAR for bar in PANES))          # metres above the ground: where dew gathers
SOFT = 1.6 * TEXEL                # metres: what is behind glass has no sharp edges
RUN = 0.075                       # metres from one way that drops take to the next


def in_beds(foot, number):
    """They grow out of the ground, in groups with room between them."""
    stands = (foot[:, 1] < 0.5) & (numpy.sin(foot[:, 0] * 2.3) + 0.6 * numpy.sin(foot[:, 0] * 5.1) > -0.1)
    return numpy.where(stands, share(number, 0), -numpy.inf), 0.85 + 0.4 * share(number, 8), share(number, 16)


def on_strings(foot, number):
    """Some climb higher than others."""
    height = 1.75 + 0.30 * numpy.sin(2.1 * foot[:, 0]) + 0.22 * numpy.sin(5.3 * foot[:, 0])
    _, inside, tuft = tufts(foot, (0.6, 0.5), 5)
    return numpy.where(foot[:, 1] < height, inside + 0.6 * share(number, 0), -numpy.inf), 0.7 + 0.8 * numpy.minimum(inside, 0.5) + 0.25 * tuft, share(number, 16)


FERNS = Spray(0.21, 1.25, 0.075, math.pi / 2, 1.0, 21, in_beds)
CLIMBERS = Spray(0.12, 0.32, 0.085, -math.pi / 2, 1.3, 8, on_strings)
PALMS = Spray(0.34, 2.2, 0.16, math.pi / 2, 0.75, 35, in_beds)


def paint_glass(light, rows, columns, points, normals, tint, is_window):
    """`light` is the map as bytes, √light. Points and normals of its texels are in the file's axes, `tint` is what the game multiplies ambient light by."""
    along = numpy.where(abs(normals[:, 2]) > 0.5, points[:, 0], points[:, 2] + 31)
    parts = [(along + x * SOFT, points[:, 1] + z * SOFT) for x, z in WITHIN]
    if is_window:
        seen = numpy.mean([mirroring(*part) for part in parts], 0)
    else:
        is_inside = (normals * points)[:, [0, 2]].sum(1) < 0
        frost = FROST[numpy.where(abs(normals[:, 0]) > 0.5, points[:, 0] > 0, 2 + (points[:, 2] > 0))]
        seen = numpy.mean([overgrown(*part, frost, is_inside) for part in parts], 0)
    light[rows, columns, :3] = 255 * numpy.sqrt(numpy.clip(numpy.interp(seen, SHOWN, LIGHT) / PANE ** 2 / BRIGHTEST / tint, 0, 1))
    light[rows, columns, 3] = 0


def mirroring(along, up):
    sky = over(SKY, CLOUD, step(noise(along, 2 * up, 1.3), 0.14, 0.22))
    seen = over(DEEP, sky, step(up, 0.6, 3.0))
    for plants, colour, dense in ((PALMS, FAR, 0.65), (FERNS, NEAR, 0.8)):
        seen = plant(seen, plants, colour, dense, along, up - 0.3)
    return glinting(seen, along, up)


def overgrown(along, up, frost, is_inside):
    """Its leaves grow inside: from the garden, one sees them through the glass."""
    seen = over(frost, CLOUD, 0.35 + 0.5 * noise(along, up, 0.9))
    seen = numpy.where(is_inside[:, None], seen, over(seen, SKY, 0.85 * step(up, 1.2, 2.8)))
    seen = plant(seen, PALMS, FAR, 0.4, along, up - 0.3)
    leaves = plant(over(seen, SHADE, 0.8 * step(1.35 - up, 0, 0.5)), CLIMBERS, IVY, 0.95, along, up)
    return dewy(numpy.where(is_inside[:, None], leaves, glinting(over(leaves, SKY, numpy.full(len(up), 0.16)), along, up)), along, up)


def glinting(seen, along, up):
    """The sky's light on the glass, in two bands."""
    slanting = (along - 0.55 * up) % 2.9
    return over(seen, CLOUD, 0.42 * (band(slanting, 0.5, 0.95) + band(slanting, 1.1, 1.22)))


def plant(seen, plants, colour, dense, along, up):
    light, _ = plants.at(numpy.stack([along, up], 1))
    return over(seen, colour * numpy.sqrt(numpy.maximum(light, 0.3))[:, None], dense * (light > 0))


def dewy(seen, along, up):
    """Mist over the lower edge of each pane, and the clear ways that drops have left in it."""
    above = numpy.min([numpy.where(up > sill, up - sill, 9) for sill in SILLS], 0)
    mist = 0.40 * numpy.exp(-(above / (0.34 + 0.3 * noise(along, up, 0.5))) ** 2)
    way = numpy.floor(along / RUN).astype(int)
    chance = hashed(numpy.stack([way, numpy.searchsorted(SILLS, up), 0 * way], 1))
    drop = (share(chance, 0) < 0.16) * (above < 0.1 + 0.5 * share(chance, 8)) * (abs(along / RUN - way - 0.5) < 0.17)
    return over(seen, DEW, mist * (1 - 0.7 * drop))


def noise(along, up, metres):
    return slow(numpy.stack([along, up, 0 * up], 1), metres)


def step(value, low, high):
    return numpy.clip((value - low) / (high - low), 0, 1)


def band(value, low, high):
    return ((value > low) & (value < high)).astype(float)


def over(below, colour, share_of_it):
    return below + (colour - below) * share_of_it[:, None]

"""Paints what one sees in panes: from the garden, plants behind them and the sky that mirrors in them; from inside a glasshouse, the garden through the dew.
All of it lies in the light map, so that a whole wall costs two triangles. Nobody sees through.
"""
import math

import numpy

from kit import hex_colour
from kit.lightmap import BRIGHTEST

from levels.parts.garden import BAR, FOOT, PANES
from levels.pipeline.chance import hashed, share, slow
from levels.pipeline.foliage import TEXEL, WITHIN, Spray

SKY, CLOUD, DEEP, FAR, NEAR = (numpy.array(hex_colour(colour)) for colour in ('#8fd0ec', '#e6f4f6', '#5d9f9a', '#8ec8b0', '#4c9a76'))
AIR, LAWN, HEDGE, TREES, DEW = (numpy.array(hex_colour(colour)) for colour in ('#b9e2f2', '#cfe3b0', '#86bd8c', '#a3d0b4', '#eef8f6'))
GLASS = ('Panes', 'Windows')      # layers: of a glasshouse, and of the houses round it
PANE = numpy.array(hex_colour('#d9eef0'))          # the colour of the surface that all of this is painted on
LIGHT = numpy.linspace(0, 4, 400)
SHOWN = numpy.sqrt(LIGHT * (1.98904 * LIGHT + 0.092) / (LIGHT * (1.77744 * LIGHT + 0.6624) + 0.10))        # as the game's shaders bring light to the screen
SILLS = (FOOT, *(bar + BAR for bar in PANES))          # metres above the ground: where dew gathers
RUN = 0.075                       # metres from one way that drops take to the next


def in_beds(foot, number):
    """They grow out of the ground, in groups with room between them."""
    stands = (foot[:, 1] < 0.5) & (numpy.sin(foot[:, 0] * 2.3) + 0.6 * numpy.sin(foot[:, 0] * 5.1) > -0.1)
    return numpy.where(stands, share(number, 0), -numpy.inf), 0.85 + 0.4 * share(number, 8), share(number, 16)


FERNS = Spray(0.21, 1.25, 0.075, math.pi / 2, 1.0, 21, in_beds)
PALMS = Spray(0.34, 2.2, 0.16, math.pi / 2, 0.75, 35, in_beds)


def paint_glass(light, rows, columns, points, normals, tint, is_window):
    """`light` is the map as bytes, √light. Points and normals of its texels are in the file's axes, `tint` is what the game multiplies ambient light by."""
    along = numpy.where(abs(normals[:, 2]) > 0.5, points[:, 0], points[:, 2] + 31)
    is_inside = (normals * points)[:, [0, 2]].sum(1) < 0
    parts = [(along + x * TEXEL, points[:, 1] + z * TEXEL) for x, z in WITHIN]
    if is_window:
        seen = numpy.mean([from_outside(*part) for part in parts], 0)
    else:
        seen = numpy.mean([dewy(numpy.where(is_inside[:, None], from_inside(*part), from_outside(*part)), *part) for part in parts], 0)
    light[rows, columns, :3] = 255 * numpy.sqrt(numpy.clip(numpy.interp(seen, SHOWN, LIGHT) / PANE ** 2 / BRIGHTEST / tint, 0, 1))
    light[rows, columns, 3] = 0


def from_outside(along, up):
    sky = over(SKY, CLOUD, step(noise(along, 2 * up, 1.3), 0.14, 0.22))
    seen = over(DEEP, sky, step(up, 0.6, 3.0))
    for plants, colour, share_of_it in ((PALMS, FAR, 0.65), (FERNS, NEAR, 0.8)):
        seen = plant(seen, plants, colour, share_of_it, along, up)
    slanting = (along - 0.55 * up) % 2.9                 # the sky's light on the glass, in two bands
    seen = over(seen, CLOUD, 0.42 * (band(slanting, 0.5, 0.95) + band(slanting, 1.1, 1.22)))
    return seen


def from_inside(along, up):
    seen = over(AIR, CLOUD, step(noise(along, 2 * up, 1.6), 0.1, 0.25))
    for height, colour, metres in ((2.1, TREES, 1.1), (1.45, HEDGE, 0.7), (0.9, LAWN, 3.0)):
        seen = over(seen, colour, step(height + 0.8 * noise(along + 7 * height, 0 * up, metres) - up, -0.05, 0.05))
    return plant(seen, FERNS, FAR, 0.6, along + 1.1, up + 0.3)


def plant(seen, plants, colour, dense, along, up):
    light, _ = plants.at(numpy.stack([along, up - 0.3], 1))
    return over(seen, colour * numpy.sqrt(numpy.maximum(light, 0.3))[:, None], dense * (light > 0))


def dewy(seen, along, up):
    """Mist over the lower edge of each pane, and the clear ways that drops have left in it."""
    above = numpy.min([numpy.where(up > sill, up - sill, 9) for sill in SILLS], 0)
    mist = 0.55 * numpy.exp(-(above / (0.34 + 0.3 * noise(along, up, 0.5))) ** 2)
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

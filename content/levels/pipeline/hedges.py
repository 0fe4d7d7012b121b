"""Paints a hedge's leaves, as large as a hand, into its light: in tufts that are bright above and dark below, with gaps into which no sun falls."""
import math

import numpy

from levels.pipeline.chance import share
from levels.pipeline.foliage import TEXEL, WITHIN, Spray, tufts

TUFT = (0.46, 0.38)               # metres
INSIDE = 0.42                     # how light it is between the leaves


def in_tufts(foot, number):
    up, inside, tuft = tufts(foot, TUFT, 12)
    light = 1.0 + 0.5 * numpy.clip(up + 0.1, -0.6, 0.6) + 0.5 * (numpy.minimum(inside, 0.5) - 0.25) + 0.4 * (share(number, 0) - 0.5)
    return 1.2 * inside + 0.5 * up + 0.5 * share(number, 8), light, 1.6 * (tuft - 0.5) + 1.6 * (share(number, 16) - 0.5)


YEW = Spray(0.085, 0.21, 0.058, -math.pi / 2, 1.3, 3, in_tufts)


def hedge(place):
    """How light and how warm each point is, as for other kinds of wear."""
    x, up, y = place.points.T
    looks_along, _, looks_across = abs(place.normals.T)
    is_top = place.normals[:, 1] > 0.8
    along = numpy.where((looks_across > looks_along) | is_top, x, y + 1.7 * numpy.sign(place.normals[:, 0]))
    places = numpy.stack([along, numpy.where(is_top, y, up)], 1)
    light, warmth = numpy.mean([painted(places + numpy.array(part) * TEXEL) for part in WITHIN], 0)
    return light + 0.10 * numpy.clip(place.above / 1.1 - 1, -1, 1), 2 * warmth


def painted(places):
    light, warmth = YEW.at(places)
    return numpy.where(light > 0, numpy.maximum(light, 0.62), INSIDE), warmth

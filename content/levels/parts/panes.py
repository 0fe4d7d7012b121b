"""Windows of coloured glass, with a lamp behind them. The lead between the panes is the dark ground that they lie on."""
import math

from mathutils import Vector

from kit import hex_colour, mix

from levels.parts.emblems import MOTIFS, disc
from levels.parts.painters.strokes import clipped
from levels.pipeline.flat import left_of
from levels.scene import shines

LEAD, COAT = 0.010, 0.0032                             # metres: half of what lies between two panes, and between two coats
RAYS, SUN, RISE, FOOT = 12, 0.29, 1.20, 0.20           # of the sky; its sun's radius and height, and that of the meadow: shares of the width
GOLD, PALE, DAWN = hex_colour('#f0b44a'), hex_colour('#ffe7a4'), hex_colour('#f6cf74')
ICE, SHADOW, SLOPE, WOOD, MEADOW = (hex_colour(colour) for colour in ('#eaf4f6', '#9cc6dc', '#4b93b4', '#2c6487', '#2f7f78'))
PEAKS = ((-0.62, -0.24, 0.16, 0.70, 4), (-0.16, 0.24, 0.70, 0.92, 6))                  # from, tip, to and height, as shares of the width, and the coat


def church_window(level, matrix, opening, depth, kind):
    """The sun rises over two peaks, and carries one of the MOTIFS. Cool panes lie below, where players stand before them."""
    middle, wide = (opening.start + opening.end) / 2, opening.end - opening.start
    window = [(point.x - middle, point.z - opening.bottom) for point in opening.outline()]

    def lay(shape, colour, coat):
        corners = [Vector((middle + x, depth - coat * COAT, opening.bottom + z)) for x, z in shape]
        level.add('Houses', (corners, [tuple(range(len(corners)))]), colour, matrix)

    def glaze(shape, colour, coat):
        pane = within_lead(clipped(shape, window))
        if len(pane) > 2:
            lay(pane, shines(colour), coat)
    lay(window, 'night', 0)
    rise = RISE * wide
    for ray in range(RAYS):
        a, b = (2 * math.pi * (ray + k) / RAYS for k in (0.5, 1.5))
        glaze([(0, rise), (4 * math.cos(a), rise + 4 * math.sin(a)), (4 * math.cos(b), rise + 4 * math.sin(b))], (GOLD, DAWN)[ray % 2], 1)
    lay(disc(SUN * wide + 2 * LEAD, 12, 0, rise), 'night', 2)
    lay(disc(SUN * wide, 12, 0, rise), shines(PALE), 3)
    for number, shape in MOTIFS[kind]:
        lay([(x * 0.86 * SUN * wide, rise + z * 0.86 * SUN * wide) for x, z in shape], shines((SLOPE, PALE, WOOD)[number]), 4 + number)
    for left, tip, right, high, coat in PEAKS:
        a, top, b = (left * wide, FOOT * wide), (tip * wide, high * wide), (right * wide, FOOT * wide)
        lay(clipped([a, b, top], window), 'night', coat)
        foot, line = (tip * wide, FOOT * wide), (FOOT + 0.52 * (high - FOOT)) * wide
        for half, low, snow in (([a, foot, top], SLOPE, ICE), ([foot, b, top], WOOD, SHADOW)):
            glaze(left_of((1, line), (-1, line - 0.1), half), low, coat + 1)
            glaze(left_of((-1, line - 0.1), (1, line), half), snow, coat + 1)
    lay([(-wide / 2, 0), (wide / 2, 0), (wide / 2, FOOT * wide), (-wide / 2, FOOT * wide)], 'night', 8)
    for start, end, tone in ((-0.5, -0.18, 0.0), (-0.18, 0.20, 0.3), (0.20, 0.5, 0.12)):
        glaze([(start * wide, 0), (end * wide, 0), (end * wide, FOOT * wide), (start * wide, FOOT * wide)], mix(MEADOW, SHADOW, tone), 9)


def within_lead(shape):
    """A pane is smaller than its place by the lead round it."""
    result = shape
    for (x0, z0), (x1, z1) in zip(shape, shape[1:] + shape[:1]):
        long = math.hypot(x1 - x0, z1 - z0)
        if long > 1e-6:
            u, v = (z0 - z1) / long * LEAD, (x1 - x0) / long * LEAD
            result = left_of((x0 + u, z0 + v), (x1 + u, z1 + v), result)
    return result

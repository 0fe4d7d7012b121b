"""The walls of a botanic garden: each wing has colours and windows of its own, with trained fruit trees and doors between them."""
import math
from dataclasses import dataclass
from typing import Callable

from mathutils import Vector

from kit import mix, shade

from levels.parts.emblems import disc
from levels.parts.garden import GLAZING
from levels.parts.houses import keep_off_sills
from levels.parts.plants import climber
from levels.scene import airy

BAYS = ('window', 'tree', 'window', 'door', 'window', 'free')         # a free one has a climbing rose, or what the town's painter hangs there
BAY = 2.7                         # metres
FOOT, RAIL = 0.42, 1.02           # metres above the ground: tops of the stone foot, and of what is painted in a deeper tone above it
PILLAR, OUT = 0.15, 0.07          # metres: half the width of a pilaster, and how far it stands out

# Metres before the wall. All of it is nearer than what throws a shadow of its own (pipeline/paint.py).
TONE, CAST, FRAME, PANE, INSIDE, BARS = 0.0055, 0.0085, 0.0125, 0.0165, 0.0195, 0.0290


@dataclass(frozen=True)
class Wing:
    layer: str                    # what its walls are made of, see pipeline/cladding.py
    walls: tuple                  # colours of neighbouring houses
    paint: str                    # of doors and shutters
    fruit: str
    roof: tuple
    window: Callable              # (level, matrix, middle, half, wing)


def wing_front(level, matrix, width, height, wing, number=0, has_doors=True):
    """A wall in three tones between pilasters: a deep one below the sills, a calm field, and a band under the cornice."""
    wall, paint = level.colour(wing.walls[number % len(wing.walls)]), level.colour(wing.paint)
    level.panel(wing.layer, 0, width, 0, 0, height, wall, matrix)
    level.panel('Houses', 0, width, -FRAME, 0, FOOT, 'stone', matrix)
    level.panel('Houses', 0, width, -TONE, FOOT, RAIL, shade(mix(wall, paint, 0.22), 0.95), matrix)
    level.panel('Houses', 0, width, -TONE, height - 1.0, height - 0.3, mix(wall, paint, 0.16), matrix)
    level.block('Houses', 0, width, -0.12, 0, height - 0.32, height - 0.1, 'white', matrix, 'k')
    count = max(1, round(width / BAY)) if width > 1.9 else 0
    for i in range(count):
        middle, bay, kind = (i + 0.5) * width / count, width / count, BAYS[(i + number) % len(BAYS)]
        half = min(0.82, bay * 0.32)
        if kind == 'tree' and bay > 2.2:
            trained_tree(level, matrix, middle, bay * 0.38, wing.fruit)
        elif kind == 'door' and has_doors:
            garden_door(level, matrix, middle, min(half, 0.62), wing.paint)
        elif kind != 'free':
            wing.window(level, matrix, middle, half, wing)
        elif bay > 2.2 and level.may_hang('climber', matrix @ Vector((middle, 0, 0))):
            climbing_rose(level, matrix, middle, bay * 0.38, height - 0.7, wing.fruit, number)
    for i in range(count + 1 if count else 0):
        x = i * width / count
        pilaster(level, matrix, max(0, x - PILLAR), min(width, x + PILLAR), height - 0.32, wall)
    level.solid_block('Brick', 0, width, 0, 0.3, 0, height, matrix)
    keep_off_sills(level, matrix, width, height)


def pilaster(level, matrix, left, right, top, wall):
    """Its shadow is a shape: in the light map, one as narrow as a hand would have a wavy edge."""
    level.block('Houses', left, right, -OUT, 0, 0, top, airy(level.colour('white')), matrix, 'tbk')
    sun = matrix.to_3x3().inverted() @ Vector(level.atmosphere.towards_sun)
    if sun.y > -0.12:                                 # never reaches this wall
        return
    reach = max(-0.16, min(0.16, sun.x / sun.y * OUT))
    start, end = (left + reach, left) if reach < 0 else (right, right + reach)
    level.panel('Houses', start, end, -CAST, 0, top, shade(wall, 0.80), matrix)


def arch(middle, half, bottom, spring, before, steps=7):
    outline = [Vector((middle + math.cos(a) * half, -before, spring + math.sin(a) * half)) for a in (math.pi * i / steps for i in range(steps + 1))]
    return outline + [Vector((middle - half, -before, bottom)), Vector((middle + half, -before, bottom))]


def filled(level, outline, colour, matrix, layer='Houses'):
    level.add(layer, (outline, [tuple(range(len(outline)))]), colour, matrix)


def arched_window(level, matrix, middle, half, wing, bottom=0.85, spring=2.35):
    """Tall and round above."""
    filled(level, arch(middle, half + 0.12, bottom - 0.12, spring, FRAME), 'white', matrix)
    filled(level, arch(middle, half, bottom, spring, PANE), airy(level.colour(GLAZING)), matrix, 'Windows')
    for x in (middle - half * 0.34, middle + half * 0.34):
        level.panel('Houses', x - 0.025, x + 0.025, -BARS, bottom, spring + half * 0.9, 'white', matrix)
    for z in (bottom + 0.75, spring):
        level.panel('Houses', middle - half, middle + half, -BARS - 0.003, z - 0.025, z + 0.025, 'white', matrix)
    level.solid_block('Glass', middle - half, middle + half, -0.022, 0.05, bottom, spring + half * 0.7, matrix)


def shuttered_window(level, matrix, middle, half, wing, bottom=0.75, top=2.75):
    """Straight, between shutters."""
    half *= 0.72
    level.panel('Houses', middle - half - 0.08, middle + half + 0.08, -FRAME, bottom - 0.08, top + 0.08, 'white', matrix)
    level.panel('Windows', middle - half, middle + half, -PANE, bottom, top, airy(level.colour(GLAZING)), matrix)
    level.panel('Houses', middle - 0.03, middle + 0.03, -BARS, bottom, top, 'white', matrix)
    for z in (bottom + 0.68, bottom + 1.36):
        level.panel('Houses', middle - half, middle + half, -BARS - 0.003, z - 0.025, z + 0.025, 'white', matrix)
    paint = level.colour(wing.paint)
    for side in (-1, 1):
        a, b = sorted((middle + side * (half + 0.08), middle + side * (half + 0.52)))
        level.panel('Houses', a, b, -FRAME, bottom - 0.04, top + 0.04, paint, matrix)
        for z0, z1 in ((0.08, 0.95), (1.08, 1.92)):
            level.panel('Houses', a + 0.07, b - 0.07, -PANE, bottom + z0, bottom + z1, shade(paint, 0.84), matrix)
    level.solid_block('Glass', middle - half, middle + half, -0.022, 0.05, bottom, top, matrix)


def garden_door(level, matrix, middle, half, paint, spring=1.95):
    filled(level, arch(middle, half + 0.12, 0, spring, PANE), 'white', matrix)
    filled(level, arch(middle, half, 0.04, spring, INSIDE), paint, matrix)
    dark = shade(level.colour(paint), 0.82)
    for a, b in ((middle - half * 0.82, middle - half * 0.10), (middle + half * 0.10, middle + half * 0.82)):
        for z0, z1 in ((0.2, 0.85), (1.0, spring)):
            level.panel('Houses', a, b, -INSIDE - 0.003, z0, z1, dark, matrix)
    level.panel('Houses', middle + 0.03, middle + 0.09, -INSIDE - 0.006, 0.88, 0.98, 'yellow', matrix)


def climbing_rose(level, matrix, middle, half, top, flower, number):
    """On slats, up to the eaves."""
    for k in range(6):
        x = middle + (k / 2.5 - 1) * half
        level.panel('Houses', x - 0.025, x + 0.025, -PANE, 0.5, top, 'white', matrix)
    for k in range(5):
        z = 0.75 + k * (top - 1.0) / 4
        level.panel('Houses', middle - half * 1.1, middle + half * 1.1, -INSIDE, z - 0.025, z + 0.025, 'white', matrix)
    climber(level, matrix, middle - half, middle + half, 1.0, top, number, (flower, 'white', flower, 'leaf', 'leaf2', 'leaf3', 'leaf', 'leaf3'), dense=4.2)


def trained_tree(level, matrix, middle, reach, fruit):
    """A fruit tree that grows flat along the wall: each of its three arms carries leaves that somebody clips."""
    numbers = level.random
    level.panel('Houses', middle - 0.05, middle + 0.05, -FRAME - 0.002, 0, 2.75, 'bark', matrix)
    for height, share in ((1.05, 1.0), (1.87, 0.90), (2.66, 0.72)):
        long = reach * share
        level.panel('Houses', middle - long * 1.06, middle + long * 1.06, -FRAME - 0.002, height - 0.07, height - 0.02, 'bark', matrix)
        clump(level, matrix, middle, height, long, 0.27, 'leaf3', PANE, numbers, 11)
        for x, up in ((-0.52, 0.05), (0.14, 0.09), (0.62, 0.02)):         # where the light falls
            clump(level, matrix, middle + (x + numbers.uniform(-0.08, 0.08)) * long, height + up, long * numbers.uniform(0.22, 0.34), 0.13, ('leaf', 'leaf2')[up > 0.08], INSIDE, numbers)
        for x in (-0.76, -0.16, 0.36):
            ball = disc(0.07, 6, middle + (x + numbers.uniform(-0.12, 0.12)) * long, height - numbers.uniform(-0.02, 0.13))
            filled(level, [Vector((px, -INSIDE - 0.004, pz)) for px, pz in ball], fruit, matrix)


def clump(level, matrix, middle, height, long, tall, colour, before, numbers, corners=8):
    """Leaves as one flat shape with an uneven edge."""
    angles = [2 * math.pi * (i + numbers.uniform(0.25, 0.75)) / corners for i in range(corners)]
    reaches = [numbers.uniform(0.78, 1.12) for _ in angles]
    outline = [Vector((middle + math.cos(a) * out * long, -before, height + math.sin(a) * out * tall)) for a, out in zip(angles, reaches)]
    filled(level, outline, level.vary(colour, 0.05), matrix)

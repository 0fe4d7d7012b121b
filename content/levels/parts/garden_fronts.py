"""The walls of a botanic garden: each wing has colours and windows of its own, with trained fruit trees and doors between them."""
import math
from dataclasses import dataclass
from typing import Callable

from mathutils import Vector

from kit import shade

from levels.parts.emblems import disc, leaf
from levels.parts.houses import keep_off_sills

BAYS = ('window', 'tree', 'window', 'door', 'window', 'tree')
BAY = 2.7                         # metres


@dataclass(frozen=True)
class Wing:
    layer: str                    # what its walls are made of, see pipeline/cladding.py
    walls: tuple                  # colours of neighbouring houses
    paint: str                    # of doors and shutters
    fruit: str
    roof: tuple
    window: Callable              # (level, matrix, middle, half, wing)


def wing_front(level, matrix, width, height, wing, number=0, has_doors=True):
    """A wall between pilasters under a cornice."""
    level.panel(wing.layer, 0, width, 0, 0, height, wing.walls[number % len(wing.walls)], matrix)
    level.block('Houses', 0, width, -0.06, 0, 0, 0.45, 'stone3', matrix, 'bk')
    level.block('Houses', 0, width, -0.12, 0, height - 0.32, height - 0.1, 'white', matrix, 'k')
    count = max(1, round(width / BAY)) if width > 1.9 else 0
    for i in range(count):
        middle, bay, kind = (i + 0.5) * width / count, width / count, BAYS[(i + number) % len(BAYS)]
        half = min(0.82, bay * 0.32)
        if kind == 'tree' and bay > 2.2:
            trained_tree(level, matrix, middle, bay * 0.40, wing.fruit)
        elif kind == 'door' and has_doors:
            garden_door(level, matrix, middle, min(half, 0.62), wing.paint)
        else:
            wing.window(level, matrix, middle, half, wing)
        for x in (middle - bay / 2, middle + bay / 2 - 0.18):
            level.block('Houses', x, x + 0.18, -0.07, 0, 0.45, height - 0.34, 'white', matrix, 'tbk')
    level.solid_block('Brick', 0, width, 0, 0.3, 0, height, matrix)
    keep_off_sills(level, matrix, width, height)


def arch(middle, half, bottom, spring, before, steps=7):
    outline = [Vector((middle + math.cos(a) * half, -before, spring + math.sin(a) * half)) for a in (math.pi * i / steps for i in range(steps + 1))]
    return outline + [Vector((middle - half, -before, bottom)), Vector((middle + half, -before, bottom))]


def filled(level, outline, colour, matrix):
    level.add('Houses', (outline, [tuple(range(len(outline)))]), colour, matrix)


def arched_window(level, matrix, middle, half, wing, bottom=0.85, spring=2.35):
    """Tall and round above, with something green behind the glass."""
    filled(level, arch(middle, half + 0.12, bottom - 0.12, spring, 0.014), 'white', matrix)
    filled(level, arch(middle, half, bottom, spring, 0.022), 'pane', matrix)
    green_inside(level, matrix, middle, half, bottom, 0.024)
    for x in (middle - half * 0.34, middle + half * 0.34):
        level.panel('Houses', x - 0.025, x + 0.025, -0.034, bottom, spring + half * 0.9, 'white', matrix)
    for z in (bottom + 0.75, spring):
        level.panel('Houses', middle - half, middle + half, -0.036, z - 0.025, z + 0.025, 'white', matrix)
    level.solid_block('Glass', middle - half, middle + half, -0.022, 0.05, bottom, spring + half * 0.7, matrix)


def shuttered_window(level, matrix, middle, half, wing, bottom=0.75, top=2.75):
    """Straight, between shutters."""
    half *= 0.72
    level.panel('Houses', middle - half - 0.08, middle + half + 0.08, -0.014, bottom - 0.08, top + 0.08, 'white', matrix)
    level.panel('Houses', middle - half, middle + half, -0.022, bottom, top, 'pane', matrix)
    green_inside(level, matrix, middle, half, bottom, 0.024)
    level.panel('Houses', middle - 0.03, middle + 0.03, -0.034, bottom, top, 'white', matrix)
    for z in (bottom + 0.68, bottom + 1.36):
        level.panel('Houses', middle - half, middle + half, -0.036, z - 0.025, z + 0.025, 'white', matrix)
    paint = level.colour(wing.paint)
    for side in (-1, 1):
        a, b = sorted((middle + side * (half + 0.08), middle + side * (half + 0.52)))
        level.panel('Houses', a, b, -0.03, bottom - 0.04, top + 0.04, paint, matrix)
        for z0, z1 in ((0.08, 0.95), (1.08, 1.92)):
            level.panel('Houses', a + 0.07, b - 0.07, -0.036, bottom + z0, bottom + z1, shade(paint, 0.84), matrix)
    level.solid_block('Glass', middle - half, middle + half, -0.022, 0.05, bottom, top, matrix)


def green_inside(level, matrix, middle, half, bottom, before):
    """Leaves of a plant on the sill inside, and a piece of sky in the glass above."""
    shine = [(middle - half * 0.2, -before, bottom + 0.95), (middle + half * 0.25, -before, bottom + 0.95),
             (middle + half * 0.9, -before, bottom + 1.75), (middle + half * 0.45, -before, bottom + 1.75)]
    level.quad('Houses', *shine, 'pane2', matrix)
    aside = middle + half * level.random.uniform(-0.3, 0.3)
    for k, degrees in enumerate((58, 92, 126)):
        shape = [(max(middle - half, min(middle + half, aside + x)), -before - 0.002 * k - 0.002, bottom + z)
                 for x, z in leaf(degrees + level.random.uniform(-8, 8), level.random.uniform(0.5, 0.75), 0, 0.0)]
        level.quad('Houses', *shape, ('pane3', 'pane4', 'pane3')[k], matrix)


def garden_door(level, matrix, middle, half, paint, spring=1.95):
    filled(level, arch(middle, half + 0.12, 0, spring, 0.066), 'white', matrix)
    filled(level, arch(middle, half, 0.04, spring, 0.072), paint, matrix)
    dark = shade(level.colour(paint), 0.82)
    for a, b in ((middle - half * 0.82, middle - half * 0.10), (middle + half * 0.10, middle + half * 0.82)):
        for z0, z1 in ((0.2, 0.85), (1.0, spring)):
            level.panel('Houses', a, b, -0.078, z0, z1, dark, matrix)
    level.panel('Houses', middle + 0.03, middle + 0.09, -0.084, 0.88, 0.98, 'yellow', matrix)


def trained_tree(level, matrix, middle, reach, fruit):
    """A fruit tree that grows flat along the wall, in three tiers."""
    level.panel('Houses', middle - 0.045, middle + 0.045, -0.064, 0, 2.95, 'bark', matrix)
    for tier, height in enumerate((1.0, 1.85, 2.7)):
        long = reach * (1.0, 0.90, 0.72)[tier]
        level.panel('Houses', middle - long, middle + long, -0.02, height - 0.03, height + 0.03, 'bark', matrix)
        count = 5
        for i in range(count):
            x, z = middle + (2 * (i + 0.5) / count - 1) * long, height + level.random.uniform(-0.05, 0.10)
            reach_, turned = level.random.uniform(0.24, 0.31), level.random.random()
            clump = [Vector((x + (px - x) * (0.78, 1.14)[k % 2], -0.028 - 0.003 * (i % 2), z + (pz - z) * (0.78, 1.14)[k % 2]))
                     for k, (px, pz) in enumerate(disc(reach_, 6, x, z, turned))]
            filled(level, clump, level.vary(('leaf', 'leaf3', 'leaf2')[(i + tier) % 3], 0.05), matrix)
            if (i + tier) % 2:
                ball = [Vector((px, -0.038, pz)) for px, pz in disc(0.075, 4, x + level.random.uniform(-0.1, 0.1), z - 0.08)]
                filled(level, ball, fruit, matrix)

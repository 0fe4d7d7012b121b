"""What falls out of lit windows: a warm field on the ground before each, with the shadow of its bars. It is painted into the baked light, and shows where
the sun doesn't reach. As one lamp for each window in the bake, it would be noise.
"""
from dataclasses import dataclass

import numpy
from mathutils import Vector

from kit.lightmap import BRIGHTEST

from levels.pipeline.meshes import triangle_corners

WARM, COOLED = numpy.array((1.0, 0.54, 0.20)), numpy.array((0.0, 0.04, 0.30))         # what is added, and how much of the sky's own light gets lost beside it
STRENGTH = 1.3
LOWEST, HIGHEST = 0.5, 1.9        # metres above the ground: where windows begin that light it. From higher ones, little arrives
SMALLEST = 0.4                    # metres: a glint on a pane is no window
BEHIND, ABOVE = 0.95, 1.3        # metres from the pane's upper edge to its lamp
FARTHEST = 4.0                    # metres before the wall
BAR, EDGE = 0.055, 0.09            # half the width of a window's bars, and of the soft edge that they throw: shares of the pane


@dataclass
class Window:
    """Its pane from corner to corner, and the way it looks, in the file's axes."""
    low: numpy.ndarray
    high: numpy.ndarray
    normal: numpy.ndarray

    def light_at(self, points):
        """How much of the lamp behind it each point on the ground sees, from 0 to 1."""
        middle, half = (self.low + self.high) / 2, (self.high - self.low) / 2
        out = (points - middle) @ self.normal
        nearer = BEHIND / (BEHIND + numpy.maximum(out, 0))                # on its way to the lamp, a point's light passes the pane there:
        side = numpy.array((abs(self.normal[2]), 0, abs(self.normal[0])))
        across = (points - middle) @ side * nearer / (half @ side)
        lamp = half[1] + ABOVE
        up = (lamp + (points[:, 1] - middle[1] - lamp) * nearer) / half[1]
        soft = EDGE * (1 + out)
        through = within(1 - abs(across), soft) * within(1 - abs(up), soft)
        for bar in (abs(across), abs(up - 0.24)):
            through = through * (1 - 0.7 * within(BAR - bar, soft))
        return through * (out > 0.05) * (out < FARTHEST)


def within(inside, soft):
    share = numpy.clip(inside / soft + 0.5, 0, 1)
    return share * share * (3 - 2 * share)


def windows(layer, lit, ground):
    """Those that light the ground. `lit` are the colours of panes with somebody at home."""
    places, colours, _, _ = triangle_corners(layer, False)
    places, found = places.reshape(-1, 3, 3)[(colours.reshape(-1, 3, 4)[:, 0, None, :3] == lit).all(2).any(1)], {}
    for corners in places:                            # each half of a pane reaches as far as the whole
        low, high = corners.min(0), corners.max(0)
        normal = numpy.cross(corners[1] - corners[0], corners[2] - corners[0])
        normal /= numpy.linalg.norm(normal) + 1e-12
        before = (low + high) / 2 + normal
        foot = low[1] - ground.under(before[None])[0]
        if abs(normal).max() > 0.99 > abs(normal[1]) and sorted(high - low)[1] > SMALLEST and LOWEST < foot < HIGHEST:
            found[tuple((low + high).round(1))] = Window(low, high, normal)
    return list(found.values())


def throw_light(light, rows, columns, points, homes, tree, tint):
    """Adds the light of windows to texels on the ground. `tree` has what stands in its way, `tint` is what the game multiplies ambient light by."""
    for window in homes:
        near = numpy.flatnonzero(abs(points - (window.low + window.high) / 2).max(1) < FARTHEST)
        share = window.light_at(points[near])
        near, share = near[share > 0.01], share[share > 0.01]
        start = axes((window.low + window.high) / 2 + window.normal * 0.2)
        free = numpy.array([tree.ray_cast(start, way, way.length - 0.05)[0] is None for way in (axes(point) - start for point in points[near])], bool)
        near, share = near[free], share[free, None]
        texels = rows[near], columns[near]
        ambient, sun = (light[texels] / 255)[:, :3] ** 2, (light[texels][:, 3:] / 255) ** 2
        share = share * (1 - sun) * (1 - ambient.mean(1, keepdims=True))           # nor does it show where lamps shine
        light[texels[0], texels[1], :3] = 255 * numpy.sqrt(numpy.clip(ambient * (1 - COOLED * share) + STRENGTH * share * WARM / BRIGHTEST / tint, 0, 1))


def axes(point):
    """Blender's."""
    return Vector((point[0], -point[2], point[1]))

"""What all painters need. Shapes are outlines of (along, up) in metres from the middle of what they belong to, and lie flat on a wall."""
import math
from dataclasses import dataclass
from typing import Callable

from kit import mix

from levels.parts.emblems import leaf
from levels.pipeline.flat import left_of
from levels.scene import ALIKE

LEAF = leaf(0, 0.62, 0, 0)         # slender, towards the right
COMMON = 14.0                     # metres between two places where a wall shows what it is built of: nobody asks by them where they are
FADED = 0.55                      # how much of its colour a painting has kept: people fight before it


@dataclass(frozen=True)
class Piece:
    """`draw` takes the wall's colour, the town, chance, and yields shapes as (outline, colour, coat), within `half` metres to both sides and `tall`
    up and down. A coat is how many others lie below."""
    draw: Callable
    half: float
    tall: float
    hangs: bool = True            # throws a shadow; paintings don't
    apart: float = ALIKE          # metres between two of them; what is nearer hangs only where nothing else may


def rectangle(x0, x1, z0, z1):
    return [(x0, z0), (x1, z0), (x1, z1), (x0, z1)]


def strip(x0, z0, x1, z1, wide=0.02):
    """A straight line, as wide as a cord or a pole."""
    long = math.hypot(x1 - x0, z1 - z0)
    u, v = (z0 - z1) / long * wide / 2, (x1 - x0) / long * wide / 2
    return [(x0 - u, z0 - v), (x1 - u, z1 - v), (x1 + u, z1 + v), (x0 + u, z0 + v)]


def laid(outline, x=0.0, z=0.0, degrees=0.0, size=1.0, flip=1):
    """The same outline turned, resized and moved. `flip` -1 mirrors it."""
    a = math.radians(degrees)
    return [(x + size * (flip * u * math.cos(a) - v * math.sin(a)), z + size * (flip * u * math.sin(a) + v * math.cos(a))) for u, v in outline]


def limb(points):
    """The outline of what bends through points (along, up, half its width): an arm, a branch, a neck."""
    left, right = [], []
    for i, (x, z, wide) in enumerate(points):
        (x0, z0, _), (x1, z1, _) = points[max(0, i - 1)], points[min(len(points) - 1, i + 1)]
        long = math.hypot(x1 - x0, z1 - z0)
        u, v = (z0 - z1) / long * wide, (x1 - x0) / long * wide
        left.append((x + u, z + v))
        right.append((x - u, z - v))
    return right + left[::-1]


def oval(half, tall, corners=12, x=0.0, z=0.0):
    return [(x + half * math.cos(2 * math.pi * i / corners), z + tall * math.sin(2 * math.pi * i / corners)) for i in range(corners)]


def accents(town):
    return [town.colours[name] for name in town.paint]


def faded(wall, colour, share=FADED):
    return mix(wall, colour, share)


def hole(half, tall, numbers):
    """A crooked outline, as of plaster that has come off."""
    reach = [numbers.uniform(0.74, 1.0) for _ in range(7)]
    return [(math.cos(2 * math.pi * (k + 0.3) / 7) * half * far, math.sin(2 * math.pi * (k + 0.3) / 7) * tall * far) for k, far in enumerate(reach)]


def clipped(shape, outline):
    """What of a shape lies within an outline without dents."""
    for start, end in zip(outline, outline[1:] + outline[:1]):
        shape = left_of(start, end, shape)
    return shape


def ring(outer, inner, corners=12, x=0.0, z=0.0):
    """One can see the wall through it: a disc in the wall's colour would cover what is painted there."""
    angles = [2 * math.pi * i / corners for i in range(corners)] + [2 * math.pi - 1e-3]
    return [(x + radius * math.cos(a), z + radius * math.sin(a)) for radius, way in ((outer, angles), (inner, angles[::-1])) for a in way]


def swell(left, right, low, high, share=0.42, often=1.0):
    """The lower part of a field under a soft line, which goes on from one field to the next: dunes, or the sea. `share` of it lies below the line,
    which rises and falls as `often` as others."""
    steps = max(2, round((right - left) / 0.9))
    along = [left + (right - left) * i / steps for i in range(steps + 1)]
    return [(left, low), (right, low)] + [(x, low + (high - low) * (share + 0.10 * math.sin(1.3 * often * x) + 0.05 * math.sin(3.1 * often * x + 1))) for x in reversed(along)]

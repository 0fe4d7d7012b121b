"""Paints patches of plaster, worn paving and leaves into the baked light, so that nothing large near the eye is one flat colour.

The light map multiplies every surface anyway: what is painted there costs neither a triangle nor a moment of a frame.
"""
import numpy

from levels.pipeline.meshes import triangle_corners

# layer: (metres from patch to patch, how far patches differ, how far wide stretches differ). Other layers stay as they are.
PLASTER, PAVING, BOARDS, LEAVES = (1.6, 0.36, 0.40), (1.9, 0.24, 0.30), (0.7, 0.30, 0.20), (0.26, 0.80, 0.30)
KINDS = {'Houses': PLASTER, 'Cottage': PLASTER, 'Barn': PLASTER, 'Walk': PAVING, 'Ground': PAVING, 'Props': BOARDS, 'Hedges': LEAVES}
WIDE = 4.5                        # metres from one stretch to the next
WARM = numpy.array((0.06, 0.0, -0.09), numpy.float32)
BLOCK = 1 << 18                   # texels at a time


def paint_patches(light, objects):
    """`light` is the light map as bytes, √light; `objects` are the baked layers. Returns the map with patches."""
    result = light.astype(numpy.float32)
    for layer in objects:
        if layer.name not in KINDS:
            continue
        apart, strength, wide = KINDS[layer.name]
        places, _, corners, _ = triangle_corners(layer, True)
        corners = corners.reshape(-1, 3, 2) / 65535 * (light.shape[1], light.shape[0])
        rows, columns, points = texels_of(corners, places.reshape(-1, 3, 3), light.shape[:2])
        for start in range(0, len(rows), BLOCK):
            part = slice(start, start + BLOCK)
            shade, hue = tone(points[part], apart, strength, wide)
            result[rows[part], columns[part], :3] *= numpy.sqrt(shade[:, None] * (1 + hue[:, None] * WARM))
            result[rows[part], columns[part], 3] *= numpy.sqrt(shade)
    return numpy.clip(numpy.rint(result), 0, 255).astype(numpy.uint8)


def texels_of(corners, places, shape):
    """Each texel that the triangles touch, with a margin for smoothing, and the point of the world that it lights."""
    height, width = shape
    world = numpy.zeros((height, width, 3), numpy.float32)
    known = numpy.zeros((height, width), bool)
    for (a, b, c), (place_a, place_b, place_c) in zip(corners, places):
        ab, ac = b - a, c - a
        doubled = ab[0] * ac[1] - ab[1] * ac[0]
        if abs(doubled) < 1e-6:
            continue
        left, top = numpy.maximum(numpy.floor(numpy.minimum(numpy.minimum(a, b), c) - 0.5).astype(int), 0)
        right, bottom = numpy.minimum(numpy.ceil(numpy.maximum(numpy.maximum(a, b), c) + 0.5).astype(int), (width, height))
        x, y = numpy.meshgrid(numpy.arange(left, right) + 0.5 - a[0], numpy.arange(top, bottom) + 0.5 - a[1])
        towards_b = (x * ac[1] - y * ac[0]) / doubled
        towards_c = (y * ab[0] - x * ab[1]) / doubled
        margin = 1 / max(1.0, abs(doubled) ** 0.5)
        inside = (towards_b > -margin) & (towards_c > -margin) & (towards_b + towards_c < 1 + margin) & ~known[top:bottom, left:right]
        points = place_a + towards_b[..., None] * (place_b - place_a) + towards_c[..., None] * (place_c - place_a)
        world[top:bottom, left:right][inside] = points[inside]
        known[top:bottom, left:right] |= inside
    rows, columns = numpy.nonzero(known)
    return rows, columns, world[rows, columns]


def tone(points, apart, strength, wide):
    """How light each point is, 1 on average, and how warm (1) or cool (-1): flat patches over slow changes."""
    cells = points / (apart * 1.25, apart * 0.8, apart * 1.25)            # the game's y points up: patches are wider than high
    nearest, owner = numpy.full(len(cells), 1e9), numpy.zeros(len(cells), numpy.uint32)
    base = numpy.floor(cells).astype(numpy.int64)
    for step in numpy.ndindex(3, 3, 3):
        cell = base + step - 1
        number = hashed(cell)
        middle = cell + 0.15 + 0.7 * numpy.stack([share(number, shift) for shift in (0, 8, 16)], 1)
        distance = ((cells - middle) ** 2).sum(1)
        closer = distance < nearest
        nearest[closer], owner[closer] = distance[closer], number[closer]
    light = 1 + strength * (share(owner, 3) - 0.5) + wide * slow_waves(points / WIDE)
    return light.astype(numpy.float32), share(owner, 11) * 2 - 1


def slow_waves(points):
    """Between -0.75 and 0.75, through values at the corners of a grid."""
    base = numpy.floor(points).astype(numpy.int64)
    part = points - base
    part = part * part * (3 - 2 * part)
    total = numpy.zeros(len(points))
    for corner in numpy.ndindex(2, 2, 2):
        total += numpy.prod(numpy.where(corner, part, 1 - part), 1) * (share(hashed(base + corner), 5) - 0.5)
    return total * 1.5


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

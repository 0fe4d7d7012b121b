"""Faces that look along an axis, as flat outlines: walls, floors, and what lies on them."""
import numpy


class FlatFace:
    """`outline` has its corners as (along, height), on a floor as (x, y); `depth` grows the way it looks."""

    def __init__(self, corners, normal):
        self.axis = max(range(3), key=lambda axis: abs(normal[axis]))
        self.sign = 1 if normal[self.axis] > 0 else -1
        self.side = self.axis, self.sign
        self.across = (0, 1) if self.axis == 2 else (1 - self.axis, 2)
        self.plane = corners[0][self.axis]
        self.depth = self.plane * self.sign
        self.outline = [tuple(corner[axis] for axis in self.across) for corner in corners]
        points = numpy.array(self.outline)
        self.low, self.high = points.min(0), points.max(0)

    def clipped(self, shape):
        """The part of a shape that lies on the face, or nothing."""
        for start, end in self.edges():
            shape = left_of(start, end, shape)
        return shape if len(shape) > 2 else []

    def left_over(self, shape):
        """The parts of a shape that do not lie on the face."""
        for start, end in self.edges():
            beside = left_of(end, start, shape)
            if len(beside) > 2:
                yield beside
            shape = left_of(start, end, shape)

    def edges(self):
        """Against the clock."""
        outline = self.outline if turns_left(self.outline) else self.outline[::-1]
        for start, end in zip(outline, outline[1:] + outline[:1]):
            if abs(end[0] - start[0]) + abs(end[1] - start[1]) >= 1e-5:
                yield start, end


def left_of(start, end, shape):
    """The part of a shape on that side of a line."""
    (x0, z0), (x1, z1) = start, end
    sides = [(x1 - x0) * (z - z0) - (z1 - z0) * (x - x0) for x, z in shape]
    if min(sides, default=0) >= 0:
        return shape
    kept = []
    for i, (point, side) in enumerate(zip(shape, sides)):
        following, other = shape[(i + 1) % len(shape)], sides[(i + 1) % len(shape)]
        if side >= 0:
            kept.append(point)
        if side * other < 0:
            kept.append(tuple(a + side / (side - other) * (b - a) for a, b in zip(point, following)))
    return kept


def is_upright(normal):
    return max(abs(normal.x), abs(normal.y)) > 0.999


def is_floor(normal):
    return normal.z > 0.9999


def area(shape):
    return sum(x0 * z1 - x1 * z0 for (x0, z0), (x1, z1) in zip(shape, shape[1:] + shape[:1])) / 2


def turns_left(shape):
    return area(shape) > 0

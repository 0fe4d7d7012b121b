"""Open ground: tiles with crooked edges, and trodden paths between them."""
import math

from mathutils import Matrix, Vector

from kit import mix, smoothstep

from levels.parts.winter import snow_cap


class Paths:
    """Lines that people walk along, as lists of (x, y)."""

    def __init__(self, lines, half_width=0.7, edge=1.5, uneven=0.012):
        self.lines, self.half_width, self.edge = lines, half_width, edge
        self.uneven = uneven                          # how much lighter or darker a tile is than the next

    def trodden(self, x, y):
        """1 in the middle of a path, 0 beside it."""
        nearest = min(distance_to(x, y, a, b) for line in self.lines for a, b in zip(line, line[1:]))
        return 1 - smoothstep((nearest - self.half_width) / self.edge)

    def colour(self, level, centre, ground, path, other_path):
        worn = level.colour(path) if level.random.random() < 0.6 else level.colour(other_path)
        return level.vary(mix(level.colour(ground), worn, self.trodden(centre.x, centre.y)), self.uneven)


def distance_to(x, y, a, b):
    length = (b[0] - a[0]) ** 2 + (b[1] - a[1]) ** 2
    share = max(0.0, min(1.0, ((x - a[0]) * (b[0] - a[0]) + (y - a[1]) * (b[1] - a[1])) / length))
    return math.hypot(x - a[0] - share * (b[0] - a[0]), y - a[1] - share * (b[1] - a[1]))


def field(level, x0, x1, y0, y1, z, colour, tile=1.55, wanted=None):
    """Level ground; `colour` is a function of a tile's centre, `wanted` one of its corners (x0, x1, y0, y1) that may leave it out."""
    columns, rows = max(1, round((x1 - x0) / tile)), max(1, round((y1 - y0) / tile))
    corners = []
    for j in range(rows + 1):
        for i in range(columns + 1):
            crooked = 0.36 if 0 < i < columns and 0 < j < rows else 0
            corners.append((x0 + (x1 - x0) * i / columns + level.random.uniform(-crooked, crooked),
                            y0 + (y1 - y0) * j / rows + level.random.uniform(-crooked, crooked), z))
    add_grid(level, corners, columns, rows, colour, wanted)


def slope(level, x0, x1, y0, y1, z0, z1, colour, surface='Ground', columns=4, rows=7):
    """A walkable ramp that rises from z0 at y0 to z1 at y1."""
    corners = [(x0 + (x1 - x0) * i / columns, y0 + (y1 - y0) * j / rows, z0 + (z1 - z0) * j / rows)
               for j in range(rows + 1) for i in range(columns + 1)]
    add_grid(level, corners, columns, rows, colour)
    level.slope(surface, x0, x1, y0, y1, z0, z1)


def add_grid(level, corners, columns, rows, colour, wanted=None):
    across = columns + 1
    faces = [(j * across + i, j * across + i + 1, (j + 1) * across + i + 1, (j + 1) * across + i)
              for j in range(rows) for i in range(columns)]
    if wanted:
        faces = [face for face in faces if wanted(*limits([corners[i] for i in face]))]
    level.add('Ground', (corners, faces), lambda centre, _: colour(centre))


def limits(corners):
    xs, ys = [corner[0] for corner in corners], [corner[1] for corner in corners]
    return min(xs), max(xs), min(ys), max(ys)


def stairs(level, west, east, top, height, stone, tread, sides=None, edge=0.2, snowy=False, steps=12, run=0.34):
    """Stone steps that rise northwards and end at y = `top`. `sides` colours the walls beside them and their tops."""
    rise, foot = height / steps, top - steps * run
    for i in range(steps):
        y, z = foot + i * run, (i + 1) * rise
        edging = level.vary(stone, 0.03)
        level.block('Walk', west, east, y, y + run, 0, z, edging, skip='kbt')
        level.tile('Walk', west + edge, east - edge, y, y + run, z, level.vary(tread, 0.02))
        for x0, x1 in ((west, west + edge), (east - edge, east)):
            level.tile('Walk', x0, x1, y, y + run, z, edging)
            if snowy:
                snow_cap(level, Matrix.Translation((0, 0, z)), x0, x1, y, y + run, 0.06, 'Walk')
    level.slope('Concrete', west, east, foot, top, 0, height, steps)
    for x in (west - 0.3, east) if sides else ():
        corners = [Vector((x + side, y, z)) for side in (0, 0.3)
                   for y, z in ((foot - 0.2, 0), (top, 0), (top, height + 0.4), (foot - 0.2, 0.4))]
        faces = [(0, 3, 2, 1), (4, 5, 6, 7), (0, 4, 7, 3), (1, 2, 6, 5), (3, 7, 6, 2), (0, 1, 5, 4)]
        level.add('Walk', (corners, faces[:4]), sides[0])
        level.add('Walk', (corners, faces[4:5]), sides[1])
        level.solid('Concrete', (corners, faces))

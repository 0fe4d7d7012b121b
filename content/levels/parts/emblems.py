"""Flat pictures that tell places apart: medallions over the ends of lanes, signs on the backs of stalls, tiled and painted walls of passages.

Shapes are drawn in a circle of radius 1, x to the right and z up, counter-clockwise. All lies in a wall's own space, see walls.py.
"""
import math

from mathutils import Matrix, Vector

from kit import mix, shade

from levels.parts.facades import ON_WALL, between, painted_foot


def disc(radius, corners=12, x=0.0, z=0.0, turned=0.0):
    return [(x + radius * math.cos(2 * math.pi * (i + turned) / corners), z + radius * math.sin(2 * math.pi * (i + turned) / corners))
            for i in range(corners)]


def star(points, outer, inner, x=0.0, z=0.0):
    reaches = [inner if i % 2 else outer for i in range(2 * points)]
    return [(x - reach * math.sin(math.pi * i / points), z + reach * math.cos(math.pi * i / points)) for i, reach in enumerate(reaches)]


def crescent(radius=0.66, steps=8):
    outer = [(radius * math.cos(a), radius * math.sin(a)) for a in (math.radians(55 + 250 * i / steps) for i in range(steps + 1))]
    (x0, z0), (x1, z1) = outer[0], outer[-1]
    inner = [(x1 + (x0 - x1) * t - 0.62 * radius * math.sin(math.pi * t), z1 + (z0 - z1) * t) for t in (0.2, 0.4, 0.6, 0.8)]
    return outer + inner


def leaf(degrees, long=0.62, x=0.0, z=0.18):
    a = math.radians(degrees)
    along, side = (math.cos(a), math.sin(a)), (-math.sin(a), math.cos(a))
    return [(x + along[0] * long * u + side[0] * v, z + along[1] * long * u + side[1] * v)
            for u, v in ((0, 0), (0.45, -0.13), (1, 0.0), (0.45, 0.13))]


def turned_by(degrees, outline):
    a = math.radians(degrees)
    return [(x * math.cos(a) - z * math.sin(a), x * math.sin(a) + z * math.cos(a)) for x, z in outline]


MOTIFS = {                        # what belongs to one town is seen in no other. (colour: 0 is the light one, 1 the second, 2 the field) and shape
    'sun': [(0, star(12, 0.80, 0.50)), (1, disc(0.42))],
    'moon': [(0, crescent()), (1, star(5, 0.22, 0.10, 0.34, 0.08))],
    'star': [(0, star(8, 0.78, 0.40)), (1, star(8, 0.42, 0.22))],
    'comet': [(1, [(-0.72, -0.62), (0.20, 0.14), (0.10, 0.34)]), (0, [(-0.45, -0.74), (0.36, 0.10), (0.16, 0.22)]),
              (0, star(8, 0.44, 0.22, 0.32, 0.30))],
    'planet': [(0, disc(0.46)), (1, [(-0.86, -0.30), (-0.80, -0.40), (0.86, 0.30), (0.80, 0.40)])],
    'palm': [(1, [(-0.07, -0.74), (0.09, -0.74), (0.05, 0.20), (-0.04, 0.20)])] + [(0, leaf(a)) for a in (-28, 22, 68, 112, 158, 208)],
    'jar': [(0, [(-0.24, -0.70), (0.24, -0.70), (0.46, -0.12), (0.36, 0.26), (0.16, 0.40), (0.26, 0.62), (-0.26, 0.62), (-0.16, 0.40), (-0.36, 0.26),
                 (-0.46, -0.12)]), (1, [(-0.45, -0.14), (0.45, -0.14), (0.43, 0.06), (-0.43, 0.06)])],
    'fish': [(0, [(-0.40, 0.0), (-0.10, -0.30), (0.34, -0.26), (0.72, 0.0), (0.34, 0.26), (-0.10, 0.30)]),
             (1, [(-0.80, -0.32), (-0.34, 0.0), (-0.80, 0.32)]), (2, disc(0.07, 6, 0.42, 0.06))],
    'cup': [(0, [(-0.30, -0.50), (0.26, -0.50), (0.46, 0.12), (-0.50, 0.12)]), (1, [(0.44, -0.26), (0.66, -0.10), (0.62, 0.10), (0.44, 0.06)]),
            (1, [(-0.12, 0.28), (0.0, 0.28), (0.10, 0.72), (-0.04, 0.60)])],
    'kite': [(0, [(0.0, -0.42), (0.58, 0.24), (0.0, 0.74), (-0.58, 0.24)]), (1, [(0.0, -0.42), (0.0, 0.74), (-0.58, 0.24)]),
             (0, [(-0.04, -0.42), (0.16, -0.82), (0.04, -0.42)])],
    'swallow': [(0, [(-0.80, -0.40), (-0.10, -0.16), (0.60, 0.24), (0.80, 0.44), (0.46, 0.44), (-0.18, 0.10), (-0.66, -0.16)]),
                (1, [(0.24, 0.28), (-0.56, 0.80), (-0.14, 0.12)]), (1, [(0.32, 0.12), (0.02, -0.08), (0.26, -0.80)])],
    'orange': [(0, disc(0.52, 10, 0, -0.10)), (1, leaf(35, 0.55, 0.0, 0.36))],
    'shell': [(0, [(-0.20, -0.66), (0.20, -0.66), (0.66, -0.10), (0.72, 0.26), (0.40, 0.62), (0.0, 0.74), (-0.40, 0.62), (-0.72, 0.26), (-0.66, -0.10)])]
             + [(1, [(0.12 * x - 0.025, -0.52), (0.12 * x + 0.025, -0.52), (0.42 * x + 0.04, up), (0.42 * x - 0.04, up)]) for x, up in ((-1, 0.42), (0, 0.58), (1, 0.42))],
    'anchor': [(0, [(-0.07, -0.60), (0.07, -0.60), (0.07, 0.50), (-0.07, 0.50)]), (0, [(-0.34, 0.24), (0.34, 0.24), (0.34, 0.36), (-0.34, 0.36)]), (0, disc(0.17, 9, 0, 0.60)),
               (2, disc(0.08, 7, 0, 0.60)), (1, [(-0.68, -0.06), (-0.50, -0.50), (0.0, -0.78), (0.50, -0.50), (0.68, -0.06), (0.40, -0.32), (0.0, -0.54), (-0.40, -0.32)])],
    'boat': [(1, [(-0.58, -0.62), (0.48, -0.62), (0.76, -0.28), (-0.74, -0.28)]), (0, [(0.04, -0.20), (0.66, -0.20), (0.04, 0.78)]), (0, [(-0.06, -0.20), (-0.06, 0.56), (-0.54, -0.20)])],
    'koi': [(0, [(-0.28, 0.30), (-0.22, -0.20), (-0.10, -0.48), (0.12, -0.22), (0.24, 0.22), (0.16, 0.62), (-0.06, 0.80), (-0.26, 0.72)]),
            (1, [(-0.10, -0.42), (-0.16, -0.86), (0.04, -0.62), (0.34, -0.74), (0.04, -0.36)]), (1, [(-0.24, 0.30), (-0.58, 0.06), (-0.26, 0.10)]), (1, [(0.20, 0.36), (0.22, 0.12), (0.56, 0.26)]),
            (1, [(-0.18, 0.34), (-0.14, 0.10), (0.14, 0.06), (0.14, 0.40)])],
    'blossom': [(0, turned_by(72 * k, [(0.0, 0.0), (0.34, 0.40), (0.33, 0.68), (0.0, 0.84), (-0.33, 0.68), (-0.34, 0.40)])) for k in range(5)] + [(1, disc(0.24, 8))],
    'lamp': [(0, [(-0.26, -0.52), (0.26, -0.52), (0.52, -0.20), (0.52, 0.18), (0.26, 0.48), (-0.26, 0.48), (-0.52, 0.18), (-0.52, -0.20)]), (1, [(-0.28, 0.48), (0.28, 0.48), (0.28, 0.62), (-0.28, 0.62)]),
             (1, [(-0.28, -0.66), (0.28, -0.66), (0.28, -0.52), (-0.28, -0.52)]), (1, [(-0.52, -0.05), (0.52, -0.05), (0.52, 0.03), (-0.52, 0.03)])],
    'leaf': [(0, [(0.0, -0.62), (0.34, -0.40), (0.50, -0.02), (0.36, 0.40), (0.0, 0.82), (-0.36, 0.40), (-0.50, -0.02), (-0.34, -0.40)]), (1, [(-0.035, -0.84), (0.035, -0.84), (0.02, 0.58), (-0.02, 0.58)])]
            + [(1, [(0, z), (side * 0.32, z + 0.20), (side * 0.32, z + 0.25), (0, z + 0.07)][::side]) for z in (-0.36, -0.06, 0.22) for side in (1, -1)],
    'tulip': [(1, [(-0.04, -0.80), (0.04, -0.80), (0.04, 0.0), (-0.04, 0.0)]), (1, leaf(52, 0.66, 0, -0.78)), (1, leaf(128, 0.66, 0, -0.78)),
              (0, [(0.0, -0.10), (0.30, 0.04), (0.38, 0.34), (0.34, 0.74), (0.14, 0.48), (0.0, 0.80), (-0.14, 0.48), (-0.34, 0.74), (-0.38, 0.34), (-0.30, 0.04)])],
    'acorn': [(0, [(0.0, -0.76), (0.26, -0.48), (0.38, -0.06), (0.36, 0.12), (-0.36, 0.12), (-0.38, -0.06), (-0.26, -0.48)]), (1, [(-0.48, 0.08), (0.48, 0.08), (0.40, 0.36), (0.16, 0.50), (-0.16, 0.50), (-0.40, 0.36)]),
              (1, [(-0.05, 0.50), (0.05, 0.50), (0.12, 0.76), (0.02, 0.76)])],
    'flake': [(0, turned_by(60 * k, [(-0.05, 0.0), (0.05, 0.0), (0.05, 0.80), (-0.05, 0.80)])) for k in range(6)]
             + [(1, turned_by(60 * k, [(0.0, 0.34), (side * 0.24, 0.54), (side * 0.24, 0.66), (0.0, 0.46)][::side])) for k in range(6) for side in (1, -1)],
    'heart': [(0, [(0.0, -0.70), (0.56, -0.10), (0.68, 0.26), (0.48, 0.56), (0.20, 0.56), (0.0, 0.34), (-0.20, 0.56), (-0.48, 0.56), (-0.68, 0.26), (-0.56, -0.10)]), (1, star(6, 0.26, 0.12, 0.0, 0.02))],
    'fir': [(1, [(-0.08, -0.80), (0.08, -0.80), (0.08, -0.50), (-0.08, -0.50)])] + [(0, [(-half, z), (half, z), (0.0, z + 0.62)]) for z, half in ((-0.56, 0.56), (-0.20, 0.44), (0.16, 0.32))],
    'bell': [(0, [(-0.56, -0.50), (0.56, -0.50), (0.40, 0.28), (0.22, 0.50), (-0.22, 0.50), (-0.40, 0.28)]), (1, disc(0.15, 8, 0, -0.62)), (1, [(-0.50, -0.22), (0.50, -0.22), (0.47, -0.08), (-0.47, -0.08)]),
             (1, [(-0.16, 0.50), (0.16, 0.50), (0.16, 0.72), (-0.16, 0.72)])],
}


def motif(level, layer, matrix, kind, radius, colours, before):
    """The figure alone, `before` metres before the wall."""
    for i, (colour, shape) in enumerate(MOTIFS[kind]):
        outline = [Vector((x * radius, -before - 0.006 * (i + 1), z * radius)) for x, z in shape]
        level.add(layer, (outline, [tuple(range(len(outline)))]), colours[colour], matrix)


def medallion(level, matrix, kind, radius, light, second, field, layer='Houses'):
    """A round sign that stands a little out of the wall, centred on the matrix."""
    colours, out = [level.colour(name) for name in (light, second, field)], 0.07
    rim = [Vector((x, -out, z)) for x, z in disc(radius * 1.14, 14)]
    back = [point + Vector((0, out, 0)) for point in rim]
    sides = [(i, i + 14, (i + 1) % 14 + 14, (i + 1) % 14) for i in range(14)]
    level.add(layer, (rim + back, [tuple(range(14)), *sides]), lambda _, i: colours[0] if i == 0 else shade(colours[0], 0.8), matrix)
    level.add(layer, ([Vector((x, -out - 0.008, z)) for x, z in disc(radius, 14)], [tuple(range(14))]), colours[2], matrix)
    motif(level, layer, matrix, kind, radius * 0.96, colours, out + 0.008)


def tile_picture(level, matrix, kind, colour, white, size=0.42, layer='Houses'):
    """A framed picture of glazed tiles, centred on the matrix."""
    colour, white = level.colour(colour), level.colour(white)
    for half, before, shown in ((size * 1.24, 0.012, colour), (size * 1.10, 0.018, white)):
        level.panel(layer, -half, half, -before, -half, half, shown, matrix)
    for x, z in ((-1, -1), (1, -1), (1, 1), (-1, 1)):                       # a quarter of a flower in each corner
        corner, inwards = size * 1.10, size * 0.42
        level.add(layer, ([Vector((x * a, -0.022, z * b)) for a, b in ((corner, corner), (corner, corner - inwards), (corner - inwards, corner))],
                          [(0, 1, 2) if x * z < 0 else (2, 1, 0)]), mix(colour, white, 0.35), matrix)
    motif(level, layer, matrix, kind, size * 0.82, [colour, mix(colour, white, 0.35), white], 0.020)


CELLS = {                         # what a row of tiles is made of, across and up
    'tile': ((0, -1), (1, 0), (0, 1), (-1, 0)), 'dune': ((-1.2, -0.8), (1.2, -0.8), (0.3, 0.8)), 'scale': ((-1.1, -0.7), (1.1, -0.7), (0.85, 0.2), (0, 0.75), (-0.85, 0.2)),
    'leaf': ((-0.5, -1), (0.35, -0.2), (0.5, 1), (-0.35, 0.2)), 'bar': ((-0.28, -1), (0.28, -1), (0.28, 1), (-0.28, 1))}


def tiles(level, matrix, width, openings, middle, half, colours, apart=0.46, layer='Houses', cell='tile'):
    """A row of tiles. Each quarter has a `cell` of its own: with one pattern on all walls, nobody knows which way they look."""
    for start, end in between(width, openings, ground_only=True):
        count = int((end - start) / apart)
        for i in range(count):
            x = start + (i + 0.5) * (end - start) / count
            corners = [Vector((x + u * half, 2 * ON_WALL, middle + v * half)) for u, v in CELLS[cell]]
            level.add(layer, (corners, [tuple(range(len(corners)))]), colours[i % len(colours)], matrix)


def passage_wall(level, place, width, pale, strong, foot, cell='tile', height=3.1, surface='Plaster', thick=0.30):
    """The inside of a passage: tiles below and a band under the ceiling, in the colours of its quarter. What is between is free for one large thing."""
    pale, strong = level.colour(pale), level.colour(strong)
    light = mix(strong, level.colour('white'), 0.82)
    level.panel('Plaster', 0, width, 0, 0, height, pale, place)
    painted_foot(level, place, width, (), 0.34, 1.22, mix(strong, pale, 0.22), light)
    if width > 1.2:
        tiles(level, place, width, (), 0.75, 0.17, (mix(light, strong, 0.35),), cell=cell)
        level.panel('Houses', 0, width, ON_WALL, 2.66, 2.86, mix(strong, pale, 0.22), place)
    level.block('Houses', 0, width, -0.05, 0, 0, 0.34, shade(level.colour(foot), 0.95), place, 'bk')
    level.solid_block(surface, 0, width, 0, thick, 0, height, place)


def stall_back(level, place, long, low, high, depth, colour, sign, light='white', layer='Props', out=0.03, boards=None):
    """Boards, a rail and a painted cloth on the back of a stall, which fills the view of whoever passes. The cloth hangs `out` metres before it."""
    back = place @ Matrix.Translation((0, depth, 0)) @ Matrix.Rotation(math.pi, 4, 'Z')
    count, shown = max(3, round(long / 0.34)), boards or shade(level.colour('crate'), 0.86)
    for i in range(0, count, 2):
        left = -long / 2 + i * long / count
        level.panel(layer, left, left + long / count, -0.008, low, high, shown, back)
    wide, tall = min(long * 0.62, 1.25), (high - low) * 0.66
    middle = (low + high) / 2 + (high - low) * 0.08
    cloth = level.colour(colour)
    level.panel(layer, -wide / 2, wide / 2, -out, middle - tall / 2, middle + tall / 2, cloth, back)
    for z0, z1 in ((middle - tall / 2, middle - tall / 2 + 0.09), (middle + tall / 2 - 0.09, middle + tall / 2)):
        level.panel(layer, -wide / 2, wide / 2, -out - 0.006, z0, z1, light, back)
    colours = [level.colour(light), mix(cloth, level.colour(light), 0.55), cloth]
    motif(level, layer, back @ Matrix.Translation((0, 0, middle)), sign, min(wide, tall) * 0.40, colours, out + 0.006)

"""Faces of those who show theirs. They are made of planes, each with its own shade, so that a head keeps its shape in any light: brows over deep
sockets, cheekbones, a jaw. Large eyes with a light in them look at one from three metres away. Everybody has another skull, nose and mood.

Eyes, lids, brows and the corners of the mouth hang on bones of their own (kit/rig.py): the game lets soldiers blink, look where they aim, frown, grin,
and close their eyes when they die.
"""
from dataclasses import dataclass

from characters.figure import *

WHITE, PUPIL, LASHES, LIGHT = hex_colour('#fbf7ee'), hex_colour('#17100f'), hex_colour('#2a1a16'), (1.0, 1.0, 1.0)
RED = hex_colour('#d2513f')


@dataclass
class Look:
    """What makes a face somebody's. Shares are of the usual size, lengths in metres."""
    iris: tuple
    brows: tuple                      # their colour
    jaw: float = 1.0                  # width
    chin: float = 0.0                 # how much farther down it reaches
    cheeks: float = 1.0               # how far the cheekbones stand out
    nose: tuple = (1.0, 1.0, 1.0)     # length, width, and how far it stands out
    mood: float = 0.0                 # degrees by which the brows come down towards the nose
    thick: float = 1.0                # of the brows
    tilt: float = 4.0                 # degrees by which the outer corners of the eyes are higher
    lids: float = 0.0035              # how far they hang over the eyes
    smile: float = 0.004              # how far the corners of the mouth are up
    teeth: bool = False
    lips: tuple = RED
    flush: float = 0.14               # how red cheeks and nose are


# Half a skull, from the front to the back of the head. Each row has its height and seven points (x, y, how much higher): the first lies in the
# middle, the third is the edge between the face and its side, the fifth lies before the ear. Jaw and cheekbones rise towards it.
SKULL = (
    (1.541, ((0, -0.080, 0), (0.016, -0.077, 0), (0.030, -0.060, 0.004), (0.046, -0.018, 0.022), (0.050, 0.018, 0.038), (0.034, 0.046, 0.030), (0, 0.056, 0.030))),
    (1.553, ((0, -0.1020, 0), (0.019, -0.0985, 0), (0.038, -0.078, 0.005), (0.062, -0.026, 0.024), (0.074, 0.012, 0.042), (0.046, 0.058, 0.030), (0, 0.072, 0.030))),
    (1.580, ((0, -0.0995, 0), (0.021, -0.0965, 0), (0.047, -0.077, 0.003), (0.073, -0.028, 0.016), (0.080, 0.014, 0.030), (0.053, 0.065, 0.022), (0, 0.084, 0.020))),
    (1.606, ((0, -0.1040, 0), (0.023, -0.0985, 0), (0.052, -0.077, 0.002), (0.079, -0.030, 0.010), (0.083, 0.014, 0.016), (0.058, 0.069, 0.014), (0, 0.090, 0.012))),
    (1.634, ((0, -0.1005, 0), (0.019, -0.0985, -0.004), (0.061, -0.084, 0.006), (0.083, -0.034, 0.012), (0.084, 0.014, 0.008), (0.060, 0.070, 0), (0, 0.092, 0))),
    (1.648, ((0, -0.0945, 0), (0.015, -0.0925, -0.002), (0.060, -0.0805, 0.003), (0.082, -0.034, 0.010), (0.084, 0.014, 0.006), (0.060, 0.070, 0), (0, 0.092, 0))),
    (1.676, ((0, -0.1000, 0), (0.014, -0.0945, 0), (0.060, -0.0805, 0), (0.083, -0.035, 0), (0.084, 0.014, 0), (0.060, 0.070, 0), (0, 0.092, 0))),
    (1.686, ((0, -0.1020, 0), (0.016, -0.1015, 0), (0.060, -0.084, 0), (0.083, -0.035, 0), (0.084, 0.014, 0), (0.060, 0.070, 0), (0, 0.092, 0))),
    (1.740, ((0, -0.0960, 0), (0.018, -0.0940, 0), (0.057, -0.080, 0), (0.080, -0.034, 0), (0.082, 0.014, 0), (0.058, 0.068, 0), (0, 0.088, 0))),
)
JAW, CHEEKS = 3, 4                                                 # rows of mouth and cheekbones
SHADES = (0.76, 0.98, 1.0, 1.02, 1.07, 0.95, 0.86, 1.04)           # of the planes between the rows
ROUND = (1.0, 1.0, 0.92, 0.88, 0.85, 0.82)                         # and from the front to the back

EYE = Vector((0.0365, -0.0886, 1.6620))                            # the middle of the left one
EYE_TURN, EYE_SIZE = 15, 1.12                                      # degrees by which it looks outward, and its size


def rows_of(look):
    """The skull's rows as this head has them, anticlockwise from the middle of the face."""
    for i, (z, half) in enumerate(SKULL):
        below = max(0.0, 1 - max(0, i - 1) / JAW)                  # 1 at the chin, 0 at the cheekbones
        points = []
        for k, (x, y, higher) in enumerate(half):
            out = look.cheeks if i == CHEEKS and k in (2, 3) else 1.0
            points.append(Vector((x * out * (1 + (look.jaw - 1) * below), y * out, z + higher - (look.chin * below if k < 3 else 0))))
        yield points + [Vector((-point.x, point.y, point.z)) for point in points[-2:0:-1]]


def skull(figure, look, hood=None, hair=None):
    """hood: the colour of cloth that leaves only the face free. hair: of what grows down to the ears."""
    skin, rows = figure.palette['skin'], list(rows_of(look))
    if figure.far:
        behind = hood or hair or skin
        figure.rings([(1.545, 0.052 * look.jaw, 0.066, -0.016), (1.58, 0.070 * look.jaw, 0.086, -0.012), (1.64, 0.084, 0.098, -0.004), (1.74, 0.082, 0.094)],
                     lambda centre, _: behind if centre.y > -0.02 else skin, None, (True, False), squareness=2.2)
        return
    flushed = mix(skin, RED, look.flush)

    def planes(row):
        def colour(_, column):
            place = column if column < 6 else 11 - column
            if hood and place > 1:
                return shade(hood, ROUND[place] + 0.12)
            if hair and place > 2 and row >= CHEEKS - (place > 3):
                return shade(hair, ROUND[place] + 0.12)
            socket = row == CHEEKS + 2 and place != 1                # only eyes lie deep
            return shade(flushed if row == CHEEKS and place in (1, 2) else skin, (1 if socket else SHADES[row]) * ROUND[place])
        return colour

    for i, (below, above) in enumerate(zip(rows, rows[1:])):
        figure.add(loft([below, above], i == 0, False), planes(i), smooth=False)


def before_face(look, z, column, away):
    """A point so many metres before the skull, at a height. column: 0 in the middle to 4 at the ear."""
    points = [row[column] for row in rows_of(look)][1:]              # what reaches farther down hangs from the chin
    above = next((i for i, point in enumerate(points) if point.z > z), len(points) - 1)
    a, b = points[max(above - 1, 0)], points[above]
    on_skin = a.lerp(b, max(0.0, min(1.0, (z - a.z) / (b.z - a.z)))) if above else a
    out = Vector((on_skin.x, on_skin.y + 0.01, 0)).normalized()
    return Vector((on_skin.x, on_skin.y, z)) + out * away


def on_face(look, x, z):
    """How far in front the skin lies at a place of the face."""
    for below, above in zip(rows := list(rows_of(look)), rows[1:]):
        if below[1].z <= z <= above[1].z:
            share = (z - below[1].z) / (above[1].z - below[1].z)
            line = [a.lerp(b, share) for a, b in zip(below[:4], above[:4])]
            for inner, outer in zip(line, line[1:]):
                if inner.x <= x <= outer.x:
                    return inner.lerp(outer, (x - inner.x) / (outer.x - inner.x)).y
    raise ValueError(f'({x}, {z}) lies beside the face')


def lower_face(figure, look, rows, colour):
    """What covers chin and cheeks from ear to ear.

    rows: from below, each with (height, metres before the skin) in the middle of the face, beside it, and so on to the ear.
    colour: a function (row, column) -> colour.
    """
    lines = []
    for row in rows:
        half = [before_face(look, z, column, away) for column, (z, away) in enumerate(row)]
        lines.append([Vector((-point.x, point.y, point.z)) for point in half[:0:-1]] + half)
    for i, (below, above) in enumerate(zip(lines, lines[1:])):
        figure.add(loft([below, above], False, False, closed=False), lambda _, column, row=i: colour(row, min(column, 7 - column)), smooth=False)


def flat(outline, side=1, y=0.0):
    """A shape of (x, z) points that looks forward, anticlockwise as one sees it from there. side -1 mirrors it."""
    points = [Vector((x * side, y, z)) for x, z in outline]
    return points, [list(range(len(points)))[::side]]


def strip(lower, upper, side=1, y=0.0):
    """Between two lines of (x, z) points that run outward and may meet at their ends."""
    places = list(dict.fromkeys((*lower, *upper)))
    corners = [[places.index(place) for place in (a, b, d, c)] for a, b, c, d in zip(lower, lower[1:], upper, upper[1:])]
    return [Vector((x * side, y, z)) for x, z in places], [list(dict.fromkeys(face))[::side] for face in corners]


def features(figure, look, eyes=True, mouth=True, ears=True):
    """Eyes, brows and nose, and what nothing covers."""
    if figure.far:
        for side in (1, -1):                                       # dark spots: so one sees which way somebody looks
            figure.add(flat([(-0.019, -0.010), (0.019, -0.010), (0.019, 0.016), (-0.019, 0.016)], side), LASHES, None, move(side * 0.038, -0.104, 1.664) @ turn(side * 20, 'Z'))
        return
    for side in (1, -1):
        if eyes:
            eye(figure, look, side)
            brow(figure, look, side)
        if ears:
            ear(figure, side)
    nose(figure, look)
    if mouth:
        lips(figure, look)


def eye(figure, look, side):
    place = move(EYE.x * side, EYE.y, EYE.z) @ turn(side * EYE_TURN, 'Z') @ turn(-side * look.tilt, 'Y') @ scale(EYE_SIZE)
    skin = figure.palette['skin']
    figure.add(flat([(-0.0185, -0.004), (-0.009, -0.0115), (0.009, -0.0115), (0.020, -0.001), (0.014, 0.012), (-0.013, 0.011)], side), WHITE, None, place, False)
    ball = [(0.0098 * math.cos(math.radians(angle)), 0.0105 * math.sin(math.radians(angle)) - 0.0005) for angle in range(0, 360, 60)]
    figure.add(flat([(x - 0.001, z) for x, z in ball], side, -0.0012), look.iris, 'Irises', place, False)
    figure.add(flat([(x * 0.55 - 0.001, z * 0.58) for x, z in ball], side, -0.0020), PUPIL, 'Irises', place, False)
    figure.add(flat([(-0.0062, 0.0010), (-0.0018, 0.0010), (-0.0018, 0.0054), (-0.0062, 0.0054)], 1, -0.0028), LIGHT, 'Irises', place, False)

    # The lid hangs down from inside the brow like a blind, with the lashes along its edge.
    edge = [(-0.020, 0.0085), (-0.008, 0.0125), (0.009, 0.0130), (0.0225, 0.0060)]
    edge = [(x, z - look.lids) for x, z in edge]
    lashes = [(x, z + 0.0034) for x, z in edge]
    figure.add(strip(edge, lashes, side, -0.0040), LASHES, 'Eyelids', place, False)
    figure.add(strip(lashes, [(x, 0.031) for x, _ in edge], side, -0.0036), shade(skin, 0.90), 'Eyelids', place, False)


def brow_weights(point):
    """Most at the nose: there a brow goes down in anger."""
    share = 1 - 0.75 * smoothstep((abs(point.x) - 0.018) / 0.044)
    return {'Brows': share, 'Head': 1.001 - share}


def mouth_weights(point):
    """Its corners go up and down, and bend it."""
    share = min(1.0, abs(point.x) / 0.0255) ** 2
    return {'Mouth': share, 'Head': 1.001 - share}


def brow(figure, look, side):
    """A bent bar: thick at the nose, thin at the temple."""
    high = 0.0056 * look.thick
    lower = [(-0.021, 0.0), (0.003, 0.0052), (0.025, -0.0005)]
    upper = [(-0.020, high * 2), (0.004, 0.0052 + high * 1.9), (0.026, high * 0.7)]
    place = move(side * 0.0375, -0.0985, 1.6825) @ turn(side * 20, 'Z') @ turn(side * (look.mood - 2), 'Y')
    figure.add(strip(lower, upper, side, -0.0040), look.brows, brow_weights, place, False)
    back = [Vector((x * side, 0.004, z)) for x, z in upper]
    front = [Vector((x * side, -0.004, z)) for x, z in upper]
    figure.add((front + back, [[i, i + 1, i + 4, i + 3][::side] for i in range(2)]), shade(look.brows, 1.25), brow_weights, place, False)


def nose(figure, look):
    """Ridge, sides and the plane below."""
    length, width, out = look.nose
    skin = mix(figure.palette['skin'], RED, look.flush * 0.9)
    root, tip, wing = 1.680, 1.674 - 0.036 * length, 1.667 - 0.040 * length
    front = -0.099 - 0.029 * out
    points = {'root': (0.0050, -0.1030, root), 'side': (0.0105 * width, -0.0935, 1.662), 'tip': (0.0068 * width, front, tip), 'wing': (0.0165 * width, -0.0985, wing)}
    left = {name: Vector(point) for name, point in points.items()}
    right = {name: Vector((-x, y, z)) for name, (x, y, z) in points.items()}
    below = Vector((0, front * 0.90 - 0.008, wing - 0.0015))

    def plane(corners, light):
        figure.add((corners, [list(range(len(corners)))]), shade(skin, light), smooth=False)

    plane([right['tip'], left['tip'], left['root'], right['root']], 1.18)
    plane([left['tip'], left['wing'], left['side'], left['root']], 0.98)
    plane([right['root'], right['side'], right['wing'], right['tip']], 0.98)
    plane([right['tip'], right['wing'], below], 0.72)
    plane([below, left['wing'], left['tip']], 0.72)
    plane([right['tip'], below, left['tip']], 0.80)


def lips(figure, look):
    """A dark line between two lips, or a row of teeth."""
    skin = figure.palette['skin']
    colour = mix(skin, look.lips, 0.42)
    place = move(0, -0.1062, 1.604)
    up = look.smile
    for side in (1, -1):
        bent = place @ turn(side * 12, 'Z')
        line = [(0, -0.0008), (0.013, up * 0.25), (0.0265, up)]
        above = [(0, 0.0014), (0.013, up * 0.25 + 0.0020), (0.0265, up + 0.0012)]
        if look.teeth:
            line = [(0, -0.0062), (0.013, up * 0.25 - 0.0050), (0.0265, up)]
            figure.add(strip(line, above, side, -0.0005), WHITE, mouth_weights, bent, False)
        else:
            figure.add(strip(line, above, side, -0.0005), shade(skin, 0.42), mouth_weights, bent, False)
        figure.add(strip(above, [(0, 0.0062), (0.007, 0.0078), (0.0265, up + 0.0016)], side), shade(colour, 0.88), mouth_weights, bent, False)
        figure.add(strip([(0, line[0][1] - 0.0085), (0.011, line[1][1] - 0.0070), (0.0265, up)], line, side), shade(colour, 1.10), mouth_weights, bent, False)


def ear(figure, side):
    outline = [(0.013, 0.017), (0.017, 0.003), (0.006, -0.020), (-0.006, -0.022), (-0.007, 0.012)]
    place = move(side * 0.0845, 0.012, 1.650) @ turn(side * 68, 'Z')
    skin = figure.palette['skin']
    figure.add(flat([(x + 0.003, z) for x, z in outline], side, -0.004), shade(skin, 0.92), None, place, False)
    figure.add(strip([(x + 0.003, z) for x, z in outline], [(x, z) for x, z in outline], side, -0.004), shade(skin, 0.80), None, place, False)


def scar(figure, look, points):
    """A light line over the left half of the face, from below: points (height, metres from the middle)."""
    light = mix(figure.palette['skin'], hex_colour('#ffd9cc'), 0.6)
    line = [Vector((x, on_face(look, x, z) - 0.0026, z)) for z, x in points]
    wide = [0.0006, *[0.0019] * (len(points) - 2), 0.0006]
    corners = [point + Vector((side * width, 0, 0)) for side in (-1, 1) for point, width in zip(line, wide)]
    count = len(points)
    figure.detail((corners, [[i, count + i, count + i + 1, i + 1] for i in range(count - 1)]), light, smooth=False)


def freckles(figure, look):
    for side in (1, -1):
        for x, z in ((0.027, 1.630), (0.033, 1.623), (0.039, 1.631), (0.046, 1.625), (0.031, 1.638)):
            spot = [(x - 0.002, z), (x, z - 0.002), (x + 0.002, z), (x, z + 0.002)]
            points = [Vector((a * side, on_face(look, a, b) - 0.0012, b)) for a, b in spot]
            figure.detail((points, [list(range(4))[::side]]), mix(figure.palette['skin'], look.brows, 0.5), smooth=False)


def beard(figure, look, length=0.0, thick=0.010):
    """From ear to ear in tufts that run to a point. length: how far it falls over the collar."""
    own = figure.palette['beard']
    if figure.far:
        tip = [(1.566 - length, 0.034, 0.036, -0.108)] if length else [(1.554, 0.036, 0.050, -0.034)]
        figure.rings([*tip, (1.572, 0.067, 0.085, -0.020), (1.622, 0.084, 0.100, -0.010)], own, None, (True, True), squareness=2.1)
        return
    low, ahead = 1.546 - length, thick + length * 0.5             # a long one lies on the collar
    rows = [((low - 0.012, ahead), (low + 0.004, ahead * 0.9), (low + 0.012 + length * 0.5, thick), (1.560, thick * 0.6), (1.590, thick * 0.3)),
            ((1.568, thick + 0.008), (1.570, thick + 0.005), (1.580, thick), (1.588, thick * 0.7), (1.608, thick * 0.5)),
            ((1.596, thick * 0.7), (1.598, thick * 0.8), (1.606, thick), (1.622, thick * 0.6), (1.640, thick * 0.5)),
            ((1.598, -0.002), (1.600, -0.002), (1.624, -0.001), (1.648, -0.001), (1.676, 0.001))]
    lower_face(figure, look, rows, lambda row, column: shade(own, (0.92, 1.04, 1.18)[row] * (1.06, 0.94, 1.02, 0.94)[column]))


def moustache(figure, side_view=((0.0, 0.0), (0.016, 0.001), (0.033, -0.010)), high=0.012):
    """Two wings from below the nose, along points of a half that run outward."""
    own = shade(figure.palette['beard'], 1.1)
    for side in (1, -1):
        place = move(0, -0.1145, 1.6140) @ turn(side * 20, 'Z')
        widths = (high, high * 0.9, high * 0.12)
        upper = [(x, z + width) for (x, z), width in zip(side_view, widths)]
        figure.detail(strip(side_view, upper, side), own, None, place, False)
        back = [Vector((x * side, 0.010, z)) for x, z in upper]
        front = [Vector((x * side, 0, z)) for x, z in upper]
        figure.detail((front + back, [[i, i + 1, i + 4, i + 3][::side] for i in range(2)]), shade(own, 1.15), None, place, False)

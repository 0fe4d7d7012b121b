"""Courier: pointed orange cap with a long feather, a striped cape down to the knees, a big satchel at the side."""
from characters import face, tr_drifter, tr_nomad
from characters.figure import *

PALETTE = {**tr_drifter.PALETTE, 'shirt': hex_colour('#ea6f1e'), 'trousers': hex_colour('#53304e'), 'skin': hex_colour('#efc19c'),
           'hood': hex_colour('#ea6415'), 'cape': hex_colour('#e66013'), 'bag': hex_colour('#d9a24c'), 'beard': hex_colour('#6d3b20')}

LOOK = face.Look(iris=hex_colour('#3f8f6a'), brows=hex_colour('#6d3b20'), jaw=0.92, chin=0.006, nose=(1.12, 0.85, 1.15), mood=4, tilt=8, smile=0.008)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'skin')
    figure.limbs_of_both_sides(limbs)
    tr_nomad.chest_rig(figure)
    tr_drifter.mantle(figure)
    cape(figure)
    satchel(figure)
    figure.head(head)
    stouter(figure, -0.010)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'pad', 'vest')
    shin_guard(figure, 'hood')
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.45, 0.064, 0.066), (0.85, 0.060, 0.062),
                   (1.05, 0.058, 0.062), (1.40, 0.055, 0.057), (1.70, 0.050, 0.052), (1.90, 0.036, 0.037)], 'shirt')
    figure.sleeve([(1.50, 0.050, 0.052), (1.52, 0.060, 0.062), (1.74, 0.056, 0.058), (1.76, 0.040, 0.042)], 'scarf', sleeve_weights)
    glove(figure, 'pouch')


CAPE = ((1.430, 0.165, 0.120), (1.26, 0.205, 0.180), (1.08, 0.215, 0.195), (0.90, 0.238, 0.220), (0.74, 0.255, 0.232), (0.66, 0.260, 0.238), (0.58, 0.267, 0.245))


def cape(figure):
    """Hangs from the shoulders behind the arms, with two light stripes."""
    angles = (12, 40, 68, 90, 112, 140, 168) if not figure.far else (12, 50, 90, 130, 168)
    wide = 1.12 if figure.far else 1.0           # fewer corners would let the thighs through
    rows = [[Vector((math.cos(math.radians(angle)) * a, math.sin(math.radians(angle)) * b * wide + 0.004, z)) for angle in angles] for z, a, b in CAPE]
    for i, (above, below) in enumerate(zip(rows, rows[1:])):
        colour = figure.palette['scarf'] if i in (1, 4) else shade(figure.palette['cape'], 1.06 if i % 2 else 0.96)
        if i == 1:
            middle = [a.lerp(b, 0.3) for a, b in zip(above, below)]
            sheet(figure, above, middle, colour)
            above, colour = middle, figure.palette['cape']
        sheet(figure, above, below, colour)


def sheet(figure, above, below, colour):
    """Seen from both sides."""
    figure.add(loft([below, above], False, False, closed=False), colour, cape_weights, smooth=False)
    inside = [[Vector((point.x * 0.965, point.y * 0.960, point.z)) for point in row] for row in (above, below)]
    figure.add(loft(inside, False, False, closed=False), 'coat lining', cape_weights)


def cape_weights(point):
    """The upper half lies on the back, the lower one goes with the thighs, which would come through."""
    below = smoothstep((1.12 - point.z) / 0.12)
    leg = 0.92 * smoothstep((1.02 - point.z) / 0.22) * below
    upper = smoothstep((point.z - 1.12) / 0.16) * (1 - below)
    side = smoothstep((point.x / 0.05 + 1) / 2)
    return {'Spine2': upper, 'Spine1': max(0.0, 1 - upper - below), 'Hip': below - leg, 'LeftThigh': leg * side, 'RightThigh': leg * (1 - side)}


def satchel(figure):
    figure.add(box(0.085, 0.27, 0.21, figure.chamfer(0.018), centre=(0.225, 0.015, 0.960), top=(0.9, 1)), 'bag', 'Hip')
    figure.detail(box(0.095, 0.275, 0.085, centre=(0.226, 0.015, 1.030)), shade(figure.palette['bag'], 0.74), 'Hip')
    figure.detail(box(0.020, 0.040, 0.045, centre=(0.272, 0.015, 0.985)), 'accent', 'Hip')
    path = [(-0.105, -0.122, 1.400), (-0.040, -0.172, 1.300), (0.055, -0.180, 1.180), (0.150, -0.140, 1.075)]
    figure.add(tube([(point, 0.020, 0.008, 4) for point in path], up=(0, -1, 0), count=4), 'bag', chest_weights)


def head(figure):
    face.skull(figure, LOOK, hair=figure.palette['beard'])
    face.features(figure, LOOK)
    face.moustache(figure, ((0, 0), (0.016, -0.003), (0.040, 0.012)), 0.009)
    goatee(figure)
    cap(figure)


def goatee(figure):
    point = [Vector((0, -0.104, 1.586)), Vector((0.013, -0.100, 1.580)), Vector((0, -0.122, 1.536)), Vector((-0.013, -0.100, 1.580))]
    figure.detail((point, [[3, 2, 0], [2, 1, 0]]), 'beard', smooth=False)


def cap(figure):
    """Turned up behind, pointed before the brow, with a light feather as high as the head."""
    rows = [level(z, a, b, 0.004, 2.1, figure.sides(12)) for z, a, b in
            ((1.712, 0.080, 0.096), (1.704, 0.112, 0.130), (1.732, 0.122, 0.142), (1.738, 0.106, 0.122), (1.800, 0.094, 0.108), (1.845, 0.060, 0.072), (1.858, 0.026, 0.032))]
    for row in rows[1:3]:
        for point in row:
            ahead, behind = smoothstep(-point.y / 0.12), smoothstep(point.y / 0.12)
            point.y -= 0.055 * ahead
            point.z += 0.035 * behind - 0.004 * ahead
    figure.add(loft(rows, True, True), 'hood')
    feather = [((0.100, 0.010, 1.745), 0.008, 0.014, 4), ((0.126, 0.080, 1.815), 0.010, 0.040, 4), ((0.120, 0.165, 1.870), 0.009, 0.040, 4), ((0.095, 0.250, 1.900), 0.003, 0.008, 4)]
    figure.add(tube(feather, up=(0, -0.7, 0.7), count=4), 'scarf')

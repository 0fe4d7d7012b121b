"""Raider: orange turban with a loose end, black beard, bare brown arms, a round hat of straw on the back."""
from characters import face, tr_drifter, tr_nomad
from characters.figure import *

PALETTE = {**tr_nomad.PALETTE, 'shirt': hex_colour('#ee8030'), 'trousers': hex_colour('#8f3b4c'), 'skin': hex_colour('#8d5637'),
           'hood': hex_colour('#eb6a1a'), 'sash': hex_colour('#ead6ae'), 'straw': hex_colour('#e3bd6a'), 'wraps': hex_colour('#dcc294'),
           'beard': hex_colour('#2b1c1a')}

LOOK = face.Look(iris=hex_colour('#d09a2c'), brows=hex_colour('#2b1c1a'), jaw=1.0, cheeks=1.03, nose=(1.1, 1.05, 1.15), mood=12, thick=1.25, tilt=6)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'skin')
    figure.limbs_of_both_sides(limbs)
    tr_nomad.chest_rig(figure)
    tr_nomad.sash(figure)
    tr_nomad.scarf(figure)
    hat(figure)
    figure.head(head)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'pad', 'vest')
    tr_drifter.shin_wraps(figure)
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.42, 0.070, 0.072), (0.50, 0.060, 0.062)], 'shirt')
    figure.sleeve([(0.40, 0.055, 0.057), (0.85, 0.048, 0.050), (1.08, 0.047, 0.050), (1.35, 0.046, 0.048), (1.7, 0.036, 0.037), (1.97, 0.031, 0.030)], 'skin')
    figure.sleeve([(1.30, 0.046, 0.048), (1.32, 0.053, 0.055), (1.74, 0.044, 0.045), (1.76, 0.036, 0.037)], 'vest', sleeve_weights)
    glove(figure, 'pouch')


def hat(figure):
    """Hangs on a string: a light disc, wider than the back."""
    count = figure.sides(16)
    figure.add(lathe([(0.245, 0.0), (0.250, 0.012), (0.105, 0.055), (0.030, 0.115)], count, (0, 0.150, 1.290), 'y'), 'straw', 'Spine2')
    figure.add(lathe([(0.135, 0.050), (0.106, 0.062)], count, (0, 0.150, 1.290), 'y', False, False), 'hood', 'Spine2')


def head(figure):
    face.skull(figure, LOOK, hair=figure.palette['beard'])
    face.features(figure, LOOK)
    face.beard(figure, LOOK, 0.010)
    face.moustache(figure)
    turban(figure)


FOLDS = ((1.710, 0.104, 0.118), (1.722, 0.124, 0.138), (1.755, 0.132, 0.146), (1.788, 0.122, 0.136), (1.800, 0.128, 0.140), (1.832, 0.110, 0.122), (1.855, 0.066, 0.078))


def turban(figure):
    """Wound round the head, lower on the left, with an end that falls on the shoulder."""
    rows = [level(z, a, b, 0.010, 2.1, figure.sides(14)) for z, a, b in (FOLDS[::2] if figure.far else FOLDS)]
    for row in rows:
        for point in row:
            point.z += 0.10 * point.x * smoothstep((1.850 - point.z) / 0.05) + 0.10 * max(0.0, -point.y - 0.04)
    folds = (1.08, 0.96, 0.80, 1.06, 0.95, 1.05)
    colour = figure.palette['hood']
    for i, (below, above) in enumerate(zip(rows, rows[1:])):
        figure.add(loft([below, above], False, above is rows[-1]), shade(colour, folds[i]))
    figure.add(box(0.034, 0.026, 0.050, figure.chamfer(0.008), centre=(0.0, -0.145, 1.782)), 'accent')
    end = [((0.085, 0.090, 1.730), 0.040, 0.010, 4), ((0.110, 0.115, 1.600), 0.044, 0.009, 4), ((0.120, 0.135, 1.470), 0.050, 0.007, 4)]
    figure.add(tube(end, up=(0.5, 1, 0), count=4), shade(colour, 0.92))

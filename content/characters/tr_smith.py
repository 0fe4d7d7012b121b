"""Smith: the heaviest of them, with a long grey beard, a tall orange cap over a fur collar, thick bare arms, a leather apron, a chest on the back."""
from characters import face, tr_drifter
from characters.figure import *

PALETTE = {**tr_drifter.PALETTE, 'shirt': hex_colour('#c94c12'), 'trousers': hex_colour('#6b5a50'), 'skin': hex_colour('#c98a63'),
           'hood': hex_colour('#d04a0d'), 'fur': hex_colour('#ecd9b4'), 'apron': hex_colour('#a14a1e'), 'chest': hex_colour('#7a5a3a'),
           'beard': hex_colour('#b5aca2')}

LOOK = face.Look(iris=hex_colour('#4a86a8'), brows=hex_colour('#cfc7bd'), jaw=1.05, nose=(1.05, 1.45, 1.2), mood=8, thick=1.8, lids=0.005, flush=0.34)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'skin')
    figure.limbs_of_both_sides(limbs)
    apron(figure)
    tr_drifter.bandolier(figure)
    fur(figure)
    chest(figure)
    figure.head(head)
    stouter(figure, 0.025)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'pad', 'vest')
    tr_drifter.shin_wraps(figure)
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.36, 0.068, 0.070), (0.42, 0.060, 0.062)], 'shirt')
    figure.sleeve([(0.32, 0.057, 0.059), (0.60, 0.060, 0.062), (0.95, 0.050, 0.052), (1.15, 0.052, 0.055), (1.40, 0.048, 0.050), (1.7, 0.037, 0.038), (1.97, 0.031, 0.030)], 'skin')
    figure.sleeve([(1.22, 0.048, 0.050), (1.25, 0.058, 0.060), (1.74, 0.047, 0.048), (1.76, 0.036, 0.037)], 'wraps', sleeve_weights)
    glove(figure, 'pouch')


def apron(figure):
    """Leather from the chest to the thighs."""
    figure.rings([(1.09, 0.168, 0.126), (1.10, 0.176, 0.132), (1.27, 0.186, 0.136, 0.002), (1.36, 0.190, 0.132, 0.006), (1.37, 0.165, 0.110, 0.010)],
                 'apron', chest_weights, (True, True), squareness=2.7)
    figure.add(box(0.27, 0.018, 0.30, centre=(0, -0.140, 0.925), top=(0.95, 1)), 'apron', {'Hip': 0.7, 'LeftThigh': 0.15, 'RightThigh': 0.15})
    figure.detail(box(0.275, 0.022, 0.022, centre=(0, -0.140, 0.785)), 'wraps', {'Hip': 0.7, 'LeftThigh': 0.15, 'RightThigh': 0.15})
    figure.detail(box(0.10, 0.030, 0.11, centre=(0.055, -0.148, 0.975)), 'pouch', 'Hip')


def fur(figure):
    """Round the shoulders, in tufts."""
    count = 18 if not figure.far else 8
    rows = [level(z, a, b, 0.010, 2.2, count) for z, a, b in ((1.385, 0.170, 0.128), (1.375, 0.205, 0.165), (1.440, 0.200, 0.160), (1.505, 0.142, 0.132), (1.535, 0.085, 0.092))]
    for row in rows[1:3]:
        for i, point in enumerate(row):
            point.z += 0.016 if i % 2 else -0.014
    figure.add(loft(rows, False, False), lambda centre, i: shade(figure.palette['fur'], 0.90 if i % 2 else 1.03), 'Spine2', smooth=False)


def chest(figure):
    """Of wood, with iron bands."""
    figure.add(box(0.31, 0.17, 0.27, figure.chamfer(0.014), centre=(0, 0.235, 1.215)), 'chest', chest_weights)
    for x in (-0.10, 0.10):
        figure.add(box(0.034, 0.182, 0.282, centre=(x, 0.235, 1.215)), 'metal', chest_weights)
    figure.detail(box(0.050, 0.020, 0.055, centre=(0, 0.325, 1.290)), 'accent', chest_weights)


def head(figure):
    face.skull(figure, LOOK, hair=figure.palette['beard'])
    face.features(figure, LOOK)
    face.beard(figure, LOOK, 0.075, 0.016)
    face.moustache(figure, ((0, 0), (0.018, -0.004), (0.040, -0.030)), 0.016)
    cap(figure)


def cap(figure):
    """Of felt, with a rolled edge. Its tip falls to the back."""
    brimmed(figure, ((1.702, 0.082, 0.098), (1.700, 0.108, 0.124), (1.732, 0.112, 0.128), (1.740, 0.100, 0.116), (1.810, 0.086, 0.098, 0.014),
                     (1.872, 0.058, 0.064, 0.042), (1.908, 0.034, 0.036, 0.086), (1.906, 0.014, 0.016, 0.124)), 'hood')

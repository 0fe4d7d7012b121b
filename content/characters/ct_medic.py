"""Medic: broad white beret over a white mask, a big white pack with a cyan cross, white sleeves below the elbow."""
from characters import ct_trooper, face
from characters.figure import *

PALETTE = {**ct_trooper.PALETTE, 'shirt': hex_colour('#2f9fb4'), 'trousers': hex_colour('#2f8fa3'), 'vest': hex_colour('#216684'),
           'cloth': hex_colour('#dfe8ea'), 'skin': hex_colour('#d9a17c'), 'cross': hex_colour('#1fa9bd')}

HAIR = hex_colour('#6b3f24')

# Kind eyes: all one sees of her.
LOOK = face.Look(iris=hex_colour('#2f86c8'), brows=HAIR, jaw=0.93, nose=(0.8, 0.85, 0.8), mood=-7, thick=0.8, tilt=7, lids=0.002)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'mask')
    figure.limbs_of_both_sides(limbs)
    tabard(figure)
    pack(figure)
    for x in (0.178, -0.178):
        figure.add(box(0.060, 0.13, 0.125, figure.chamfer(0.012), centre=(x, 0.01, 1.015), top=(0.95, 0.95)), 'cloth', 'Hip')
        figure.detail(box(0.066, 0.035, 0.035, centre=(x, 0.01, 1.02)), 'cross', 'Hip')
    figure.head(head)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'pad', 'vest')
    shin_guard(figure, 'shin')
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.45, 0.064, 0.066), (0.85, 0.060, 0.062),
                   (1.02, 0.060, 0.063)], 'shirt')
    figure.sleeve([(0.98, 0.050, 0.054), (1.0, 0.064, 0.067), (1.30, 0.058, 0.060), (1.66, 0.049, 0.050), (1.86, 0.044, 0.046), (1.9, 0.036, 0.038)], 'cloth')
    band = [(along_arm(t), 0.072, 0.074, 2.2) for t in (0.34, 0.58)]
    figure.add(tube(band, up=Y, count=figure.sides(10), caps=False), 'cloth', sleeve_weights)
    glove(figure, 'cross')


def tabard(figure):
    """White cloth with a cyan border over the vest."""
    figure.rings([(1.105, 0.168, 0.128), (1.115, 0.180, 0.138), (1.25, 0.190, 0.144, 0.002), (1.36, 0.196, 0.146, 0.004),
                  (1.40, 0.176, 0.130, 0.008), (1.405, 0.15, 0.11, 0.008)], 'vest', chest_weights, (True, True), squareness=2.9)
    figure.add(curved_plate(1.13, 1.42, -0.148, 0.22, 0.18, 0.034), 'cloth', chest_weights)
    cross(figure, (0.0, -0.168, 1.325), 0.085)
    for x in (-0.060, 0.060):
        figure.pouch((x, -0.176, 1.175), (0.088, 0.046, 0.095), 'pouch', chest_weights, 'vest', 'accent')
    for side in (1, -1):
        figure.detail(ct_trooper.strap(side), 'vest', 'Spine2')


def cross(figure, centre, size):
    figure.add(box(size, 0.014, size / 3, centre=centre), 'cross', chest_weights)
    figure.add(box(size / 3, 0.015, size, centre=centre), 'cross', chest_weights)


def pack(figure):
    """Wider than the back, with a rolled mat on top."""
    figure.add(box(0.33, 0.155, 0.37, figure.chamfer(0.030), centre=(0, 0.235, 1.255), top=(0.92, 0.85)), 'cloth', chest_weights)
    cross(figure, (0, 0.316, 1.255), 0.20)
    figure.add(cylinder(0.052, 0.36, figure.sides(9), figure.chamfer(0.012), centre=(-0.18, 0.215, 1.490), axis='x'), 'cross', 'Spine2')
    for x in (0.10, -0.10):
        figure.detail(box(0.026, 0.165, 0.385, centre=(x, 0.236, 1.256), top=(1, 0.86)), 'accent', chest_weights)


def head(figure):
    face.skull(figure, LOOK)
    face.features(figure, LOOK, mouth=False)
    mask(figure)
    figure.rings([(1.580, 0.066, 0.074, 0.010), (1.64, 0.085, 0.088, 0.010), (1.725, 0.087, 0.090, 0.008)], HAIR, None, squareness=2.2)
    beret(figure)


def mask(figure):
    """Of folded cloth, with a cyan border."""
    if figure.far:
        figure.rings([(1.545, 0.058, 0.064, -0.010), (1.585, 0.074, 0.090, -0.018), (1.640, 0.086, 0.106, -0.012)], 'cloth', None, squareness=2.1)
        return
    cloth, cross = figure.palette['cloth'], figure.palette['cross']
    rows = [((1.545, 0.004), (1.545, 0.004), (1.550, 0.004), (1.586, 0.003), (1.612, 0.002)),
            ((1.566, 0.010), (1.566, 0.008), (1.570, 0.006), (1.596, 0.004), (1.618, 0.002)),
            ((1.594, 0.014), (1.594, 0.010), (1.596, 0.006), (1.608, 0.004), (1.626, 0.002)),
            ((1.622, 0.024), (1.620, 0.012), (1.618, 0.006), (1.620, 0.004), (1.634, 0.002)),
            ((1.644, 0.026), (1.638, 0.009), (1.630, 0.005), (1.628, 0.004), (1.640, 0.002)),
            ((1.652, 0.020), (1.644, 0.007), (1.636, 0.005), (1.633, 0.004), (1.644, 0.002))]
    face.lower_face(figure, LOOK, rows, lambda row, column: cross if row == 4 else shade(cloth, (0.86, 1.0, 0.90, 1.0)[row]))


def beret(figure):
    """Falls to the left, with a cyan cross above the brow."""
    rows = [level(z, a, b, 0.006, 2.1, figure.sides(12), x=x) for z, a, b, x in
            ((1.710, 0.082, 0.096, 0), (1.708, 0.096, 0.112, 0), (1.738, 0.099, 0.115, 0), (1.758, 0.152, 0.150, 0.034), (1.795, 0.150, 0.148, 0.036), (1.822, 0.090, 0.095, 0.020))]
    for row in rows[3:]:
        for point in row:
            point.z -= 0.28 * (point.x - 0.03)
    figure.add(loft(rows, True, True), 'helmet')
    figure.add(loft([level(z, 0.100, 0.116, 0.006, 2.1, figure.sides(12)) for z in (1.710, 1.737)], False, False), 'cross')
    figure.detail(box(0.040, 0.014, 0.040, centre=(-0.040, -0.130, 1.775)), 'cross')

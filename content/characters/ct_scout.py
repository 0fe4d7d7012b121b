"""Scout: white cap with a long peak, bare brown face and forearms, white shin guards, a long case on the back."""
from characters import ct_trooper, face
from characters.figure import *

PALETTE = {**ct_trooper.PALETTE, 'shirt': hex_colour('#2f9bb8'), 'trousers': hex_colour('#b9ccd4'), 'vest': hex_colour('#1b4a66'),
           'skin': hex_colour('#9c6140'), 'scarf': hex_colour('#7fd3dc'), 'visor': hex_colour('#2b4654')}

LOOK = face.Look(iris=hex_colour('#7a4a1c'), brows=hex_colour('#2a1a14'), jaw=0.96, nose=(0.9, 1.12, 0.9), mood=-4, teeth=True, smile=0.009)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'skin')
    figure.limbs_of_both_sides(limbs)
    holster(figure, 'accent')
    rig(figure)
    scarf(figure)
    long_case(figure)
    figure.head(head)
    stouter(figure, -0.010)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'helmet', 'vest')
    cargo_pocket(figure)
    shin_guard(figure, 'helmet')
    rolled_sleeve(figure)
    glove(figure, 'pad')


def rig(figure):
    """Slim: two pouches a side and a radio, on braces."""
    figure.rings([(1.11, 0.160, 0.118), (1.12, 0.172, 0.129), (1.285, 0.188, 0.136, 0.002), (1.30, 0.176, 0.126, 0.002)],
                 'vest', chest_weights, (True, True), squareness=2.7)
    for x in (-0.105, -0.035, 0.045):
        figure.pouch((x, -0.158 + abs(x) ** 1.5 * 0.85, 1.20), (0.062, 0.046, 0.125), 'pouch', chest_weights, 'helmet', 'accent')
    figure.add(box(0.050, 0.045, 0.13, centre=(0.115, -0.122, 1.225)), 'helmet', chest_weights)
    for side in (1, -1):
        figure.detail(ct_trooper.strap(side), 'vest', 'Spine2')


def scarf(figure):
    figure.rings([(1.435, 0.105, 0.100, 0.008), (1.455, 0.120, 0.114, 0.004), (1.50, 0.108, 0.104), (1.545, 0.070, 0.074)],
                 'scarf', limb_weights('Spine2', ('Neck', 0.05)), (True, True), count=10, squareness=2)
    figure.detail(box(0.085, 0.016, 0.20, centre=(0.055, 0.128, 1.385), top=(0.7, 1)), 'scarf', 'Spine2')


def long_case(figure):
    """Stands over the right shoulder: seen from afar, and from every side."""
    place = move(-0.030, 0.190, 1.04) @ turn(-14, 'Y')
    figure.add(box(0.115, 0.085, 0.62, figure.chamfer(0.020), centre=(0, 0, 0.31), top=(0.8, 0.9)), 'helmet', 'Spine2', place)
    for height in (0.16, 0.44):
        figure.add(box(0.122, 0.092, 0.030, centre=(0, 0, height)), 'accent' if height < 0.2 else 'helmet trim', 'Spine2', place)
    figure.detail(box(0.26, 0.022, 0.060, centre=(0, 0.140, 1.22)), 'vest', chest_weights)


def head(figure):
    face.skull(figure, LOOK, hair=LOOK.brows)
    face.features(figure, LOOK)
    cap(figure)


def cap(figure):
    rows = [level(z, a, b, 0.004, 2.2, figure.sides(14)) for z, a, b in
            ((1.710, 0.100, 0.116), (1.722, 0.105, 0.121), (1.775, 0.104, 0.120), (1.820, 0.086, 0.100), (1.842, 0.046, 0.054))]
    figure.add(loft(rows, False, True), 'helmet')
    band = [level(z, 0.107, 0.123, 0.004, 2.2, figure.sides(14)) for z in (1.716, 1.740)]
    figure.add(loft(band, False, False), 'helmet trim')
    peak = [[Vector((x, y, z)) for x, y, z in ((-w, y, 1.734 + 0.004 * d), (w, y, 1.734 + 0.004 * d), (w, y, 1.722 + 0.004 * d), (-w, y, 1.722 + 0.004 * d))]
            for d, (w, y) in enumerate(((0.088, -0.085), (0.080, -0.130), (0.056, -0.160)))]
    figure.add(loft(peak), 'helmet')
    for side in (1, -1):                       # ears of a headset, and its bow
        figure.add(cylinder(0.038, 0.030, figure.sides(9), centre=(0.090 if side > 0 else -0.120, 0.004, 1.655), axis='x'), 'vest')
        figure.detail(cylinder(0.020, 0.034, 6, centre=(0.090 if side > 0 else -0.124, 0.004, 1.655), axis='x'), 'accent')
    bow = [(math.cos(angle) * 0.112, 0.006, 1.700 + math.sin(angle) * 0.155) for angle in (0.05, 0.75, math.pi / 2, math.pi - 0.75, math.pi - 0.05)]
    figure.detail(tube([(point, 0.012, 0.006, 4) for point in bow], up=(0, 1, 0), count=4), 'vest')

"""Trooper: freckles under a white helmet with a high yellow crest and a cyan visor that is pushed up, pack with a tall antenna, white shoulder plates."""
from characters import face
from characters.figure import *

PALETTE = {name: hex_colour(value) for name, value in {
    'shirt': '#2687a6', 'trousers': '#3d7aa6', 'vest': '#1c5474', 'pouch': '#235f80', 'boot': '#3a5063', 'welt': '#cfd8da', 'stripe': '#7cc4d6', 'sole': '#0f1419',
    'glove': '#2c4256', 'pad': '#f0b429', 'belt': '#16202b', 'metal': '#5d6d78', 'mask': '#243d53', 'visor': '#39c7d6',
    'shin': '#35b1c8', 'helmet': '#e9eef0', 'helmet trim': '#2f7f98', 'accent': '#f6b92c', 'glint': '#d8fbff',
    'skin': '#eab08a'}.items()}

LOOK = face.Look(iris=hex_colour('#3f9a58'), brows=hex_colour('#a04a1c'), jaw=0.92, nose=(0.82, 0.9, 0.85), mood=3, thick=0.9, tilt=8, smile=0.007)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'mask')
    figure.limbs_of_both_sides(limbs)
    holster(figure, 'accent')
    carrier(figure)
    pack(figure)
    for x, y in ((0.165, -0.065), (0.175, 0.055), (-0.17, 0.07)):
        figure.detail(box(0.050, 0.085, 0.085, centre=(x, y, 1.03), top=(0.9, 0.92)), 'pouch', 'Hip')
    figure.head(head)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'pad', 'vest')
    shin_guard(figure, 'shin')
    cargo_pocket(figure)
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.45, 0.062, 0.064), (0.85, 0.056, 0.058),
                   (1.05, 0.054, 0.058), (1.3, 0.054, 0.056), (1.65, 0.047, 0.049), (1.86, 0.044, 0.046), (1.9, 0.036, 0.038)], 'shirt')
    elbow_pad(figure, 'pad')
    shoulder_plate(figure, 'helmet')
    glove(figure, 'pad')


def carrier(figure):
    """Armoured vest with three magazine pouches."""
    figure.rings([(1.105, 0.168, 0.128), (1.115, 0.180, 0.138), (1.25, 0.190, 0.144, 0.002), (1.36, 0.196, 0.146, 0.004),
                  (1.40, 0.176, 0.130, 0.008), (1.405, 0.15, 0.11, 0.008)], 'vest', chest_weights, (True, True), squareness=2.9)
    figure.detail(curved_plate(1.20, 1.42, -0.148, 0.25, 0.19, 0.040), 'pouch', chest_weights)
    figure.detail(curved_plate(1.18, 1.43, 0.150, 0.27, 0.21, 0.050), 'pouch', chest_weights)
    for x in (-0.083, 0, 0.083):
        figure.pouch((x, -0.172 + abs(x) * 0.25, 1.185), (0.072, 0.050, 0.115), shade(figure.palette['pouch'], 1.12), chest_weights, 'vest', 'accent')
    for side in (1, -1):
        figure.detail(strap(side), 'vest', 'Spine2')


def strap(side):
    """Over one shoulder, from plate to plate."""
    rows = (((0.055, -0.150, 1.375), (0.105, -0.145, 1.375), (0.105, -0.120, 1.375), (0.055, -0.125, 1.375)),
            ((0.060, -0.118, 1.452), (0.112, -0.110, 1.440), (0.110, -0.085, 1.422), (0.058, -0.092, 1.434)),
            ((0.066, 0.010, 1.500), (0.118, 0.010, 1.478), (0.114, 0.010, 1.452), (0.064, 0.010, 1.474)),
            ((0.060, 0.120, 1.452), (0.112, 0.115, 1.440), (0.110, 0.090, 1.422), (0.058, 0.095, 1.434)),
            ((0.055, 0.160, 1.375), (0.105, 0.155, 1.375), (0.105, 0.130, 1.375), (0.055, 0.135, 1.375)))
    return loft([[Vector((side * x, y, z)) for x, y, z in row][::side] for row in rows[::-1]])


def pack(figure):
    figure.add(box(0.22, 0.085, 0.24, figure.chamfer(0.022), centre=(0, 0.205, 1.275), top=(0.9, 0.8)), 'pouch', chest_weights)
    figure.detail(box(0.17, 0.03, 0.11, 0.010, centre=(0, 0.250, 1.235)), 'vest', chest_weights)
    figure.add(box(0.13, 0.012, 0.028, centre=(0, 0.262, 1.31)), 'accent', chest_weights)
    figure.detail(box(0.045, 0.04, 0.11, centre=(0.118, 0.155, 1.42)), 'sole', 'Spine2')
    figure.add(cylinder(0.0055, 0.24, 5, centre=(0.125, 0.160, 1.47)), 'sole', 'Spine2')


def head(figure):
    face.skull(figure, LOOK, hood=figure.palette['mask'])
    face.features(figure, LOOK, ears=False)
    face.freckles(figure, LOOK)
    visor_band(figure)
    helmet(figure)


def helmet_arc(z, reach, outward=0.0):
    """Points round the brow of the helmet."""
    angles = [math.radians(angle) for angle in (-66, -44, -22, 0, 22, 44, 66)]
    return [Vector((math.sin(angle) * (0.097 + outward), -0.004 - math.cos(angle) * (0.117 + outward) * reach, z)) for angle in angles]


def visor_band(figure):
    """Dark below, light above, with a glint in the middle."""
    visor, glint = figure.palette['visor'], mix(figure.palette['visor'], figure.palette['glint'], 0.75)
    lower, middle, upper = helmet_arc(1.708, 1.0, 0.024), helmet_arc(1.726, 1.0, 0.028), helmet_arc(1.764, 1.0, 0.018)
    figure.geo.add(loft([lower, middle], False, False, closed=False), shade(visor, 0.55), smooth=False)
    figure.geo.add(loft([middle, upper], False, False, closed=False), lambda centre, i: glint if i == 3 else visor, smooth=False)


def helmet(figure):
    rows = [level(z, a, b, 0.006, 2.3, figure.sides(14)) for z, a, b in
            ((1.655, 0.106, 0.122), (1.665, 0.113, 0.129), (1.715, 0.114, 0.130), (1.770, 0.104, 0.118), (1.812, 0.078, 0.090), (1.834, 0.040, 0.048))]
    for point in (point for row in rows[:3] for point in row):         # cut higher at the face, lower at the neck
        point.z += 0.045 * smoothstep(-point.y / 0.10) - 0.035 * smoothstep((point.y - 0.02) / 0.09)
    figure.add(loft(rows, False, True), 'helmet')
    inner = [Vector((point.x * 0.90, point.y * 0.90, point.z)) for point in rows[0]]
    figure.add(loft([inner, rows[0]], False, False), 'sole')
    crest = [(0, -0.1235, 1.745), (0, -0.092, 1.800), (0, -0.045, 1.833), (0, 0.02, 1.846), (0, 0.078, 1.826), (0, 0.126, 1.772)]
    comb = [(x, 1.08 * y, z + 0.030 * math.sin(math.pi * i / 5)) for i, (x, y, z) in enumerate(crest)]
    figure.add(tube([(point, 0.019, 0.026 if 0 < i < 5 else 0.008, 4) for i, point in enumerate(comb)], up=(0, 0, 1), count=4 if figure.far else 6), 'accent')
    for x in (0.098, -0.128):
        figure.add(cylinder(0.036, 0.030, figure.sides(10), figure.chamfer(0.008), centre=(x, 0.006, 1.655), axis='x'), 'helmet trim')
    for side in (1, -1):
        figure.detail(box(0.012, 0.07, 0.020, centre=(side * 0.117, 0, 1.725)), 'helmet trim')
    figure.detail(tube([((-0.112, -0.01, 1.640), 0.005, 0.005), ((-0.100, -0.075, 1.600), 0.005, 0.005),
                        ((-0.050, -0.125, 1.590), 0.006, 0.006)], count=5), 'sole')

"""Gunner: the heaviest of them, with a moustache under yellow goggles and a wide helmet, broad white shoulders, a high collar and a drum of ammunition on the back."""
from characters import ct_sapper, ct_trooper, face
from characters.figure import *

PALETTE = {**ct_trooper.PALETTE, 'shirt': hex_colour('#237e9c'), 'trousers': hex_colour('#33608c'), 'vest': hex_colour('#1d5778'),
           'visor': hex_colour('#f0b429'), 'glint': hex_colour('#fff0c0'), 'brass': hex_colour('#e8b24c'),
           'skin': hex_colour('#cf9169'), 'beard': hex_colour('#5d2f17')}

HELMET = ((1.714, 0.080, 0.094), (1.702, 0.176, 0.190), (1.713, 0.180, 0.194), (1.740, 0.120, 0.136), (1.785, 0.112, 0.128), (1.825, 0.086, 0.100), (1.848, 0.040, 0.048))

LOOK = face.Look(iris=hex_colour('#4f7f3c'), brows=hex_colour('#5d2f17'), jaw=1.10, chin=0.004, nose=(0.95, 1.35, 1.1), mood=6, thick=1.5, lids=0.005, flush=0.34)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'mask')
    figure.limbs_of_both_sides(limbs)
    ct_sapper.breastplate(figure)
    ct_sapper.blast_collar(figure)
    drum(figure)
    figure.head(head)
    stouter(figure, 0.024)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'helmet', 'vest')
    shin_guard(figure, 'shin')
    ct_sapper.thigh_plate(figure)
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.45, 0.064, 0.066), (0.85, 0.058, 0.060),
                   (1.05, 0.056, 0.060), (1.3, 0.056, 0.058), (1.65, 0.048, 0.050), (1.86, 0.044, 0.046), (1.9, 0.036, 0.038)], 'shirt')
    shoulder_plate(figure, 'helmet')
    band = [(along_arm(0.36), 0.086, 0.088, 2.6), (along_arm(0.62), 0.080, 0.082, 2.6)]
    figure.detail(tube(band, up=Y, count=10), 'helmet trim', 'LeftUpperarm')
    glove(figure, 'pad')


def drum(figure):
    """Round from behind, with a belt of cartridges that runs to the right hip."""
    count = figure.sides(14)
    figure.add(lathe([(0.120, 0.0), (0.165, 0.020), (0.165, 0.105), (0.120, 0.125)], count, (0, 0.160, 1.260), 'y'), 'pouch', chest_weights)
    figure.add(lathe([(0.085, 0.120), (0.075, 0.142)], count, (0, 0.160, 1.260), 'y', cap_start=False), 'helmet', chest_weights)
    figure.detail(lathe([(0.030, 0.135), (0.026, 0.156)], 8, (0, 0.160, 1.260), 'y', cap_start=False), 'accent', chest_weights)
    path = [(-0.110, 0.225, 1.150), (-0.185, 0.160, 1.085), (-0.215, 0.050, 1.050), (-0.195, -0.065, 1.045)]
    figure.detail(tube([(point, 0.012, 0.034, 4) for point in path], up=(0, 0, 1), count=4), 'brass', 'Hip')


def head(figure):
    face.skull(figure, LOOK, hair=figure.palette['beard'])
    face.features(figure, LOOK)
    face.moustache(figure, ((0, -0.002), (0.020, -0.004), (0.041, -0.030)), 0.019)
    brimmed(figure, HELMET, 'helmet')
    for x in (0.034, -0.034):                       # goggles that are pushed up
        figure.add(box(0.058, 0.022, 0.040, figure.chamfer(0.008), centre=(x, -0.134, 1.762), top=(0.95, 0.7)), 'visor')

"""Wire cutters: two long insulated handles, and two bright jaws that stand open, so that one sees from a metre what they are for."""
from weapons.parts import *

PIVOT = 0.100
JAW = (0.001, 0.094), (0.015, 0.094), (0.030, 0.122), (0.033, 0.148), (0.024, 0.176), (0.013, 0.192), (0.0105, 0.186), (0.0165, 0.165), (0.0170, 0.143), (0.0100, 0.122), (-0.002, 0.112)
EDGE = (0.0130, 0.190), (0.0075, 0.187), (0.0125, 0.165), (0.0130, 0.146), (0.0070, 0.126), (0.0100, 0.122), (0.0170, 0.143), (0.0165, 0.165)
SHANK = (0.012, 0.108), (-0.004, 0.108), (0.0030, 0.060), (0.0045, 0.026), (0.0150, 0.026), (0.0140, 0.070)
HANDLE = (0.0030, 0.040), (0.0165, 0.040), (0.0175, -0.010), (0.0165, -0.060), (0.0250, -0.118), (0.0110, -0.124), (0.0030, -0.062), (0.0035, -0.010)


def build(weapon):
    body = weapon.body
    for side in (1, -1):
        plate(body, across(JAW, side), 0.0070, STEEL, 0.002)
        plate(body, across(EDGE, side), 0.0040, SILVER, 0)
        plate(body, across(SHANK, side), 0.0060, IRON, 0.002)
        plate(body, across(HANDLE, side), 0.0120, YELLOW, 0.004)
        plate(body, across([(0.0020, 0.046), (0.0178, 0.046), (0.0182, 0.034), (0.0020, 0.034)], side), 0.0132, DARK, 0.002)
    body.add(cylinder(0.0125, 0.022, 10, 0.002, centre=(-0.011, 0, PIVOT), axis='x'), SLATE)
    body.add(cylinder(0.0060, 0.026, 6, centre=(-0.013, 0, PIVOT), axis='x'), BRASS)


def across(outline, side):
    """One half of the tool, or the other."""
    return [(y * side, z) for y, z in outline]


def build_far(weapon):
    body = weapon.body
    for side in (1, -1):
        flat(body, across([(0.003, 0.100), (0.016, 0.030), (0.025, -0.118), (0.009, -0.118), (0.003, 0.030)], side), 0.0120, YELLOW)
        flat(body, across([(0.001, 0.094), (0.032, 0.130), (0.013, 0.192), (0.014, 0.143)], side), 0.0070, STEEL)

"""Plain stand-ins for weapons, cut to the measures of the shared grips. Only contact sheets use them."""
from kit import *
from weapons.grips import GRIPS

DARK, METAL, SAND, BRIGHT = (hex_colour(text) for text in ('#262c33', '#5a6670', '#d9b273', '#f2703a'))


def gun(grips):
    geo = Geo()
    geo.add(slab([(-0.022, 0.012), (0.028, 0.012), (0.054, -0.096), (0.012, -0.102)], -0.015, 0.015, 0.004), DARK)
    short = not grips.stock
    front = -0.14 if short else -0.17
    geo.add(box(0.028 if short else 0.038, 0.035 - front, 0.05 if short else 0.08, 0.004, centre=(0, (0.035 + front) / 2, 0.042 if short else 0.05)), METAL)
    if short:
        return geo
    y, z = grips.support.point[1:]
    geo.add(box(0.050, 0.16, 0.050, 0.008, centre=(0, y, z + 0.005)), SAND)
    geo.add(cylinder(0.011, grips.muzzle - 0.17, 8, centre=(0, -0.17, 0.062), axis='-y'), DARK)
    geo.add(slab([(0.035, 0.085), (grips.stock, 0.09), (grips.stock, -0.04), (grips.stock - 0.05, -0.03), (0.035, 0.045)], -0.017, 0.017, 0.004), SAND)
    geo.add(box(0.026, 0.045, 0.05, 0.004, centre=(0, -0.02, 0.118)), DARK)
    return geo


def magazine(family, grips):
    """Around its held point."""
    height = 0.09 if family == 'pistol' else 0.13
    return Geo().add(box(0.024, 0.05 if family != 'pistol' else 0.03, height, 0.003, centre=(0, 0, height / 2 - 0.035)), METAL).add(
        box(0.030, 0.055 if family != 'pistol' else 0.042, 0.012, 0.003, centre=(0, 0, -0.04)), BRIGHT)


def upright_tool(length, colour):
    geo = Geo().add(cylinder(0.015, 0.115, 8, 0.003, centre=(0, 0.004, -0.085)), SAND)
    return geo.add(slab([(-0.014, 0.03), (0.012, 0.03), (0.010, length * 0.7), (-0.010, length)], -0.003, 0.003), colour)


def bomb_case():
    geo = Geo().add(box(0.26, 0.22, 0.13, 0.012, centre=(0.16, 0.0, -0.03)), METAL)
    geo.add(box(0.13, 0.11, 0.012, 0.003, centre=(0.16, -0.01, 0.04)), BRIGHT)
    for x in (0, 0.32):
        geo.add(cylinder(0.014, 0.12, 8, centre=(x, 0.004, -0.095)), DARK)
    return geo


def stand_in(family):
    if family == 'bomb':
        return bomb_case()
    if family in ('knife', 'defuse_kit'):
        return upright_tool(0.22 if family == 'knife' else 0.13, hex_colour('#dfe6ea') if family == 'knife' else BRIGHT)
    return gun(GRIPS[family])

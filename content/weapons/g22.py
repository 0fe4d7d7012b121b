"""Light pistol with a steel slide."""
from weapons.parts import *

MAGAZINE = GRIPS['pistol'].magazine
SLIDE = (0, 0, 0.050)


def build(weapon):
    body = weapon.body
    plate(body, [(-0.022, 0.020), (0.028, 0.022), (0.038, 0.012), (0.030, -0.002), (0.046, -0.088), (0.040, -0.096), (0.002, -0.100),
                 (-0.004, -0.092), (-0.016, -0.020), (-0.024, -0.006)], 0.0120, DARK, 0.004)
    plate(body, [(0.030, 0.014), (0.030, 0.036), (-0.128, 0.036), (-0.132, 0.020), (-0.120, 0.012), (-0.066, 0.010), (-0.020, 0.004)], 0.0125, SLATE)
    for i in range(5):
        block(body, (0.0255, 0.022, 0.005), (0, 0.014 + i * 0.0042, -0.022 - i * 0.014), SLATE, 0.001)
    trigger(body, SLATE, ORANGE, front=-0.074, bottom=-0.028, top=0.014)
    pins(body, [(-0.010, 0.026)], 0.0125)
    slide(weapon.part('Gunlock1', SLIDE))
    magazine(weapon.part('Magazine1', MAGAZINE))
    weapon.muzzle(-0.142, 0.052)


def slide(geo):
    plate(geo, [(0.036, 0.036), (0.038, 0.058), (0.032, 0.066), (-0.128, 0.066), (-0.138, 0.056), (-0.138, 0.036)], 0.0135, STEEL, 0.004)
    plate(geo, [(-0.030, 0.0385), (-0.030, 0.0600), (-0.118, 0.0600), (-0.126, 0.0385)], 0.0142, IRON, 0)
    for i in range(5):
        block(geo, (0.0282, 0.0034, 0.020), (0, 0.028 - i * 0.0072, 0.050), SLATE)
    block(geo, (0.010, 0.036, 0.004), (-0.0085, -0.052, 0.0645), INK)
    for x in (0.0065, -0.0065):
        block(geo, (0.0062, 0.0090, 0.0100), (x, 0.026, 0.0695), DARK)
        facing(geo, 0.0307, x, 0.0705, 0.0030, 0.0030, ORANGE)
    slide_end(geo, 0.0383, 0.0470, 0.0180, 0.0170, SILVER, SLATE, ORANGE)
    block(geo, (0.005, 0.007, 0.008), (0, -0.126, 0.0695), ORANGE, 0.001)
    rod(geo, -0.137, 0.004, 0.052, 0.0070, DARK)
    muzzle_hole(geo, -0.141, 0.052, 0.0045)


def magazine(geo):
    plate(geo, [(0.005, -0.034), (0.030, -0.034), (0.041, -0.098), (0.010, -0.098)], 0.010, NICKEL, 0)
    cartridge(geo, 0.026, -0.031)
    plate(geo, [(-0.001, -0.097), (0.045, -0.092), (0.047, -0.100), (0.000, -0.106)], 0.0145, ORANGE)


def build_far(weapon):
    body = weapon.body
    flat(body, [(-0.022, 0.020), (0.038, 0.020), (0.046, -0.096), (0.002, -0.100)], 0.012, DARK)
    bar(body, 0.030, -0.130, 0.012, 0.036, 0.0125, SLATE)
    flat(body, [(-0.066, 0.012), (-0.074, 0.012), (-0.066, -0.028), (-0.018, -0.028), (-0.018, -0.022), (-0.060, -0.022)], 0.004, SLATE)
    slide_mesh = weapon.part('Gunlock1', SLIDE)
    bar(slide_mesh, 0.038, -0.138, 0.036, 0.066, 0.0135, STEEL)
    strip(slide_mesh, 0.026, 0.020, 0.016, 0.051, 0.0150, DARK)
    strip(slide_mesh, 0.040, 0.010, -0.050, 0.058, 0.0150, DARK)
    flat(weapon.part('Magazine1', MAGAZINE), [(-0.001, -0.097), (0.046, -0.092), (0.047, -0.100), (0.0, -0.106)], 0.0145, ORANGE)
    weapon.muzzle(-0.142, 0.052)
    enlarge(weapon)

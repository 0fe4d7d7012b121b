"""Long-slide pistol with a lamp under the barrel. Its magazine ends with the grip: a longer one stood like a post between the shooter's hands."""
from weapons.parts import *

MAGAZINE = GRIPS['pistol'].magazine
SLIDE = (0, 0, 0.050)


def build(weapon):
    body = weapon.body
    plate(body, [(-0.022, 0.020), (0.030, 0.024), (0.050, 0.020), (0.048, 0.010), (0.032, -0.004), (0.042, -0.090), (0.002, -0.098), (-0.006, -0.060), (-0.014, -0.050), (-0.018, -0.012)], 0.0120, SLATE, 0.004)
    plate(body, [(0.034, 0.014), (0.034, 0.038), (-0.150, 0.038), (-0.152, 0.020), (-0.070, 0.008), (-0.020, 0.004)], 0.0130, SLATE)
    plate(body, [(0.024, -0.014), (0.034, -0.080), (0.006, -0.084), (-0.006, -0.020)], 0.0127, DARK, 0)
    trigger(body, SLATE, YELLOW, front=-0.074, bottom=-0.028, top=0.012)
    lamp(body)
    pins(body, [(-0.006, 0.028)], 0.0130)
    slide(weapon.part('Gunlock1', SLIDE))
    magazine = weapon.part('Magazine1', MAGAZINE)
    plate(magazine, [(0.005, -0.034), (0.030, -0.034), (0.038, -0.098), (0.008, -0.098)], 0.010, NICKEL, 0)
    cartridge(magazine, 0.026, -0.031)
    plate(magazine, [(-0.001, -0.097), (0.044, -0.089), (0.047, -0.104), (0.000, -0.110)], 0.0140, CYAN, 0.003)
    weapon.muzzle(-0.182, 0.052)


def lamp(body):
    plate(body, [(-0.086, 0.018), (-0.090, -0.020), (-0.148, -0.026), (-0.158, -0.016), (-0.158, 0.018)], 0.0120, DARK, 0.004)
    body.add(cylinder(0.0115, 0.004, 9, centre=(0, -0.157, 0.000), axis='-y'), IRON)
    body.add(cylinder(0.0090, 0.0006, 8, centre=(0, -0.161, 0.000), axis='-y'), CYAN)


def slide(geo):
    plate(geo, [(0.040, 0.038), (0.042, 0.064), (0.034, 0.070), (-0.148, 0.070), (-0.158, 0.060), (-0.158, 0.038)], 0.0140, SAND, 0.004)
    for i in range(4):
        for y in (0.026, -0.118):
            plate(geo, [(y - i * 0.008, 0.042), (y - 0.004 - i * 0.008, 0.064), (y - 0.008 - i * 0.008, 0.064), (y - 0.004 - i * 0.008, 0.042)], 0.0146, DARK, 0)
    block(geo, (0.010, 0.040, 0.004), (-0.0090, -0.052, 0.0685), INK)
    block(geo, (0.022, 0.026, 0.012), (0, 0.014, 0.0740), DARK, 0.003)
    slide_end(geo, 0.0423, 0.0510, 0.0190, 0.0200, worn(SAND), DARK, CYAN)
    block(geo, (0.016, 0.0006, 0.008), (0, 0.0275, 0.0745), CYAN)
    turned(geo, -0.156, 0.054, [(0, 0.0095), (0.024, 0.0095)], IRON)
    muzzle_hole(geo, -0.1802, 0.054, 0.0050)


def build_far(weapon):
    body = weapon.body
    flat(body, [(-0.022, 0.020), (0.048, 0.020), (0.042, -0.092), (0.002, -0.098)], 0.012, SLATE)
    bar(body, 0.034, -0.150, 0.012, 0.038, 0.013, SLATE)
    bar(body, -0.088, -0.158, -0.023, 0.014, 0.012, DARK)
    flat(body, [(-0.066, 0.012), (-0.074, 0.012), (-0.066, -0.028), (-0.014, -0.028), (-0.014, -0.022), (-0.060, -0.022)], 0.004, SLATE)
    slide_mesh = weapon.part('Gunlock1', SLIDE)
    bar(slide_mesh, 0.042, -0.158, 0.038, 0.070, 0.014, SAND)
    strip(slide_mesh, 0.026, 0.020, 0.018, 0.054, 0.0155, DARK)
    bar(slide_mesh, -0.158, -0.180, 0.045, 0.063, 0.009, IRON)
    bar(slide_mesh, 0.028, 0.000, 0.070, 0.080, 0.011, DARK)
    flat(weapon.part('Magazine1', MAGAZINE), [(-0.001, -0.097), (0.044, -0.089), (0.047, -0.104), (0.000, -0.110)], 0.0140, CYAN)
    weapon.muzzle(-0.182, 0.052)
    enlarge(weapon)

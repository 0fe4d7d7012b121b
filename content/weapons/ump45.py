"""Boxy submachine gun with a long straight magazine and a wire stock."""
from weapons.parts import *

MAGAZINE = GRIPS['submachine_gun'].magazine


def build(weapon):
    body = weapon.body
    receiver(body)
    pistol_grip(body, DARK, SLATE)
    trigger(body, DARK, ORANGE, front=-0.056)
    forearm(body)
    wire_stock(body)
    iron_sights(body, 0.050, -0.270, 0.106)
    weapon.muzzle(-0.362, 0.060)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0, IRON, ORANGE, length=0.038, curve=0, lean=0.06, below=0.060, ribs=5)
    charging_handle(weapon.part('Gunlock1', (0, -0.130, 0.075)), -0.130, 0.075, x=0.0205)


def receiver(body):
    plate(body, [(0.078, 0.012), (0.078, 0.100), (-0.190, 0.100), (-0.190, 0.010), (-0.122, 0.010), (-0.126, -0.036), (-0.070, -0.036), (-0.060, 0.010)], 0.0195, SLATE, 0.005)
    plate(body, [(0.050, 0.058), (0.050, 0.088), (-0.176, 0.088), (-0.176, 0.058)], 0.0205, DARK, 0)
    for i in range(3):
        strip(body, 0.034, 0.005, -0.098, -0.004 - i * 0.011, 0.0203, DARK)
    stripes(body, 0.036, 0.063, 0.0210, ORANGE)
    seam(body, (-0.060, 0.012), (-0.060, 0.057), 0.0200)
    seam(body, (-0.186, 0.052), (0.074, 0.052), 0.0200)
    pins(body, ((0.062, 0.030), (-0.030, 0.032), (-0.160, 0.032)), 0.0195)
    rail(body, 0.036, -0.250, 0.1010)


def forearm(body):
    plate(body, [(-0.186, 0.098), (-0.186, 0.020), (-0.286, 0.020), (-0.306, 0.036), (-0.306, 0.086), (-0.292, 0.098)], 0.0240, PINE, 0.006)
    slots(body, -0.210, 0.030, 3, 0.074, 0.0238, length=0.018, height=0.020)
    block(body, (0.0505, 0.070, 0.006), (0, -0.240, 0.040), MOSS)
    turned(body, -0.304, 0.060, [(0, 0.0150), (0.024, 0.0150), (0.026, 0.0115), (0.056, 0.0115)], DARK)
    muzzle_hole(body, -0.3602, 0.060, 0.0070)


def wire_stock(body):
    for x in (0.014, -0.014):
        body.add(tube([((x, y, z), 0.0042, 0.0042) for y, z in ((0.076, 0.078), (0.236, 0.078), (0.246, 0.066), (0.246, -0.034))], up=(1, 0, 0), count=6), IRON)
    plate(body, [(0.236, 0.092), (0.236, -0.040), (0.252, -0.044), (0.258, 0.088)], 0.0190, PINE, 0.004)
    block(body, (0.036, 0.014, 0.040), (0, 0.080, 0.074), PINE, 0.003)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.078, 0.010), (0.078, 0.108), (-0.190, 0.108), (-0.190, 0.008), (-0.122, 0.008), (-0.124, -0.036), (-0.072, -0.036), (-0.062, 0.008)], 0.0195, SLATE)
    far_grip(body)
    bar(body, -0.190, -0.306, 0.020, 0.102, 0.024, PINE)
    bar(body, -0.306, -0.360, 0.046, 0.074, 0.013, DARK)
    bar(body, 0.240, 0.076, 0.073, 0.083, 0.016, IRON)
    bar(body, 0.256, 0.238, -0.042, 0.090, 0.018, PINE)
    weapon.muzzle(-0.362, 0.060)
    far_magazine(weapon, MAGAZINE, length=0.038, lean=0.06, below=0.062, colour=IRON)
    far_bolt(weapon, -0.130, 0.075)

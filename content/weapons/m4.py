"""Rifle with a rail over its whole length and a reflex sight."""
from weapons.parts import *

MAGAZINE = GRIPS['rifle'].magazine


def build(weapon):
    body = weapon.body
    receiver(body)
    pistol_grip(body)
    trigger(body)
    handguard(body)
    rail(body, 0.060, -0.398, 0.0965)
    muzzle(body)
    stock(body)
    weapon.muzzle(-0.592, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0)
    charging_handle(weapon.part('Gunlock1', (0, -0.080, 0.077)), -0.080, 0.077)
    reflex_sight(weapon, -0.030, 0.1045)


def receiver(body):
    plate(body, [(0.072, 0.014), (0.072, 0.052), (-0.150, 0.052), (-0.150, 0.010), (-0.140, -0.014), (-0.068, -0.014), (-0.056, 0.008), (0.030, 0.008)], 0.0165, SLATE, 0.0035)
    plate(body, [(0.074, 0.050), (0.078, 0.080), (0.066, 0.094), (-0.160, 0.094), (-0.170, 0.084), (-0.170, 0.050)], 0.0195, DARK, 0.005)
    plate(body, [(0.020, 0.060), (0.020, 0.082), (-0.130, 0.082), (-0.142, 0.070), (-0.142, 0.060)], 0.0210, SLATE, 0)
    screws(body, ((0.060, 0.024), (-0.055, 0.024), (-0.140, 0.038)), 0.0165)
    for x in (0.0172, -0.0172):
        block(body, (0.002, 0.034, 0.008), (x, -0.100, 0.030), ORANGE)
    selector(body, 0.016, 0.036, 0.0165, ORANGE)
    engraved(body, 0.012, 0.071, 0.0216, IRON)


def handguard(body):
    shell(body, -0.168, -0.405, 0.062, 0.0315, SAND)
    slots(body, -0.205, 0.048, 4, 0.062, 0.0262)
    for i in range(4):
        for x in (0.0205, -0.0205):
            block(body, (0.004, 0.028, 0.006), (x, -0.205 - i * 0.048, 0.0825), DUNE)
    turned(body, -0.404, 0.062, [(0, 0.022), (0.004, 0.0245), (0.020, 0.0245), (0.024, 0.021)], DARK)


def muzzle(body):
    rod(body, -0.420, 0.115, 0.062, 0.0092, IRON)
    plate(body, [(-0.440, 0.050), (-0.440, 0.078), (-0.446, 0.094), (-0.462, 0.094), (-0.468, 0.078), (-0.468, 0.050)], 0.008, DARK, 0.002)
    turned(body, -0.530, 0.062, [(0, 0.0145), (0.016, 0.0145), (0.017, 0.0115), (0.024, 0.0115), (0.025, 0.0152), (0.034, 0.0152),
                                 (0.035, 0.0115), (0.042, 0.0115), (0.043, 0.0152), (0.054, 0.0152), (0.058, 0.0125)], DARK)
    muzzle_hole(body, -0.588, 0.062, 0.0075)


def stock(body):
    body.add(cylinder(0.0135, 0.055, 10, centre=(0, 0.072, 0.066), axis='y'), DARK)
    plate(body, [(0.118, 0.086), (0.128, 0.094), (0.262, 0.096), (0.266, 0.030), (0.262, -0.040), (0.240, -0.044), (0.196, 0.018), (0.180, 0.030), (0.118, 0.036)], 0.0175, SAND, 0.005)
    plate(body, [(0.150, 0.074), (0.222, 0.074), (0.226, 0.052), (0.218, 0.034), (0.150, 0.050)], 0.0188, DUNE, 0)
    cheek_rest(body, 0.238, 0.140, 0.0955, INK, SLATE)
    plate(body, [(0.262, 0.098), (0.276, 0.094), (0.280, 0.030), (0.274, -0.042), (0.260, -0.044)], 0.0185, INK, 0.004)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.118, 0.094), (-0.170, 0.094), (-0.170, 0.010), (-0.060, 0.0), (0.072, 0.010), (0.072, 0.054), (0.118, 0.054)], 0.019, DARK)
    far_grip(body)
    bar(body, -0.170, -0.405, 0.034, 0.092, 0.027, SAND)
    bar(body, -0.405, -0.590, 0.052, 0.074, 0.011, DARK)
    flat(body, [(0.118, 0.090), (0.118, 0.038), (0.196, 0.018), (0.244, -0.044), (0.278, -0.042), (0.278, 0.096)], 0.0175, SAND)
    for y in (-0.225, -0.290, -0.355):
        strip(body, 0.036, 0.014, y, 0.060, 0.0285, DARK)
    strip(body, 0.030, 0.016, 0.020, 0.040, 0.0205, ORANGE)
    weapon.muzzle(-0.592, 0.062)
    far_magazine(weapon, MAGAZINE)
    far_bolt(weapon, -0.080, 0.077)
    bar(weapon.part('CollimatorSight', (0, -0.030, 0.1045)), -0.004, -0.048, 0.094, 0.156, 0.020, DARK)

"""Self-loading shotgun: two thick tubes, ribbed forearm, red shells on its left side."""
from weapons.parts import *

SHELLS = [(0.066 - i * 0.024, 0.050) for i in range(4)]           # places on the left side, clear of the bolt


def build(weapon):
    body = weapon.body
    receiver(body)
    pistol_grip(body, DARK, SLATE)
    trigger(body, DARK, RED)
    tubes(body)
    forearm(body)
    butt(body)
    iron_sights(body, 0.040, -0.610, 0.094, DARK, RED)
    weapon.muzzle(-0.646, 0.074)
    charging_handle(weapon.part('Gunlock1', (0, -0.085, 0.062)), -0.085, 0.070, x=0.0205, colour=RED)
    shell(weapon.part('Cartridge1', (0.0300, SHELLS[3][0], SHELLS[3][1] - 0.030)), *SHELLS[3])


def receiver(body):
    plate(body, [(0.084, 0.014), (0.088, 0.070), (0.070, 0.094), (-0.180, 0.094), (-0.190, 0.082), (-0.190, 0.012), (-0.062, 0.006)], 0.0200, SLATE, 0.006)
    plate(body, [(-0.066, 0.008), (-0.066, 0.002), (-0.172, 0.002), (-0.180, 0.012)], 0.0120, INK, 0)
    block(body, (0.004, 0.100, 0.014), (0.0215, 0.030, 0.038), DARK, 0.001)
    for y, z in SHELLS[:3]:
        shell(body, y, z)
    pins(body, ((0.062, 0.034), (-0.030, 0.022)), 0.0200)
    rail(body, 0.026, -0.150, 0.0950)


def shell(geo, y, z):
    """Brass end down, in a loop on the left side."""
    geo.add(cylinder(0.0090, 0.014, 8, centre=(0.0300, y, z - 0.034)), BRASS)
    geo.add(cylinder(0.0086, 0.044, 8, 0.002, centre=(0.0300, y, z - 0.020)), RED)


def tubes(body):
    rod(body, -0.188, 0.456, 0.074, 0.0130, IRON, 12)
    rod(body, -0.188, 0.400, 0.042, 0.0140, SLATE, 12, bevel=0.003)
    plate(body, [(-0.550, 0.030), (-0.550, 0.088), (-0.574, 0.088), (-0.574, 0.030)], 0.0080, DARK, 0.003)
    body.add(cylinder(0.0152, 0.020, 12, 0.002, centre=(0, -0.584, 0.042), axis='-y'), DARK)
    muzzle_hole(body, -0.6442, 0.074, 0.0100)


def forearm(body):
    plate(body, [(-0.196, 0.066), (-0.196, 0.020), (-0.216, 0.010), (-0.420, 0.014), (-0.440, 0.026), (-0.440, 0.064)], 0.0255, DARK, 0.007)
    for i in range(7):
        strip(body, 0.012, 0.030, -0.238 - i * 0.028, 0.038, 0.0264, SLATE)


def butt(body):
    plate(body, [(0.080, 0.072), (0.082, 0.024), (0.130, 0.016), (0.260, -0.048), (0.268, 0.066), (0.140, 0.076)], 0.0180, DARK, 0.006)
    plate(body, [(0.150, 0.056), (0.150, 0.030), (0.226, -0.004), (0.230, 0.050)], 0.0188, SLATE, 0)
    plate(body, [(0.260, 0.072), (0.256, -0.052), (0.280, -0.054), (0.286, 0.068)], 0.0195, RED, 0.005)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.086, 0.010), (0.086, 0.100), (-0.190, 0.100), (-0.190, 0.008)], 0.020, SLATE)
    far_grip(body)
    bar(body, -0.190, -0.440, 0.012, 0.066, 0.0255, DARK)
    bar(body, -0.190, -0.644, 0.062, 0.087, 0.012, IRON)
    bar(body, -0.440, -0.604, 0.028, 0.056, 0.014, SLATE)
    flat(body, [(0.080, 0.074), (0.080, 0.020), (0.130, 0.016), (0.280, -0.052), (0.284, 0.068)], 0.018, DARK)
    bar(body, -0.600, -0.614, 0.087, 0.110, 0.005, DARK)
    block(body, (0.020, 0.090, 0.044), (0.030, 0.030, 0.044), RED)
    weapon.muzzle(-0.646, 0.074)
    far_bolt(weapon, -0.085, 0.062, RED)

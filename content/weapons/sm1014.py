"""Pump-action shotgun: two thick tubes under a raised rib, a rounded back, red shells on its left side."""
from weapons.parts import *

SHELLS = [(0.066 - i * 0.024, 0.050) for i in range(4)]           # places on the left side, clear of the bolt


def build(weapon):
    body = weapon.body
    receiver(body)
    pistol_grip(body, DARK, SLATE)
    trigger(body, DARK, RED)
    tubes(body)
    rib(body)
    butt(body)
    weapon.muzzle(-0.646, 0.074)
    bolt = weapon.part('Gunlock1', (0, -0.085, 0.062))
    charging_handle(bolt, -0.085, 0.070, x=0.0215, colour=RED)
    forearm(bolt)
    shell(weapon.part('Cartridge1', (0.0300, SHELLS[3][0], SHELLS[3][1] - 0.030)), *SHELLS[3])


def receiver(body):
    """Round above, and falling away behind so that the eye is led along the rib."""
    plate(body, [(0.084, 0.014), (0.090, 0.050), (-0.190, 0.050), (-0.190, 0.012), (-0.062, 0.006)], 0.0200, SLATE, 0.005)
    arch = [(0.0208, 0.046), (0.0208, 0.072), (0.0145, 0.088), (0.0060, 0.096), (-0.0060, 0.096), (-0.0145, 0.088), (-0.0208, 0.072), (-0.0208, 0.046)]

    def section(y, height, width=1.0):
        return [Vector((x * width, y, 0.046 + (z - 0.046) * height)) for x, z in arch]

    body.add(loft([section(0.094, 0.50), section(0.040, 0.96), section(-0.020, 1), section(-0.186, 1), section(-0.194, 0.86)]), SLATE, smooth=False)
    for y, back, front in ((0.052, 0.93, 0.96), (-0.014, 1.01, 1.01)):         # bands round its back, of which the shooter sees most
        body.add(loft([section(y, back, 1.04), section(y - 0.008, front, 1.04)]), IRON, smooth=False)
    plate(body, [(-0.066, 0.008), (-0.066, 0.002), (-0.172, 0.002), (-0.180, 0.012)], 0.0120, INK, 0)
    block(body, (0.004, 0.100, 0.014), (0.0215, 0.030, 0.038), DARK, 0.001)
    for y, z in SHELLS[:3]:
        shell(body, y, z)
    strip(body, 0.082, 0.0080, -0.058, 0.070, 0.0212, INK)                    # the bolt's handle runs in it
    inlay(body, [(-0.070, 0.044), (-0.180, 0.044), (-0.180, 0.020), (-0.070, 0.014)], 0.0200, NAVY)
    screws(body, ((-0.052, 0.022), (-0.168, 0.032), (-0.168, 0.070)), 0.0212, STEEL)
    engraved(body, -0.084, 0.032, 0.0212, STEEL)


def shell(geo, y, z):
    """Brass end down, in a loop on the left side."""
    geo.add(cylinder(0.0090, 0.014, 8, centre=(0.0300, y, z - 0.034)), BRASS)
    geo.add(cylinder(0.0086, 0.044, 8, 0.002, centre=(0.0300, y, z - 0.020)), RED)


def tubes(body):
    rod(body, -0.188, 0.456, 0.074, 0.0160, STEEL, 10)
    rod(body, -0.188, 0.400, 0.040, 0.0150, IRON, 10, bevel=0.003)
    plate(body, [(-0.550, 0.028), (-0.550, 0.090), (-0.574, 0.090), (-0.574, 0.028)], 0.0090, DARK, 0.003)
    body.add(cylinder(0.0162, 0.020, 12, 0.002, centre=(0, -0.584, 0.040), axis='-y'), RED)
    muzzle_hole(body, -0.6442, 0.074, 0.0125)


def rib(body):
    """Stands on short posts, and ends in a red bead."""
    block(body, (0.0100, 0.610, 0.0060), (0, -0.325, 0.0980), DARK)
    block(body, (0.0180, 0.018, 0.0120), (0, -0.034, 0.0985), DARK)
    for i in range(7):
        block(body, (0.0060, 0.016, 0.0120), (0, -0.226 - i * 0.064, 0.0900), DARK)
    body.add(icosphere(0.0058, 1, centre=(0, -0.620, 0.1050)), RED)


def forearm(body):
    """Slides on the lower tube, and takes the bolt along."""
    plate(body, [(-0.200, 0.066), (-0.200, 0.020), (-0.216, 0.010), (-0.420, 0.014), (-0.440, 0.026), (-0.440, 0.064)], 0.0255, BARK, 0.007)
    for i in range(7):
        strip(body, 0.012, 0.030, -0.238 - i * 0.028, 0.038, 0.0264, INK)


def butt(body):
    plate(body, [(0.080, 0.066), (0.082, 0.024), (0.130, 0.016), (0.260, -0.048), (0.268, 0.060), (0.140, 0.068)], 0.0180, BARK, 0.006)
    band(body, 0.150, 0.128, 0.010, 0.0705, 0.0195, DARK, BRASS)
    plate(body, [(0.260, 0.066), (0.256, -0.052), (0.280, -0.054), (0.286, 0.062)], 0.0195, RED, 0.005)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.092, 0.010), (0.030, 0.098), (-0.190, 0.098), (-0.190, 0.008)], 0.020, SLATE)
    far_grip(body)
    bar(body, -0.190, -0.440, 0.012, 0.062, 0.0255, BARK)
    bar(body, -0.190, -0.644, 0.060, 0.092, 0.015, STEEL)
    bar(body, -0.190, -0.630, 0.096, 0.104, 0.005, DARK)
    bar(body, -0.440, -0.604, 0.024, 0.055, 0.014, IRON)
    flat(body, [(0.080, 0.068), (0.080, 0.020), (0.130, 0.016), (0.280, -0.052), (0.284, 0.062)], 0.018, BARK)
    block(body, (0.020, 0.090, 0.044), (0.030, 0.030, 0.044), RED)
    for y in (-0.250, -0.315, -0.380):
        strip(body, 0.022, 0.036, y, 0.037, 0.0270, DARK)
    strip(body, 0.018, 0.110, 0.272, 0.006, 0.0195, RED)
    weapon.muzzle(-0.646, 0.074)
    far_bolt(weapon, -0.085, 0.062, RED)

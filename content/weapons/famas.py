"""Compact rifle in one deep shell from butt to forearm, with a short barrel under an open channel to aim along."""
from weapons.parts import *

MAGAZINE = GRIPS['rifle'].magazine


def build(weapon):
    body = weapon.body
    hull(body)
    channel(body)
    pistol_grip(body, DARK, PINE)
    trigger(body, DARK, ORANGE, front=-0.064)
    forearm(body)
    barrel(body)
    weapon.muzzle(-0.512, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0, FROST, DARK, length=0.062, curve=0, lean=-0.18, below=0.020, ribs=3)
    charging_handle(weapon.part('Gunlock1', (0, -0.080, 0.077)), -0.080, 0.077, x=0.0235, end=ball)


def hull(body):
    outline = [(0.268, 0.090), (0.276, 0.040), (0.262, -0.058), (0.222, -0.062), (0.198, 0.012), (0.174, 0.030), (0.096, 0.030), (0.060, 0.006), (-0.062, 0.006), (-0.070, -0.016),
               (-0.150, -0.016), (-0.176, 0.018), (-0.190, 0.094), (0.110, 0.098), (0.200, 0.098)]
    plate(body, outline, 0.0225, PINE, 0.007)
    plate(body, [(0.236, 0.080), (0.240, 0.030), (0.226, -0.034), (0.212, 0.024), (0.186, 0.046), (0.094, 0.046), (0.106, 0.080)], 0.0235, MOSS, 0)
    plate(body, [(0.262, 0.096), (0.270, 0.040), (0.256, -0.060), (0.270, -0.060), (0.288, 0.036), (0.282, 0.094)], 0.0230, DARK, 0.005)
    cheek_rest(body, 0.226, 0.120, 0.0980, DARK, ORANGE, 0.030)
    strip(body, 0.082, 0.0085, -0.052, 0.077, 0.0229, INK)                    # the bolt's handle runs in it
    inlay(body, [(-0.078, 0.050), (-0.172, 0.050), (-0.166, 0.014), (-0.146, -0.008), (-0.078, -0.008)], 0.0225, TEAL)
    seam(body, (0.086, 0.060), (-0.184, 0.060), 0.0230)
    screws(body, ((-0.160, 0.038), (0.066, 0.082), (0.076, 0.034)), 0.0240, FROST, 0.0050)
    stripes(body, 0.056, 0.064, 0.0230, ORANGE, height=0.018)
    selector(body, 0.020, 0.036, 0.0225, ORANGE)
    engraved(body, 0.220, 0.068, 0.0238, PINE)


def channel(body):
    """Two walls, and between them the way to the front sight."""
    for x in (0.0155, -0.0155):
        plate(body, [(0.094, 0.094), (0.066, 0.120), (0.010, 0.124), (-0.150, 0.115), (-0.196, 0.094)], 0.0050, FROST, 0.002, x)
    block(body, (0.0220, 0.230, 0.004), (0, -0.050, 0.1000), DARK)
    block(body, (0.0050, 0.008, 0.020), (0, -0.150, 0.1110), DARK)
    block(body, (0.0050, 0.008, 0.006), (0, -0.150, 0.1235), ORANGE)


def forearm(body):
    plate(body, [(-0.180, 0.092), (-0.180, 0.022), (-0.250, 0.026), (-0.382, 0.034), (-0.402, 0.048), (-0.396, 0.082), (-0.380, 0.090)], 0.0250, FROST, 0.007)
    for i in range(5):
        strip(body, 0.010, 0.034, -0.232 - i * 0.032, 0.060, 0.0256, DARK)


def barrel(body):
    rod(body, -0.396, 0.075, 0.062, 0.0100, IRON)
    turned(body, -0.440, 0.062, [(0, 0.0130), (0.010, 0.0170), (0.060, 0.0170), (0.070, 0.0140)], DARK)
    for y in (-0.462, -0.482):
        body.add(cylinder(0.0176, 0.006, 10, centre=(0, y, 0.062), axis='-y'), IRON)
    muzzle_hole(body, -0.5102, 0.062, 0.0085)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.284, 0.094), (0.284, -0.058), (0.206, -0.064), (0.060, 0.004), (-0.160, -0.010), (-0.190, 0.098)], 0.022, PINE)
    far_grip(body)
    flat(body, [(0.092, 0.096), (0.050, 0.136), (-0.150, 0.124), (-0.190, 0.096)], 0.020, FROST)
    flat(body, [(-0.180, 0.092), (-0.180, 0.022), (-0.400, 0.038), (-0.396, 0.088)], 0.024, FROST)
    for y in (-0.240, -0.290, -0.340):
        strip(body, 0.016, 0.036, y, 0.060, 0.0265, DARK)
    strip(body, 0.120, 0.050, -0.100, 0.045, 0.0235, TEAL)
    bar(body, -0.396, -0.440, 0.050, 0.074, 0.010, DARK)
    bar(body, -0.440, -0.510, 0.045, 0.079, 0.0155, DARK)
    weapon.muzzle(-0.512, 0.062)
    far_magazine(weapon, MAGAZINE, length=0.062, lean=-0.1, below=0.022, colour=FROST, foot=None)
    far_bolt(weapon, -0.080, 0.077, ORANGE)

"""Compact rifle in one deep shell from butt to forearm, with a short barrel."""
from weapons.parts import *

MAGAZINE = GRIPS['rifle'].magazine


def build(weapon):
    body = weapon.body
    hull(body)
    pistol_grip(body, DARK, PINE)
    trigger(body, DARK, ORANGE, front=-0.064)
    forearm(body)
    barrel(body)
    weapon.muzzle(-0.512, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0, PINE, DARK, length=0.062, curve=0, lean=-0.18, below=0.020, ribs=3)
    charging_handle(weapon.part('Gunlock1', (0, -0.080, 0.077)), -0.080, 0.077, x=0.0235)


def hull(body):
    outline = [(0.268, 0.096), (0.276, 0.040), (0.262, -0.058), (0.206, -0.066), (0.110, -0.028), (0.060, 0.006), (-0.062, 0.006), (-0.070, -0.016),
               (-0.150, -0.016), (-0.176, 0.018), (-0.190, 0.098), (0.110, 0.112), (0.200, 0.112)]
    plate(body, outline, 0.0225, CHALK, 0.007)
    plate(body, [(0.236, 0.086), (0.240, 0.030), (0.224, -0.034), (0.130, -0.006), (0.086, 0.030), (0.100, 0.088)], 0.0235, STONE, 0)
    plate(body, [(0.216, 0.066), (0.216, 0.046), (0.130, 0.046), (0.122, 0.066)], 0.0243, DARK, 0)
    plate(body, [(0.030, 0.092), (0.040, 0.054), (-0.150, 0.054), (-0.158, 0.092)], 0.0235, DARK, 0)
    plate(body, [(0.266, 0.102), (0.274, 0.040), (0.260, -0.062), (0.276, -0.058), (0.292, 0.040), (0.282, 0.100)], 0.0235, DARK, 0.004)
    stripes(body, 0.024, 0.063, 0.0240, ORANGE)
    seam(body, (0.074, 0.002), (0.074, 0.104), 0.0230, STONE, 0.0030)
    seam(body, (-0.174, 0.046), (0.070, 0.046), 0.0230, STONE, 0.0030)
    pins(body, ((0.060, 0.030), (-0.130, 0.026)), 0.0225, PINE, 0.006)
    plate(body, [(0.092, 0.108), (0.076, 0.128), (-0.176, 0.120), (-0.190, 0.094)], 0.0110, PINE, 0.004)
    iron_sights(body, 0.050, -0.160, 0.126, DARK)


def forearm(body):
    plate(body, [(-0.180, 0.092), (-0.180, 0.022), (-0.250, 0.026), (-0.382, 0.034), (-0.402, 0.048), (-0.396, 0.082), (-0.380, 0.090)], 0.0250, PINE, 0.007)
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
    flat(body, [(0.284, 0.100), (0.284, -0.058), (0.206, -0.064), (0.060, 0.004), (-0.160, -0.010), (-0.190, 0.098), (0.200, 0.112)], 0.022, CHALK)
    far_grip(body)
    flat(body, [(0.092, 0.106), (0.050, 0.136), (-0.176, 0.130), (-0.190, 0.096)], 0.011, PINE)
    flat(body, [(-0.180, 0.092), (-0.180, 0.022), (-0.400, 0.038), (-0.396, 0.088)], 0.024, PINE)
    bar(body, -0.396, -0.440, 0.050, 0.074, 0.010, DARK)
    bar(body, -0.440, -0.510, 0.045, 0.079, 0.0155, DARK)
    weapon.muzzle(-0.512, 0.062)
    far_magazine(weapon, MAGAZINE, length=0.062, lean=-0.1, below=0.022, colour=PINE, foot=None)
    far_bolt(weapon, -0.080, 0.077, ORANGE)

"""Light sniper rifle: one piece of wood, thin barrel, small scope."""
from weapons.parts import *

MAGAZINE = GRIPS['sniper_rifle'].magazine


def build(weapon):
    body = weapon.body
    wood(body)
    trigger(body, SLATE, STEEL, front=-0.056, bottom=-0.036, top=0.008)
    action(body)
    weapon.muzzle(-0.782, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.012, SLATE, BRASS, length=0.050, curve=0, lean=0.0, below=0.006, ribs=0)
    long_bolt(weapon.part('Gunlock1', (0, -0.030, 0.064)))
    scope(weapon, 0.040, -0.190, 0.116, tube=0.0125, eye=0.0165, bell=0.0190, colour=SLATE, ring_colour=BRASS)


def wood(body):
    """Butt, grip and forearm flow into each other."""
    plate(body, [(0.270, 0.052), (0.278, -0.060), (0.240, -0.068), (0.130, -0.014), (0.078, 0.008), (0.070, 0.052), (0.140, 0.060)], 0.0165, WOOD, 0.006)
    plate(body, [(0.090, 0.054), (0.078, 0.004), (0.066, -0.036), (0.056, -0.088), (0.044, -0.100), (0.014, -0.102), (0.004, -0.090), (-0.010, -0.020), (-0.024, 0.006), (-0.024, 0.054)], 0.0130, WOOD, 0.005)
    plate(body, [(0.000, 0.056), (0.000, 0.008), (-0.160, 0.008), (-0.300, 0.020), (-0.440, 0.032), (-0.470, 0.044), (-0.470, 0.056)], 0.0215, WOOD, 0.007)
    plate(body, [(0.228, 0.046), (0.232, -0.034), (0.160, 0.000), (0.156, 0.046)], 0.0173, BARK, 0)
    for i in range(4):
        strip(body, 0.024, 0.005, 0.022 + i * 0.0055, -0.030 - i * 0.015, 0.0138, BARK)
        strip(body, 0.030, 0.007, -0.260 - i * 0.040, 0.036 + i * 0.003, 0.0221, BARK)
    screws(body, ((-0.030, 0.032), (-0.128, 0.032)), 0.0215, BRASS, 0.0055)
    inlay(body, [(-0.044, 0.046), (-0.112, 0.046), (-0.112, 0.022), (-0.044, 0.022)], 0.0215, BARK)
    engraved(body, -0.054, 0.034, 0.0230, SAND, (0.010, 0.022))
    plate(body, [(0.268, 0.056), (0.276, -0.064), (0.290, -0.062), (0.284, 0.054)], 0.0175, BRASS, 0.003)
    plate(body, [(-0.462, 0.060), (-0.462, 0.038), (-0.482, 0.044), (-0.482, 0.060)], 0.0190, DARK, 0.003)


def action(body):
    body.add(cylinder(0.0160, 0.190, 12, 0.002, centre=(0, 0.060, 0.064), axis='-y'), SLATE)
    block(body, (0.010, 0.062, 0.014), (-0.0130, -0.075, 0.068), INK)
    turned(body, -0.130, 0.062, [(0, 0.0150), (0.050, 0.0140), (0.110, 0.0100), (0.650, 0.0078)], IRON, 10)
    plate(body, [(-0.738, 0.064), (-0.752, 0.086), (-0.760, 0.086), (-0.766, 0.064)], 0.004, DARK, 0)
    block(body, (0.003, 0.005, 0.006), (0, -0.756, 0.088), BRASS)
    muzzle_hole(body, -0.7802, 0.062, 0.0050)


def long_bolt(geo):
    geo.add(cylinder(0.0100, 0.090, 10, 0.002, centre=(0, 0.084, 0.064), axis='-y'), STEEL)
    bolt_handle(geo, 0.0042, 0.0095, BRASS)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.288, 0.056), (0.150, 0.060), (0.060, 0.080), (-0.130, 0.080), (-0.470, 0.060), (-0.470, 0.042), (-0.160, 0.006), (0.068, 0.002),
                (0.240, -0.068), (0.288, -0.062)], 0.018, WOOD)
    far_grip(body, WOOD)
    bar(body, -0.470, -0.780, 0.053, 0.071, 0.009, IRON)
    strip(body, 0.018, 0.112, 0.278, -0.004, 0.0195, BRASS)
    painted(body, [(0.250, -0.046), (0.250, 0.034), (0.170, 0.034), (0.150, -0.010)], 0.0195, BARK)
    strip(body, 0.200, 0.020, -0.030, 0.066, 0.0195, SLATE)
    weapon.muzzle(-0.782, 0.062)
    far_magazine(weapon, MAGAZINE, 0.018, length=0.050, lean=0, below=0.016, foot=None)
    far_bolt(weapon, -0.030, 0.064, BRASS, drop=0.018)
    far_scope(weapon, 0.040, -0.190, 0.116, SLATE)

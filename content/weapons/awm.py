"""Heavy sniper rifle: broad stock with a hole for the thumb, fluted barrel, large scope."""
from weapons.parts import *

MAGAZINE = GRIPS['sniper_rifle'].magazine


def build(weapon):
    body = weapon.body
    chassis(body)
    pistol_grip(body, PINE, MOSS, 0.0130)
    trigger(body, DARK, STEEL, front=-0.056, bottom=-0.038)
    action(body)
    barrel(body)
    legs(body)
    weapon.muzzle(-0.822, 0.060)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.010, DARK, ORANGE, half_width=0.0140, length=0.076, curve=0, lean=0.0, below=0.014, ribs=1)
    long_bolt(weapon.part('Gunlock1', (0, -0.030, 0.064)))
    scope(weapon, 0.070, -0.250, 0.128, bell=0.0300)


def chassis(body):
    plate(body, [(0.110, 0.056), (0.110, 0.012), (-0.150, 0.010), (-0.200, 0.014), (-0.430, 0.026), (-0.446, 0.040), (-0.440, 0.056)], 0.0240, PINE, 0.007)
    plate(body, [(0.100, 0.056), (0.110, 0.012), (0.140, 0.034), (0.260, 0.036), (0.262, 0.086), (0.214, 0.088), (0.190, 0.074), (0.120, 0.070)], 0.0190, PINE, 0.005)
    plate(body, [(0.262, 0.060), (0.196, 0.036), (0.168, -0.020), (0.110, -0.072), (0.050, -0.092), (0.056, -0.106), (0.120, -0.098), (0.262, -0.072)], 0.0190, PINE, 0.005)
    plate(body, [(0.244, 0.084), (0.238, 0.104), (0.130, 0.100), (0.126, 0.070)], 0.0200, MOSS, 0.006)
    plate(body, [(0.260, 0.096), (0.260, -0.078), (0.286, -0.080), (0.300, 0.010), (0.296, 0.094)], 0.0215, DARK, 0.006)
    for i in range(4):
        strip(body, 0.030, 0.010, -0.235 - i * 0.046, 0.042, 0.0248, MOSS)
    inlay(body, [(0.090, 0.046), (0.014, 0.046), (0.014, 0.022), (0.090, 0.022)], 0.0240, MOSS)
    screws(body, ((0.100, 0.034), (-0.050, 0.028), (-0.170, 0.030)), 0.0240, IRON, 0.0055)
    engraved(body, 0.082, 0.034, 0.0255, PINE)
    seam(body, (-0.044, 0.048), (-0.190, 0.048), 0.0244, MOSS)


def action(body):
    body.add(cylinder(0.0185, 0.225, 12, 0.002, centre=(0, 0.072, 0.064), axis='-y'), SLATE)
    block(body, (0.012, 0.080, 0.016), (-0.0150, -0.090, 0.068), INK)
    rail(body, 0.050, -0.170, 0.0840, DARK)


def barrel(body):
    turned(body, -0.150, 0.060, [(0, 0.0190), (0.060, 0.0180), (0.110, 0.0140), (0.585, 0.0115)], IRON, 12)
    for i in range(4):
        block(body, (0.0285 - 0.0012 * i, 0.080, 0.006), (0, -0.330 - i * 0.095, 0.060), SLATE)
    plate(body, [(-0.726, 0.040), (-0.726, 0.080), (-0.808, 0.080), (-0.820, 0.070), (-0.820, 0.050), (-0.808, 0.040)], 0.0185, DARK, 0.004)
    for y in (-0.752, -0.784):
        block(body, (0.0385, 0.014, 0.022), (0, y, 0.060), INK)
    muzzle_hole(body, -0.8202, 0.060, 0.0090)


def legs(body):
    """Folded forward under the barrel."""
    block(body, (0.046, 0.026, 0.024), (0, -0.436, 0.034), DARK, 0.003)
    for x in (0.018, -0.018):
        body.add(tube([((x, -0.430, 0.030), 0.007, 0.007), ((x, -0.560, 0.034), 0.007, 0.007), ((x, -0.562, 0.034), 0.005, 0.005), ((x, -0.640, 0.036), 0.005, 0.005)], up=(0, 0, 1), count=6), DARK)
        block(body, (0.015, 0.026, 0.016), (x, -0.645, 0.036), ORANGE, 0.003)


def long_bolt(geo):
    geo.add(cylinder(0.0115, 0.100, 10, 0.002, centre=(0, 0.098, 0.064), axis='-y'), STEEL)
    bolt_handle(geo, 0.0050, 0.0110, ORANGE)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.110, 0.082), (0.110, 0.010), (-0.200, 0.010), (-0.440, 0.030), (-0.440, 0.058), (-0.150, 0.086)], 0.022, PINE)
    far_grip(body, PINE)
    flat(body, [(0.110, 0.084), (0.110, 0.034), (0.190, 0.034), (0.110, -0.070), (0.050, -0.092), (0.056, -0.106), (0.294, -0.080), (0.296, 0.098)], 0.019, PINE)
    bar(body, -0.440, -0.730, 0.049, 0.071, 0.012, IRON)
    bar(body, -0.730, -0.820, 0.041, 0.079, 0.017, DARK)
    painted(body, [(0.290, 0.050), (0.290, 0.096), (0.150, 0.088), (0.170, 0.050)], 0.0205, MOSS)
    strip(body, 0.120, 0.014, -0.300, 0.044, 0.0235, DARK)
    weapon.muzzle(-0.822, 0.060)
    far_magazine(weapon, MAGAZINE, 0.010, length=0.076, lean=0, below=0.014, colour=DARK, foot=None, half_width=0.015)
    far_bolt(weapon, -0.030, 0.064, drop=0.018)
    far_scope(weapon, 0.070, -0.250, 0.128)

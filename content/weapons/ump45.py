"""Submachine gun made of a tube: bright steel, a slot for the bolt and a long straight magazine."""
from weapons.parts import *

MAGAZINE = GRIPS['submachine_gun'].magazine
TUBE = 0.068                        # height of its middle


def build(weapon):
    body = weapon.body
    tube_receiver(body)
    frame(body)
    pistol_grip(body, DARK, SLATE)
    trigger(body, DARK, ORANGE, front=-0.056)
    jacket(body)
    stock(body)
    ring_sight(body)
    weapon.muzzle(-0.362, TUBE)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0, IRON, ORANGE, length=0.038, curve=0, lean=0.06, below=0.060, ribs=5)
    charging_handle(weapon.part('Gunlock1', (0, -0.130, 0.075)), -0.130, 0.075, x=0.0230, end=ball, has_cover=False)


def tube_receiver(body):
    turned(body, 0.098, TUBE, [(0, 0.0190), (0.008, 0.0280), (0.030, 0.0280)], PINE, 10)
    rod(body, 0.068, 0.262, TUBE, 0.0265, ZINC)
    turned(body, -0.190, TUBE, [(0, 0.0280), (0.010, 0.0280)], DARK, 10)
    strip(body, 0.176, 0.013, -0.076, 0.076, 0.0262, INK)
    engraved(body, 0.052, 0.071, 0.0264, SLATE, (0.012, 0.006, 0.010))
    for y in (0.058, -0.176):
        turned(body, y, TUBE, [(0, 0.0272), (0.004, 0.0272)], IRON)


def frame(body):
    """Carries the tube, and the magazine in a well of its own."""
    plate(body, [(0.070, 0.012), (0.070, 0.050), (-0.190, 0.050), (-0.190, 0.030), (-0.122, 0.010), (-0.126, -0.036), (-0.070, -0.036), (-0.060, 0.010)], 0.0185, SLATE, 0.005)
    for i in range(3):
        strip(body, 0.034, 0.005, -0.098, -0.004 - i * 0.011, 0.0193, DARK)
    inlay(body, [(-0.072, 0.030), (-0.116, 0.030), (-0.116, 0.008), (-0.072, 0.008)], 0.0185, NAVY)
    screws(body, ((0.058, 0.024), (-0.046, 0.026), (-0.160, 0.038)), 0.0185)
    selector(body, 0.026, 0.032, 0.0185, ORANGE)


def jacket(body):
    """Keeps hands off the hot barrel; air comes in by its holes."""
    turned(body, -0.200, TUBE, [(0, 0.0225), (0.116, 0.0225), (0.122, 0.0180)], PINE, 10)
    for i in range(4):
        y = -0.222 - i * 0.026
        pins(body, [(y, TUBE)], 0.0210, INK, 0.0070)
        block(body, (0.0110, 0.0120, 0.0020), (0, y, TUBE + 0.0212), INK)
    plate(body, [(-0.200, 0.052), (-0.206, 0.030), (-0.292, 0.034), (-0.300, 0.052)], 0.0200, PINE, 0.005)
    turned(body, -0.320, TUBE, [(0, 0.0115), (0.026, 0.0115), (0.028, 0.0145), (0.040, 0.0145)], DARK)
    muzzle_hole(body, -0.3602, TUBE, 0.0080)


def ring_sight(body):
    """One looks through the ring at a post."""
    block(body, (0.016, 0.022, 0.014), (0, 0.052, TUBE + 0.030), DARK, 0.002)
    around = [(0.0150 * math.cos(angle), 0.0150 * math.sin(angle)) for angle in (math.tau * (i + 0.5) / 8 for i in range(8))]
    rings = [[Vector((x * size, y, TUBE + 0.050 + z * size)) for x, z in around] for size, y in ((1, 0.047), (1, 0.057), (0.72, 0.057), (0.72, 0.047), (1, 0.047))]
    body.add(loft(rings, False, False), DARK, smooth=False, flip=True)
    plate(body, [(-0.284, 0.088), (-0.296, 0.116), (-0.304, 0.116), (-0.308, 0.088)], 0.0035, DARK, 0)
    block(body, (0.0045, 0.008, 0.007), (0, -0.300, 0.1185), ORANGE)


def stock(body):
    """Straight behind the tube, with a window to save weight."""
    plate(body, [(0.092, 0.088), (0.092, 0.046), (0.146, 0.038), (0.226, -0.042), (0.248, -0.042), (0.250, 0.088)], 0.0150, PINE, 0.005)
    inlay(body, [(0.166, 0.060), (0.234, 0.060), (0.234, -0.012)][::-1], 0.0150, INK)
    cheek_rest(body, 0.236, 0.118, 0.088, DARK, SLATE)
    plate(body, [(0.248, 0.092), (0.248, -0.046), (0.260, -0.048), (0.262, 0.088)], 0.0185, DARK, 0.003)


def build_far(weapon):
    body = weapon.body
    bar(body, 0.094, -0.200, 0.040, 0.096, 0.0255, ZINC)
    flat(body, [(0.070, 0.010), (0.070, 0.040), (-0.196, 0.040), (-0.124, -0.036), (-0.072, -0.036)], 0.0185, SLATE)
    far_grip(body)
    bar(body, -0.200, -0.322, 0.034, 0.090, 0.0215, PINE)
    bar(body, -0.322, -0.360, 0.054, 0.082, 0.013, DARK)
    flat(body, [(0.094, 0.088), (0.094, 0.046), (0.146, 0.038), (0.226, -0.042), (0.256, -0.044), (0.258, 0.088)], 0.015, PINE)
    strip(body, 0.060, 0.026, 0.206, 0.040, 0.0160, INK)
    strip(body, 0.080, 0.016, -0.262, 0.062, 0.0230, DARK)
    strip(body, 0.130, 0.010, -0.030, 0.052, 0.0270, SLATE)
    strip(body, 0.026, 0.014, 0.020, 0.026, 0.0200, ORANGE)
    weapon.muzzle(-0.362, TUBE)
    far_magazine(weapon, MAGAZINE, length=0.038, lean=0.06, below=0.062, colour=IRON)
    far_bolt(weapon, -0.130, 0.075)

"""Long rifle under a bridge: a rail on stilts that runs from the receiver to the hoop of the front sight."""
from weapons.parts import *

MAGAZINE = GRIPS['rifle'].magazine


def build(weapon):
    body = weapon.body
    receiver(body)
    bridge(body)
    pistol_grip(body, DARK, SLATE)
    trigger(body)
    handguard(body)
    barrel(body)
    butt(body)
    weapon.muzzle(-0.682, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0, FROST, CYAN, length=0.058, curve=0, lean=0.14, below=0.012, ribs=2)
    charging_handle(weapon.part('Gunlock1', (0, -0.080, 0.077)), -0.080, 0.077, colour=CYAN)


def receiver(body):
    plate(body, [(0.096, 0.014), (0.096, 0.076), (0.076, 0.094), (-0.164, 0.094), (-0.176, 0.080), (-0.176, 0.008), (-0.140, -0.012), (-0.062, -0.012), (-0.050, 0.008)], 0.0180, SLATE, 0.0045)
    plate(body, [(0.060, 0.058), (0.060, 0.082), (-0.140, 0.082), (-0.150, 0.058)], 0.0190, DARK, 0)
    strip(body, 0.070, 0.008, -0.005, 0.066, 0.0195, CYAN)
    seam(body, (-0.172, 0.050), (0.094, 0.050), 0.0185)
    inlay(body, [(-0.070, 0.042), (-0.168, 0.042), (-0.168, 0.012), (-0.138, -0.004), (-0.070, -0.004)], 0.0180, NAVY)
    screws(body, ((0.082, 0.028), (-0.160, 0.034), (0.046, 0.086)), 0.0188, FROST)
    selector(body, 0.030, 0.032, 0.0180, CYAN)
    engraved(body, 0.060, 0.0435, 0.0187, IRON)


def bridge(body):
    """Low enough to look along, high enough for a hand."""
    plate(body, [(0.020, 0.090), (0.050, 0.128), (-0.030, 0.128), (-0.104, 0.090)], 0.0080, FROST, 0.002)
    plate(body, [(0.004, 0.097), (0.016, 0.119), (-0.028, 0.119), (-0.070, 0.097)], 0.0086, SLATE, 0)
    plate(body, [(-0.366, 0.076), (-0.350, 0.128), (-0.368, 0.128), (-0.392, 0.076)], 0.0080, FROST, 0.002)
    plate(body, [(0.060, 0.126), (0.052, 0.138), (-0.372, 0.138), (-0.386, 0.126)], 0.0110, FROST, 0.003)
    for i in range(9):
        block(body, (0.0200, 0.010, 0.006), (0, 0.030 - i * 0.022, 0.1400), DARK)
    for x in (0.0080, -0.0080):
        block(body, (0.005, 0.010, 0.014), (x, 0.050, 0.1420), DARK)
    block(body, (0.004, 0.008, 0.012), (0, -0.366, 0.1430), CYAN)


def handguard(body):
    shell(body, -0.174, -0.440, 0.060, 0.0290, FROST, 0.95, 0.90)
    for i in range(4):
        y = -0.215 - i * 0.055
        for x in (0.0255, -0.0255):
            plate(body, [(y, 0.048), (y - 0.012, 0.070), (y - 0.040, 0.070), (y - 0.028, 0.048)], 0.0025, DARK, 0, x)
    turned(body, -0.438, 0.060, [(0, 0.0250), (0.012, 0.0220)], SLATE)
    screws(body, ((-0.192, 0.060),), 0.0268, IRON)


def barrel(body):
    rod(body, -0.445, 0.205, 0.062, 0.0085, IRON)
    for y in (-0.500, -0.545):
        body.add(cylinder(0.0125, 0.016, 8, 0.002, centre=(0, y, 0.062), axis='-y'), SLATE)
    turned(body, -0.630, 0.062, [(0, 0.0100), (0.006, 0.0135), (0.040, 0.0135), (0.050, 0.0100)], DARK)
    muzzle_hole(body, -0.6802, 0.062, 0.0065)


def butt(body):
    """A frame round an opening."""
    plate(body, [(0.094, 0.078), (0.094, 0.052), (0.262, 0.056), (0.268, 0.084), (0.130, 0.084)], 0.0165, FROST, 0.005)
    plate(body, [(0.094, 0.056), (0.096, 0.026), (0.140, 0.018), (0.262, -0.036), (0.264, -0.004), (0.150, 0.036), (0.132, 0.056)], 0.0165, FROST, 0.005)
    inlay(body, [(0.240, 0.077), (0.130, 0.077), (0.130, 0.064), (0.240, 0.064)], 0.0165, STONE)
    cheek_rest(body, 0.246, 0.150, 0.0840, SLATE, CYAN, 0.023)
    plate(body, [(0.258, 0.090), (0.256, -0.040), (0.278, -0.038), (0.284, 0.086)], 0.0180, SLATE, 0.004)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.096, 0.012), (0.092, 0.094), (-0.176, 0.094), (-0.176, 0.0), (-0.060, 0.0)], 0.018, SLATE)
    far_grip(body)
    bar(body, 0.056, -0.380, 0.126, 0.142, 0.010, FROST)
    flat(body, [(0.020, 0.092), (0.046, 0.126), (0.026, 0.126), (-0.008, 0.092)], 0.008, FROST)
    flat(body, [(-0.366, 0.080), (-0.350, 0.126), (-0.370, 0.126), (-0.392, 0.080)], 0.008, FROST)
    bar(body, -0.176, -0.440, 0.033, 0.087, 0.026, FROST)
    bar(body, -0.440, -0.680, 0.052, 0.072, 0.011, DARK)
    bar(body, 0.282, 0.094, 0.054, 0.084, 0.0165, FROST)
    flat(body, [(0.094, 0.054), (0.096, 0.022), (0.280, -0.040), (0.280, -0.006), (0.140, 0.036)], 0.0165, FROST)
    for y in (-0.230, -0.290, -0.350):
        strip(body, 0.024, 0.054, y, 0.060, 0.0275, DARK)
    weapon.muzzle(-0.682, 0.062)
    far_magazine(weapon, MAGAZINE, length=0.058, below=0.014, colour=FROST, foot=None)
    far_bolt(weapon, -0.080, 0.077, CYAN)

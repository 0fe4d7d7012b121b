"""Submachine gun like a smooth stone, with a hole for the thumb."""
from weapons.parts import *

MAGAZINE = GRIPS['submachine_gun'].magazine
BARREL, MUZZLE = 0.082, -0.412      # so high and long that its shooter sees it over the nose


def build(weapon):
    body = weapon.body
    shell_halves(body)
    pistol_grip(body, STONE, None, 0.0130)
    trigger(body, STONE, YELLOW, front=-0.060)
    spine(body)
    nose(body)
    weapon.muzzle(MUZZLE, BARREL)
    ring_sight(body)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.014, DARK, YELLOW, half_width=0.0140, length=0.074, curve=0.050, lean=-0.26, below=0.016, ribs=2)
    charging_handle(weapon.part('Gunlock1', (0, -0.130, 0.075)), -0.130, 0.075, x=0.0235, colour=YELLOW)


def shell_halves(body):
    """Above the grip, behind it, and the bow that closes the thumb's hole."""
    top = [(0.246, 0.070), (0.232, 0.094), (0.180, 0.108), (-0.120, 0.108), (-0.190, 0.104), (-0.222, 0.090), (-0.262, 0.064), (-0.262, 0.036),
           (-0.200, 0.016), (-0.060, 0.006), (0.040, 0.012), (0.100, 0.034), (0.240, 0.034)]
    plate(body, top, 0.0230, STONE, 0.008)
    plate(body, [(0.246, 0.060), (0.250, 0.020), (0.232, -0.062), (0.176, -0.086), (0.080, -0.100), (0.046, -0.094), (0.050, -0.074), (0.110, -0.074),
                 (0.166, -0.050), (0.186, -0.010), (0.180, 0.040)], 0.0190, STONE, 0.006)
    plate(body, [(0.210, 0.060), (0.196, 0.092), (-0.100, 0.092), (-0.080, 0.060)], 0.0242, DARK, 0)
    stripes(body, 0.080, 0.066, 0.0247, YELLOW)
    for i in range(4):
        strip(body, 0.009, 0.020, 0.010 - i * 0.018, 0.076, 0.0246, SLATE)
    engraved(body, 0.170, 0.074, 0.0247, IRON)
    strip(body, 0.074, 0.0080, -0.105, 0.075, 0.0236, INK)                    # the bolt's handle runs in it
    inlay(body, [(-0.150, 0.056), (-0.196, 0.056), (-0.196, 0.030), (-0.160, 0.020), (-0.120, 0.020)], 0.0230, SAND)
    seam(body, (0.220, 0.052), (-0.100, 0.052), 0.0235, IRON)
    selector(body, 0.030, 0.034, 0.0230, YELLOW)
    plate(body, [(0.244, 0.076), (0.250, 0.020), (0.232, -0.066), (0.246, -0.060), (0.264, 0.020), (0.258, 0.074)], 0.0200, DARK, 0.004)
    screws(body, ((0.130, 0.042), (-0.052, 0.032), (-0.200, 0.086)), 0.0232, IRON, 0.0055)
    pins(body, [(0.176, 0.046)], 0.0230, CYAN, 0.0060)


def spine(body):
    """What the shooter sees most of: a painted cover before the ribs, and a strap behind them."""
    plate(body, [(0.084, 0.0950), (0.084, 0.1092), (-0.116, 0.1092), (-0.116, 0.0950)], 0.0238, TEAL, 0.008)
    band(body, 0.205, 0.190, 0.036, 0.1040, 0.0245, BARK, BRASS)
    for i in range(5):
        block(body, (0.030, 0.010, 0.005), (0, 0.172 - i * 0.019, 0.1075), DARK, 0, (0.8, 0.7))


def nose(body):
    for i in range(3):
        strip(body, 0.010, 0.030, -0.212 - i * 0.022, 0.056, 0.0238, DARK)
    rod(body, -0.200, 0.156, BARREL, 0.0120, DARK, 8)
    turned(body, -0.350, BARREL, [(0, 0.0130), (0.008, 0.0172), (0.050, 0.0172), (0.060, 0.0135)], IRON, 8)
    muzzle_hole(body, MUZZLE + 0.0018, BARREL, 0.0085)


def ring_sight(body):
    block(body, (0.028, 0.060, 0.010), (0, -0.030, 0.1130), DARK, 0.002, (0.8, 0.8))
    open_frame(body, -0.030, 0.1390, 0.0232, 0.0184, 0.022, DARK)
    block(body, (0.012, 0.014, 0.005), (0, -0.030, 0.1640), YELLOW)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.258, 0.060), (0.180, 0.108), (-0.190, 0.104), (-0.262, 0.064), (-0.262, 0.036), (-0.060, 0.006), (0.040, 0.010), (0.100, 0.034)], 0.0225, CHALK)
    painted(body, [(0.226, 0.060), (0.190, 0.094), (-0.120, 0.094), (-0.096, 0.060)], 0.0240, DARK)
    plate(body, [(0.084, 0.0950), (0.084, 0.1095), (-0.116, 0.1095), (-0.116, 0.0950)], 0.0238, TEAL, 0)
    stripes(body, 0.120, 0.064, 0.0255, YELLOW, height=0.026, width=0.0095)
    for y in (-0.176, -0.206):
        strip(body, 0.013, 0.032, y, 0.060, 0.0240, DARK)
    far_grip(body, CHALK)
    flat(body, [(0.258, 0.062), (0.240, -0.064), (0.176, -0.088), (0.046, -0.102), (0.050, -0.074), (0.160, -0.054), (0.182, 0.036)], 0.018, CHALK)
    flat(body, [(-0.014, 0.106), (-0.014, 0.164), (-0.046, 0.164), (-0.046, 0.106)], 0.022, DARK)
    bar(body, -0.210, MUZZLE + 0.002, BARREL - 0.014, BARREL + 0.014, 0.014, DARK)
    weapon.muzzle(MUZZLE, BARREL)
    far_magazine(weapon, MAGAZINE, 0.020, length=0.074, lean=-0.12, below=0.018, colour=DARK, foot=YELLOW)
    far_bolt(weapon, -0.130, 0.075, YELLOW)

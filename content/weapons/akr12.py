"""Modern assault rifle: open frame for a stock, handguard almost to the muzzle, heavy brake."""
from weapons.parts import *

MAGAZINE = GRIPS['rifle'].magazine


def build(weapon):
    body = weapon.body
    receiver(body)
    pistol_grip(body, DARK, DUNE)
    trigger(body, DARK, YELLOW)
    handguard(body)
    brake(body)
    frame_stock(body)
    iron_sights(body, 0.050, -0.440, 0.100, DARK, YELLOW)
    weapon.muzzle(-0.622, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0, DUNE, YELLOW, half_width=0.0145, length=0.066, curve=0.026, lean=0.02, below=0.020, ribs=0)
    charging_handle(weapon.part('Gunlock1', (0, -0.080, 0.077)), -0.080, 0.077, colour=YELLOW)


def receiver(body):
    plate(body, [(0.080, 0.012), (0.080, 0.058), (-0.190, 0.058), (-0.190, 0.004), (-0.150, -0.016), (-0.066, -0.016), (-0.054, 0.008)], 0.0180, DARK, 0.0035)
    plate(body, [(0.082, 0.054), (0.068, 0.096), (-0.196, 0.096), (-0.196, 0.054)], 0.0200, SLATE, 0.005)
    plate(body, [(0.040, 0.064), (0.034, 0.084), (-0.030, 0.084), (-0.040, 0.064)], 0.0212, DARK, 0)
    stripes(body, 0.030, 0.065, 0.0217, YELLOW, height=0.018)
    seam(body, (-0.100, 0.057), (-0.100, 0.094), 0.0205)
    rail(body, 0.040, -0.190, 0.0975, DARK)
    pins(body, ((0.056, 0.032), (-0.044, 0.030), (-0.168, 0.030)), 0.0180, DUNE)


def handguard(body):
    plate(body, [(-0.194, 0.092), (-0.194, 0.030), (-0.300, 0.028), (-0.470, 0.036), (-0.500, 0.050), (-0.500, 0.084), (-0.480, 0.094)], 0.0240, DUNE, 0.006)
    for i in range(5):
        painted(body, [(-0.225 - i * 0.050, 0.050), (-0.237 - i * 0.050, 0.076), (-0.262 - i * 0.050, 0.076), (-0.250 - i * 0.050, 0.050)], 0.0247, INK)
    rail(body, -0.330, -0.490, 0.0940, DARK)
    block(body, (0.030, 0.100, 0.006), (0, -0.400, 0.031), DARK)


def brake(body):
    rod(body, -0.495, 0.070, 0.064, 0.0095, IRON)
    plate(body, [(-0.548, 0.044), (-0.548, 0.084), (-0.612, 0.084), (-0.622, 0.076), (-0.622, 0.052), (-0.612, 0.044)], 0.0165, DARK, 0.004)
    for y in (-0.570, -0.592):
        block(body, (0.0345, 0.010, 0.022), (0, y, 0.064), INK)
    muzzle_hole(body, -0.6222, 0.064, 0.0080)


def frame_stock(body):
    """Two arms, a pad, and air between them."""
    plate(body, [(0.078, 0.092), (0.078, 0.068), (0.262, 0.074), (0.262, 0.094)], 0.0120, DARK, 0.004)
    plate(body, [(0.078, 0.036), (0.078, 0.014), (0.255, -0.046), (0.262, -0.024)], 0.0120, DARK, 0.004)
    plate(body, [(0.256, 0.102), (0.256, -0.054), (0.276, -0.056), (0.284, 0.030), (0.280, 0.100)], 0.0185, DUNE, 0.005)
    plate(body, [(0.110, 0.098), (0.106, 0.086), (0.214, 0.088), (0.210, 0.102)], 0.0165, DUNE, 0.003)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.080, 0.010), (0.070, 0.102), (-0.194, 0.102), (-0.194, 0.0), (-0.060, 0.0)], 0.0195, SLATE)
    far_grip(body)
    flat(body, [(-0.194, 0.098), (-0.194, 0.028), (-0.500, 0.036), (-0.500, 0.092)], 0.0235, DUNE)
    bar(body, -0.500, -0.622, 0.046, 0.082, 0.0155, DARK)
    flat(body, [(0.078, 0.070), (0.270, 0.074), (0.270, 0.096), (0.078, 0.094)], 0.012, DARK)
    flat(body, [(0.078, 0.012), (0.262, -0.050), (0.262, -0.026), (0.078, 0.036)], 0.012, DARK)
    bar(body, 0.282, 0.256, -0.054, 0.100, 0.018, DUNE)
    weapon.muzzle(-0.622, 0.062)
    far_magazine(weapon, MAGAZINE, length=0.066, below=0.022, colour=DUNE, foot=YELLOW)
    far_bolt(weapon, -0.080, 0.077)

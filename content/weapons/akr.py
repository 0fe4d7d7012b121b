"""Old rifle of wood and iron: long curved magazine, sloping butt, air between forearm and barrel."""
from weapons.parts import *

MAGAZINE = GRIPS['rifle'].magazine


def build(weapon):
    body = weapon.body
    receiver(body)
    pistol_grip(body, BARK, WOOD)
    trigger(body, SLATE)
    forearm(body)
    barrel(body)
    butt(body)
    weapon.muzzle(-0.602, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.004, SLATE, BRASS, curve=0.085, lean=-0.15, below=0.062, ribs=5)
    charging_handle(weapon.part('Gunlock1', (0, -0.080, 0.077)), -0.080, 0.077, colour=STEEL, end=hook)


def receiver(body):
    """A humped cover that falls towards the muzzle."""
    plate(body, [(0.096, 0.012), (0.096, 0.060), (-0.140, 0.060), (-0.140, 0.010), (-0.060, 0.008)], 0.0170, SLATE, 0.003)
    plate(body, [(0.098, 0.058), (0.094, 0.084), (0.066, 0.106), (0.010, 0.108), (-0.060, 0.094), (-0.128, 0.092), (-0.134, 0.058)], 0.0185, IRON, 0.006)
    for i in range(3):
        y = 0.058 - i * 0.026
        roofed(body, y, y - 0.010, (0.064, 0.1030, 0.1098), 0.0200, (IRON, IRON), 0.0135)
    screws(body, ((0.084, 0.026), (-0.050, 0.026), (-0.128, 0.026), (-0.128, 0.050)), 0.0170, BRASS)
    inlay(body, [(-0.062, 0.040), (-0.116, 0.040), (-0.116, 0.018), (-0.062, 0.018)], 0.0170, DARK)
    engraved(body, 0.060, 0.026, 0.0176, IRON)
    for x in (0.0185, -0.0185):
        block(body, (0.003, 0.088, 0.010), (x, -0.010, 0.044), IRON, 0.001)


def forearm(body):
    """One long piece of wood, open in the middle."""
    plate(body, [(-0.140, 0.058), (-0.140, 0.018), (-0.212, 0.014), (-0.300, 0.020), (-0.420, 0.034), (-0.446, 0.048), (-0.440, 0.058)], 0.0250, WOOD, 0.006)
    plate(body, [(-0.134, 0.072), (-0.134, 0.094), (-0.160, 0.106), (-0.290, 0.102), (-0.352, 0.086), (-0.352, 0.076)], 0.0215, WOOD, 0.006)
    for y in (-0.200, -0.340):
        block(body, (0.030, 0.014, 0.032), (0, y, 0.066), SLATE)
    for i in range(3):
        painted(body, [(-0.250 - i * 0.022, 0.030), (-0.258 - i * 0.022, 0.048), (-0.264 - i * 0.022, 0.048), (-0.256 - i * 0.022, 0.030)], 0.0260, BARK)


def barrel(body):
    rod(body, -0.185, 0.385, 0.064, 0.0100, IRON)
    plate(body, [(-0.440, 0.052), (-0.440, 0.080), (-0.452, 0.110), (-0.470, 0.110), (-0.462, 0.080), (-0.476, 0.052)], 0.0090, DARK, 0.002)
    block(body, (0.004, 0.008, 0.006), (0, -0.461, 0.113), BRASS)
    iron_sights(body, 0.016, -0.170, 0.111, DARK, BRASS)
    turned(body, -0.550, 0.064, [(0, 0.0120), (0.012, 0.0120), (0.048, 0.0175), (0.052, 0.0150)], DARK)
    muzzle_hole(body, -0.6002, 0.064, 0.0100)


def butt(body):
    """A scoop below leaves room for the thumb."""
    plate(body, [(0.094, 0.066), (0.094, 0.020), (0.124, 0.016), (0.160, 0.026), (0.196, 0.012), (0.262, -0.066), (0.272, 0.040), (0.220, 0.062)], 0.0165, WOOD, 0.006)
    plate(body, [(0.176, 0.044), (0.206, 0.026), (0.246, -0.016), (0.250, 0.034), (0.216, 0.048)], 0.0173, BARK, 0)
    seam(body, (0.104, 0.044), (0.172, 0.046), 0.0170, BARK, 0.0030)
    screws(body, [(0.112, 0.032)], 0.0166, BRASS)
    band(body, 0.162, 0.140, 0.020, 0.0670, 0.0180, DARK, BRASS)
    plate(body, [(0.262, -0.068), (0.275, -0.070), (0.284, 0.040), (0.271, 0.044)], 0.0175, BRASS, 0.003)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.096, 0.012), (0.096, 0.084), (0.060, 0.108), (0.010, 0.108), (-0.060, 0.094), (-0.140, 0.092), (-0.140, 0.010)], 0.018, IRON)
    far_grip(body, BARK)
    flat(body, [(-0.140, 0.060), (-0.140, 0.016), (-0.420, 0.034), (-0.444, 0.060)], 0.0245, WOOD)
    flat(body, [(-0.140, 0.074), (-0.140, 0.102), (-0.290, 0.102), (-0.350, 0.076)], 0.0215, WOOD)
    bar(body, -0.340, -0.602, 0.052, 0.076, 0.011, DARK)
    bar(body, -0.446, -0.468, 0.076, 0.112, 0.006, DARK)
    flat(body, [(0.094, 0.068), (0.094, 0.018), (0.190, 0.016), (0.272, -0.068), (0.280, 0.042), (0.220, 0.064)], 0.0165, WOOD)
    strip(body, 0.014, 0.100, 0.272, -0.012, 0.0180, YELLOW)
    strip(body, 0.170, 0.010, -0.260, 0.046, 0.0260, BARK)
    weapon.muzzle(-0.602, 0.062)
    flat(weapon.part('Magazine1', MAGAZINE), [(-0.058, 0.010), (-0.112, 0.010), (-0.116, -0.100), (-0.162, -0.198), (-0.108, -0.208), (-0.066, -0.104)], 0.0135, SLATE)
    far_bolt(weapon, -0.080, 0.077)

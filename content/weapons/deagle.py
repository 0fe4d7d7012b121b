"""Heavy pistol: a wedge of black steel over a broad wooden grip."""
from weapons.parts import *

MAGAZINE = GRIPS['pistol'].magazine
SLIDE = (0, 0, 0.050)


def build(weapon):
    body = weapon.body
    plate(body, [(-0.026, 0.016), (0.030, 0.018), (0.052, 0.006), (0.036, -0.010), (0.054, -0.094), (0.046, -0.102), (0.000, -0.106), (-0.010, -0.096), (-0.022, -0.020)], 0.0130, BARK, 0.005)
    plate(body, [(0.026, -0.014), (0.042, -0.086), (0.004, -0.092), (-0.012, -0.022)], 0.0137, WOOD, 0)
    plate(body, [(0.036, 0.010), (0.040, 0.036), (-0.176, 0.036), (-0.184, 0.020), (-0.150, 0.004), (-0.076, 0.002), (-0.020, 0.000)], 0.0150, IRON, 0.004)
    trigger(body, IRON, BRASS, front=-0.078, bottom=-0.034, top=0.006)
    pins(body, [(-0.004, 0.022)], 0.0150, BRASS, 0.0055)
    barrel(body)
    slide(weapon.part('Gunlock1', SLIDE))
    magazine = weapon.part('Magazine1', MAGAZINE)
    plate(magazine, [(0.004, -0.034), (0.034, -0.034), (0.044, -0.100), (0.008, -0.102)], 0.011, STEEL, 0)
    cartridge(magazine, 0.030, -0.031)
    plate(magazine, [(-0.008, -0.103), (0.052, -0.099), (0.054, -0.110), (-0.008, -0.115)], 0.0150, BRASS, 0.003)
    weapon.muzzle(-0.212, 0.060)


def barrel(body):
    """Stands still while the slide moves behind it, and shows its chamber then: through an empty gap, the gun looked broken in two."""
    plate(body, [(-0.086, 0.036), (-0.080, 0.082), (-0.196, 0.082), (-0.210, 0.072), (-0.210, 0.044), (-0.196, 0.036)], 0.0160, SLATE, 0.005)
    block(body, (0.0250, 0.048, 0.034), (0, -0.064, 0.055), STEEL)
    for i in range(3):
        block(body, (0.0330, 0.014, 0.010), (0, -0.128 - i * 0.024, 0.066), INK)
    block(body, (0.012, 0.104, 0.007), (0, -0.140, 0.0850), DARK, 0.001)
    plate(body, [(-0.178, 0.086), (-0.190, 0.096), (-0.200, 0.096), (-0.200, 0.086)], 0.0035, ORANGE, 0)
    muzzle_hole(body, -0.2102, 0.059, 0.0085)


def slide(geo):
    plate(geo, [(0.050, 0.038), (0.056, 0.062), (0.044, 0.080), (-0.078, 0.080), (-0.084, 0.038)], 0.0170, SLATE, 0.005)
    for i in range(5):
        block(geo, (0.0352, 0.0040, 0.026), (0, 0.036 - i * 0.0085, 0.058), STEEL)
    block(geo, (0.012, 0.040, 0.012), (-0.0110, -0.048, 0.0760), INK)
    for x in (0.0075, -0.0075):
        block(geo, (0.006, 0.010, 0.010), (x, 0.032, 0.0850), DARK)
        facing(geo, 0.0372, x, 0.0860, 0.0032, 0.0032, BRASS)
    plate(geo, [(0.052, 0.044), (0.064, 0.062), (0.070, 0.058), (0.060, 0.040)], 0.0045, STEEL, 0)


def build_far(weapon):
    body = weapon.body
    flat(body, [(-0.026, 0.016), (0.050, 0.012), (0.054, -0.098), (-0.006, -0.104)], 0.013, BARK)
    flat(body, [(0.040, 0.036), (0.036, 0.006), (-0.150, 0.004), (-0.182, 0.036)], 0.015, IRON)
    flat(body, [(-0.084, 0.036), (-0.084, 0.086), (-0.200, 0.086), (-0.210, 0.040)], 0.016, SLATE)
    strip(body, 0.050, 0.012, -0.140, 0.062, 0.0175, INK)
    flat(body, [(-0.068, 0.006), (-0.078, 0.006), (-0.070, -0.034), (-0.014, -0.034), (-0.014, -0.027), (-0.064, -0.027)], 0.004, IRON)
    slide_mesh = weapon.part('Gunlock1', SLIDE)
    strip(slide_mesh, 0.030, 0.026, 0.022, 0.058, 0.0185, STEEL)
    flat(slide_mesh, [(0.052, 0.036), (0.056, 0.070), (0.040, 0.082), (-0.084, 0.082), (-0.084, 0.036)], 0.017, SLATE)
    flat(weapon.part('Magazine1', MAGAZINE), [(-0.008, -0.103), (0.052, -0.099), (0.054, -0.110), (-0.008, -0.115)], 0.0150, BRASS)
    weapon.muzzle(-0.212, 0.060)
    enlarge(weapon)

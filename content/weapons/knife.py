"""Field knife: bound handle, straight back, broad belly."""
from weapons.parts import *


def oval(z, a, b):
    """Ring round the upright handle: half as wide as `a`, half as deep as `b`."""
    return ring((0, 0, z), (1, 0, 0), (0, 1, 0), a, b, 2.6, 10, 0.5)


def build(weapon):
    body = weapon.body
    handle = ((-0.096, 0.0100, 0.0130), (-0.090, 0.0135, 0.0170), (-0.064, 0.0120, 0.0150), (-0.034, 0.0130, 0.0168), (-0.004, 0.0118, 0.0148), (0.012, 0.0125, 0.0160))
    body.add(loft([oval(*row) for row in handle]), DUNE)
    for z in (-0.074, -0.052, -0.030, -0.008):
        body.add(loft([oval(z + offset, a, a * 1.28) for offset, a in ((-0.004, 0.0118), (-0.002, 0.0138), (0.002, 0.0138), (0.004, 0.0118))], False, False), DARK)
    body.add(cylinder(0.0125, 0.012, 10, 0.003, centre=(0, 0, -0.106)), ORANGE)
    plate(body, [(-0.030, 0.010), (-0.034, 0.020), (-0.028, 0.026), (0.026, 0.026), (0.034, 0.018), (0.028, 0.010)], 0.0085, SLATE)
    profile = [(0.024, 0.017, -0.015), (0.056, 0.018, -0.019), (0.116, 0.019, -0.021), (0.161, 0.016, -0.017), (0.191, 0.006, -0.007)]
    blade(body, [((back, z), (edge, z)) for z, back, edge in profile], (-0.001, 0.204))
    plate(body, [(0.008, 0.036), (0.012, 0.036), (0.013, 0.116), (0.009, 0.120)], 0.0040, SLATE, 0)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.015, 0.012), (0.015, -0.104), (-0.015, -0.104), (-0.015, 0.012)], 0.0125, DUNE)
    flat(body, [(-0.034, 0.012), (-0.034, 0.025), (0.034, 0.025), (0.034, 0.012)], 0.0085, SLATE)
    flat(body, [(0.018, 0.025), (-0.017, 0.025), (-0.021, 0.116), (-0.017, 0.161), (-0.001, 0.204), (0.019, 0.116)], 0.003, STEEL)

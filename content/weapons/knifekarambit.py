"""Claw-shaped knife with a ring at the end of its handle."""
from weapons.parts import *

RADIUS = 0.105                     # of the arc that the blade follows
START = 0.018                      # height where it leaves the handle


def on_arc(degrees, radius):
    """(y, z) on an arc that starts upwards and bends forward."""
    angle = math.radians(degrees)
    return -RADIUS + radius * math.cos(angle), START + radius * math.sin(angle)


def build(weapon):
    body = weapon.body
    rows = [((-0.092, 0.0115), (0.004, 0.0150)), ((-0.064, 0.0125), (0.002, 0.0165)), ((-0.030, 0.0115), (0.004, 0.0150)), ((0.006, 0.0120), (0.001, 0.0165)), ((0.018, 0.0095), (0.0, 0.0150))]
    body.add(loft([ring((0, y, z), (1, 0, 0), (0, 1, 0), a, b, 2.8, 10, 0.5) for (z, a), (y, b) in rows]), NAVY)
    for z in (-0.070, -0.046, -0.022):
        body.add(cylinder(0.0055, 0.0270, 7, centre=(-0.0135, 0.003, z), axis='x'), YELLOW)
    loop(body)
    widths = ((0, 0.017), (18, 0.019), (38, 0.017), (58, 0.012), (76, 0.006))
    blade(body, [(on_arc(angle, RADIUS + width * 0.8), on_arc(angle, RADIUS - width)) for angle, width in widths], on_arc(92, RADIUS), 0.0028)


def loop(body):
    """For the little finger."""
    centre, size = Vector((0, 0.004, -0.112)), 0.0170
    rings = []
    for i in range(13):
        angle = 2 * math.pi * i / 12
        out = Vector((0, math.cos(angle), math.sin(angle)))
        rings.append(ring(centre + out * size, (1, 0, 0), out, 0.0050, 0.0042, 2.5, 6, 0.5))
    body.add(loft(rings, False, False), IRON)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.017, 0.018), (0.017, -0.094), (-0.013, -0.094), (-0.016, 0.018)], 0.012, NAVY)
    flat(body, [(0.022, -0.094), (0.022, -0.130), (-0.014, -0.130), (-0.014, -0.094), (-0.008, -0.094), (-0.008, -0.124), (0.016, -0.124), (0.016, -0.094)], 0.004, IRON)
    flat(body, [on_arc(angle, RADIUS + width * 0.8) for angle, width in ((0, 0.017), (30, 0.018), (60, 0.011), (92, 0))]
         + [on_arc(angle, RADIUS - width) for angle, width in ((60, 0.012), (30, 0.018), (0, 0.017))], 0.003, STEEL)

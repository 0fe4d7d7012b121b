"""Wire cutters with long insulated handles and a test lamp."""
from weapons.parts import *


def build(weapon):
    body = weapon.body
    for side in (1, -1):
        arm(body, side)
    body.add(cylinder(0.0110, 0.020, 10, 0.002, centre=(-0.010, 0, 0.046), axis='x'), IRON)
    body.add(cylinder(0.0050, 0.024, 6, centre=(-0.012, 0, 0.046), axis='x'), BRASS)
    lamp(body)


def arm(body, side):
    """One handle and the jaw across the hinge; side 1 lies behind."""
    def outline(points):
        return [(y * side, z) for y, z in points]

    plate(body, outline([(0.001, 0.022), (0.014, 0.022), (0.0150, -0.010), (0.0135, -0.060), (0.020, -0.112), (0.007, -0.116), (0.0015, -0.060), (0.003, -0.010)]), 0.0115, TEAL, 0.004)
    for i in range(4):
        plate(body, outline([(0.0040, -0.020 - i * 0.018), (0.0148, -0.020 - i * 0.018), (0.0148, -0.028 - i * 0.018), (0.0040, -0.028 - i * 0.018)]), 0.0122, DARK, 0)
    plate(body, outline([(0.003, 0.018), (0.013, 0.018), (0.008, 0.040), (-0.010, 0.050), (-0.006, 0.034)]), 0.0070, STEEL, 0.002)
    jaw = [(-0.002, 0.050), (0.016, 0.044), (0.026, 0.066), (0.024, 0.088), (0.004, 0.112), (0.001, 0.112), (0.004, 0.086)]
    plate(body, outline(jaw), 0.0060, STEEL, 0.002)
    plate(body, outline([(0.0005, 0.108), (0.0035, 0.086), (0.0070, 0.086), (0.0050, 0.110)]), 0.0066, SILVER, 0)


def lamp(body):
    """Clipped to the handle; shows which wire is live."""
    block(body, (0.014, 0.020, 0.052), (0.0170, -0.002, 0.010), ORANGE, 0.003)
    body.add(cylinder(0.0060, 0.008, 8, 0.002, centre=(0.0170, -0.002, 0.034)), GREEN)
    wire = [(0.017, 0.004, -0.014), (0.026, 0.030, -0.010), (0.024, 0.044, 0.030), (0.012, 0.030, 0.064), (0.006, 0.020, 0.070)]
    body.add(tube([(point, 0.0020, 0.0020) for point in wire], up=(1, 0, 0), count=5), RED)


def build_far(weapon):
    body = weapon.body
    for side in (1, -1):
        flat(body, [(0.002 * side, 0.030), (0.016 * side, 0.020), (0.020 * side, -0.106), (0.006 * side, -0.106)], 0.0115, TEAL)
        flat(body, [(-0.002 * side, 0.036), (0.018 * side, 0.044), (0.026 * side, 0.070), (0.002 * side, 0.112), (0.005 * side, 0.084)], 0.006, STEEL)
    block(body, (0.014, 0.020, 0.052), (0.0170, -0.002, 0.010), ORANGE)

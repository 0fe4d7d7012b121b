"""The bomb: a case between two handles, with keys, a display and what makes it dangerous in plain sight."""
from weapons.parts import *

LEFT, RIGHT, MIDDLE = 0.29, 0.03, 0.16         # the case, between the hands
TOP = 0.036
WIRES = -0.078, -0.027, 0.020                  # from the middle, on the side of the hand that cuts them
WIRE_TOP = TOP + 0.062


def build(weapon):
    body = weapon.body
    case(body)
    for x in (0.0, 0.32):
        handle(body, x)
    charges(body)
    panel(body)
    display(body)
    warning(body)


def case(body):
    body.add(box(LEFT - RIGHT, 0.215, 0.120, 0.012, centre=(MIDDLE, 0, -0.030)), SLATE)
    for x in (RIGHT + 0.030, LEFT - 0.030):
        block(body, (0.026, 0.222, 0.127), (x, 0, -0.030), DARK, 0.010)
    for x in (RIGHT + 0.012, LEFT - 0.012):
        for y in (-0.095, 0.095):
            block(body, (0.030, 0.034, 0.130), (x, y, -0.030), ORANGE, 0.008)


def warning(body):
    """Stripes on the near side: whoever kneels before it in the shade saw nothing there but a black box."""
    near, bottom, top, half, slant = 0.1085, -0.048, -0.016, 0.082, 0.022
    facing(body, near, MIDDLE, (bottom + top) / 2, 2 * half, top - bottom, YELLOW)
    for i in range(4):
        x = MIDDLE - half + 0.008 + i * 0.040
        corners = (x + 0.020, bottom), (x, bottom), (x + slant, top), (x + slant + 0.020, top)
        body.add(([Vector((x, near + 0.0006, z)) for x, z in corners], [[0, 1, 2, 3]]), INK, smooth=False)


def handle(body, x):
    body.add(cylinder(0.0140, 0.112, 10, 0.003, centre=(x, 0.004, -0.094)), DARK)
    inward = 1 if x < MIDDLE else -1
    for z in (-0.088, 0.014):
        block(body, (0.046, 0.026, 0.012), (x + inward * 0.016, 0.004, z), IRON, 0.003)
    for i in range(4):
        body.add(cylinder(0.0152, 0.006, 10, centre=(x, 0.004, -0.074 + i * 0.020)), SLATE)


def charges(body):
    """Three rods on the far side, bound with a band, and their wires."""
    for i, y in enumerate((-0.050, -0.078, -0.064)):
        z = TOP + (0.008 if i < 2 else 0.030)
        body.add(cylinder(0.0135, 0.196, 10, 0.003, centre=(MIDDLE - 0.098, y, z), axis='x'), RED)
        for x in (MIDDLE - 0.099, MIDDLE + 0.087):
            body.add(cylinder(0.0141, 0.012, 10, centre=(x, y, z), axis='x'), BRASS)
    for x in (MIDDLE - 0.050, MIDDLE + 0.050):
        block(body, (0.018, 0.064, 0.050), (x, -0.064, TOP + 0.016), DARK, 0.003, (1, 0.5))
    for colour, x in zip((YELLOW, CYAN, GREEN), WIRES):
        path = [(-0.046, TOP + 0.014), (-0.040, WIRE_TOP - 0.010), (-0.026, WIRE_TOP), (-0.012, WIRE_TOP - 0.008), (0.000, TOP + 0.020), (0.001, TOP - 0.004)]
        body.add(tube([((MIDDLE + x, y, z), 0.0042, 0.0042) for y, z in path], up=(1, 0, 0), count=6), colour)


def panel(body):
    block(body, (0.120, 0.096, 0.014), (MIDDLE - 0.012, 0.052, TOP), DARK, 0.003)
    for row in range(3):
        for column in range(4):
            colour = ORANGE if (row, column) == (2, 3) else CHALK
            block(body, (0.018, 0.018, 0.007), key_place(row, column), colour, 0, (0.8, 0.8))


def key_place(row, column):
    """Rows from the carrier on, columns from their right."""
    return MIDDLE - 0.051 + column * 0.026, 0.080 - row * 0.025, TOP + 0.0095


def display(body):
    block(body, (0.052, 0.094, 0.018), (MIDDLE + 0.080, 0.052, TOP + 0.002), INK, 0.004)
    for i in range(4):
        block(body, (0.026, 0.012, 0.002), (MIDDLE + 0.080, 0.022 + i * 0.0205, TOP + 0.0115), RED)
    body.add(cylinder(0.0060, 0.010, 8, 0.002, centre=(MIDDLE + 0.080, -0.004, TOP + 0.004)), GREEN)


def build_far(weapon):
    body = weapon.body
    block(body, (0.26, 0.215, 0.125), (MIDDLE, 0, -0.030), SLATE)
    for x in (0.0, 0.32):
        body.add(cylinder(0.014, 0.112, 5, centre=(x, 0.004, -0.094)), DARK)
    block(body, (0.33, 0.020, 0.012), (MIDDLE, 0.004, 0.014), IRON)
    block(body, (0.200, 0.056, 0.046), (MIDDLE, -0.064, TOP + 0.010), RED, top=(1, 0.5))
    block(body, (0.120, 0.096, 0.016), (MIDDLE - 0.012, 0.052, TOP), CHALK)
    block(body, (0.052, 0.094, 0.020), (MIDDLE + 0.080, 0.052, TOP), ORANGE)

"""What stands on the boards of shops. Every shop keeps to one trade, so that its shelves tell from afar where one is.

All lies flat behind the board's edge: outlines in metres, from the middle of a thing's foot, counter-clockwise.
"""
from mathutils import Vector

from kit import mix, shade

from levels.parts.emblems import disc
from levels.scene import shines

GAP, COAT = 0.05, 0.004           # metres between two things, and between two layers of one

# Each thing: half its width, and its shapes with the colour they have. 'own' is a colour of the thing itself, 'deep' a darker one, 'sign' the quarter's.
TEAPOT = 0.17, (('own', [(-0.10, 0), (0.10, 0), (0.15, 0.08), (0.13, 0.17), (0.06, 0.21), (-0.06, 0.21), (-0.13, 0.17), (-0.15, 0.08)]),
                ('own', [(0.12, 0.07), (0.23, 0.20), (0.18, 0.21), (0.12, 0.14)]), ('deep', [(-0.148, 0.085), (0.148, 0.085), (0.139, 0.125), (-0.139, 0.125)]),
                ('deep', [(-0.03, 0.21), (0.03, 0.21), (0.04, 0.26), (-0.04, 0.26)]))
BOWLS = 0.12, tuple((shown, [(-0.06, z), (0.06, z), (0.115, z + 0.085), (-0.115, z + 0.085)]) for shown, z in (('white', 0), ('sign', 0.085), ('white', 0.17)))
BOTTLE = 0.09, (('own', [(-0.07, 0), (0.07, 0), (0.09, 0.11), (0.07, 0.21), (0.03, 0.26), (0.04, 0.34), (-0.04, 0.34), (-0.03, 0.26), (-0.07, 0.21), (-0.09, 0.11)]),
                ('white', [(-0.055, 0.05), (0.055, 0.05), (0.055, 0.16), (-0.055, 0.16)]), ('sign', disc(0.034, 6, 0, 0.105)))
CAT = 0.13, (('white', [(-0.10, 0), (0.11, 0), (0.13, 0.09), (0.07, 0.17), (0.09, 0.22), (0.09, 0.29), (0.08, 0.36), (0.035, 0.32), (-0.035, 0.32), (-0.08, 0.36),
                        (-0.09, 0.29), (-0.09, 0.22), (-0.07, 0.17), (-0.12, 0.09)]), ('white', [(0.09, 0.12), (0.15, 0.18), (0.165, 0.31), (0.115, 0.32), (0.10, 0.23)]),
             ('sign', [(-0.07, 0.165), (0.07, 0.165), (0.078, 0.20), (-0.078, 0.20)]), ('ink', [(-0.055, 0.245), (-0.025, 0.245), (-0.04, 0.275)]), ('ink', [(0.025, 0.245), (0.055, 0.245), (0.04, 0.275)]))
DOLL = 0.12, (('pink', [(-0.07, 0), (0.07, 0), (0.12, 0.08), (0.115, 0.18), (0.05, 0.26), (-0.05, 0.26), (-0.115, 0.18), (-0.12, 0.08)]),
              ('white', [(-0.06, 0.11), (0.06, 0.11), (0.08, 0.16), (0.04, 0.21), (-0.04, 0.21), (-0.08, 0.16)]), ('ink', disc(0.016, 5, -0.034, 0.16)), ('ink', disc(0.016, 5, 0.034, 0.16)))
LANTERN = 0.12, (('glow', [(-0.05, 0.04), (0.05, 0.04), (0.12, 0.12), (0.12, 0.23), (0.05, 0.31), (-0.05, 0.31), (-0.12, 0.23), (-0.12, 0.12)]),
                 ('sign', [(-0.06, 0), (0.06, 0), (0.06, 0.045), (-0.06, 0.045)]), ('sign', [(-0.06, 0.305), (0.06, 0.305), (0.06, 0.35), (-0.06, 0.35)]))
BOLTS = 0.19, tuple((shown, [(-half, 0.066 * k), (half, 0.066 * k), (half, 0.066 * k + 0.06), (-half, 0.066 * k + 0.06)])
                    for k, (half, shown) in enumerate(((0.19, 'sign'), (0.18, 'white'), (0.19, 'own'), (0.17, 'deep'), (0.18, 'pink2'))))
FAN = 0.17, (('own', [(0, 0.02), (0.17, 0.13), (0.12, 0.24), (0.0, 0.29), (-0.12, 0.24), (-0.17, 0.13)]), ('white', [(0, 0.02), (0.085, 0.075), (0.06, 0.13), (0, 0.155), (-0.06, 0.13), (-0.085, 0.075)]))
TRADES = ((TEAPOT, BOWLS), (CAT, DOLL), (LANTERN, LANTERN), (BOTTLE, BOTTLE), (BOLTS, FAN))


def fill_board(level, matrix, x0, x1, z, trade, sign, numbers, before):
    """Things of one trade side by side, `before` metres before the wall."""
    things, wide = [], GAP
    for i in range(20):
        thing = TRADES[trade % len(TRADES)][(i // 2 + int(10 * z)) % 2]
        if wide + 2 * thing[0] + GAP > x1 - x0:
            break
        things.append(thing)
        wide += 2 * thing[0] + GAP
    gap = GAP + (x1 - x0 - wide) / (len(things) + 1)
    x = x0 + gap
    for half, shapes in things:
        own = level.colour(numbers.choice(('teal', 'mint', 'cream', sign)))
        colours = {'own': own, 'deep': shade(own, 0.72), 'sign': level.colour(sign), 'ink': level.colour('soot'), 'glow': shines(mix(level.colour('glass2'), own, 0.2))}
        for coat, (shown, outline) in enumerate(shapes):
            corners = [Vector((x + half + along, -before - COAT * coat, z + up)) for along, up in outline]
            level.add('Houses', (corners, [tuple(range(len(corners)))]), colours.get(shown) or level.colour(shown), matrix)
        x += 2 * half + gap

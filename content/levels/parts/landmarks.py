"""What stands beyond the corners of a town and is seen over its roofs: one look up tells which way is which."""
import math

from mathutils import Matrix, Vector

from kit import hex_colour, lathe, loft, shade, slab, turn

from levels.scene import airy, shines, turned


def windmill(level, x, y, towards, wall='cream', trim='teal', cap='terra', sails=('red', 'white'), height=13.0, girth=1.0):
    """A tower under a coloured cap, whose sails look to a place (x, y) and reach as wide as a house. Its plaster is darker than the sky's clouds, and a band
    of `trim` runs round it, so that it has a shape before them."""
    degrees = math.degrees(math.atan2(towards[0] - x, y - towards[1]))                # its front looks along -y
    place, top = turned(x, y, 0, degrees), height - 1.4
    plaster, band, roof = shade(level.colour(wall), 0.86), level.colour(trim), level.colour(cap)

    def radius(z):
        return girth * (2.7 - 0.75 * z / top)
    rows = (0, top - 3.6, top - 3.1, top)
    body = lathe([(radius(z), z) for z in rows], 8, cap_start=False, cap_end=False)
    level.add('Roofs', body, lambda _, i: shade(band if i // 8 == 1 else plaster, 1.0 if i % 2 else 0.95), place)
    level.add('Roofs', lathe([(2.3 * girth, top), (1.9 * girth, height + 0.2), (0.0, height + 1.9 * girth)], 8, cap_start=False, cap_end=False),
              lambda _, i: shade(roof, 1.0 if i % 2 else 0.88), place)
    for side in range(8):
        front = place @ turn(45 * side, 'Z')
        z = top - (5.4 if side % 2 else 2.0)
        pane = -radius(z) * math.cos(math.pi / 8) - 0.06
        level.panel('Roofs', -0.46, 0.46, pane, z - 0.75, z + 0.75, 'white', front)
        level.panel('Roofs', -0.30, 0.30, pane - 0.03, z - 0.60, z + 0.60, 'glass', front)
    hub = place @ Matrix.Translation((0, -2.1 * girth - 0.4, height - 0.4))
    for k in range(4):
        arm, cloth = hub @ turn(90 * k + 20, 'Y'), airy(level.colour(sails[k % 2]))
        for side, shown in ((0, cloth), (0.03, shade(cloth, 0.86))):
            sail = [Vector((u, side, v)) for u, v in ((0.12, 1.0), (1.5, 1.2), (1.7, 6.2), (0.12, 6.2))]
            level.add('Roofs', (sail, [(0, 1, 2, 3) if side == 0 else (3, 2, 1, 0)]), airy(shown), arm)
        level.block('Roofs', -0.12, 0.12, -0.08, 0.1, 0, 6.5, 'wood2', arm, 'b')


def signal_tower(level, x, y, colour='teal', flag='yellow', height=14.0):
    """Round and striped, with a gallery, and a long flag that points out to sea."""
    place, stripe, white = turned(x, y), level.colour(colour), level.colour('white')
    rows = [(1.9 - 0.08 * i, height * i / 6) for i in range(7)]
    level.add('Roofs', lathe(rows, 8, cap_start=False, cap_end=False), lambda _, i: stripe if i // 8 % 2 else white, place)
    level.add('Roofs', lathe([(1.5, height), (2.1, height + 0.3), (2.1, height + 0.9), (1.1, height + 0.9), (1.0, height + 2.3), (1.4, height + 2.4), (0.0, height + 3.9)], 8, cap_start=False, cap_end=False),
              lambda _, i: (white, white, white, shade(white, 0.8), white, stripe)[i // 8], place)
    level.block('Roofs', -0.06, 0.06, -0.06, 0.06, height + 3.7, height + 7.2, 'iron', place, 'b')
    for side, order in ((0, 1), (0.03, -1)):
        cloth = [Vector(point) for point in ((0.06, side, height + 5.6), (3.4, side, height + 6.2), (2.5, side, height + 6.5), (3.4, side, height + 6.9), (0.06, side, height + 7.1))]
        level.add('Roofs', (cloth[::order], [tuple(range(5))]), airy(level.colour(flag)), place)


def tall_ship(level, x, y, z, degrees, colour='blue'):
    """Three masts with all sails set, higher than the houses at the quay. Its hull is dark, and its sails are striped: nothing in sea or sky is."""
    place, paint = turned(x, y, z, degrees), shade(level.colour(colour), 0.72)
    ribs = [[Vector((u * long, v * wide, up + rise * (u > 0.9) + 0.5 * rise * (u < -0.9))) for u, v in ((-1, -0.6), (-0.5, -1), (0.5, -0.95), (1, 0), (0.5, 0.95), (-0.5, 1), (-1, 0.6))]
            for long, wide, up, rise in ((6.8, 1.2, 0.0, 0.0), (8.2, 1.9, 1.9, 0.7), (9.0, 2.1, 2.6, 1.2))]
    level.add('Roofs', loft(ribs, cap_start=False), lambda _, i: shade(paint, (1.0, 0.94)[i % 2]) if i < 7 else level.colour('white' if i < 14 else 'wood3'), place)
    cloth = [shines(hex_colour(colour)) for colour in ('#ffecc6', '#e0583f', '#fff3d8')]        # alike from both sides: in the shade, pale ones are as blue as the sky
    for mast, top in ((-5.0, 12.5), (0.0, 15.5), (4.8, 13.0)):
        level.block('Roofs', mast - 0.15, mast + 0.15, -0.15, 0.15, 2.4, top + 1.2, 'wood2', place, 'b')
        for low, high, wide in ((0.26, 0.58, 2.3), (0.62, 0.95, 1.7)):
            for order in (1, -1):
                for shown, a, b in zip(cloth, (-1, -0.36, 0.36), (-0.36, 0.36, 1)):          # the wind fills its middle
                    corners = [Vector((mast + u * wide * (1.08 - 0.18 * v), -0.25 - 0.65 * (abs(u) < 1), (low + v * (high - low)) * top)) for u, v in ((a, 0), (b, 0), (b, 1), (a, 1))]
                    level.add('Roofs', (corners, [(0, 1, 2, 3)[::order]]), shown if order > 0 else shines(shade(shown[:3], 0.96)), place)
            level.block('Roofs', mast - wide * 1.02, mast + wide * 1.02, -0.36, -0.14, high * top - 0.06, high * top + 0.16, 'iron', place)
        flag = [Vector((mast + x, 0, top + z)) for x, z in ((0, 1.9), (0, 1.1), (1.7, 1.5))]
        level.add('Roofs', (flag, [(0, 1, 2), (2, 1, 0)]), cloth[1], place)
    jib = [Vector(point) for point in ((11.2, 0, 4.4), (5.4, 0, 11.6), (6.2, 0, 4.2))]
    level.add('Roofs', (jib, [(0, 1, 2), (2, 1, 0)]), cloth[0], place)
    level.add('Roofs', slab([(8.4, 3.4), (11.6, 4.5), (11.6, 4.7), (8.4, 3.8)], -0.1, 0.1), 'iron', place @ turn(-90, 'Z'))


def stepped_tower(level, x, y, colour='turquoise', height=15.0):
    """Each storey is narrower than the one below, under a coloured cornice: a stair for astronomers."""
    place, wall, trim = turned(x, y), level.colour('plaster'), level.colour(colour)
    for i in range(4):
        wide, low, high = 3.0 - 0.62 * i, height * i / 4, height * (i + 1) / 4
        level.block('Roofs', -wide, wide, -wide, wide, low, high, shade(wall, 1 - 0.03 * (i % 2)), place, 'b')
        level.block('Roofs', -wide - 0.15, wide + 0.15, -wide - 0.15, wide + 0.15, high - 0.5, high, trim, place)
    level.add('Roofs', lathe([(1.0, height), (0.9, height + 0.7), (0.5, height + 1.4), (0.0, height + 1.7)], 8, cap_start=False, cap_end=False), 'brass', place)

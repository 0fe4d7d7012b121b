"""What many weapons share. Each function adds to a Geo, in weapon space: barrel along -Y, the holder's left at +X."""
from mathutils.geometry import normal

from kit import *
from weapons.grips import GRIPS
from weapons.palette import *


def plate(geo, outline, half_width, colour, bevel=0.003, x=0.0):
    """A side view of (y, z) points made solid. Its chamfers are worn: they show the shape of a dark gun."""
    vertices, faces = part = slab(outline, x - half_width, x + half_width, bevel)
    chamfered = [0.2 < abs(normal([vertices[k] for k in face]).x) < 0.95 for face in faces]
    return geo.add(part, lambda _, i: worn(colour) if chamfered[i] else colour)


def block(geo, size, centre, colour, bevel=0.0, top=(1, 1)):
    return geo.add(box(*size, bevel, centre=centre, top=top), colour)


def painted(geo, outline, x, colour):
    """A flat shape of (y, z) points on both sides of a body that is 2 x wide; on its left side they run anticlockwise."""
    for side in (x, -x):
        points = [Vector((side, y, z)) for y, z in outline]
        geo.add((points, [list(range(len(points)))[::1 if side > 0 else -1]]), colour, smooth=False)


def strip(geo, length, height, y, z, x, colour):
    """A painted rectangle round (y, z)."""
    painted(geo, [(y + length / 2, z - height / 2), (y + length / 2, z + height / 2), (y - length / 2, z + height / 2), (y - length / 2, z - height / 2)], x, colour)


def facing(geo, y, x, z, width, height, colour):
    """A painted rectangle that looks back at the shooter."""
    corners = ((1, -1), (-1, -1), (-1, 1), (1, 1))
    geo.add(([Vector((x + a * width / 2, y, z + b * height / 2)) for a, b in corners], [[0, 1, 2, 3]]), colour, smooth=False)


def slide_end(geo, y, z, width, height, frame, plate, pin):
    """The plate that closes a slide, which is what its shooter sees of it: in a frame, with the end of the firing pin."""
    facing(geo, y, 0, z, width, height, frame)
    facing(geo, y + 0.0010, 0, z - 0.0008, width - 0.0044, height - 0.0044, plate)
    rod(geo, y + 0.0024, 0.0018, z - 0.0008, 0.0030, pin, 6)


def on_top(geo, y, z, length, width, colour, x=0.0):
    """A painted rectangle that looks up: of a stock its shooter sees little else."""
    corners = ((-1, -1), (1, -1), (1, 1), (-1, 1))
    geo.add(([Vector((x + a * width / 2, y + b * length / 2, z)) for a, b in corners], [[0, 1, 2, 3]]), colour, smooth=False)


def band(geo, back, front, bottom, top, half_width, colour, stud):
    """A strap round a stock, with a stud on each side."""
    plate(geo, [(back, bottom), (back, top), (front, top), (front, bottom)], half_width, colour, 0.0015)
    pins(geo, [((back + front) / 2, (bottom + top) / 2 + 0.006)], half_width, stud)


def cheek_rest(geo, back, front, z, colour, rib, width=0.025):
    """Rubber on top of a stock."""
    block(geo, (width, back - front, 0.008), (0, (back + front) / 2, z + 0.001), colour, top=(0.8, 0.94))
    for i in range(3):
        on_top(geo, back - (0.24 + 0.26 * i) * (back - front), z + 0.0054, 0.0050, width * 0.66, rib)


def pins(geo, places, x, colour=IRON, radius=0.0045):
    """Round heads on both sides of a body that is 2 x wide."""
    for y, z in places:
        corners = [math.tau * i / 7 for i in range(7)]
        painted(geo, [(y + radius * math.cos(angle), z + radius * math.sin(angle)) for angle in corners], x + 0.0010, colour)


def stripes(geo, y, z, x, colour, count=3, height=0.020, width=0.0065):
    """Slanted marks one behind the other, from y towards the muzzle."""
    for i in range(count):
        back = y - i * 2 * width
        painted(geo, [(back - width, z), (back, z), (back - 0.5 * height, z + height), (back - width - 0.5 * height, z + height)], x, colour)


def seam(geo, start, end, x, colour=INK, width=0.0022):
    """Where two parts of a body meet: a thin line between two (y, z) points."""
    way = Vector((end[0] - start[0], end[1] - start[1])).normalized() * width / 2
    painted(geo, [(start[0] + way.y, start[1] - way.x), (end[0] + way.y, end[1] - way.x), (end[0] - way.y, end[1] + way.x), (start[0] - way.y, start[1] + way.x)], x, colour)


def inlay(geo, outline, x, colour):
    """A panel of its own: light catches the edge below it, and shade lies under the one above."""
    for up, edge in ((0.0012, INK), (-0.0012, worn(colour))):
        painted(geo, [(y, z + up) for y, z in outline], x + 0.0004, edge)
    painted(geo, outline, x + 0.0010, colour)


def screws(geo, places, x, colour=IRON, radius=0.0045):
    """Heads with a slot, each turned another way."""
    pins(geo, places, x, colour, radius)
    for i, (y, z) in enumerate(places):
        angle = 0.6 + 1.9 * i
        way = Vector((math.cos(angle), math.sin(angle))) * radius * 0.8
        seam(geo, (y - way.x, z - way.y), (y + way.x, z + way.y), x + 0.0016, INK, 0.0016)


def engraved(geo, y, z, x, colour, words=(0.014, 0.006, 0.020, 0.009)):
    """What its maker stamped on it, too small to be read. From y towards the muzzle."""
    for length in words:
        strip(geo, length, 0.0030, y - length / 2, z, x, colour)
        y -= length + 0.004


def selector(geo, y, z, x, colour):
    """The lever for single shots and bursts, above the thumb, with a dot for each of its places."""
    pins(geo, [(y, z)], x, IRON, 0.0065)
    for side in (x + 0.0016, -x - 0.0016):
        block(geo, (0.0030, 0.022, 0.0050), (side, y - 0.009, z), colour)
    for i, mark in enumerate((FROST, YELLOW, RED)):
        strip(geo, 0.0030, 0.0030, y - 0.026, z + 0.006 - i * 0.006, x + 0.0006, mark)


def cartridge(geo, y, z):
    """The uppermost one of a magazine, that tells in the hand what it is."""
    geo.add(lathe([(0.0042, 0), (0.0042, 0.018), (0.0012, 0.026)], 5, (0, y, z), '-y', cap_start=True), BRASS)


def rod(geo, y, length, z, radius, colour, count=10, x=0.0, end_radius=None, bevel=0.0):
    """Runs from y towards the muzzle."""
    return geo.add(cylinder(radius, length, count, bevel, end_radius, (x, y, z), '-y'), colour)


def turned(geo, y, z, profile, colour, count=10, x=0.0):
    """A lathe profile of (distance towards the muzzle, radius)."""
    return geo.add(lathe([(radius, distance) for distance, radius in profile], count, (x, y, z), '-y'), colour)


def pistol_grip(geo, colour=DARK, ribs=SLATE, half_width=0.0125):
    """Slim, so that fingertips lie on it and not in it."""
    plate(geo, [(-0.020, 0.014), (0.026, 0.014), (0.033, -0.002), (0.056, -0.094), (0.050, -0.102), (0.016, -0.106),
                (0.009, -0.098), (-0.012, -0.020)], half_width, colour, 0.005)
    for i in range(4 if ribs else 0):
        strip(geo, 0.022, 0.005, 0.019 + i * 0.0057, -0.030 - i * 0.016, half_width + 0.0008, ribs)


def trigger(geo, guard=DARK, colour=STEEL, front=-0.060, bottom=-0.042, top=-0.004):
    path = [(front, top), (front + 0.004, bottom + 0.010), (front + 0.022, bottom), (-0.018, bottom), (0.0, bottom + 0.006)]
    geo.add(tube([((0, y, z), 0.006, 0.0022, 4) for y, z in path], up=(0, 0.3, 1), count=4), guard)
    plate(geo, [(-0.030, 0.010), (-0.024, 0.010), (-0.029, -0.012), (-0.037, -0.024), (-0.040, -0.022), (-0.035, -0.010)], 0.003, colour, 0)


def rail(geo, back, front, z, colour=DARK, width=0.021, step=0.0165):
    """Teeth to mount things on."""
    block(geo, (width * 0.72, back - front, 0.006), (0, (back + front) / 2, z), colour)
    for i in range(int((back - front - 0.004) / step) + 1):
        block(geo, (width, 0.0088, 0.0075), (0, front + 0.005 + i * step, z + 0.0055), colour, top=(0.85, 0.8))


def muzzle_hole(geo, y, z, radius):
    """The dark inside of a barrel that ends at y."""
    geo.add(cylinder(radius, 0.0006, 8, centre=(0, y, z), axis='-y'), INK)


def shell(geo, back, front, z, radius, colour, narrow=0.9, end=0.95):
    """Eight-sided handguard."""
    def octagon(y, size):
        return ring((0, y, z), (1, 0, 0), (0, 0, 1), size * narrow, size, 2, 8, 0.5)

    geo.add(loft([octagon(back, radius * 0.86), octagon(back - 0.004, radius), octagon(front + 0.010, radius * end), octagon(front, radius * end * 0.88)]), colour)


def roofed(geo, back, front, heights, half_width, colours, crest=0.0075, slant=0.0):
    """A body whose top falls to both sides like a roof, which is what its shooter sees most of.

    heights: of its lower edge, of the eaves and of the ridge. colours: of its walls and of its roof. slant: so much farther back begins the ridge.
    """
    low, eaves, top = heights

    def section(y, lean):
        return [Vector((x, y + lean * (z - eaves) / (top - eaves) if z > eaves else y, z)) for x, z in (
            (half_width, low), (half_width, eaves), (crest, top), (-crest, top), (-half_width, eaves), (-half_width, low))]

    walls, roof = colours
    geo.add(loft([section(back, -slant), section(front, slant)]), lambda _, i: roof if i in (1, 2, 3) else walls)


def slots(geo, first, step, count, z, x, colour=INK, length=0.032, height=0.0095):
    """Openings on both sides of a handguard that is 2 x wide."""
    for i in range(count):
        for side in (x, -x):
            block(geo, (0.004, length, height), (side, first - i * step, z), colour)


def knob(geo, x, y, z, colour):
    geo.add(cylinder(0.0062, 0.011, 8, 0.002, centre=(x - 0.009, y, z), axis='x'), colour)


def ball(geo, x, y, z, colour):
    geo.add(icosphere(0.0092, 1, centre=(x - 0.004, y, z)), colour)


def hook(geo, x, y, z, colour):
    """Bent forward, for two fingers."""
    plate(geo, [(y + 0.006, z - 0.005), (y + 0.004, z + 0.006), (y - 0.020, z + 0.010), (y - 0.024, z + 0.002)], 0.0045, colour, 0.0015, x - 0.004)


def charging_handle(geo, y, z, x=0.0195, reach=0.048, colour=ORANGE, end=knob, has_cover=True):
    """Bolt cover with its handle on the left, where the left hand pulls it. Of a bolt that runs in a slot only the handle shows."""
    if has_cover:
        block(geo, (0.007, 0.056, 0.015), (x, y + 0.016, z - 0.004), STEEL, 0.002)
    geo.add(cylinder(0.0042, reach - x - 0.008, 7, centre=(x, y, z), axis='x'), STEEL)
    end(geo, reach, y, z, colour)


def bolt_handle(geo, thickness, knob, colour):
    """Hangs down on the left; the hand turns it up about the barrel before it pulls."""
    geo.add(tube([((0.006, -0.022, 0.065), thickness, thickness), ((0.034, -0.028, 0.059), thickness, thickness), ((0.052, -0.030, 0.047), thickness, thickness)],
                 up=(0, 0, 1), count=5, caps=False), STEEL)
    geo.add(icosphere(knob, 1, centre=(0.055, -0.030, 0.044)), colour)


def box_magazine(geo, place, top, colour=SLATE, foot=ORANGE, half_width=0.0125, length=0.050, curve=0.020, lean=0.10, below=0.030, ribs=3):
    """From z = `top` down past the held point `place`; `curve` bends it forward. The foot shows in the hand."""
    y0, z0 = place[1], place[2]
    bottom = z0 - below

    def middle(z):
        depth = (top - z) / (top - bottom)
        return y0 + lean * (z - z0) - curve * (depth ** 2 - ((top - z0) / (top - bottom)) ** 2)

    cartridge(geo, middle(top) + length / 2 - 0.004, top + 0.003)
    heights = [top + (bottom - top) * i / 3 for i in range(4)] if curve else [top, bottom]
    outline = [(middle(z) + length / 2, z) for z in heights] + [(middle(z) - length / 2, z) for z in reversed(heights)]
    plate(geo, outline, half_width, colour, 0.0025)
    for i in range(ribs):
        z = bottom + (i + 0.8) * 0.020
        painted(geo, [(middle(z) + length * 0.30, z), (middle(z + 0.007) + length * 0.30, z + 0.007), (middle(z + 0.007) - length * 0.38, z + 0.007),
                      (middle(z) - length * 0.38, z)], half_width + 0.001, DARK)
    y = middle(bottom)
    plate(geo, [(y + length / 2 + 0.004, bottom + 0.002), (y - length / 2 - 0.005, bottom + 0.002),
                (y - length / 2 - 0.007, bottom - 0.010), (y + length / 2 + 0.003, bottom - 0.010)], half_width + 0.0025, foot, 0.0025)


def octagon(y, z, half):
    corners = ((1, -0.62), (1, 0.62), (0.62, 1), (-0.62, 1), (-1, 0.62), (-1, -0.62), (-0.62, -1), (0.62, -1))
    return [Vector((a * half, y, z + b * half)) for a, b in corners]


def open_frame(geo, y, z, outer, inner, length, colour):
    """A sight to look through: `outer` and `inner` are half as wide as the frame and its opening."""
    back, front = y + length / 2, y - length / 2
    rings = [octagon(at, z, half) for at, half in ((back, inner), (back, outer), (front, outer), (front, inner), (back, inner))]
    geo.add(loft(rings, False, False), colour, smooth=False)


def reflex_sight(weapon, y, z, colour=DARK):
    """An open frame with its glass; both sit on a rail at height z. It is thin and short: whoever aims sees its inside, too, and wants to see who stands beside it."""
    sight = weapon.part('CollimatorSight', (0, y, z))
    block(sight, (0.026, 0.052, 0.012), (0, y, z + 0.004), colour, 0.003)

    open_frame(sight, y, z + 0.031, 0.0198, 0.0178, 0.020, colour)
    block(sight, (0.010, 0.018, 0.010), (0.0215, y, z + 0.022), ORANGE, 0.002)
    glass = weapon.part('SightLens', (0, y, z), 'Glass')
    glass.add((octagon(y, z + 0.031, 0.0179), [list(range(8))]), CYAN)
    dot = weapon.part('SightReticle', (0, y, z), 'Unlit')
    dot.add(([Vector((a * 0.0011, y - 0.002, z + 0.031 + b * 0.0011)) for a, b in ((1, 0), (0, 1), (-1, 0), (0, -1))], [[3, 2, 1, 0]]), RED)


def iron_sights(geo, back, front, z, colour=DARK, mark=ORANGE):
    """A notch behind and a marked post in front."""
    for x in (0.0065, -0.0065):
        block(geo, (0.005, 0.010, 0.014), (x, back, z + 0.006), colour)
    block(geo, (0.018, 0.012, 0.005), (0, back, z), colour)
    plate(geo, [(front + 0.012, z - 0.004), (front + 0.004, z + 0.014), (front - 0.004, z + 0.014), (front - 0.010, z - 0.004)], 0.0045, colour, 0)
    block(geo, (0.004, 0.0065, 0.005), (0, front, z + 0.0155), mark)


def scope(weapon, back, front, z, tube=0.0155, eye=0.0205, bell=0.0265, colour=DARK, ring_colour=IRON):
    """A telescope on two rings, whose feet stand in the receiver, with turrets and glass at both ends."""
    geo = weapon.part('Sight', (0, (back + front) / 2, z))
    length, top, foot = back - front, z - tube + 0.005, 0.078
    turned(geo, back, z, [(0, eye), (0.042, eye), (0.060, tube), (length - 0.075, tube), (length - 0.048, bell), (length, bell)], colour, 12)
    for y in (back - 0.080, front + 0.100):
        geo.add(cylinder(tube + 0.003, 0.014, 10, centre=(0, y, z), axis='-y'), ring_colour)
        block(geo, (0.016, 0.014, top - foot), (0, y - 0.007, (top + foot) / 2), ring_colour)
    middle = (back - 0.080 + front + 0.100) / 2
    block(geo, (0.032, 0.030, 0.032), (0, middle, z), colour, 0.004)
    geo.add(cylinder(0.0095, 0.016, 9, 0.002, centre=(0, middle, z + 0.012)), colour)
    geo.add(cylinder(0.0095, 0.016, 9, 0.002, centre=(0.012, middle, z), axis='x'), colour)
    glass = weapon.part('SightLens', (0, (back + front) / 2, z), 'Lens')
    for y, radius, side in ((back + 0.0006, eye - 0.003, 1), (front - 0.0006, bell - 0.003, -1)):
        glass.add(lens(y, z, radius, side), lambda _, i: (LENS, SHINE)[i], smooth=False)


def lens(y, z, radius, side):
    """Dark glass, and one facet in which the sky shines. side: 1 where it looks back at the shooter."""
    points = [Vector((math.cos(angle) * radius * side, y, z + math.sin(angle) * radius)) for angle in (math.radians(36 * i + 18) for i in range(10))]
    return points, [[i % 10 for i in range(4, 12)][::-1], [1, 2, 3, 4][::-1]]


def blade(geo, rows, tip, back_half=0.0030, flat_colour=IRON, edge_colour=SILVER):
    """Through rows of ((y, z) on the back, (y, z) on the edge) to the tip."""
    rings = []
    for back, edge in rows:
        bevel = [b * 0.45 + e * 0.55 for b, e in zip(back, edge)]
        rings.append([Vector(point) for point in ((back_half, *back), (back_half + 0.0004, *bevel), (0, *edge), (-back_half - 0.0004, *bevel), (-back_half, *back))])
    rings.append([Vector((0, *tip))] * 5)
    geo.add(loft(rings, True, False), lambda place, i: edge_colour if i % 5 in (1, 2) else flat_colour, smooth=False, flip=True)


# ---- distant models: plain side views

def flat(geo, outline, half_width, colour):
    return geo.add(slab(outline, -half_width, half_width), colour, smooth=False)


def bar(geo, back, front, bottom, top, half_width, colour):
    return flat(geo, [(back, bottom), (back, top), (front, top), (front, bottom)], half_width, colour)


def far_grip(geo, colour=DARK):
    return flat(geo, [(-0.020, 0.012), (0.028, 0.012), (0.056, -0.098), (0.010, -0.104)], 0.0125, colour)


def far_magazine(weapon, place, top=0.0, length=0.052, lean=0.16, below=0.032, colour=SLATE, foot=ORANGE, half_width=0.0135):
    y, z = place[1], place[2]
    bottom = z - below
    geo = weapon.part('Magazine1', place)
    back, front = y + length / 2, y - length / 2
    flat(geo, [(back + lean * (top - z), top), (front + lean * (top - z), top), (front - lean * below, bottom), (back - lean * below, bottom)], half_width, colour)
    if foot:
        flat(geo, [(back, bottom), (front - 0.008, bottom), (front - 0.010, bottom - 0.012), (back, bottom - 0.012)], half_width + 0.002, foot)


def far_bolt(weapon, y, z, colour=STEEL, drop=0.0):
    """Pointed to spare triangles."""
    geo = weapon.part('Gunlock1', (0, y, z))
    geo.add(([Vector((0.016, y + 0.006, z)), Vector((0.016, y - 0.006, z)), Vector((0.016, y, z + 0.008)), Vector((0.046, y, z - drop))],
             [[0, 1, 3], [1, 2, 3], [2, 0, 3]]), colour, smooth=False)


def enlarge(weapon, by=1.2):
    """Between two fists, a pistol of its true size is a few pixels, and its holder seems to fold the arms."""
    for geo, *_ in weapon.parts.values():
        for point in geo.vertices:
            point *= by
    weapon.points = {name: tuple(by * x for x in place) for name, place in weapon.points.items()}


def far_scope(weapon, back, front, z, colour=DARK):
    geo = weapon.part('Sight', (0, (back + front) / 2, z))
    flat(geo, [(back, z - 0.019), (back, z + 0.019), (back - 0.06, z + 0.014), (front + 0.05, z + 0.014), (front, z + 0.026), (front, z - 0.026),
               (front + 0.05, z - 0.014), (back - 0.06, z - 0.014)], 0.017, colour)
    bar(geo, (back + front) / 2 + 0.012, (back + front) / 2 - 0.012, z - 0.04, z, 0.008, colour)

"""The body that every character wears its gear on: trunk, legs, boots, arms and hands, and the shapes gear is made of.

A Figure is built twice, near and far. The far one has rounder corners cut and leaves out what cannot be seen from 15 m;
it is modelled, not thinned, so that nothing tears when it moves.
"""
from kit import *
from kit.hand import hand
from kit.rig import ARM_DIRECTION, ARM_TOP, BODY_BONES, BONES, ELBOW, FACE_BONES, KNEE, REST, SHOULDER, WRIST, frame, limb_weights

X, Y = (1, 0, 0), (0, 1, 0)
HEAD_JOINT = Vector((0, 0, 1.56))
INTO_CHEST = Vector((-0.35, 0, -0.95))
HEAD_SIZE = 1.10                      # heads are a little large: they read better from afar

trunk_weights = limb_weights('Hip', ('Spine1', 0.07), ('Spine2', 0.08), ('Neck', 0.035), ('Head', 0.03))
arm_weights = limb_weights('Spine2', ('LeftShoulder', 0.05), ('LeftUpperarm', 0.06), ('LeftForearm', 0.055), ('LeftHand', 0.03))
sleeve_weights = limb_weights('LeftShoulder', ('LeftUpperarm', 0.05), ('LeftForearm', 0.055), ('LeftHand', 0.03))
leg_weights = limb_weights('Hip', ('LeftThigh', 0.09), ('LeftCalf', 0.075), ('LeftFoot', 0.035))
boot_weights = limb_weights('LeftCalf', ('LeftFoot', 0.03))
KNEE_WEIGHTS = {'LeftThigh': 0.45, 'LeftCalf': 0.55}


def chest_weights(point):
    """Gear on the ribs: follows the lower spine at the belly and the upper one at the chest."""
    upper = smoothstep((point.z - 1.12) / 0.16)
    return {'Spine1': 1 - upper, 'Spine2': upper}


def seat_weights(point):
    """The trousers' seat goes partly with each thigh."""
    share = smoothstep((0.98 - point.z) / 0.16) * 0.55 * smoothstep(abs(point.x) / 0.06)
    weights = {bone: x * (1 - share) for bone, x in trunk_weights(point).items()}
    weights['LeftThigh' if point.x > 0 else 'RightThigh'] = share
    return weights


def tail_weights(point):
    """Cloth that hangs from the belt over a thigh."""
    share = 0.62 * smoothstep((1.02 - point.z) / 0.25)
    return {'Hip': 1 - share, 'LeftThigh' if point.x > 0 else 'RightThigh': share}


def level(z, a, b, y=0.0, squareness=2.4, count=12, front=1.0, x=0.0):
    """Level ring round the body; `front` stretches the half that faces forward."""
    points = ring((x, y, z), X, Y, a, b, squareness, count, 0.5)
    for point in points:
        if point.y < y:
            point.y = y + (point.y - y) * front
    return points


def along_arm(t, offset=(0, 0, 0)):
    """Point on the left arm: 0 shoulder, 1 elbow, 2 wrist. A sleeve begins below 0, inside of the chest: its open end would show at the neck of who aims."""
    point = SHOULDER.lerp(ELBOW, t) if t <= 1 else ELBOW.lerp(WRIST, t - 1)
    return point + Vector(offset) + INTO_CHEST * min(0, t) ** 2


def curved_plate(bottom, top, y, bottom_width, top_width, thickness, bend=0.9):
    """Armour that follows the chest (y < 0) or the back."""
    vertices, faces = box(1, thickness, top - bottom, thickness * 0.42, top=(top_width / bottom_width, 1))
    sign = -1 if y < 0 else 1
    curved = []
    for point in vertices:
        x = point.x * bottom_width
        curved.append(Vector((x, y + point.y - sign * bend * abs(x) ** 1.9, point.z + (bottom + top) / 2)))
    return curved, faces


class Figure:
    """Geometry under construction, with the palette of its wearer."""

    def __init__(self, palette, far=False):
        self.geo = Geo()
        self.palette = palette
        self.far = far

    def colour(self, colour):
        return self.palette[colour] if isinstance(colour, str) else colour

    def sides(self, count):
        """Roundness: fewer sides on the far figure."""
        return max(5, round(count * 0.55)) if self.far else count

    def chamfer(self, width):
        return 0 if self.far else width

    def add(self, part, colour, weight=None, matrix=None, smooth=True):
        self.geo.add(part, self.colour(colour), weight, matrix, smooth)

    def detail(self, part, colour, weight=None, matrix=None, smooth=True):
        """Small things, left out of the far figure."""
        if not self.far:
            self.add(part, colour, weight, matrix, smooth)

    def spaced(self, rows, position):
        """On the far figure, rows closer than 3.5 cm become one: the wider."""
        if not self.far:
            return rows
        kept = []
        for row in rows:
            if kept and (position(row) - position(kept[-1])).length < 0.035:
                kept[-1] = max(kept[-1], row, key=lambda either: either[1])
            else:
                kept.append(row)
        return kept

    def rings(self, rows, colour, weight, caps=(False, False), count=12, squareness=2.4, x=0.0):
        """Lofts level rings given as (z, half width, half depth[, y])."""
        rows = self.spaced(rows, lambda row: Vector((0, 0, row[0])))
        rings = [level(row[0], row[1], row[2], row[3] if len(row) > 3 else 0.0, squareness, self.sides(count), x=x) for row in rows]
        self.add(loft(rings, *caps), colour, weight)

    def limb(self, stations, colour, weight, count=10, squareness=2.2, caps=False):
        stations = self.spaced(stations, lambda station: Vector(station[0]))
        self.add(tube([(point, a, b, squareness) for point, a, b in stations], up=Y, count=self.sides(count), caps=caps), colour, weight)

    def sleeve(self, stations, colour, weight=arm_weights, count=10):
        """stations: (place along the arm, half width, half height)."""
        self.limb([(along_arm(t), a, b) for t, a, b in stations], colour, weight, count)

    def pouch(self, centre, size, colour, weight, flap=None, button=None):
        """Box that narrows towards the bottom, with a flap over its upper edge."""
        width, depth, height = size
        x, y, z = centre
        outward = -1 if y < 0 else 1
        self.add(box(width * 0.92, depth * 0.9, height, top=(1.08, 1.1), centre=centre), colour, weight)
        if flap:
            self.detail(box(width + 0.005, depth + 0.005, height * 0.28, centre=(x, y, z + height * 0.41)), flap, weight)
        if button:
            self.detail(box(0.018, 0.010, 0.020, centre=(x, y + outward * (depth / 2 + 0.003), z + height * 0.32)), button, weight)

    def limbs_of_both_sides(self, build):
        """build(figure) models the left side; the right one is its mirror image."""
        left = Figure(self.palette, self.far)
        build(left)
        self.geo.join(left.geo)
        self.geo.join(mirrored(left.geo))

    def head(self, build):
        """build(figure) models a head of natural size; it is enlarged and hung on the head bone."""
        natural = Figure(self.palette, self.far)
        build(natural)
        enlarge = Matrix.Translation(HEAD_JOINT) @ scale(HEAD_SIZE) @ Matrix.Translation(-HEAD_JOINT)
        own = natural.geo.weights                     # of eyes and lids
        natural.geo.weights = [table or head_weights(enlarge @ point) for table, point in zip(own, natural.geo.vertices)]
        self.geo.join(natural.geo, enlarge)


def head_weights(point):
    share = smoothstep((point.z - 1.53) / 0.04)
    return {'Head': share, 'Neck': 1.001 - share}


# ---- the body

def trunk(figure):
    """The thighs meet high up, and the seat has their shades: it was a pair of briefs over them."""
    def seat(centre, _):
        return shade(figure.palette['trousers'], 1.02 + 0.13 * max(-1, min(1, -centre.y / 0.08)))
    figure.rings([(0.865, 0.035, 0.050, 0.010), (0.905, 0.090, 0.080, 0.010), (0.968, 0.173, 0.114, 0.003), (1.045, 0.158, 0.112)],
                 seat, seat_weights, caps=(True, False))
    figure.rings([(1.045, 0.156, 0.111), (1.12, 0.152, 0.108), (1.23, 0.168, 0.116, 0.002), (1.34, 0.190, 0.124, 0.004),
                  (1.41, 0.182, 0.112, 0.010), (1.455, 0.130, 0.088, 0.014), (1.485, 0.078, 0.070, 0.014)], 'shirt', trunk_weights)


def belt(figure):
    figure.rings([(1.035, 0.172, 0.126), (1.04, 0.178, 0.131), (1.078, 0.176, 0.129), (1.083, 0.168, 0.121)], 'belt', 'Hip', squareness=2.8)
    figure.detail(box(0.06, 0.02, 0.045, 0.006, centre=(0, -0.132, 1.06)), 'metal', 'Hip')


def neck(figure, colour):
    figure.rings([(1.45, 0.066, 0.066, 0.016), (1.61, 0.054, 0.058, 0.000)], colour, trunk_weights, count=10, squareness=2)


LEG = ((0.088, 0.004, 0.96, 0.092, 0.100), (0.096, 0.002, 0.86, 0.094, 0.102), (0.102, -0.003, 0.72, 0.084, 0.092),
       (0.105, -0.008, 0.58, 0.071, 0.078), (0.105, -0.012, 0.51, 0.068, 0.074), (0.107, 0.0, 0.42, 0.066, 0.076),
       (0.108, 0.012, 0.30, 0.062, 0.071), (0.110, 0.014, 0.20, 0.064, 0.070), (0.110, 0.014, 0.17, 0.056, 0.060))

FOLDS = (1.0, 1.04, 0.98, 1.10, 0.86, 1.06, 1.0, 0.9)                  # shades of the cloth between those rings


def leg_sides(figure):
    """For all that fits round a leg: corners of other numbers would come through."""
    return 10 if figure.far else 8


def leg(figure):
    """Of few flat sides, each with its own shade: in the shadow of a house, where light comes from everywhere, a leg keeps its shape. A stripe runs
    down its outer side, and cloth folds above and behind the knee."""
    trousers, sides = figure.palette['trousers'], leg_sides(figure)

    def planes(centre, i):
        outward, forward = (max(-1, min(1, way / 0.08)) for way in (centre.x - 0.102, -centre.y))
        if outward > 0.65 and abs(forward) < 0.5:
            return figure.palette['stripe']
        fold = 1.0 if figure.far else FOLDS[i // sides] + (0.07 if (i // sides + i) % 2 else -0.03) * (forward < 0.3)
        return shade(trousers, fold + 0.13 * forward + 0.10 * outward)
    figure.limb([((x, y, z), a, b) for x, y, z, a, b in LEG], planes, leg_weights, sides, 2.3)


def boot(figure):
    """Of leather, with a light sole, a cap over the toes, laces and a rolled edge."""
    leather = figure.palette['boot']
    figure.rings([(0.09, 0.052, 0.062, 0.012), (0.13, 0.053, 0.060, 0.016), (0.20, 0.060, 0.066, 0.014),
                  (0.245, 0.066, 0.073, 0.013), (0.25, 0.058, 0.064, 0.013)], lambda centre, _: shade(leather, 1.45 if centre.z > 0.2 else 1.0),
                 boot_weights, caps=(False, True), count=leg_sides(figure), x=0.11)
    upper = ((0.085, 0.036, 0.07, 0.11), (0.065, 0.047, 0.10, 0.11), (-0.03, 0.050, 0.105, 0.111),
             (-0.10, 0.055, 0.070, 0.114), (-0.16, 0.052, 0.055, 0.117), (-0.19, 0.038, 0.035, 0.118))
    sole = ((0.092, 0.036, 0.11, 0.006), (0.078, 0.050, 0.11, 0), (-0.03, 0.050, 0.111, 0),
            (-0.11, 0.060, 0.114, 0), (-0.168, 0.056, 0.117, 0), (-0.202, 0.036, 0.118, 0.012))
    if figure.far:
        upper, sole = (upper[0], upper[2], upper[5]), (sole[0], sole[3], sole[5])
    figure.add(loft([foot_ring(*row) for row in upper]), lambda centre, _: shade(leather, 1.35 if centre.y < -0.10 else 1.0), 'LeftFoot')
    figure.add(loft([sole_ring(*row) for row in sole]), 'welt', 'LeftFoot')
    for y, z in ((-0.078, 0.118), (-0.052, 0.133), (-0.030, 0.146)):
        lace = [Vector((0.111 + x, y - 0.003 - d, z + 0.003 - h)) for x, d, h in ((-0.030, 0.011, 0.007), (0.030, 0.011, 0.007), (0.030, 0, 0), (-0.030, 0, 0))]
        figure.detail((lace, [[0, 1, 2, 3]]), 'welt', 'LeftFoot', smooth=False)


def foot_ring(y, width, height, x):
    half = ((width, 0.0), (width * 0.95, height * 0.6), (width * 0.6, height))
    return [Vector((x + w, y, 0.03 + h)) for w, h in half] + [Vector((x - w, y, 0.03 + h)) for w, h in half[::-1]]


def sole_ring(y, width, x, lift):
    return [Vector(point) for point in ((x + width, y, lift), (x + width, y, 0.036), (x - width, y, 0.036), (x - width, y, lift))]


def shin_guard(figure, colour, top=0.40):
    """The side's colour below the knee, too: over dark trousers it is what one sees of a leg in the shade."""
    rows = [(0.225, 0.062, 0.070, 0.014), (0.245, 0.071, 0.079, 0.013), (0.33, 0.072, 0.081, 0.010), (top, 0.0685, 0.078, 0.003)]
    figure.rings(rows[1::2] if figure.far else rows, colour, 'LeftCalf', count=leg_sides(figure), x=0.109)


def brimmed(figure, rows, colour, weight=None):
    """A hat: rows of (z, half width, half depth[, y]) from the inside of the brim over its edge to the top."""
    rows = (rows[0], rows[1], *rows[3::2]) if figure.far else rows
    rings = [level(z, a, b, y[0] if y else 0.004, 2.1, figure.sides(14)) for z, a, b, *y in rows]
    figure.add(loft(rings, True, True), colour, weight)


def knee_pad(figure, plate, centre):
    """A plate bent round the knee, and the band that holds it."""
    pad = Geo().add(box(0.105, 0.034, 0.135, figure.chamfer(0.014), top=(0.86, 1)), figure.colour(plate))
    if not figure.far:
        pad.add(box(0.06, 0.02, 0.07, 0.008, centre=(0, -0.016, 0)), figure.colour(centre))
    for point in pad.vertices:
        point.y += abs(point.x) ** 1.6 * 1.1
    figure.geo.join(pad, move(KNEE.x, KNEE.y - 0.073, KNEE.z + 0.005) @ turn(-4, 'X'), KNEE_WEIGHTS)
    if not figure.far:
        figure.rings([(KNEE.z - 0.035, 0.073, 0.080, KNEE.y), (KNEE.z - 0.005, 0.0745, 0.082, KNEE.y)], 'belt', KNEE_WEIGHTS, count=leg_sides(figure), x=KNEE.x)


def cargo_pocket(figure):
    figure.detail(box(0.030, 0.11, 0.125, 0.010, centre=(0.190, 0.004, 0.755)), shade(figure.palette['trousers'], 1.16), leg_weights)
    figure.detail(box(0.036, 0.115, 0.035, centre=(0.190, 0.004, 0.805)), shade(figure.palette['trousers'], 0.85), leg_weights)


def holster(figure, strap):
    """On the right thigh only."""
    place = move(-0.213, -0.01, 0.80) @ turn(6, 'Y')
    figure.add(box(0.04, 0.085, 0.17, top=(1, 1.25)), 'vest', 'RightThigh', place)
    figure.detail(box(0.03, 0.035, 0.07, centre=(0, 0.02, 0.11)), 'sole', 'RightThigh', place)
    figure.detail(box(0.05, 0.09, 0.022, centre=(0, 0, 0.03)), strap, 'RightThigh', place)


def shoulder_plate(figure, colour):
    rows = ((-0.070, 0.080, 0.084), (0.03, 0.082, 0.086), (0.060, 0.062, 0.066), (0.071, 0.03, 0.035))
    wider = 1.08 if figure.far else 1.0          # fewer corners cut deeper into the sleeve
    plate = loft([ring((0, 0, z), X, Y, a * wider, b * wider, 2.6, figure.sides(10), 0.5) for z, a, b in rows])
    place = Matrix.Translation(along_arm(0.06)) @ (-ARM_DIRECTION).to_track_quat('Z', 'Y').to_matrix().to_4x4()
    figure.add(plate, colour, {'LeftShoulder': 0.1, 'LeftUpperarm': 0.9}, place)


def rolled_sleeve(figure):
    """Bare forearms with a leather cuff."""
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.45, 0.064, 0.066),
                   (0.95, 0.061, 0.063)], 'shirt')
    figure.sleeve([(0.84, 0.069, 0.071), (0.965, 0.069, 0.071), (0.98, 0.050, 0.052)], shade(figure.palette['shirt'], 0.80))
    figure.sleeve([(0.9, 0.046, 0.048), (1.08, 0.048, 0.051), (1.35, 0.046, 0.048), (1.7, 0.036, 0.037), (1.97, 0.031, 0.030)], 'skin')
    figure.sleeve([(1.42, 0.044, 0.046), (1.44, 0.051, 0.053), (1.72, 0.046, 0.047), (1.74, 0.037, 0.038)], 'vest', sleeve_weights)


def elbow_pad(figure, colour):
    place = frame((ELBOW - WRIST).normalized(), ARM_TOP, along_arm(1.02, ARM_TOP * 0.056)) @ turn(-90, 'X') @ scale(0.95)
    figure.add(box(0.078, 0.03, 0.10, top=(0.85, 1)), colour, {'LeftUpperarm': 0.4, 'LeftForearm': 0.6}, place)


def glove(figure, pad, cuff='vest'):
    """The left hand."""
    if figure.far:
        mitten = box(0.084, 0.155, 0.062, top=(0.9, 0.95), centre=(0, 0.040, -0.014))
        figure.add(mitten, 'glove', 'LeftHand', REST['LeftHand'])
        return
    shape, thumb = hand(figure.colour('glove'), figure.colour(pad), figure.colour(cuff))
    weights = [hand_weights(i in thumb, point) for i, point in enumerate(shape.vertices)]
    placed = Geo().join(shape, REST['LeftHand'] @ scale(1.08))
    placed.weights = weights
    figure.geo.join(placed)


def hand_weights(is_thumb, point):
    """point in hand space: what lies behind the wrist goes partly with the forearm."""
    if is_thumb:
        return {'LeftHand': 0.35, 'LeftThumb0': 0.65}
    return {'LeftHand': 1.0} if point.y > 0 else {'LeftHand': 0.7, 'LeftForearm': 0.3}


def shaded_from_below(geo):
    """Feet a little darker than heads: bodies stand out from light ground."""
    return geo.recolour(lambda colour, centre: shade(colour, 0.84 + 0.20 * smoothstep(centre.z / 1.75)))


def stouter(figure, by):
    """Thickens trunk and limbs by so many metres, or thins them if they are negative, with all that is worn there. Head, hands and feet stay as they are."""
    thick = {bone: bone.removeprefix('Left').removeprefix('Right') not in ('Head', 'Neck', *FACE_BONES, 'Hand', 'Thumb0', 'Foot') for bone in BODY_BONES}
    for point, table in zip(figure.geo.vertices, figure.geo.weights):
        total, push = sum(table.values()), Vector()
        for bone, share in table.items():
            if thick[bone]:
                along = BONES[bone].direction()
                out = point - BONES[bone].head
                out -= along * out.dot(along)
                push += out.normalized() * (by * smoothstep(out.length / 0.05) * share / total)
        point += push

"""Drifter: wide orange hat over a tanned, freckled face, a braid on the shoulder, long open coat, shells across the chest, a slanting tube on the back."""
from characters import face, tr_nomad
from characters.figure import *

PALETTE = {**tr_nomad.PALETTE, 'shirt': hex_colour('#b3440f'), 'trousers': hex_colour('#85583c'), 'coat': hex_colour('#8f3512'),
           'coat lining': hex_colour('#4d2a1c'), 'hood': hex_colour('#cc4a0c'), 'wraps': hex_colour('#dcc294'), 'skin': hex_colour('#c98257'),
           'hair': hex_colour('#4a1d16'), 'tube': hex_colour('#5d6d4a'), 'brass': hex_colour('#e8b24c')}

LOOK = face.Look(iris=hex_colour('#4f9d84'), brows=hex_colour('#4a1d16'), jaw=0.90, cheeks=1.04, nose=(0.88, 0.86, 0.88), mood=9, thick=0.85, tilt=9, lids=0.0045,
                 smile=0.007, lips=hex_colour('#b8323a'), flush=0.2)


def build(figure):
    trunk(figure)
    belt(figure)
    neck(figure, 'skin')
    figure.limbs_of_both_sides(limbs)
    coat(figure)
    mantle(figure)
    bandolier(figure)
    back(figure)
    figure.add(box(0.055, 0.11, 0.12, centre=(-0.185, 0.0, 1.02), top=(0.9, 0.95)), 'pouch', 'Hip')
    braid(figure)
    figure.head(head)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'pad', 'vest')
    shin_wraps(figure)
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.45, 0.065, 0.067), (0.85, 0.062, 0.064),
                   (1.05, 0.061, 0.065), (1.30, 0.060, 0.062)], 'shirt')
    figure.sleeve([(1.22, 0.044, 0.046), (1.25, 0.056, 0.058), (1.50, 0.052, 0.054), (1.78, 0.044, 0.045), (1.92, 0.036, 0.037)], 'wraps', sleeve_weights)
    for t in (1.36, 1.60):
        radius = 0.057 - (t - 1.36) * 0.03
        band = [(along_arm(t), radius, radius + 0.002, 2.2), (along_arm(t + 0.07), radius - 0.001, radius + 0.001, 2.2)]
        figure.detail(tube(band, up=Y, count=8, caps=False), shade(figure.palette['wraps'], 0.78), sleeve_weights)
    glove(figure, 'pouch')


def shin_wraps(figure):
    """Orange with a light edge."""
    shin_guard(figure, 'hood', 0.385)
    if not figure.far:
        figure.rings([(0.355, 0.070, 0.080, 0.008), (0.395, 0.069, 0.079, 0.004)], 'wraps', 'LeftCalf', count=leg_sides(figure), x=0.109)


COAT = ((1.095, 0.194, 0.150), (1.00, 0.205, 0.160), (0.90, 0.212, 0.168), (0.62, 0.224, 0.174))


def coat(figure):
    """Sleeveless above the belt, two wide tails below it that go with the thighs."""
    figure.rings([(1.085, 0.168, 0.126), (1.10, 0.178, 0.134), (1.26, 0.186, 0.136, 0.002), (1.38, 0.196, 0.136, 0.006), (1.43, 0.165, 0.110, 0.010)],
                 'coat', chest_weights, (True, True), squareness=2.7)
    figure.add(box(0.075, 0.012, 0.30, centre=(0, -0.138, 1.255), top=(1.2, 1)), 'shirt', chest_weights)
    for side in (1, -1):
        tail(figure, side)


def tail(figure, side):
    """From the front opening round the hip to the slit in the back."""
    angles = (-62, -30, 5, 42, 84) if not figure.far else (-62, -20, 20, 55, 84)
    outer = []
    for z, a, b in COAT if not figure.far else (COAT[0], *COAT[2:]):
        wide = 1.05 if figure.far else 1.0           # fewer corners would let the thighs through
        row = [Vector((side * math.cos(math.radians(angle)) * a * wide, math.sin(math.radians(angle)) * b * wide + 0.004, z)) for angle in angles]
        outer.append(row[::side])

    def panels(centre, _):
        return shade(figure.palette['coat'], 0.98 - 0.9 * centre.y)

    inner = [[Vector((point.x * 0.955, point.y * 0.945, point.z)) for point in row] for row in outer]
    figure.add(reversed_faces(loft(outer, False, False, closed=False)), panels, coat_weights, smooth=False)
    figure.add(loft(inner, False, False, closed=False), 'coat lining', coat_weights)
    hem = [outer[-1], inner[-1]]
    figure.detail(reversed_faces(loft(hem, False, False, closed=False)), 'wraps', coat_weights)

    # Who looks up at a fallen drifter sees cloth round the thigh, and not into an empty shell.
    thigh = Vector((side * 0.104, -0.006, 0.68))
    round_thigh = [thigh + Vector((point.x - thigh.x, point.y - thigh.y, 0)).normalized() * 0.070 for point in inner[-1]]
    figure.add(reversed_faces(loft([inner[-1], round_thigh], False, False, closed=False)), 'coat lining', coat_weights)


def reversed_faces(part):
    return part[0], [face[::-1] for face in part[1]]


def coat_weights(point):
    share = 0.96 * smoothstep((1.04 - point.z) / 0.20)
    return {'Hip': 1 - share, 'LeftThigh' if point.x > 0 else 'RightThigh': share}


def mantle(figure):
    """The hood's collar on the shoulders, with a knot."""
    figure.rings([(1.375, 0.172, 0.140, 0.008), (1.40, 0.180, 0.146, 0.008), (1.475, 0.128, 0.120, 0.004), (1.53, 0.090, 0.096)],
                 'hood', 'Spine2', (False, False), squareness=2.2)
    figure.rings([(1.375, 0.172, 0.140, 0.008), (1.378, 0.150, 0.118, 0.008)], 'hood lining', 'Spine2', squareness=2.2)
    figure.detail(box(0.050, 0.032, 0.042, 0.010, centre=(0.045, -0.142, 1.425)), 'scarf', 'Spine2')
    figure.detail(box(0.036, 0.012, 0.12, centre=(0.060, -0.150, 1.345), top=(0.7, 1)), 'sash', 'Spine2')


def bandolier(figure):
    """From the right shoulder to the left hip."""
    path = [Vector(point) for point in ((-0.115, -0.128, 1.385), (-0.055, -0.155, 1.315), (0.015, -0.160, 1.235), (0.085, -0.152, 1.155), (0.135, -0.128, 1.09))]
    figure.add(tube([(point, 0.026, 0.009, 4) for point in path], up=(0, -1, 0), count=4), 'vest', chest_weights)
    for i in range(7):
        t = 0.3 + i * 0.52
        a, b = path[int(t)], path[int(t) + 1]
        along = (b - a).normalized()
        place = Matrix.Translation(a.lerp(b, t % 1) + Vector((0, -0.015, 0))) @ along.to_track_quat('X', 'Y').to_matrix().to_4x4()
        figure.detail(box(0.018, 0.020, 0.056), 'brass', chest_weights, place)


def back(figure):
    """A tube slung from the right hip to above the left shoulder, over a flat pack."""
    figure.add(box(0.24, 0.080, 0.20, figure.chamfer(0.020), centre=(0, 0.178, 1.235), top=(0.92, 0.85)), 'pouch', chest_weights)
    along = Vector((0.42, 0.0, 0.90)).normalized()
    place = Matrix.Translation((-0.155, 0.252, 1.04)) @ along.to_track_quat('Z', 'Y').to_matrix().to_4x4()
    count = figure.sides(9)
    figure.add(cylinder(0.044, 0.66, count), 'tube', 'Spine2', place)
    for height in (0.0, 0.60):
        figure.add(cylinder(0.052, 0.060, count, centre=(0, 0, height)), 'pouch', 'Spine2', place)
    figure.detail(cylinder(0.047, 0.030, 9, centre=(0, 0, 0.30)), 'accent', 'Spine2', place)


HAT = ((1.720, 0.070, 0.085), (1.714, 0.225, 0.240), (1.726, 0.229, 0.244), (1.746, 0.108, 0.124), (1.818, 0.102, 0.116), (1.862, 0.080, 0.094), (1.872, 0.040, 0.050))


BRAID = ((0.072, 0.070, 1.625), (0.102, 0.052, 1.560), (0.122, -0.010, 1.505), (0.116, -0.092, 1.470), (0.104, -0.150, 1.405), (0.100, -0.165, 1.330), (0.100, -0.168, 1.262))


def braid(figure):
    """From behind the left ear over the shoulder, in strands that grow thick and thin."""
    points = [Vector(point) for point in BRAID]
    strands = []
    for a, b in zip(points, points[1:]):
        strands += [(a, 0.013, 0.012)] if figure.far else [(a, 0.012, 0.010), (a.lerp(b, 0.45), 0.023, 0.019)]
    figure.add(tube([*strands, (points[-1], 0.010, 0.009)], up=(0, -1, 0.2), count=figure.sides(6)), 'hair', trunk_weights, smooth=False)
    figure.add(box(0.030, 0.028, 0.022, centre=points[-1]), 'sash', trunk_weights)
    figure.detail(box(0.030, 0.024, 0.050, centre=points[-1] - Vector((0, 0, 0.034)), top=(0.6, 0.6)), 'hair', trunk_weights)


def head(figure):
    face.skull(figure, LOOK, hair=figure.palette['hair'])
    face.features(figure, LOOK)
    face.freckles(figure, LOOK)
    hat(figure)


def hat(figure):
    """Its brim is as wide as the shoulders: nobody else is seen so from any side."""
    brimmed(figure, HAT, 'hood')
    figure.detail(loft([level(z, a, b, 0.004, 2.1, figure.sides(14)) for z, a, b in ((1.748, 0.111, 0.127), (1.782, 0.108, 0.123))], False, False), 'wraps')

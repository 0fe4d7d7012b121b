"""Sapper: a scarred face under a white helmet whose cyan shield is pushed up, high blast collar, white gauntlets, two tanks on the back, thigh plates."""
from characters import ct_trooper, face
from characters.figure import *

PALETTE = {**ct_trooper.PALETTE, 'shirt': hex_colour('#2a8cab'), 'trousers': hex_colour('#6f9ab4'), 'vest': hex_colour('#205a7c'),
           'pouch': hex_colour('#286688'), 'tank': hex_colour('#38a9bd'), 'quilt': hex_colour('#2a6379'),
           'skin': hex_colour('#8a543a')}
LOOK = face.Look(iris=hex_colour('#8fb6c4'), brows=hex_colour('#d8d2c8'), jaw=1.08, nose=(0.95, 1.25, 1.0), mood=10, thick=1.3, lids=0.0055, smile=0.002)


def build(figure):
    trunk(figure)
    belt(figure)
    figure.limbs_of_both_sides(limbs)
    holster(figure, 'accent')
    breastplate(figure)
    blast_collar(figure)
    apron(figure)
    tanks(figure)
    for x, y in ((0.172, 0.03), (-0.172, 0.06)):
        figure.detail(box(0.050, 0.10, 0.095, centre=(x, y, 1.03), top=(0.9, 0.92)), 'pouch', 'Hip')
    figure.head(head)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'helmet', 'vest')
    shin_guard(figure, 'shin')
    thigh_plate(figure)
    quilted_sleeve(figure)
    shoulder_plate(figure, 'vest')
    glove(figure, 'accent', cuff='helmet')


def thigh_plate(figure):
    vertices, faces = box(0.118, 0.030, 0.20, figure.chamfer(0.010), top=(1.12, 1))
    bent = [Vector((point.x, point.y + abs(point.x) ** 1.6 * 1.2, point.z)) for point in vertices]
    place = move(0.106, -0.096, 0.745) @ turn(-3, 'X')
    figure.add((bent, faces), 'vest', 'LeftThigh', place)
    figure.detail(box(0.070, 0.012, 0.028, centre=(0, -0.018, 0.055)), 'accent', 'LeftThigh', place)


def quilted_sleeve(figure):
    figure.sleeve([(-0.30, 0.040, 0.052), (-0.12, 0.060, 0.066), (0.12, 0.066, 0.069), (0.45, 0.066, 0.068), (0.85, 0.062, 0.064),
                   (1.05, 0.060, 0.064), (1.25, 0.056, 0.058)], 'shirt')
    for t in (0.42, 0.66):
        figure.detail(sleeve_band(t, 0.078 - (t - 0.42) * 0.04), 'quilt', sleeve_weights)
    figure.sleeve([(1.18, 0.052, 0.054), (1.20, 0.066, 0.068), (1.78, 0.053, 0.054), (1.80, 0.040, 0.042)], 'helmet', sleeve_weights)
    figure.detail(box(0.030, 0.085, 0.012, centre=(0, 0, 0.064)), 'visor', sleeve_weights,
                  frame((WRIST - ELBOW).normalized(), ARM_TOP, along_arm(1.46)))


def sleeve_band(t, radius):
    return tube([(along_arm(t), radius, radius + 0.002, 2.2), (along_arm(t + 0.10), radius - 0.003, radius, 2.2)], up=Y, count=10, caps=False)


def breastplate(figure):
    figure.rings([(1.095, 0.170, 0.130), (1.115, 0.188, 0.146), (1.26, 0.198, 0.152, 0.002), (1.38, 0.204, 0.150, 0.004),
                  (1.425, 0.170, 0.126, 0.008)], 'vest', chest_weights, (True, True), squareness=2.9)
    figure.add(curved_plate(1.255, 1.415, -0.158, 0.25, 0.20, 0.040), 'helmet', chest_weights)
    figure.detail(box(0.095, 0.012, 0.030, centre=(0.02, -0.184, 1.345)), 'helmet trim', chest_weights)
    for x in () if figure.far else (-0.075, 0.075):
        figure.pouch((x, -0.166, 1.175), (0.105, 0.052, 0.105), 'pouch', chest_weights, shade(figure.palette['vest'], 0.8), 'accent')


def blast_collar(figure):
    """Stands away from the neck and hides the chin."""
    rows = [level(z, a, b, y, 2.3, figure.sides(12)) for z, a, b, y in
            ((1.415, 0.150, 0.120, 0.010), (1.47, 0.150, 0.138, 0.006), (1.575, 0.124, 0.130, 0.000), (1.575, 0.108, 0.114, 0.000), (1.50, 0.090, 0.09, 0.008))]
    for row in rows[2:4]:
        for point in row:                          # lower in front, so that the face stays free
            point.z -= 0.030 * smoothstep((-point.y - 0.02) / 0.08)
    figure.add(loft(rows[:3], False, False), 'vest', 'Spine2')
    figure.detail(loft(rows[2:], False, False), 'helmet', 'Spine2')


def apron(figure):
    """Plate that hangs from the belt between the thighs."""
    weights = {'Hip': 0.8, 'LeftThigh': 0.1, 'RightThigh': 0.1}
    figure.add(box(0.12, 0.026, 0.17, centre=(0, -0.132, 0.955), top=(1.35, 1)), 'vest', weights)
    figure.detail(box(0.085, 0.010, 0.022, centre=(0, -0.146, 0.905)), 'accent', weights)


def tanks(figure):
    figure.detail(box(0.22, 0.040, 0.25, centre=(0, 0.172, 1.28)), 'vest', chest_weights)
    for x in (0.062, -0.062):
        profile = [(0.030, 0), (0.054, 0.022), (0.054, 0.268), (0.030, 0.292)]
        figure.add(lathe(profile, figure.sides(10), (x, 0.232, 1.135)), 'tank', chest_weights)
        figure.detail(cylinder(0.057, 0.034, 10, centre=(x, 0.232, 1.265)), 'helmet', chest_weights)
        figure.detail(cylinder(0.014, 0.040, 6, centre=(x, 0.232, 1.42)), 'metal', 'Spine2')
    figure.detail(tube([((-0.062, 0.232, 1.455), 0.009, 0.009), ((-0.10, 0.20, 1.49), 0.009, 0.009), ((-0.125, 0.10, 1.47), 0.009, 0.009),
                        ((-0.13, 0.0, 1.43), 0.009, 0.009)], count=5), 'sole', 'Spine2')


def head(figure):
    face.skull(figure, LOOK, hood=figure.palette['mask'])
    face.features(figure, LOOK, ears=False)
    face.scar(figure, LOOK, [(1.612, 0.040), (1.630, 0.047), (1.645, 0.044), (1.6515, 0.046)])
    face_shield(figure)
    helmet(figure)


PUSHED_UP = move(0, -0.004, 1.722) @ turn(-70, 'X') @ move(0, 0, -1.690)


def shield_arc(z, reach):
    angles = [math.radians(angle) for angle in (-74, -50, -25, 0, 25, 50, 74)]
    return [PUSHED_UP @ Vector((math.sin(angle) * 0.110, -0.004 - math.cos(angle) * 0.132 * reach, z)) for angle in angles]


def face_shield(figure):
    """Darker towards its edge, with a band of light."""
    visor, glint = figure.palette['visor'], mix(figure.palette['visor'], figure.palette['glint'], 0.7)
    rows = ((1.578, 0.93), (1.618, 1.0), (1.665, 1.02), (1.708, 0.99))
    arcs = [shield_arc(z, reach) for z, reach in (rows[::3] if figure.far else rows)]
    for i, brightness in enumerate((1.0,) if figure.far else (0.85, 1.0, 1.0)):
        def colour(centre, column, row=i, brightness=brightness):
            return glint if column == 1 else shade(visor, brightness)
        figure.geo.add(loft(arcs[i:i + 2], False, False, closed=False), colour, smooth=False)
    figure.detail(loft([shield_arc(1.570, 0.93), arcs[0]], False, False, closed=False), 'helmet', smooth=False)


SHELL = ((1.640, 0.124, 0.140), (1.672, 0.119, 0.136), (1.735, 0.117, 0.133), (1.790, 0.100, 0.114), (1.828, 0.066, 0.076), (1.842, 0.028, 0.034))


def helmet(figure):
    """Round, with a brim over the shield and a flared guard over the neck."""
    rows = [level(z, a, b, 0.006, 2.2, figure.sides(14)) for z, a, b in SHELL]
    for depth, row in zip((1.0, 1.0, 0.4), rows):
        for point in row:                          # open over the face, long over the neck
            front, behind = smoothstep(-point.y / 0.10), smoothstep((point.y - 0.02) / 0.09)
            point.z += depth * (0.058 * front - 0.040 * behind)
            point.y += depth * 0.018 * behind
    figure.add(loft(rows, False, True), 'helmet')
    inner = [Vector((point.x * 0.86, point.y * 0.86, point.z)) for point in rows[0]]
    figure.add(loft([inner, rows[0]], False, False), 'sole')
    for side in (1, -1):
        figure.add(cylinder(0.032, 0.026, figure.sides(10), centre=(0.108 if side > 0 else -0.134, -0.004, 1.672), axis='x'), 'helmet trim')
    figure.add(box(0.034, 0.060, 0.034, figure.chamfer(0.006), centre=(0.112, -0.050, 1.752)), 'accent')
    figure.detail(box(0.024, 0.006, 0.024, centre=(0.112, -0.082, 1.752)), 'glint')

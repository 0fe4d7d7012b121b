"""Nomad: long orange hood, round goggles, cream scarf, mustard sash, blanket roll on the back, one armoured shoulder."""
from characters import face
from characters.figure import *

PALETTE = {name: hex_colour(value) for name, value in {
    'shirt': '#dc5a1c', 'trousers': '#7a4062', 'vest': '#8f3416', 'pouch': '#6f5132', 'boot': '#7b4a30', 'welt': '#e0c08c', 'stripe': '#d98a3a', 'sole': '#1f1713',
    'glove': '#5a4032', 'pad': '#d9b27a', 'belt': '#2b201a', 'metal': '#77695c', 'skin': '#e0a07a', 'scarf': '#e9d3a0',
    'sash': '#dfa02c', 'hood': '#dc4f10', 'hood lining': '#7a2c18', 'blanket': '#7c8a52', 'accent': '#ffd27d',
    'visor': '#ffb03b', 'glint': '#fff0c0', 'grenade': '#5f7046'}.items()}

LOOK = face.Look(iris=hex_colour('#ffb03b'), brows=hex_colour('#4a2418'), jaw=0.93, nose=(0.9, 0.95, 0.95), smile=0.008, flush=0.2)


def build(figure):
    trunk(figure)
    belt(figure)
    figure.limbs_of_both_sides(limbs)
    shoulder_plate(figure, 'vest')              # left side only: a lopsided outline
    holster(figure, 'belt')
    chest_rig(figure)
    back(figure)
    sash(figure)
    scarf(figure)
    figure.head(head)


def limbs(figure):
    leg(figure)
    boot(figure)
    knee_pad(figure, 'pad', 'vest')
    shin_guard(figure, 'hood')
    cargo_pocket(figure)
    rolled_sleeve(figure)
    glove(figure, 'pouch')


def chest_rig(figure):
    """Leather over a bright shirt: four pouches and crossed braces."""
    figure.rings([(1.13, 0.160, 0.118), (1.14, 0.172, 0.129), (1.285, 0.188, 0.136, 0.002), (1.30, 0.176, 0.126, 0.002)],
                 'vest', chest_weights, (True, True), squareness=2.7)
    for x in (-0.108, -0.036, 0.036, 0.108):
        y = -0.158 + abs(x) ** 1.5 * 0.85
        figure.pouch((x, y, 1.205), (0.062, 0.048, 0.130), 'pouch', chest_weights, shade(figure.palette['pouch'], 0.72), 'accent')
    for side in (1, -1):
        path = [(side * 0.115, -0.128, 1.30), (side * 0.105, -0.118, 1.39), (side * 0.085, -0.070, 1.462), (side * 0.075, 0.01, 1.488),
                (side * 0.060, 0.085, 1.455), (side * 0.02, 0.128, 1.36), (-side * 0.05, 0.132, 1.27)]
        figure.detail(tube([(point, 0.020, 0.008, 4) for point in path], up=(side * 0.2, 0.1, 1), count=4, caps=False), 'vest', 'Spine2')


def back(figure):
    """Rolled blanket over a satchel."""
    figure.add(cylinder(0.062, 0.34, figure.sides(10), figure.chamfer(0.014), centre=(-0.17, 0.185, 1.40), axis='x'), 'blanket', 'Spine2')
    for x in (0.088, -0.112):
        figure.detail(lathe([(0.067, 0), (0.067, 0.024)], 8, (x, 0.185, 1.40), 'x', False, False), 'vest', 'Spine2')
    figure.add(box(0.27, 0.105, 0.21, centre=(0, 0.185, 1.245), top=(0.94, 0.85)), 'pouch', chest_weights)
    figure.detail(box(0.275, 0.112, 0.085, centre=(0, 0.186, 1.315)), shade(figure.palette['pouch'], 0.78), chest_weights)
    for x in (0.07, -0.07):
        figure.detail(box(0.024, 0.012, 0.10, centre=(x, 0.243, 1.27)), 'vest', chest_weights)


def sash(figure):
    figure.rings([(1.080, 0.174, 0.128), (1.130, 0.172, 0.126), (1.140, 0.158, 0.112)], 'sash', 'Spine1')
    figure.add(box(0.075, 0.014, 0.25, centre=(0.125, -0.118, 0.975), top=(0.75, 1)), 'sash', tail_weights)
    figure.detail(box(0.080, 0.016, 0.022, centre=(0.125, -0.118, 0.872)), 'scarf', tail_weights)
    for x in (-0.155, -0.185):
        figure.detail(icosphere(0.030, 1, centre=(x, -0.055 - (x + 0.155) * 1.5, 1.045), stretch=(1, 1, 1.25)), 'grenade', 'Hip')


def scarf(figure):
    """Thick folds with a point on the chest."""
    figure.rings([(1.435, 0.105, 0.100, 0.008), (1.455, 0.122, 0.118, 0.004), (1.495, 0.112, 0.108), (1.53, 0.088, 0.092), (1.55, 0.065, 0.07)],
                 'scarf', limb_weights('Spine2', ('Neck', 0.05)), (True, True), count=10, squareness=2)
    rows = (((-0.085, -0.100, 1.475), (0.085, -0.100, 1.475), (0.08, -0.080, 1.480), (-0.08, -0.080, 1.480)),
            ((-0.055, -0.142, 1.405), (0.055, -0.142, 1.405), (0.055, -0.125, 1.405), (-0.055, -0.125, 1.405)),
            ((-0.008, -0.150, 1.335), (0.008, -0.150, 1.335), (0.008, -0.136, 1.335), (-0.008, -0.136, 1.335)))
    figure.add(loft([[Vector(point) for point in row] for row in rows[::-1]]), shade(figure.palette['scarf'], 0.93), 'Spine2')


def head(figure):
    face.skull(figure, LOOK, hair=LOOK.brows)
    face.features(figure, LOOK, eyes=False, ears=False)
    for side in (1, -1):
        goggle(figure, side)
    figure.detail(box(0.024, 0.012, 0.014, centre=(0, -0.108, 1.690)), 'sole')
    figure.detail(loft([level(z, 0.0865, 0.101, -0.004, 2.2) for z in (1.675, 1.707)], False, False), 'sole')
    hood(figure)


def goggle(figure, side):
    place = move(side * 0.036, -0.094, 1.690) @ turn(side * 14, 'Z') @ turn(90, 'X')
    count = figure.sides(8)
    figure.detail(lathe([(0.034, 0), (0.036, 0.012), (0.032, 0.026), (0.026, 0.026)], count, cap_start=False, cap_end=False), 'sole', matrix=place)
    figure.add(lathe([(0.027, 0.021), (0.016, 0.025)], count, cap_start=False), 'visor', matrix=place)
    figure.detail(lathe([(0.012, 0.0255), (0.002, 0.026)], 6, cap_start=False), 'glint', matrix=place @ move(-0.006, 0.006, 0))


HOOD = ((1.475, 0.128, 0.132, 0.020, 60, 0.0), (1.525, 0.100, 0.108, 0.014, 54, 0.0), (1.60, 0.103, 0.116, 0.008, 48, 0.004),
        (1.68, 0.109, 0.122, 0.004, 42, 0.012), (1.755, 0.102, 0.114, 0.002, 32, 0.020), (1.812, 0.074, 0.088, 0.004, 20, 0.026),
        (1.843, 0.034, 0.048, 0.010, 8, 0.030))


def hood_row(z, a, b, y, opening, point, count=10):
    """Open ring round the head: `opening` degrees stay free on each side of the face, `point` draws the back out."""
    row = []
    for i in range(count + 1):
        angle = math.radians(-90 + opening + (360 - 2 * opening) * i / count)
        row.append(Vector((math.cos(angle) * a, y + math.sin(angle) * b + point * max(0.0, math.sin(angle)) ** 3, z)))
    return row


def hood(figure, rows=HOOD):
    count = figure.sides(10)
    rows = rows[::2] if figure.far else rows
    outer = [hood_row(*row, count) for row in rows]
    inner = [hood_row(z, a - 0.012, b - 0.012, y, opening + 2, point, count) for z, a, b, y, opening, point in rows[:-1]]
    figure.add(loft(outer, False, True, closed=False), 'hood', smooth=figure.far)
    vertices, faces = loft(inner, False, False, closed=False)
    figure.add((vertices, [face[::-1] for face in faces]), 'hood lining')
    edge = [row[0] for row in outer] + [row[-1] for row in outer][::-1]
    brim = [(point + Vector((0, -0.003, 0)), 0.009, 0.009) for point in edge]
    figure.detail(tube(brim, up=(0, 1, 0.3), count=4), shade(figure.palette['hood'], 1.15))

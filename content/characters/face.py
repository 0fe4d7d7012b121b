"""Faces of those who show theirs: large eyes under strong brows, so that one sees from three metres that somebody looks at one. They are of good cheer:
friends stand beside one before each round, and all of them frowned."""
from characters.figure import *

WHITE, IRIS = hex_colour('#f6f1e6'), hex_colour('#2b1d1a')
SKULL = [(1.545, 0.052, 0.058, -0.008), (1.580, 0.068, 0.084, -0.016), (1.625, 0.078, 0.094, -0.013), (1.68, 0.083, 0.097, -0.004), (1.75, 0.080, 0.094)]


def skull(figure):
    figure.rings(SKULL, 'skin', None, (True, True), squareness=2.2)


def hair(figure):
    """Under a hood, where a bare forehead would be higher than the face."""
    figure.rings([(1.712, 0.084, 0.100, -0.002), (1.722, 0.088, 0.104, 0.000), (1.765, 0.080, 0.094, 0.002)], 'beard', None, (True, True), squareness=2.2)


def features(figure, brow, mouth=True):
    """Eyes, brows, a nose, and a mouth unless something covers it. brow: a colour."""
    skin = figure.palette['skin']
    for side in (1, -1):
        place = move(side * 0.040, -0.0890, 1.672) @ turn(side * 33, 'Z')        # on the flat part beside the nose
        figure.detail(patch(0.036, 0.022, -0.0010), shade(skin, 0.70), matrix=place)
        figure.detail(patch(0.031, 0.017, -0.0022), WHITE, matrix=place)
        figure.detail(patch(0.013, 0.017, -0.0034, side * -0.002), IRIS, matrix=place)
        figure.detail(box(0.041, 0.012, 0.0095, centre=(0, -0.003, 0.0195)), brow, matrix=place @ turn(side * 5, 'Y'))
    figure.detail(box(0.025, 0.030, 0.042, 0.006, centre=(0, -0.106, 1.650), top=(0.55, 0.45)), shade(skin, 1.10))
    if mouth:
        for side in (1, -1):
            figure.detail(smile(side), shade(skin, 0.55))


def smile(side):
    """Half of a mouth, from its middle to its corner."""
    corners = [Vector((0, -0.1035, 1.6005)), Vector((side * 0.023, -0.1035, 1.6085)), Vector((side * 0.023, -0.1035, 1.6135)), Vector((0, -0.1035, 1.6085))]
    return corners, [[0, 1, 2, 3] if side > 0 else [3, 2, 1, 0]]


def patch(width, height, y=0.0, x=0.0, z=0.0):
    """A flat shape that looks forward."""
    return [Vector((x + a * width / 2, y, z + b * height / 2)) for a, b in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [[0, 1, 2, 3]]


def beard(figure, length=0.0):
    """From ear to ear, with a moustache. length: how far it falls over the collar."""
    tip = [(1.566 - length, 0.034, 0.036, -0.108)] if length else [(1.554, 0.036, 0.050, -0.034)]
    figure.rings([*tip, (1.572, 0.067, 0.085, -0.020), (1.608, 0.079, 0.099, -0.016), (1.622, 0.0795, 0.0965, -0.014), (1.626, 0.074, 0.088, -0.012)],
                 'beard', None, (True, False), squareness=2.1)
    moustache(figure)


def moustache(figure):
    figure.detail(box(0.062, 0.016, 0.013, 0.004, centre=(0, -0.112, 1.624), top=(0.6, 1)), shade(figure.palette['beard'], 1.15))

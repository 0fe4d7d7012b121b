"""What stands on the sills of windows at the height of the eyes: somebody's cat, or a herb in its pot. Both are small, and the glass behind them is
solid, so that bullets end there."""
from mathutils import Vector

from kit import lathe, shade

from levels.parts.plants import looking, rosette

FUR = ('#f1ebe0', '#3a3d46', '#a7a3a0', '#f1ebe0')


def cat(level, place, numbers):
    """Sits and looks into the street, its tail over the edge."""
    fur, dark, lean = level.colour(numbers.choice(FUR)), level.colour('iron'), numbers.uniform(-0.02, 0.02)
    level.add('Round', lathe([(0.100, 0.0), (0.050, 0.25)], 6, cap_start=False, cap_end=False), lambda _, number: shade(fur, (0.90, 1.0)[number % 2]), place)
    head = Vector((lean, -0.035, 0.285))
    level.add('Round', lathe([(0.040, -0.055), (0.072, -0.005), (0.050, 0.050)], 6, head, cap_start=False), fur, place)
    for side in (-1, 1):
        ear = [head + Vector((side * x, -0.02, z)) for x, z in ((0.010, 0.035), (0.066, 0.020), (0.056, 0.105))]
        level.add('Round', (ear, [(0, 1, 2)[::side]]), shade(fur, 0.92), place)
        eye = [head + Vector((side * 0.028 + x, -0.074, z)) for x, z in ((-0.012, 0.0), (0.012, 0.0), (0.012, 0.020), (-0.012, 0.020))]
        level.add('Round', (eye, [(0, 1, 2, 3)]), '#e9c84a' if fur[0] < 0.5 else dark, place)
    tail = [(0.060, 0.02), (0.090, 0.02), (0.105, -0.16), (0.070, -0.24), (0.055, -0.22), (0.080, -0.15)]
    level.add('Round', ([Vector((x, -0.115, z)) for x, z in tail[::-1]], [tuple(range(6))]), shade(fur, 0.9), place)


def herb(level, place, numbers):
    glaze = shade(level.colour(numbers.choice(('white', 'teal', 'blue', 'terra'))), numbers.uniform(0.92, 1.04))
    level.add('Props', lathe([(0.055, 0.0), (0.078, 0.12)], 5, cap_start=False), glaze, place)
    for k, ahead in enumerate(((0.8, -0.4, 0.7), (-0.5, -0.5, 1.0))):
        rosette(level, place @ looking((ahead[0] * 0.04, ahead[1] * 0.04, 0.17 + 0.03 * k), ahead, k), 0.16, ('leaf', 'leaf2')[k])

"""What Frostwick's walls show: carved wood, painted barns, and what is waiting for snow or for spring."""
import math

from kit import mix, shade

from levels.parts.emblems import disc, star
from levels.parts.painters.strokes import COMMON, LEAF, Piece, accents, clipped, faded, hole, laid, limb, oval, rectangle, strip
from levels.parts.props import LETTERS
from levels.scene import shines


def carving(wall, town, numbers):
    """A carved board: two hearts, a flower, and a notched rim."""
    wood, light = town.colours['crate2'], town.colours['white']
    yield rectangle(-0.76, 0.76, -0.34, 0.34), shade(wood, 0.82), 0
    yield rectangle(-0.70, 0.70, -0.26, 0.26), wood, 1
    for k in range(12):
        for z, up in ((-0.34, 1), (0.34, -1)):
            x = -0.70 + 1.4 * (k + 0.5) / 12
            yield [(x - 0.045, z), (x, z + 0.06 * up), (x + 0.045, z)], light, 1
    heart = [(0, -0.20), (0.18, 0.02), (0.17, 0.14), (0.09, 0.19), (0, 0.11), (-0.09, 0.19), (-0.17, 0.14), (-0.18, 0.02)]
    for x in (-0.46, 0.46):
        yield laid(heart, x, 0), mix(light, town.colours['pink2'], 0.75), 2
    for k in range(6):
        yield laid(LEAF, 0, 0, 60 * k, 0.30), light, 2
    yield disc(0.055, 7), town.colours['yellow'], 3


def deer(wall, town, numbers):
    """Painted: it leaps over a fir tree."""
    first, second, _ = accents(town)
    flip, shown = numbers.choice((-1, 1)), faded(wall, first, 0.66)
    body = [(-0.52, 0.02), (-0.30, -0.16), (0.10, -0.12), (0.26, 0.02), (0.38, 0.26), (0.56, 0.26), (0.58, 0.34), (0.40, 0.44), (0.28, 0.38), (0.10, 0.14), (-0.36, 0.16), (-0.54, 0.12)]
    yield laid(body, flip=flip), shown, 0
    for leg in ([(0.10, -0.06, 0.05), (0.40, -0.12, 0.030), (0.54, -0.32, 0.014)], [(0.04, -0.08, 0.05), (0.26, -0.24, 0.028), (0.30, -0.44, 0.014)],
                [(-0.44, 0.04, 0.07), (-0.60, -0.18, 0.034), (-0.82, -0.34, 0.014)], [(-0.36, 0.0, 0.07), (-0.44, -0.26, 0.032), (-0.66, -0.46, 0.014)]):
        yield laid(limb(leg), flip=flip), shade(shown, 0.94), 0
    for horn in ([(0.36, 0.42, 0.020), (0.26, 0.58, 0.016), (0.34, 0.76, 0.006)], [(0.28, 0.54, 0.014), (0.12, 0.66, 0.005)], [(0.38, 0.42, 0.020), (0.46, 0.58, 0.014), (0.44, 0.74, 0.006)]):
        yield laid(limb(horn), flip=flip), shown, 0
    for z, half in ((-0.74, 0.24), (-0.58, 0.18), (-0.44, 0.11)):
        yield laid([(-0.10 - half, z), (-0.10 + half, z), (-0.10, z + 0.24)], flip=flip), faded(wall, second, 0.7), 1


def snowshoes(wall, town, numbers):
    """A pair, crossed, of bent wood and cord."""
    for degrees, coat in ((24, 0), (-24, 3)):
        yield laid(oval(0.22, 0.46, 14, 0, 0.12), 0, 0, degrees), town.colours['crate2'], coat
        yield laid(oval(0.17, 0.40, 12, 0, 0.12), 0, 0, degrees), mix(wall, town.colours['white'], 0.4), coat + 1
        yield laid([(-0.05, -0.30), (0.05, -0.30), (0.02, -0.72), (-0.02, -0.72)], 0, 0, degrees), town.colours['crate2'], coat
        for z in (-0.12, 0.04, 0.20, 0.36):
            yield laid(strip(-0.17, z, 0.17, z + 0.06, 0.018), 0, 0, degrees), accents(town)[0], coat + 2


def bells(wall, town, numbers):
    """The cows are in their stable until spring."""
    yield rectangle(-0.72, 0.72, 0.44, 0.54), town.colours['crate2'], 0
    for x, size, colour in zip((-0.46, 0.04, 0.50), (1.0, 1.2, 0.85), accents(town)):
        yield [(x - 0.15 * size, 0.02), (x + 0.15 * size, 0.02), (x + 0.10 * size, 0.50), (x - 0.10 * size, 0.50)], colour, 1
        yield rectangle(x - 0.13 * size, x + 0.13 * size, 0.20, 0.28), town.colours['white'], 2
        bell = [(-0.21, -0.46), (0.21, -0.46), (0.17, -0.06), (0.10, 0.04), (-0.10, 0.04), (-0.17, -0.06)]
        yield laid(bell, x, 0.02, 0, size), shade(town.colours['yellow'], 0.86), 3
        yield laid([(-0.21, -0.46), (-0.06, -0.46), (-0.05, 0.04), (-0.10, 0.04), (-0.17, -0.06)], x, 0.02, 0, size), town.colours['yellow'], 4
        yield disc(0.05 * size, 6, x, 0.02 - 0.49 * size), town.colours['iron'], 2


def barn_star(wall, town, numbers):
    """Eight points in light and shade: each farm has its own."""
    first, second, _ = accents(town)
    yield rectangle(-0.62, 0.62, -0.62, 0.62), town.colours['white'], 0
    yield rectangle(-0.56, 0.56, -0.56, 0.56), mix(first, town.colours['white'], 0.12), 1
    for k in range(8):
        a, b, c = (math.pi * (k + turn) / 4 for turn in (0, 0.5, -0.5))
        tip = (0.52 * math.cos(a), 0.52 * math.sin(a))
        yield [(0, 0), tip, (0.24 * math.cos(b), 0.24 * math.sin(b))], (town.colours['white'], town.colours['yellow'])[k % 2], 2
        yield [(0, 0), (0.24 * math.cos(c), 0.24 * math.sin(c)), tip], (mix(town.colours['white'], second, 0.35), shade(town.colours['yellow'], 0.78))[k % 2], 2


def edelweiss(wall, town, numbers):
    """Painted by somebody who has been up there."""
    green = faded(wall, town.colours['leaf'], 0.75)
    for x, z, size, foot in ((-0.34, 0.22, 0.36, -0.08), (0.34, 0.34, 0.30, 0.08), (0.06, -0.18, 0.42, 0.0)):
        yield limb([(foot, -0.72, 0.022), (x * 0.6, -0.30, 0.018), (x, z, 0.014)]), green, 0
        yield star(8, size, size * 0.44, x, z), mix(town.colours['white'], wall, 0.1), 1
        yield star(8, size * 0.66, size * 0.32, x, z), mix(town.colours['white'], green, 0.22), 2
        for u, v in ((0, 0), (0.07, 0.03), (-0.05, 0.06), (0.01, -0.07)):
            yield disc(0.045, 6, x + u, z + v), town.colours['yellow'], 3
    for x, degrees in ((-0.06, 150), (0.08, 28)):
        yield laid(LEAF, x, -0.60, degrees, 0.62), green, 0


def peaks(wall, town, numbers):
    """Painted: what one sees from the pass, in four tones."""
    first, second, _ = accents(town)
    flip = numbers.choice((-1, 1))
    yield laid(disc(0.20, 12, 0.34, 0.40), flip=flip), faded(wall, town.colours['yellow'], 0.7), 0
    for outline, colour, share in (([(-0.94, -0.44), (0.62, -0.44), (-0.16, 0.62)], first, 0.42), ([(-0.10, -0.44), (0.94, -0.44), (0.46, 0.18)], first, 0.58),
                                   ([(-0.94, -0.66), (0.94, -0.66), (0.94, -0.34), (0.30, -0.24), (-0.40, -0.38), (-0.94, -0.26)], second, 0.55)):
        yield laid(outline, flip=flip), faded(wall, colour, share), 1
    for snow in ([(-0.39, 0.30), (-0.24, 0.36), (-0.12, 0.24), (0.04, 0.35), (-0.16, 0.62)], [(0.28, -0.02), (0.42, 0.02), (0.64, -0.04), (0.46, 0.18)]):
        yield laid(snow, flip=flip), town.colours['white'], 2


def firs(wall, town, numbers):
    """Painted: three of them in the snow, by the light of the moon."""
    first, second, _ = accents(town)
    flip = numbers.choice((-1, 1))
    yield laid(disc(0.58, 14, 0.08, 0.12), flip=flip), mix(wall, first, 0.22), 0
    for x, foot, size in ((-0.40, -0.52, 0.78), (0.16, -0.58, 1.10), (0.56, -0.52, 0.62)):
        for half, low, high in ((0.32, 0.0, 0.62), (0.24, 0.36, 0.98)):
            yield laid([(x - half * size, foot + low * size), (x + half * size, foot + low * size), (x, foot + high * size)], flip=flip), faded(wall, second, 0.60 + 0.1 * (low > 0)), 1
    yield laid([(-0.80, -0.70), (0.80, -0.70), (0.72, -0.52), (0.20, -0.44), (-0.34, -0.50), (-0.74, -0.46)], flip=flip), town.colours['white'], 2


def toboggan(wall, town, numbers):
    """A child's sledge on its hook: slats between two runners that curl up in front."""
    first, second, _ = accents(town)
    wood, steel = town.colours['wood3'], town.colours['iron']
    yield rectangle(-0.05, 0.05, 0.62, 0.74), steel, 0
    for side in (-1, 1):
        runner = [(0.30, -0.66, 0.034), (0.31, 0.30, 0.034), (0.26, 0.52, 0.032), (0.14, 0.64, 0.028), (0.02, 0.66, 0.026)]
        yield laid(limb(runner), flip=side), first, 1
    for k in range(4):
        yield rectangle(-0.36, 0.36, -0.56 + 0.25 * k, -0.39 + 0.25 * k), shade(wood, (1.0, 0.9)[k % 2]), 2
        for x in (-0.30, 0.30):
            yield disc(0.022, 6, x, -0.475 + 0.25 * k), steel, 3
    yield limb([(-0.27, 0.50, 0.014), (0.0, 0.36, 0.014), (0.27, 0.50, 0.014)]), second, 3


def poster(wall, town, numbers):
    """Come and see us: the lift's cabin before the highest peak."""
    sky, snow, dark = mix(town.colours['blue'], town.colours['white'], 0.48), town.colours['white'], town.colours['blue']
    yield rectangle(-0.66, 0.66, -0.78, 0.78), town.colours['crate2'], 0
    yield rectangle(-0.60, 0.60, -0.72, 0.72), sky, 1
    yield disc(0.17, 10, 0.34, 0.42), town.colours['yellow'], 2
    yield [(-0.60, -0.40), (0.08, -0.40), (-0.14, 0.56)], snow, 2
    yield [(0.08, -0.40), (0.60, -0.40), (-0.14, 0.56)], mix(dark, snow, 0.35), 2
    yield [(-0.60, -0.44), (0.60, -0.44), (0.60, -0.16), (0.10, -0.34), (-0.60, -0.22)], town.colours['green'], 3
    yield strip(-0.60, -0.06, 0.60, 0.30, 0.016), town.colours['night'], 4
    yield strip(0.10, -0.02, 0.10, 0.15, 0.02), town.colours['night'], 4
    yield [(-0.10, -0.20), (0.30, -0.20), (0.32, -0.02), (-0.12, -0.02)], town.colours['teal'], 5
    yield rectangle(-0.07, 0.27, -0.11, -0.04), snow, 6
    yield rectangle(-0.60, 0.60, -0.72, -0.44), snow, 4
    for x, half in ((-0.36, 0.13), (-0.08, 0.11), (0.24, 0.17)):                   # too far away to read
        yield rectangle(x - half, x + half, -0.63, -0.53), dark, 5


def crossed_skis(wall, town, numbers):
    """A pair that has won something, with its poles and a ribbon."""
    first, second, _ = accents(town)
    for degrees, coat in ((28, 0), (-28, 3)):
        yield laid([(-0.05, -0.76), (0.05, -0.76), (0.055, 0.56), (0.03, 0.72), (0.0, 0.80), (-0.03, 0.72), (-0.055, 0.56)], 0, 0, degrees), first, coat
        yield laid(rectangle(-0.052, 0.052, 0.30, 0.46), 0, 0, degrees), town.colours['white'], coat + 1
        yield laid(rectangle(-0.058, 0.058, -0.16, 0.06), 0, 0, degrees), town.colours['night'], coat + 1
    for side in (-1, 1):
        yield [(0, -0.22), (0.17 * side, -0.62), (0.06 * side, -0.58), (0.0, -0.66)][::side], shade(town.colours['yellow'], 0.84), 6
    yield disc(0.15, 10, 0, -0.10), town.colours['yellow'], 7
    yield star(6, 0.10, 0.05, 0, -0.10), town.colours['white'], 8


def mittens(wall, town, numbers):
    """Three of them hang up to dry: the fourth lies in the snow somewhere."""
    first, second, _ = accents(town)
    yield strip(-0.80, 0.40, 0.80, 0.40, 0.022), town.colours['night'], 0
    hand = [(-0.17, 0.36), (-0.19, -0.08), (-0.15, -0.26), (0.0, -0.34), (0.14, -0.26), (0.18, -0.06), (0.34, 0.06), (0.32, 0.18), (0.24, 0.20), (0.16, 0.12), (0.15, 0.36)]
    for x, flip, colour, band in ((-0.50, -1, first, town.colours['yellow']), (0.02, 1, first, town.colours['yellow']), (0.52, 1, second, town.colours['white'])):
        yield laid(hand, x, 0, 0, 0.92, flip), colour, 1
        yield laid(rectangle(-0.19, 0.18, 0.20, 0.40), x, 0, 0, 0.92, flip), band, 2
        yield laid(star(6, 0.10, 0.04), x, -0.06, 0, 0.92), town.colours['white'], 2


def wreath(wall, town, numbers):
    """Fir twigs, berries and a ribbon: somebody has left it there since the feast."""
    red = town.colours['red']
    yield strip(0, 0.36, 0, 0.66, 0.03), town.colours['night'], 0
    yield star(15, 0.52, 0.40), town.colours['leaf3'], 1
    yield laid(star(15, 0.47, 0.35), degrees=12), town.colours['leaf2'], 2
    yield disc(0.27, 11), wall, 3
    for k in range(5):
        a = 2 * math.pi * (k + 0.75) / 5
        yield disc(0.045, 6, 0.38 * math.cos(a), 0.38 * math.sin(a)), red, 3
    for side in (-1, 1):
        yield [(0, -0.40), (0.20 * side, -0.68), (0.07 * side, -0.66), (0, -0.58)][::side], shade(red, 0.82), 3
        yield [(0, -0.38), (0.24 * side, -0.50), (0.24 * side, -0.26)][::side], red, 4


def lamp(wall, town, numbers):
    """For those who come home late: it burns on its hook all winter."""
    iron, flip = town.colours['night'], numbers.choice((-1, 1))
    for shape in (rectangle(-0.40, -0.32, 0.10, 0.70), strip(-0.36, 0.60, 0.14, 0.60, 0.045), strip(-0.34, 0.30, -0.02, 0.60, 0.035), strip(0.08, 0.60, 0.08, 0.34, 0.025)):
        yield laid(shape, flip=flip), iron, 0
    yield laid([(-0.16, 0.18), (0.32, 0.18), (0.16, 0.36), (0.0, 0.36)], flip=flip), iron, 1
    yield laid([(-0.06, -0.36), (0.22, -0.36), (0.28, 0.18), (-0.12, 0.18)], flip=flip), iron, 1
    for x in (-0.025, 0.095):
        yield laid([(x + 0.005, -0.30), (x + 0.085, -0.30), (x + 0.10, 0.13), (x - 0.01, 0.13)], flip=flip), shines(town.colours['glass2']), 2
    yield laid(rectangle(-0.09, 0.25, -0.42, -0.36), flip=flip), iron, 2


def bloom(wall, town, numbers):
    """From a stencil, as there is one beside most windows: a tulip or a star on its stem."""
    stem, flower = faded(wall, accents(town)[numbers.randrange(3)], 0.42), faded(wall, town.colours['red'], 0.5)
    shapes = [(strip(0, -0.52, 0, 0.10, 0.035), stem, 0), (rectangle(-0.14, 0.14, -0.58, -0.52), stem, 0)]
    for side in (-1, 1):
        shapes.append(([(0.0, -0.40), (0.17 * side, -0.33), (0.26 * side, -0.06), (0.07 * side, -0.18)][::side], stem, 0))
        shapes.append(([(0.0, -0.14), (0.11 * side, -0.08), (0.16 * side, 0.08), (0.04 * side, 0.0)][::side], stem, 0))
    if numbers.random() < 0.5:
        shapes.append(([(0, 0.02), (0.14, 0.10), (0.16, 0.42), (0.07, 0.27), (0, 0.46), (-0.07, 0.27), (-0.16, 0.42), (-0.14, 0.10)], flower, 1))
    else:
        shapes += [(star(6, 0.20, 0.11, 0, 0.24), flower, 1), (disc(0.055, 6, 0, 0.24), faded(wall, town.colours['yellow'], 0.7), 2)]
    for outline, colour, coat in shapes:
        yield laid(outline, size=0.76), colour, coat


def rubble(wall, town, numbers):
    """Where frost has taken the plaster off: the wall behind it is of stones from the field."""
    outline, stone = hole(0.84, 0.58, numbers), mix(wall, town.colours['stone2'], 0.62)
    inner = [(x + 0.008, z - 0.014) for x, z in outline]                  # the edge throws a shadow at its top
    yield outline, shade(wall, 0.62), 0
    yield inner, shade(stone, 0.78), 1
    for row in range(-4, 4):
        x, z = -0.9 + 0.1 * (row % 3), 0.15 * row
        while x < 0.84:
            long = numbers.uniform(0.20, 0.36)
            crook = [numbers.uniform(0.0, 0.028) for _ in range(4)]
            worn = [(x + crook[0], z), (x + long - 0.018, z + crook[1]), (x + long - 0.018 - crook[2], z + 0.136), (x, z + 0.136 - crook[3])]
            if len(part := clipped(worn, inner)) > 2:
                yield part, shade(stone, numbers.uniform(0.94, 1.14)), 2
            x += long


# ---- what farmers hang in their barn

def forks(wall, town, numbers):
    """A hay fork, a wooden rake and a snow shovel on one rail."""
    steel, wood, light = town.colours['iron'], town.colours['wood2'], town.colours['wood3']
    yield rectangle(-0.80, 0.80, 0.56, 0.66), shade(wood, 0.8), 0
    for x in (-0.52, 0.02, 0.54):
        yield rectangle(x - 0.024, x + 0.024, -0.40, 0.74), light, 1
    yield rectangle(-0.70, -0.34, -0.42, -0.36), steel, 2
    for x in (-0.68, -0.52, -0.36):
        yield [(x - 0.022, -0.38), (x - 0.006, -0.80), (x + 0.006, -0.80), (x + 0.022, -0.38)], steel, 2
    yield rectangle(-0.26, 0.30, -0.46, -0.37), wood, 2
    for k in range(6):
        yield rectangle(-0.24 + 0.096 * k, -0.20 + 0.096 * k, -0.60, -0.44), wood, 2
    yield [(0.34, -0.34), (0.74, -0.34), (0.76, -0.78), (0.32, -0.78)], town.colours['blue'], 2
    yield rectangle(0.32, 0.76, -0.80, -0.73), steel, 3


def harness(wall, town, numbers):
    """A padded collar with its reins and bells."""
    leather, first, brass = town.colours['dark'], accents(town)[2], town.colours['yellow']
    yield rectangle(-0.14, 0.14, 0.66, 0.78), town.colours['wood2'], 0
    yield oval(0.50, 0.72, 14), first, 1
    yield oval(0.42, 0.64, 14), shade(first, 0.78), 2
    yield oval(0.25, 0.46, 12, 0, -0.02), wall, 3
    for k in range(8):
        a = math.pi * (k + 0.5) / 4
        yield disc(0.045, 6, 0.375 * math.cos(a), 0.59 * math.sin(a)), brass, 4
    for side in (-1, 1):
        yield limb([(0.30 * side, 0.56, 0.026), (0.62 * side, 0.30, 0.024), (0.70 * side, -0.30, 0.024), (0.54 * side, -0.74, 0.022)]), leather, 0
        yield disc(0.075, 8, 0.54 * side, -0.72), brass, 1


def saw(wall, town, numbers):
    """A bow saw and the axe that goes with it."""
    steel, wood, first = mix(town.colours['iron'], town.colours['white'], 0.55), town.colours['wood3'], accents(town)[0]
    yield limb([(-0.50, 0.10, 0.030), (-0.44, 0.36, 0.026), (-0.20, 0.50, 0.024), (0.20, 0.50, 0.024), (0.44, 0.36, 0.026), (0.50, 0.10, 0.030)]), first, 1
    teeth = [(0.48 - 0.96 * k / 32, 0.075 if k % 2 else 0.05) for k in range(33)]
    yield [(-0.48, 0.115), *reversed(teeth), (0.48, 0.115)], steel, 0
    yield limb([(0.50, 0.06, 0.034), (0.53, 0.20, 0.040), (0.50, 0.34, 0.034)]), wood, 2
    yield laid(rectangle(-0.52, 0.50, -0.026, 0.026), 0, -0.38, 10), wood, 1
    yield laid([(0.34, -0.05), (0.46, -0.05), (0.50, -0.22), (0.28, -0.20), (0.30, 0.04), (0.44, 0.06)], 0, -0.38, 10), shade(steel, 0.82), 2
    yield laid([(0.28, -0.20), (0.50, -0.22), (0.51, -0.26), (0.27, -0.24)], 0, -0.38, 10), town.colours['white'], 3


def wheel(wall, town, numbers):
    """Of a cart, taken off until the snow is gone."""
    wood, light = town.colours['wood2'], town.colours['wood3']
    yield disc(0.76, 16), wood, 0
    yield disc(0.62, 16), wall, 1
    for k in range(4):
        yield laid(rectangle(-0.64, 0.64, -0.038, 0.038), 0, 0, 45 * k + 12), light, 2 + k % 2
    yield disc(0.17, 8), wood, 4
    yield disc(0.07, 6), town.colours['iron'], 5


def shelf(wall, town, numbers):
    """Two boards with a lamp, jars, a bucket and folded blankets."""
    wood = town.colours['wood2']
    for z in (-0.52, 0.14):
        yield rectangle(-0.84, 0.84, z - 0.07, z), wood, 1
        for x in (-0.62, 0.62):
            yield [(x - 0.03, z - 0.07), (x + 0.03, z - 0.07), (x + 0.03, z - 0.24), (x - 0.03, z - 0.24)], shade(wood, 0.75), 0
    for x, colour in ((-0.64, 'blue'), (-0.36, 'white'), (0.56, 'teal')):
        yield [(x - 0.11, 0.14), (x + 0.11, 0.14), (x + 0.12, 0.40), (x + 0.07, 0.46), (x - 0.07, 0.46), (x - 0.12, 0.40)], town.colours[colour], 1
        yield rectangle(x - 0.08, x + 0.08, 0.46, 0.52), town.colours['hay'], 1
    yield [(-0.02, 0.14), (0.26, 0.14), (0.22, 0.46), (0.02, 0.46)], town.colours['night'], 1
    yield rectangle(0.04, 0.20, 0.19, 0.41), shines(town.colours['glass2']), 2
    yield [(0.02, 0.46), (0.22, 0.46), (0.12, 0.60)], town.colours['night'], 1
    yield [(-0.74, -0.52), (-0.40, -0.52), (-0.34, -0.16), (-0.80, -0.16)], mix(town.colours['iron'], town.colours['white'], 0.5), 1
    yield rectangle(-0.79, -0.35, -0.26, -0.21), town.colours['iron'], 2
    for k, colour in enumerate(('blue', 'white', 'mustard', 'teal')):
        yield rectangle(-0.10 + 0.02 * (k % 2), 0.66 - 0.03 * (k % 2), -0.52 + 0.09 * k, -0.44 + 0.09 * k), town.colours[colour], 1


def blanket(wall, town, numbers):
    """A horse's, hung up to dry."""
    white, (first, second, _) = town.colours['white'], accents(town)
    yield rectangle(-0.80, 0.80, 0.62, 0.70), town.colours['wood2'], 0
    for k, colour in enumerate((first, white, second, white, town.colours['mustard'], white, first)):
        yield [(-0.66 + 0.19 * k, -0.62), (-0.47 + 0.19 * k, -0.62), (-0.47 + 0.19 * k, 0.68), (-0.66 + 0.19 * k, 0.68)], colour, 1
    for k in range(7):
        yield [(-0.64 + 0.19 * k, -0.62), (-0.64 + 0.19 * k, -0.74), (-0.50 + 0.19 * k, -0.74), (-0.50 + 0.19 * k, -0.62)], shade(white, 0.85), 1


def site(letter):
    """The letter of a place, on a white field."""
    def draw(wall, town, numbers):
        yield disc(0.80, 18), town.colours['red'], 0
        yield disc(0.70, 18), town.colours['white'], 1
        for stroke in LETTERS[letter]:
            yield [(x * 0.46, z * 0.46 - 0.02) for x, z in stroke], town.colours['red'], 2
    return Piece(draw, 0.82, 0.82, False)


SITES = {letter: site(letter) for letter in 'AB'}
BARN = {
    'forks': Piece(forks, 0.82, 0.82), 'harness': Piece(harness, 0.74, 0.80), 'saw': Piece(saw, 0.60, 0.66), 'wheel': Piece(wheel, 0.78, 0.78),
    'shelf': Piece(shelf, 0.86, 0.78), 'blanket': Piece(blanket, 0.82, 0.76)}
PIECES = {
    'carving': Piece(carving, 0.78, 0.36), 'deer': Piece(deer, 0.84, 0.78, False), 'snowshoes': Piece(snowshoes, 0.52, 0.74),
    'bells': Piece(bells, 0.74, 0.62), 'barn star': Piece(barn_star, 0.62, 0.62), 'edelweiss': Piece(edelweiss, 0.72, 0.74, False),
    'peaks': Piece(peaks, 0.96, 0.68, False), 'firs': Piece(firs, 0.82, 0.72, False), 'toboggan': Piece(toboggan, 0.40, 0.74), 'poster': Piece(poster, 0.68, 0.80), 'crossed skis': Piece(crossed_skis, 0.46, 0.76),
    'mittens': Piece(mittens, 0.84, 0.44), 'wreath': Piece(wreath, 0.54, 0.68), 'lamp': Piece(lamp, 0.42, 0.72),
    'rubble': Piece(rubble, 0.86, 0.60, False, COMMON), 'bloom': Piece(bloom, 0.27, 0.50, False, 2.5)}

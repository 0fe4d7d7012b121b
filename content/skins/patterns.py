"""Patterns for skins. Each is a function (x, z) -> colours, over metres along the weapon and upwards."""
import numpy


def colour(text):
    return numpy.array([int(text[i:i + 2], 16) / 255 for i in (1, 3, 5)])


def smooth(low, high, values):
    share = numpy.clip((values - low) / (high - low), 0, 1)
    return share * share * (3 - 2 * share)


def mixed(below, above, share):
    return below + (above - below) * share[..., None]


def noise(x, z, size, seed=0):
    """Soft values between 0 and 1, with hills about `size` metres apart."""
    grid = numpy.random.default_rng(seed).uniform(0, 1, (97, 97))
    x, z = x / size + 40, z / size + 40
    i, j = numpy.floor(x).astype(int), numpy.floor(z).astype(int)
    u, v = smooth(0, 1, x - i), smooth(0, 1, z - j)
    a, b, c, d = (grid[(j + dj) % 97, (i + di) % 97] for dj, di in ((0, 0), (0, 1), (1, 0), (1, 1)))
    return (a * (1 - u) + b * u) * (1 - v) + (c * (1 - u) + d * u) * v


def clouds(x, z, size, seed=0, octaves=4):
    total = sum(noise(x, z, size / 2 ** i, seed + i) / 2 ** i for i in range(octaves))
    return total / sum(1 / 2 ** i for i in range(octaves))


def cells(x, z, size, seed=0):
    """Irregular cells: a random number for each, and how far the nearest border is (in cells)."""
    numbers = numpy.random.default_rng(seed)
    places, values = numbers.uniform(0.1, 0.9, (97, 97, 2)), numbers.uniform(0, 1, (97, 97))
    x, z = x / size + 40, z / size + 40
    i, j = numpy.floor(x).astype(int), numpy.floor(z).astype(int)
    nearest, second, value = numpy.full(x.shape, 9.0), numpy.full(x.shape, 9.0), numpy.zeros(x.shape)
    for dj in (-1, 0, 1):
        for di in (-1, 0, 1):
            place = places[(j + dj) % 97, (i + di) % 97]
            distance = numpy.hypot(i + di + place[..., 0] - x, j + dj + place[..., 1] - z)
            value = numpy.where(distance < nearest, values[(j + dj) % 97, (i + di) % 97], value)
            second = numpy.minimum(numpy.maximum(distance, nearest), second)
            nearest = numpy.minimum(nearest, distance)
    return value, second - nearest


def ramp(texts, share):
    """Through several colours from 0 to 1."""
    steps = [colour(text) for text in texts]
    place = numpy.clip(share, 0, 1) * (len(steps) - 1)
    i = numpy.minimum(place.astype(int), len(steps) - 2)
    steps = numpy.array(steps)
    return steps[i] + (steps[i + 1] - steps[i]) * (place - i)[..., None]


def chosen(texts, share):
    """One of the colours, without steps between."""
    return numpy.array([colour(text) for text in texts])[numpy.minimum((numpy.clip(share, 0, 0.999) * len(texts)).astype(int), len(texts) - 1)]


# ---- patterns

def camouflage(*texts, size=0.07, seed=1):
    def paint(x, z):
        result = numpy.broadcast_to(colour(texts[0]), (*x.shape, 3))
        for i, text in enumerate(texts[1:]):
            blot = clouds(x, z * 1.5, size, seed + 7 * i, 3)
            result = mixed(result, colour(text), smooth(0.545, 0.552, blot))
        return result
    return paint


def pixels(*texts, size=0.008, seed=1):
    blots = camouflage(*texts, size=0.055, seed=seed)
    return lambda x, z: blots((numpy.floor(x / size) + 0.5) * size, (numpy.floor(z / size) + 0.5) * size)


def facets(*texts, size=0.045, seed=1):
    """Triangles like cut stone."""
    def paint(x, z):
        row = numpy.floor(z / size / 0.87)
        across, up = x / size + 0.5 * row, z / size / 0.87 - row
        upper = (across - numpy.floor(across)) + up > 1
        index = (row.astype(int) * 31 + numpy.floor(across).astype(int) * 2 + upper) % 997
        numbers = numpy.random.default_rng(seed).uniform(0, 1, (997, 2))
        return chosen(texts, numbers[index, 0]) * (0.88 + 0.24 * numbers[index, 1])[..., None]
    return paint


def tiger(base, belly, stripe, size=0.050, seed=1):
    def paint(x, z):
        bent = x + 0.35 * z + 0.030 * noise(x, z, 0.06, seed)
        wave = numpy.sin(2 * numpy.pi * bent / size)
        width = 0.15 + 0.75 * noise(x * 0.6, z, 0.035, seed + 3)
        ground = mixed(colour(base), colour(belly), smooth(0.00, -0.07, z))
        return mixed(ground, colour(stripe), smooth(width, width + 0.12, wave))
    return paint


def scales(*texts, edge='#101418', size=0.024, seed=1):
    """Rows of rounded scales or feathers, each over the next one."""
    def paint(x, z):
        result = numpy.zeros((*x.shape, 3)) + colour(edge)
        values = numpy.random.default_rng(seed).uniform(0, 1, (53, 211))
        covered = numpy.zeros(x.shape, bool)
        row = numpy.floor(x / (size * 0.62)).astype(int)
        for k in (1, 0, -1):
            r = row + k
            centre_x = (r + 0.15) * size * 0.62
            column = numpy.floor(z / size + 0.5 * (r % 2)).astype(int)
            centre_z = (column + 0.5 - 0.5 * (r % 2)) * size
            distance = numpy.hypot((x - centre_x) * 0.62, z - centre_z) / (size * 0.56)
            here = (distance < 1) & ~covered
            shade = 0.78 + 0.34 * numpy.clip((x - centre_x) / size + 0.5, 0, 1)
            tone = ramp(texts, 0.75 * clouds(x * 0 + centre_x, x * 0 + centre_z, 0.16, seed) + 0.25 * values[column % 53, r % 211])
            result = numpy.where(here[..., None], mixed(tone * shade[..., None], colour(edge), smooth(0.80, 0.98, distance)), result)
            covered |= here
        return result
    return paint


def hexes(base, line, *lit, size=0.022, seed=1):
    """Six-sided cells with thin borders; some are lit."""
    def paint(x, z):
        a, b = x / size, z / size
        options = []
        for shift in (0, 0.5):
            cx, cz = numpy.floor(a + shift) + 0.5 - shift, (numpy.floor(b / 1.732 + shift) + 0.5 - shift) * 1.732
            options.append((numpy.hypot(a - cx, b - cz), cx, cz))
        first = options[0][0] < options[1][0]
        cx, cz = (numpy.where(first, options[0][i], options[1][i]) for i in (1, 2))
        dx, dz = numpy.abs(a - cx), numpy.abs(b - cz)
        border = 0.5 - numpy.maximum(dx, dx * 0.5 + dz * 0.866)
        key = (numpy.rint(cx * 2).astype(int) * 37 + numpy.rint(cz * 2).astype(int) * 101) % 991
        value = numpy.random.default_rng(seed).uniform(0, 1, 991)[key]
        ground = numpy.where((value < 0.28)[..., None], chosen(lit or (line,), value / 0.28), colour(base) * (0.85 + 0.3 * value)[..., None])
        return mixed(ground, colour(line), smooth(0.075, 0.035, border))
    return paint


def neon(base, *lines, seed=1):
    """Night with bright cuts and fine rows."""
    def paint(x, z):
        result = colour(base) * (0.85 + 0.3 * (numpy.floor(z / 0.006) % 2))[..., None]
        numbers = numpy.random.default_rng(seed)
        for i in range(80):
            slope, start = numbers.choice([-1, 0, 1]), numbers.uniform(-0.2, 1.3)
            level, width, length = numbers.uniform(-0.17, 0.13), numbers.uniform(0.0015, 0.006), numbers.uniform(0.04, 0.16)
            across = numpy.abs(z - level - slope * (x - start)) / (1.414 if slope else 1)
            along = numpy.abs(x - start) < length / 2
            light = colour(lines[i % len(lines)])
            result = mixed(result, light, smooth(width * 3.5, 0, across) * 0.35 * along)
            result = mixed(result, light, smooth(width + 0.0008, width - 0.0004, across) * along)
        return result
    return paint


def flames(*texts, start=0.75, length=0.75, size=0.11, seed=1):
    """Burns from the muzzle backwards, through the colours from cold to hot."""
    def paint(x, z):
        licks = clouds(x * 0.45 + 0.3 * z, z, size, seed) - 0.5
        heat = (x - start + length) / length + 1.5 * licks + 1.2 * z
        return chosen(texts, numpy.clip(heat, 0, 0.999))
    return paint


def sport(base, *stripes, seed=1):
    """Slanted bands on a plain ground."""
    def paint(x, z):
        s = (x + 0.55 * z + 0.03 * seed) % 0.34
        result = numpy.zeros((*x.shape, 3)) + colour(base)
        place = 0.10
        for i, text in enumerate(stripes):
            width = 0.050 - 0.012 * i
            result = mixed(result, colour(text), smooth(place - 0.0008, place + 0.0008, s) * smooth(place + width + 0.0008, place + width - 0.0008, s))
            place += width + 0.010
        return mixed(result, colour(stripes[-1]), smooth(-0.0025, -0.0035, numpy.abs(z - 0.028) - 0.0055) * 0.9)
    return paint


def gears(base, light, dark, size=0.085, seed=1):
    def paint(x, z):
        result = numpy.zeros((*x.shape, 3)) + colour(base)
        numbers = numpy.random.default_rng(seed)
        for i in range(46):
            cx, cz, radius = numbers.uniform(0, 1.2), numbers.uniform(-0.16, 0.12), size * numbers.uniform(0.25, 0.62)
            distance, angle = numpy.hypot(x - cx, z - cz), numpy.arctan2(z - cz, x - cx)
            teeth = radius * (1 + 0.10 * smooth(-0.2, 0.2, numpy.cos(angle * 12)))
            ring = smooth(0.0008, -0.0008, distance - teeth) * smooth(-0.0008, 0.0008, distance - radius * 0.42)
            result = mixed(result, colour(light if i % 3 else dark), ring)
            result = mixed(result, colour(base) * 0.7, ring * smooth(0.0016, 0.0004, numpy.abs(distance - radius * 0.74)))
        return result
    return paint


def marble(base, vein, glow, size=0.12, seed=1):
    def paint(x, z):
        folds = numpy.abs(clouds(x + 0.5 * z, z - 0.3 * x, size, seed, 5) - 0.5)
        fine = numpy.abs(clouds(x, z, size * 0.5, seed + 20, 4) - 0.5)
        ground = mixed(colour(base), colour(glow), smooth(0.10, 0.0, folds) * 0.5)
        return mixed(mixed(ground, colour(vein), smooth(0.014, 0.002, folds)), colour(vein), smooth(0.007, 0.0, fine) * 0.6)
    return paint


def universe(*texts, seed=1):
    def paint(x, z):
        fog = clouds(x + 0.08 * noise(x, z, 0.05, seed + 9), z, 0.13, seed, 5)
        result = ramp(texts, smooth(0.28, 0.74, fog))
        numbers = numpy.random.default_rng(seed)
        for i in range(420):
            cx, cz, size = numbers.uniform(0, 1.2), numbers.uniform(-0.17, 0.13), numbers.uniform(0.0007, 0.0022)
            near = (numpy.abs(x[0] - cx) < 0.012).nonzero()[0]
            if len(near):
                part = slice(near[0], near[-1] + 1)
                dx, dz = numpy.abs(x[:, part] - cx), numpy.abs(z[:, part] - cz)
                star = smooth(size, size * 0.3, numpy.minimum(numpy.hypot(dx, dz), dx * dz * 260 + numpy.maximum(dx, dz) * 0.25))
                result[:, part] = mixed(result[:, part], colour('#ffffff'), star)
        return result
    return paint


def claws(base, mark, rim, seed=1, count=14, size=1.0):
    """Groups of long cuts over a plain ground."""
    def paint(x, z):
        result = colour(base) * (0.92 + 0.16 * clouds(x, z, 0.05, seed))[..., None]
        numbers = numpy.random.default_rng(seed)
        for i in range(count):
            cx, cz, slope = (i + numbers.uniform(0.1, 0.9)) * 1.2 / count, numbers.uniform(-0.06, 0.05), numbers.uniform(0.6, 1.1)
            for k in range(3):
                place = x - cx - 0.013 * size * k
                along = (place * slope + (z - cz)) / (0.075 * size)
                across = numpy.abs(place - (z - cz) * slope) + 0.0016 * noise(x, z, 0.006, seed + i)
                width = 0.0042 * size * numpy.clip(1 - along ** 2, 0, 1)
                result = mixed(result, colour(rim), smooth(width + 0.0016, width + 0.0004, across) * (width > 0))
                result = mixed(result, colour(mark), smooth(width, width - 0.0012, across) * (width > 0.0006))
        return result
    return paint


def contours(base, line, high, size=0.16, seed=1):
    """A map's lines of equal height."""
    def paint(x, z):
        height = clouds(x, z, size, seed, 3)
        ground = mixed(colour(base), colour(high), smooth(0.35, 0.70, numpy.floor(height * 18) / 18))
        level = numpy.abs((height * 18) % 1 - 0.5)
        return mixed(ground, colour(line), smooth(0.39, 0.45, level))
    return paint


def patches(border, *texts, size=0.05, width=0.10, seed=1):
    """Cells with joints: hides, ice, dry ground, honeycomb."""
    def paint(x, z):
        value, edge = cells(x + 0.006 * noise(x, z, 0.02, seed), z, size, seed)
        return mixed(colour(border), chosen(texts, value) * (0.92 + 0.16 * noise(x, z, 0.03, seed + 1))[..., None], smooth(width * 0.6, width, edge))
    return paint


def splashes(base, paint_colour, deep, seed=1, amount=0.56):
    def paint(x, z):
        wet = clouds(x, z, 0.07, seed, 3) + 0.35 * smooth(0.7, 1.0, noise(x, z * 0.25, 0.012, seed + 5)) * smooth(0.0, -0.05, z)
        result = colour(base) * (0.94 + 0.12 * noise(x, z, 0.02, seed))[..., None]
        result = mixed(result, colour(paint_colour), smooth(amount, amount + 0.006, wet))
        return mixed(result, colour(deep), smooth(amount + 0.07, amount + 0.078, wet))
    return paint


def jaws(back, belly, teeth, seed=1):
    """Dark above, light below, and a row of teeth where they meet."""
    def paint(x, z):
        level = 0.012 + 0.010 * numpy.sin(x * 9 + seed)
        saw = numpy.abs((x / 0.020) % 1 - 0.5) * 2 * 0.016
        result = mixed(colour(belly), colour(back), smooth(level, level + 0.0012, z))
        result = mixed(result, colour('#7d1f2a'), smooth(level - 0.018, level - 0.0172, z) * smooth(level, level - 0.0008, z))
        return mixed(result, colour(teeth), smooth(level - saw, level - saw + 0.0010, z) * smooth(level, level - 0.0008, z))
    return paint

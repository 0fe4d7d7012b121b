"""What stands on the horizon: hills, mountains and far shores. All of it belongs to the backdrop, and is lit by hand as the sun would."""
import math

from mathutils import Vector

from kit import mix, shade, smoothstep

from levels.parts.sky import facing_middle

SEA_FOOT = -1.3
CRATER = ((1.0, 0.0), (0.62, 0.16), (0.38, 0.36), (0.22, 0.56), (0.11, 0.80), (0.045, 0.97))         # an old volcano's flank, as shares of its width and height
SNOWLINE = 0.56                   # share of its height where its snow begins
FLANK = ((0.04, 1.0), (0.14, 0.82), (0.30, 0.62), (0.50, 0.44), (1.0, 0.0))                   # a sharp peak's edge against the sky, as shares of its width and height,
SPUR = ((0.04, 1.0), (-0.02, 0.75), (0.09, 0.55), (-0.04, 0.32), (0.06, 0.0))                 # and the edge between its sunny side and the other
TEETH = ((0.88, 0.71), (0.68, 0.58), (0.54, 0.76), (0.38, 0.57))                             # where its snow ends: shares of the way to the edge, and of the height


def at(azimuth, distance, z):
    angle = math.radians(azimuth)
    return Vector((math.cos(angle) * distance, math.sin(angle) * distance, z))


def lit_face(level, corners, sun, lit, dark, steep=0.75, least=0.5):
    """A face whose colour tells how much it is turned to the sun."""
    normal = (corners[1] - corners[0]).cross(corners[2] - corners[0]).normalized()
    if normal.dot(corners[0]) > 0:
        normal = -normal
    facing_middle(level, corners, [mix(dark, lit, smoothstep(least + steep * normal.dot(sun)))] * len(corners))


def ridge(level, numbers, start, end, distance, height, lit, dark, foot=-4.0, peaks=5, step=4.0, open_ends=True, fields=()):
    """Hills between two azimuths, in facets; some have the colour of fields or woods. Returns a function that gives a point on their slope:
    (azimuth, share of the height)."""
    sun = Vector(level.atmosphere.towards_sun).normalized()
    count = max(4, round((end - start) / step))
    bumps = [((k + numbers.uniform(0.2, 0.8)) / peaks, numbers.uniform(0.5, 1.0), numbers.uniform(0.7, 1.3) / peaks) for k in range(peaks)]

    def top(share):
        body = 0.22 + 0.78 * max(high * math.exp(-((share - middle) / wide) ** 2 * 2.2) for middle, high, wide in bumps)
        return height * body * (smoothstep(min(share, 1 - share) * 7) if open_ends else 1.0)
    crest, slope, low = [], [], []
    for i in range(count + 1):
        share = i / count
        azimuth, tall = start + (end - start) * share, top(share) * numbers.uniform(0.9, 1.08)
        crest.append(at(azimuth, distance, foot + tall))
        beside = azimuth + (end - start) / count * 0.5 * (1 if i % 2 else -0.4)
        slope.append(at(beside, distance * 0.95, foot + tall * numbers.uniform(0.34, 0.62)))
        low.append(at(azimuth, distance * 0.9, foot))
    for i in range(count):
        for corners in ((slope[i], crest[i + 1], crest[i]), (slope[i], slope[i + 1], crest[i + 1]),
                        (low[i], slope[i + 1], slope[i]), (low[i], low[i + 1], slope[i + 1])):
            if (corners[1] - corners[0]).cross(corners[2] - corners[0]).length > 0.01:
                grown = numbers.choice(fields) if fields and numbers.random() < 0.5 else lit
                lit_face(level, list(corners), sun, grown, mix(grown, dark, 0.75) if fields else dark)

    def on_slope(azimuth, share):
        return at(azimuth, distance * (0.9 + 0.05 * share) - 1, foot + top((azimuth - start) / (end - start)) * 0.5 * share)
    return on_slope


def houses(level, numbers, on_slope, start, end, count, walls, roofs, size=1.9, highest=0.8):
    """A town on a slope, densest by the water: each house shows a sunlit front and a shaded side under a roof, a few are towers."""
    for i in range(count):
        azimuth, up = start + (end - start) * (0.5 + 0.5 * numbers.uniform(-1, 1) * numbers.random() ** 0.4), numbers.random() ** 1.5 * highest
        foot, grown, is_tower = on_slope(azimuth, up), size * numbers.uniform(0.55, 1.35), i % 9 == 4
        along = Vector((-foot.y, foot.x, 0)).normalized() * grown * numbers.choice((-1, 1))
        wide, tall, part = (0.34, 2.3, 0.5) if is_tower else (numbers.uniform(0.5, 0.95), numbers.uniform(0.7, 1.2), numbers.uniform(0.25, 0.45))
        shown, roof = numbers.choice(walls), shade(numbers.choice(roofs), numbers.uniform(0.9, 1.08))
        eaves, ridge_ = Vector((0, 0, grown * tall)), Vector((0, 0, grown * (tall + (0.7 if is_tower else 0.42))))
        left, edge, right = -along * wide, along * wide * (1 - 2 * part), along * wide
        facing_middle(level, [foot + left, foot + edge, foot + edge + eaves, foot + left + eaves], [shown] * 4)
        facing_middle(level, [foot + edge, foot + right, foot + right + eaves, foot + edge + eaves], [mix(shade(shown, 0.80), (0.45, 0.55, 0.75), 0.2)] * 4)
        gable = (edge + right) / 2
        facing_middle(level, [foot + left * 1.06 + eaves, foot + edge + eaves, foot + gable + ridge_, foot + left * 0.9 + ridge_], [roof] * 4)
        facing_middle(level, [foot + edge + eaves, foot + right * 1.04 + eaves, foot + gable + ridge_], [shade(roof, 0.78)] * 3)


def trees(level, numbers, on_slope, start, end, count, colours, size=1.5):
    """Cypresses and round crowns on a far slope, in groups."""
    azimuth = start
    for i in range(count):
        azimuth = numbers.uniform(start, end) if i % 4 == 0 else azimuth + numbers.uniform(-0.9, 0.9)
        foot, grown = on_slope(min(max(azimuth, start), end), numbers.random() * 1.1), size * numbers.uniform(0.6, 1.2)
        along, shown = Vector((-foot.y, foot.x, 0)).normalized() * grown, numbers.choice(colours)
        outline = ((-0.22, 0), (0.22, 0), (0.26, 0.7), (0, 2.0), (-0.26, 0.7)) if numbers.random() < 0.5 else ((-0.2, 0), (0.2, 0), (0.62, 0.5), (0.4, 1.1), (-0.4, 1.1), (-0.62, 0.5))
        facing_middle(level, [foot + along * u + Vector((0, 0, grown * v)) for u, v in outline], [shown] * len(outline))


def firs(level, numbers, on_slope, start, end, step, size, lit, dark, snow):
    """A wood that shows its tips over the roofs, dark before the mountains; snow lies where the sun strikes it."""
    azimuth, sun = start, Vector(level.atmosphere.towards_sun)
    while azimuth < end:
        foot, tall = on_slope(azimuth, numbers.uniform(1.5, 2.0)), size * numbers.uniform(0.65, 1.15)
        sunward = Vector((-foot.y, foot.x, 0)).normalized()
        sunward *= tall * math.copysign(1, sunward.dot(sun))
        for half, low, high, crown in ((0.27, -0.2, 0.66, lit), (0.19, 0.26, 0.90, lit), (0.10, 0.62, 1.0, snow)):
            for side, shown in ((1, crown), (-1, dark)):
                facing_middle(level, [foot + Vector((0, 0, low * tall)), foot + sunward * (half * side) + Vector((0, 0, (low - 0.05) * tall)), foot + Vector((0, 0, high * tall))],
                              [shown] * 3)
        azimuth += step * numbers.uniform(0.5, 1.5)


def surf(level, start, end, distance, colour, thick=0.16, step=4.0):
    """A line of sand or foam where a shore stands in the sea, thicker in some bays."""
    count = max(2, round((end - start) / step))
    heights = [SEA_FOOT + thick * (0.25 + 1.2 * (i * 7 % 5) / 4) * (0 < i < count) for i in range(count + 1)]
    for i in range(count):
        a, b = start + (end - start) * i / count, start + (end - start) * (i + 1) / count
        corners = [at(a, distance, SEA_FOOT - 0.1), at(b, distance, SEA_FOOT - 0.1), at(b, distance, heights[i + 1]), at(a, distance, heights[i])]
        facing_middle(level, corners, [colour] * 4)


def horn(level, numbers, azimuth, distance, height, width, rock, snow, foot=-4.0):
    """A sharp peak in a few large facets: bare rock under snow that ends in teeth, warm on its sunny side and blue on the other. `rock` and `snow`
    each as (lit, dark), `width` in degrees."""
    middle, along = at(azimuth, distance, 0), at(azimuth + 90, 1, 0)
    half = math.tan(math.radians(width / 2)) * distance
    sunward = math.copysign(1.0, along.dot(Vector(level.atmosphere.towards_sun)))
    flank, spur = ([(u * numbers.uniform(0.9, 1.12), v * numbers.uniform(0.97, 1.03) if 0 < v < 1 else v) for u, v in edge] for edge in (FLANK, SPUR))

    def draw(corners, colour, near):
        facing_middle(level, [middle * (1 - near) + along * (u * half) + Vector((0, 0, foot + v * height)) for u, v in corners], [colour] * len(corners))

    def between(side, share, high):
        """A point as far from the spur to the edge of one side as a share says."""
        inner, outer = (next(a[0] + (b[0] - a[0]) * (a[1] - high) / (a[1] - b[1]) for a, b in zip(edge, edge[1:]) if b[1] <= high) for edge in (spur, flank))
        return inner * (1 - share) + side * outer * share, high
    for side in (-1, 1):
        shown = 0 if side == sunward else 1
        edge = [(side * u if v < 1 else spur[0][0], v) for u, v in flank]
        for i in range(4):
            for corners, tone in (((edge[i], edge[i + 1], spur[i]), 1.0), ((spur[i], edge[i + 1], spur[i + 1]), 0.90)):
                if i or tone < 1:
                    draw(corners, shade(rock[shown], tone * (1.0, 0.93)[i % 2]), 0)
        line = [edge[1], between(side, 1.0, 0.78), *(between(side, *tooth) for tooth in TEETH), spur[1]]
        for i, (a, b) in enumerate(zip(line, line[1:])):
            draw((spur[0], a, b), shade(snow[shown], (1.0, 0.955)[i // 2 % 2]), 0.02)


def peak(level, numbers, azimuth, distance, height, width, rock, snow, edge=None, foot=-4.0):
    """One large mountain: `rock` and `snow` each as (lit, dark), `width` in degrees. `edge` draws a bright line where the sun grazes its side."""
    sun = Vector(level.atmosphere.towards_sun).normalized()
    middle, along = at(azimuth, distance, 0), at(azimuth + 90, 1, 0)
    towards = -middle.normalized()
    half = math.tan(math.radians(width / 2)) * distance
    ribs, last = 9, len(CRATER) - 1

    def point(row, rib):
        wide, tall = CRATER[row]
        angle = math.pi * rib / (ribs - 1)
        out = half * wide * (1 + (0.15 if rib % 2 else -0.12) * (row < last))
        jag = (0.05 if rib % 2 else -0.05) * (tall == SNOWLINE) + 0.012 * math.sin(rib * 2.3 + row) * (0 < row < last)
        return middle - along * (math.cos(angle) * out) + towards * (math.sin(angle) * out * 0.5) + Vector((0, 0, foot + height * (tall + jag)))
    for row in range(last):
        lit, dark = snow if CRATER[row][1] >= SNOWLINE else rock
        for rib in range(ribs - 1):
            a, b, c, d = point(row, rib), point(row, rib + 1), point(row + 1, rib + 1), point(row + 1, rib)
            for corners in ((a, b, c), (a, c, d)) if rib % 2 else ((a, b, d), (b, c, d)):
                if (corners[1] - corners[0]).cross(corners[2] - corners[0]).length < 0.01:
                    continue
                lit_face(level, list(corners), sun, lit, dark, 1.15, 0.05)
    crown = [point(last, rib) for rib in range(ribs)]
    lit_face(level, [crown[0], crown[ribs // 2], crown[-1]], sun, *snow, 1.15, 0.05)
    if edge:
        side = 0 if along.dot(sun) < 0 else ribs - 1
        outwards = along * (-1 if side == 0 else 1)
        for row in range(1, last):
            a, b = point(row, side), point(row + 1, side)
            thick = height * 0.006
            facing_middle(level, [a, a + outwards * thick * 1.6, b + outwards * thick, b], [edge] * 4)

"""What hangs in the sky: clouds, stars, a moon, the milky way. All of it belongs to the backdrop, and faces the level's middle."""
import math

from mathutils import Matrix, Vector

from kit import box, hex_colour, lathe, mix, shade, smoothstep

FARTHEST = 300                    # metres: where stars are


def way(azimuth, height):
    """A direction from the level's middle; both angles in degrees, azimuth 0 looks east and 90 north."""
    a, h = math.radians(azimuth), math.radians(height)
    return Vector((math.cos(a) * math.cos(h), math.sin(a) * math.cos(h), math.sin(h)))


def shown_sky(air, towards):
    """The colour of the empty sky in a direction, as the game's shader paints it."""
    up = max(towards.z, 0.0)
    horizon = tuple(math.sqrt(channel) for channel in air.fog)
    colour = mix(mix(horizon, air.sky_middle, min(1.0, (1 - 2 ** (-up * 5)) * 1.5)), air.sky_top, min(1.0, max(0.0, up * 1.25 - 0.08)))
    glow = max(towards.dot(Vector(air.towards_sun).normalized()), 0.0) ** 8
    return tuple(min(1.0, channel + more * glow) for channel, more in zip(colour, air.sun_glow))


def through_haze(air, colour):
    """What to paint so that a colour shows through the haze before the backdrop."""
    haze = air.backdrop_haze
    return tuple(math.sqrt(max(0.0, (channel ** 2 - 0.98 * fog * haze) / (1 - haze))) for channel, fog in zip(colour, air.fog))


def haze_over(level, share):
    """Lays the air before everything that is in the backdrop so far. For a level whose backdrop has no haze of its own: what hangs in its sky keeps
    its colours."""
    def seen(colour):
        return tuple(math.sqrt(channel ** 2 * (1 - share) + fog * 0.98 * share) for channel, fog in zip(colour, level.atmosphere.fog))
    level.backdrop.colours = [tuple(map(seen, colour)) if isinstance(colour[0], tuple) else seen(colour) for colour in level.backdrop.colours]


def facing_middle(level, corners, colours):
    """One polygon of the backdrop with a colour for each corner."""
    normal = (corners[1] - corners[0]).cross(corners[2] - corners[0])
    order = 1 if normal.dot(corners[0]) < 0 else -1
    level.gradient(corners[::order], colours[::order])


def patch(level, centre, radius, corners, colour, rim=None, turned=0.0):
    """A flat disc, or a star with few corners. `rim` gives the colour of a direction that the disc fades to."""
    side, up = across(centre)
    angles = [2 * math.pi * i / corners + turned for i in range(corners)]
    edge = [centre + side * (math.cos(a) * radius) + up * (math.sin(a) * radius) for a in angles]
    if rim is None:
        facing_middle(level, edge, [colour] * corners)
        return
    for a, b in zip(edge, edge[1:] + edge[:1]):
        facing_middle(level, [centre, a, b], [colour, rim(a.normalized()), rim(b.normalized())])


def across(centre):
    """To the right and up, as one looks at something in the sky."""
    side = Vector((0, 0, 1)).cross(centre).normalized()
    return side, centre.cross(side).normalized()


ROWS = (-2, 5, 10, 15, 20, 25, 31, 39, 50, 66, 90)             # degrees above the horizon


def painted_sky(level, colour, columns=60):
    """The whole sky as a mesh, where the game's own is too plain. `colour` gives that of a direction."""
    for low, high in zip(ROWS, ROWS[1:]):
        for i in range(columns):
            a, b = 360 * i / columns, 360 * (i + 1) / columns
            places = [way(a, low), way(b, low), way(b, high)] + ([way(a, high)] if high < 90 else [])
            facing_middle(level, [place * (FARTHEST * 1.1) for place in places], [colour(place) for place in places])


def stars(level, numbers, count, colour, sky, near, size=1.0):
    """`near` says for a direction how likely a star is, from 0 to 1. Most are points; a few sparkle."""
    while count:
        towards = way(numbers.uniform(0, 360), math.degrees(math.asin(numbers.uniform(0.16, 0.98))))
        if numbers.random() > near(towards):
            continue
        large = numbers.random() ** 3
        shown = mix(sky(towards), colour, smoothstep(towards.z * 2.6 + 0.1) * numbers.uniform(0.7, 1.0))
        centre = towards * FARTHEST
        if large < 0.45:
            patch(level, centre, (0.35 + 0.4 * large) * size, 4, shown)
        else:
            side, up = across(centre)
            for long, wide in ((up, side), (side, up)):
                facing_middle(level, [centre + long * (2.2 * large * size), centre + wide * (0.42 * size), centre - long * (2.2 * large * size),
                                      centre - wide * (0.42 * size)], [shown] * 4)
        count -= 1


def milky_way(numbers, azimuth, highest, half_wide=19):
    """A band of faint light, highest in one direction. Returns how bright it is in a direction, from 0 to 1."""
    crest, side = way(azimuth, highest), way(azimuth + 90, 0)
    pole = crest.cross(side)
    clumps = [(numbers.uniform(0, math.pi), numbers.uniform(-0.35, 0.35), numbers.uniform(0.12, 0.3), numbers.uniform(0.4, 1.0)) for _ in range(14)]

    def brightness(towards):
        beside = math.degrees(math.asin(max(-1.0, min(1.0, towards.dot(pole))))) / half_wide
        along = math.atan2(towards.dot(crest), towards.dot(side))
        clouds = sum(strength * math.exp(-((along - place) / wide) ** 2 - ((beside - shift) * 2.2) ** 2)
                     for place, shift, wide, strength in clumps)
        return min(1.0, math.exp(-(beside * 1.7) ** 2) * (0.45 + 0.55 * min(1.0, clouds))) * smoothstep(towards.z * 3.2)
    return brightness


def constellation(level, towards, size, places, lines, colour, sky):
    """Stars that somebody has joined. `places` are (along, up, how large), with 1 as far as `size` degrees; `lines` joins them by their numbers."""
    centre = towards * (FARTHEST * 0.93)
    side, up = across(centre)
    reach = math.tan(math.radians(size)) * centre.length
    points = [centre + side * (x * reach) + up * (z * reach) for x, z, _ in places]
    faint = mix(sky(towards), colour, 0.52)
    for a, b in lines:
        along = (points[b] - points[a]).normalized()
        beside, start, end = along.cross(centre).normalized() * 0.26, points[a] + along * (3.4 * places[a][2]), points[b] - along * (3.4 * places[b][2])
        facing_middle(level, [start - beside, end - beside, end + beside, start + beside], [faint] * 4)
    for point, (_, _, large) in zip(points, places):
        for long, wide in ((up, side), (side, up)):
            facing_middle(level, [point + long * (3.0 * large), point + wide * (0.75 * large), point - long * (3.0 * large), point - wide * (0.75 * large)], [colour] * 4)


def moon(level, towards, radius, colour, seas):
    """A full moon with its seas."""
    centre = towards * (FARTHEST * 0.9)
    patch(level, centre, radius, 24, colour)
    side, up = across(centre)
    for x, y, size, corners in ((-0.34, 0.30, 0.30, 7), (0.12, 0.42, 0.20, 6), (0.30, 0.02, 0.26, 7), (-0.10, -0.36, 0.17, 6), (0.34, -0.44, 0.12, 5)):
        patch(level, centre * 0.995 + side * (x * radius) + up * (y * radius), size * radius, corners, seas, turned=x * 5)


def planet(level, towards, radius, bands, ring, sky, tilt=0.42, lean=0.38, distance=FARTHEST * 0.9):
    """Striped from pole to pole, in shade on one side, with a ring round it. `tilt` says how far the ring is open, `lean` how it slants."""
    centre = towards * distance
    across_, up = across(centre)
    side, pole = across_ * math.cos(lean) + up * math.sin(lean), up * math.cos(lean) - across_ * math.sin(lean)

    def arc(inner, outer, colour, behind):
        steps, sign = 14, 1 if behind else -1
        for i in range(steps):
            a, b = math.pi * i / steps, math.pi * (i + 1) / steps
            corners = [(centre + side * (math.cos(t) * r * radius) + pole * (sign * math.sin(t) * r * radius * tilt)) * (1.02 if behind else 0.98)
                       for t, r in ((a, inner), (b, inner), (b, outer), (a, outer))]
            facing_middle(level, corners, [colour] * 4)
    for behind in (True, False):
        arc(1.38, 1.62, mix(sky(towards), ring, 0.55), behind)
        arc(1.66, 2.05, mix(sky(towards), ring, 0.85), behind)
    rows, columns, night = 2 * len(bands), 10, mix(sky(towards), hex_colour('#3d2f6b'), 0.62)            # as pale as the sky, its far side would be lost
    heights = [math.sin(math.pi * (i / rows - 0.5)) for i in range(rows + 1)]
    for row, (low, high) in enumerate(zip(heights, heights[1:])):
        for i in range(columns):
            xs = [2 * k / columns - 1 for k in (i, i + 1)]
            corners, colours = [], []
            for x, z in ((xs[0], low), (xs[1], low), (xs[1], high), (xs[0], high)):
                wide = math.sqrt(max(0.0, 1 - z * z))
                corners.append(centre + side * (x * wide * radius) + pole * (z * radius))
                colours.append(mix(night, bands[row // 2], 0.34 + 0.66 * smoothstep(0.62 - 0.75 * x * wide + 0.25 * z)))
            if abs(low) > 0.999:
                corners, colours = corners[1:], colours[1:]
            elif abs(high) > 0.999:
                corners, colours = corners[:3], colours[:3]
            facing_middle(level, corners, colours)


SPINE = ((-1.0, 0.0), (-0.55, 0.8), (-0.1, 1.0), (0.4, 0.75), (1.0, 0.0))          # of a streak: along it, and how thick it is there


def streak_cloud(level, numbers, azimuth, height, width, low, high, sky=None):
    """A long thin cloud that the wind has drawn out: dark above, and lit from below by a low sun. It is densest along its middle, and ends nowhere. `sky`
    gives the colour behind it in a direction."""
    def faint(towards):
        return through_haze(level.atmosphere, sky(towards) if sky else shown_sky(level.atmosphere, towards))
    for row, (lift, long, tall, colour) in enumerate(((0.9, 1.0, 2.3, low), (-0.5, 0.86, 1.5, high), (2.6, 0.55, 1.2, low))):
        middle, half, flip = azimuth + numbers.uniform(-0.12, 0.12) * width, width * long / 2, numbers.choice((-1, 1))
        for (u0, t0), (u1, t1) in zip(SPINE, SPINE[1:]):
            for side in (-1, 1):
                at = [way(middle + flip * u * half, height + lift + 0.25 * tall * math.sin(2.2 * u) + side * v * tall) for u, v in ((u0, 0), (u1, 0), (u1, t1 * 0.6), (u0, t0 * 0.6))]
                shown = [mix(faint(at[0]), colour, t0), mix(faint(at[1]), colour, t1), faint(at[2]), faint(at[3])]
                kept = [k for k in range(4) if not (k == 2 and t1 == 0 or k == 3 and t0 == 0)]
                facing_middle(level, [at[k] * (FARTHEST * (0.94 - 0.01 * row)) for k in kept], [shown[k] for k in kept])


def layer_cloud(level, numbers, azimuth, height, width, tall, low, high, sky, columns=14):
    """A bank of thin cloud as dusk lays them over each other: its back catches the light, and below it melts into the sky. `width`
    and `tall` in degrees, `low` its colour under the edge, `high` that of the edge, `sky` that of what is behind in a direction."""
    waves = [(numbers.uniform(1.5, 3.0), numbers.uniform(0, 6.3), 0.30), (numbers.uniform(4.0, 6.5), numbers.uniform(0, 6.3), 0.16)]

    def edge(u):
        swell = 0.62 + sum(strong * math.sin(often * u + start) for often, start, strong in waves)
        return tall * max(0.0, 1 - u * u) ** 0.7 * max(0.12, swell)

    def column(u):
        """From below to the edge and a little beyond, as (direction, colour). At both ends the cloud is gone, and in places the light on its back: one
        line from end to end would cut the sky in two."""
        there, top = smoothstep(2.2 * (1 - abs(u))), edge(u)
        back = there * smoothstep(0.62 + 0.55 * math.sin(waves[0][0] * 1.6 * u + 2 * waves[0][1]))
        for share, strong, colour in ((-1.3, 0.0, low), (0.1, 0.62 * there, low), (0.62, 0.62 * there + 0.32 * back, mix(low, high, 0.42 * back)),
                                      (1.0, 0.25 * there + 0.75 * back, mix(low, high, back)), (1.45, 0.0, high)):
            aside = u * width / 2                      # its ends are farther away, and so nearer to the horizon
            towards = way(azimuth + aside, math.degrees(math.atan(math.tan(math.radians(height + top * share)) * math.cos(math.radians(aside)) ** 0.5)))
            yield towards, mix(sky(towards), colour, strong)
    banks, distance = [list(column(2 * i / columns - 1)) for i in range(columns + 1)], FARTHEST * numbers.uniform(0.92, 0.97)          # or two of them would flicker
    for left, right in zip(banks, banks[1:]):
        for low_, high_ in zip(range(4), range(1, 5)):
            corners = [left[low_], right[low_], right[high_], left[high_]]
            corners = [corner for i, corner in enumerate(corners) if (corner[0] - corners[i - 1][0]).length > 1e-5]
            if len(corners) > 2:
                facing_middle(level, [towards * distance for towards, _ in corners], [colour for _, colour in corners])


# The backs of a cloud, the farthest first: place, width, height, and how high its foot lies behind those before it.
BANK = ((-0.16, 0.40, 0.34, 0.03), (0.34, 0.30, 0.17, 0.02), (-0.56, 0.22, 0.15, 0), (0.12, 0.52, 0.13, 0), (0.74, 0.22, 0.06, 0), (-0.46, 0.46, 0.07, 0))
TOWER = ((-0.12, 0.30, 0.42, 0.30), (0.20, 0.20, 0.24, 0.26), (-0.40, 0.17, 0.20, 0.16), (0.06, 0.46, 0.36, 0.04), (0.58, 0.24, 0.17, 0), (-0.50, 0.30, 0.17, 0), (0.22, 0.60, 0.10, 0),
         (-0.72, 0.26, 0.06, 0))


def fair_cloud(level, numbers, azimuth, height, width, low, high, backs=BANK, steps=10):
    """A soft cloud on a straight foot, lit as one body: white on the side of the sun and above, in shade on the other and below. Small puffs break the
    outline of its backs. `height` of its foot and `width` in degrees; `low` is its colour in the shade, `high` in the light."""
    distance = FARTHEST * 0.93                         # behind all that stands or flies
    foot, half, up = way(azimuth, height) * distance, math.tan(math.radians(width / 2)) * distance, Vector((0, 0, 1))
    side, _ = across(foot)
    mirrored, sunward = numbers.choice((-1, 1)), math.copysign(1, side.dot(Vector(level.atmosphere.towards_sun)))
    angles, top = [math.pi * i / steps for i in range(steps + 1)], max(rise + lift for _, _, rise, lift in backs)
    for number, (place, wide, rise, lift) in enumerate(backs):
        place, closer = place * mirrored + numbers.uniform(-0.04, 0.04), 1 - 0.006 * number
        wide, rise = wide * numbers.uniform(0.94, 1.08), rise * numbers.uniform(0.9, 1.1)

        def corner(x, z, closer=closer, place=place, wide=wide, rise=rise, lift=lift):
            """A place on this back, which is half a disc, and its colour: by where it lies in the whole cloud, and a little by how the back is bent."""
            along, over = place + x * wide, lift + z * rise
            light = 0.16 + sunward * (0.22 * along + 0.28 * x) + 0.44 * over / top + 0.46 * z
            return (foot + side * (along * half) + up * (over * half)) * closer, mix(low, high, smoothstep(light))
        for a, b in zip(angles, angles[1:]):
            inner, outer = ([corner(math.cos(t) * reach, math.sin(t) ** 0.85 * reach) for t in (a, b)] for reach in (0.6, 1))
            for corners in ((corner(0, 0), *inner), (inner[0], *outer, inner[1])):
                facing_middle(level, [at for at, _ in corners], [colour for _, colour in corners])
        for _ in range(round(12 * wide) if rise > 0.12 else 0):
            t, size = math.pi / 2 - sunward * numbers.uniform(-1.0, 1.2), numbers.uniform(0.16, 0.44)
            x, z, radius = math.cos(t) * (1 - 0.6 * size), math.sin(t) ** 0.85 * (1 - 0.6 * size), size * min(wide, rise)
            puff = [corner(x + math.cos(turn) * radius / wide, max(0.0, z + math.sin(turn) * radius / rise), closer + 0.003)
                    for turn in (math.tau * k / 9 for k in range(9))]
            facing_middle(level, [at for at, _ in puff], [colour for _, colour in puff])


BALLOON = ((0.13, -1.12), (0.40, -0.78), (0.80, -0.22), (1.0, 0.26), (0.90, 0.66), (0.56, 0.94), (0.0, 1.06))          # (radius, height)


def balloon(level, azimuth, height, size, colours, distance=235):
    """Somebody's hot-air balloon, in gores of two colours with a band of a third; `size` is its radius."""
    middle, sides = way(azimuth, height) * distance, 10
    gores = [hex_colour(colour) for colour in colours]
    corners, faces = lathe([(radius * size, up * size) for radius, up in BALLOON], sides, cap_start=False, cap_end=False)

    def colour(row, side):
        return gores[2] if row == 3 else gores[side % 2]
    lit_solid(level, [middle + corner for corner in corners], faces, lambda i: colour(i // sides, i % sides))
    side, up = across(middle)
    for low, high, wide, shown in ((-1.62, -1.42, 0.13, '#8a6a4c'), (-1.44, -1.38, 0.15, '#e9dcc2')):
        facing_middle(level, [middle + side * (u * wide * size) + up * (v * size) for u, v in ((-1, low), (1, low), (1, high), (-1, high))], [hex_colour(shown)] * 4)
    for u in (-1, 1):
        facing_middle(level, [middle + side * (u * x * size) + up * (y * size) for x, y in ((0.10, -1.40), (0.13, -1.40), (0.15, -1.12), (0.11, -1.12))],
                      [hex_colour('#6b6f78')] * 4)


def lit_solid(level, corners, faces, colour, ambient=0.80, steep=0.36):
    """Those faces of something in the sky that look to the middle, as the sun lights them. `colour` gives that of a face by its number."""
    sun = Vector(level.atmosphere.towards_sun).normalized()
    for number, face in enumerate(faces):
        places = [corners[i] for i in face]
        places = [place for i, place in enumerate(places) if (place - places[i - 1]).length > 1e-4]
        normal = (places[1] - places[0]).cross(places[2] - places[0])
        if normal.dot(places[0]) < 0:
            light = ambient + steep * (0.35 + 0.65 * normal.normalized().dot(sun))
            facing_middle(level, places, [shade(colour(number), light)] * len(places))


def ropeway(level, start, end, size, colours, shares, sag=0.02, parts=8):
    """A cable far over the roofs and the cabins on it, each as long as a house. It hangs between two points, and `shares` say where on it they are."""
    def on_cable(share):
        return start.lerp(end, share) - Vector((0, 0, sag * (end - start).length * 4 * share * (1 - share)))
    points = [on_cable(i / parts) for i in range(parts + 1)]
    for a, b in zip(points, points[1:]):
        facing_middle(level, [a, b, b + Vector((0, 0, 0.035 * size)), a + Vector((0, 0, 0.035 * size))], [hex_colour('#3b4656')] * 4)
    heading = math.atan2(end.y - start.y, end.x - start.x)
    for share, colour in zip(shares, colours):
        place = Matrix.Translation(on_cable(share)) @ Matrix.Rotation(heading, 4, 'Z') @ Matrix.Diagonal((size, size, size, 1))
        for (long, deep, tall), up, shown in (((0.05, 0.05, 0.62), -0.30, '#3b4656'), ((1.0, 0.66, 0.08), -0.60, '#f4f6f8'), ((0.94, 0.60, 0.30), -0.79, '#33424f'), ((1.0, 0.66, 0.34), -1.10, colour)):
            corners, faces = box(long, deep, tall, centre=(0, 0, up))
            lit_solid(level, [place @ corner for corner in corners], faces, lambda _, shown=shown: hex_colour(shown))


# A carp that looks along x, with its belly below: its body as (x, middle, half height, half width), and its fins.
CARP = ((1.0, -0.02, 0.03, 0.03), (0.88, 0.0, 0.17, 0.13), (0.62, 0.02, 0.30, 0.23), (0.24, 0.03, 0.35, 0.26), (-0.16, 0.02, 0.28, 0.20), (-0.50, 0.0, 0.16, 0.11),
        (-0.74, 0.0, 0.10, 0.05))
FINS = (((-0.70, 0.08), (-0.70, -0.08), (-0.98, -0.10), (-1.34, -0.44), (-1.22, -0.06), (-1.14, 0.02), (-1.30, 0.46), (-0.98, 0.16)),      # its tail
        ((0.42, 0.35), (-0.10, 0.30), (-0.26, 0.52), (-0.02, 0.60), (0.24, 0.56)), ((0.44, -0.22), (0.26, -0.30), (-0.08, -0.62), (0.10, -0.64), (0.34, -0.46)),
        ((-0.22, -0.22), (-0.40, -0.18), (-0.60, -0.40), (-0.42, -0.44)))


def carp(level, azimuth, height, size, colour, fin, lean=0.0, facing=1, distance=225):
    """A fish as long as a ship, of cloth or paper, that floats over the town. `colour` gives that of a place on its body (along it from -1 to 1, and
    from its belly, -1, to its back, 1), `fin` its fins' with how far out a point lies; `facing` 1 swims to the right."""
    middle = way(azimuth, height) * distance
    side, up = across(middle)
    near = -middle.normalized()
    along, over = side * (facing * math.cos(lean)) + up * math.sin(lean), up * math.cos(lean) - side * (facing * math.sin(lean))

    def place(x, z, y=0.0):
        bent = z + 0.10 * math.cos(2.6 * x)                           # it swims
        return middle + (along * x + over * bent + near * y) * size
    for shape in FINS:
        centre = sum((Vector(point) for point in shape), Vector((0, 0))) / len(shape)
        for a, b in zip(shape, shape[1:] + shape[:1]):
            facing_middle(level, [place(*centre, -0.05), place(*a, -0.05), place(*b, -0.05)], [fin(0.5), fin(math.hypot(*a)), fin(math.hypot(*b))])
    angles = [math.pi * (k / 5 - 0.5) for k in range(6)]                 # the half that one sees, from its belly to its back
    for (x0, m0, high0, wide0), (x1, m1, high1, wide1) in zip(CARP, CARP[1:]):
        for a, b in zip(angles, angles[1:]):
            corners = [place(x, m + math.sin(t) * high, math.cos(t) * wide) for x, m, high, wide, t in
                       ((x0, m0, high0, wide0, a), (x1, m1, high1, wide1, a), (x1, m1, high1, wide1, b), (x0, m0, high0, wide0, b))]
            facing_middle(level, corners, [colour((x0 + x1) / 2, (math.sin(a) + math.sin(b)) / 2)] * 4)
    for radius, shown in ((0.075, '#fff6e0'), (0.042, '#2b2f45')):
        facing_middle(level, [place(0.74 + radius * math.cos(t), 0.10 + radius * math.sin(t), 0.22 + 0.02 * (radius < 0.05)) for t in (math.pi * k / 4 for k in range(8))],
                      [hex_colour(shown)] * 8)


def gull(level, towards, size, lean, colour, shade_):
    """Far off, on spread wings."""
    middle = towards * 150
    side, up = across(middle)
    for sign, shown in ((-1, colour), (1, shade_)):
        elbow, tip = side * (sign * 0.45) + up * (0.26 + lean * sign), side * (sign * 1.05) + up * (0.10 + 2 * lean * sign)
        wing = [middle - up * (0.05 * size), middle + elbow * size, middle + tip * size, middle + (elbow - up * 0.16) * size]
        facing_middle(level, wing, [shown] * 4)

"""Pictures of the interface beyond its icons: assets/pictures/interface/

White ones are to be tinted by the game. Colours are those of the interface.
"""
import math

import numpy

from pictures.painter import ICONS, Picture
from kit.paths import asset_path

NIGHT, WHITE, ACCENT, DANGER, INK = '#0d1722', '#f5f2ea', '#f6be3b', '#e24b3b', '#04090e'
HEXAGON = 'M12 1.6L21.2 6.8V17.2L12 22.4L2.8 17.2V6.8Z'
SHIELD = 'M12 2L20.4 4.6V12.4C20.4 17.2 16.8 20.4 12 22.4C7.2 20.4 3.6 17.2 3.6 12.4V4.6Z'
STAR = 'M12 3L14.7 9L21.2 9.7L16.3 14L17.7 20.5L12 17.1L6.3 20.5L7.7 14L2.8 9.7L9.3 9Z'


def save(picture, name):
    picture.save(asset_path('pictures', 'interface', name + '.png'))


def save_white(alpha, name):
    """A soft shape that the game tints."""
    picture = Picture(alpha.shape[1], alpha.shape[0])
    picture.blend(numpy.clip(alpha, 0, 1), '#ffffff')
    save(picture, name)


# ---- badges

def mode_badge(icon, light, deep):
    picture = Picture(192)
    picture.fill(HEXAGON, INK, 0.45, 0.5, 1.2)
    picture.fill(HEXAGON, (light, deep))
    picture.fill(HEXAGON, ('#24384a', NIGHT), grow=-1.3)
    picture.fill(HEXAGON, light, 0.16, -1.3, 5)
    picture.icon(icon, INK, 0.62, (4.56, 4.96), 0.15, 0.6)
    return picture.icon(icon, WHITE, 0.62, (4.56, 4.56))


ICONS['Trophy'] = ('M7 4H17V10A5 5 0 0 1 7 10ZM7 6H4V7A3.5 3.5 0 0 0 7 10.5M17 6H20V7A3.5 3.5 0 0 1 17 10.5M12 15V19M8 20H16', False)   # only a badge shows it
MODES = {'defuse': ('Bomb', '#ff9062', '#b34c2a'), 'deathmatch': ('Skull', '#ff7a6b', '#a82f2a'), 'arms_race': ('Trophy', '#ffd566', '#b97f1c')}

# Six ranks of four steps: the rank gives metal and ground, the step its stripes; the last step has a star.
RANKS = (('#9fb0bd', '#5b6b78', '#22323f'), ('#e0a071', '#9a5a32', '#3a2a24'), ('#f0f4f6', '#98a7b3', '#2a4258'),
         ('#ffd97a', '#c08a24', '#40330f'), ('#8be6f2', '#2b8aa6', '#0f3a4c'), ('#ffa07c', '#c23b2c', '#45141a'))


def level_badge(rank, step):
    light, deep, ground = RANKS[rank]
    picture = Picture(512)
    picture.fill(SHIELD, INK, 0.45, 0.5, 1.4)
    picture.fill(SHIELD, (light, deep))
    picture.fill(SHIELD, ground, grow=-1.5)
    stripes = min(step + 1, 3)
    apart, half, middle, width = (2.9, 3.5, 13.9, 1.7) if step == 3 else (3.8, 4.4, 12.0, 2.1)
    for i in range(stripes):
        y = middle + apart * (i - (stripes - 1) / 2)
        picture.line(f'M{12 - half} {y + half * 0.4}L12 {y - half * 0.4}L{12 + half} {y + half * 0.4}', (light, deep), width)
    if step == 3:
        picture.fill(STAR, light, scale=0.34, at=(7.92, 2.9))
    return picture


# Heaps by how much somebody got: (x, y of the lowest coin, coins on top of each other), from the back to the front.
HEAPS = {
    1: ((12.0, 15.6, 2), (16.6, 17.9, 1)),
    2: ((9.2, 14.8, 4), (15.0, 16.8, 5), (6.8, 18.6, 1)),
    3: ((15.6, 12.6, 7), (7.4, 13.6, 5), (11.4, 17.6, 8), (18.4, 18.0, 3), (5.2, 20.0, 1)),
}


def coins(heap):
    picture = Picture(256)
    wide, high, thick = 3.3, 1.9, 0.95
    for x, y, count in HEAPS[heap]:
        for i in range(count):
            coin(picture, x + (0.12, -0.1, 0.04, -0.14)[i % 4] * (i > 0), y - i * thick * 1.15, wide, high, thick)
    return picture


def coin(picture, x, y, wide, high, thick):
    """Seen from above; y is the middle of its upper side."""
    def oval(size):
        return f'M{x - wide * size} {y}A{wide * size} {high * size} 0 1 1 {x + wide * size} {y}A{wide * size} {high * size} 0 1 1 {x - wide * size} {y}Z'

    rim = f'M{x - wide} {y}V{y + thick}A{wide} {high} 0 0 0 {x + wide} {y + thick}V{y}Z'
    picture.fill(rim, '#a87519', grow=0.06)
    picture.fill(f'M{x - wide} {y}V{y + thick}A{wide} {high} 0 0 0 {x - wide * 0.3} {y + thick + high * 0.954}V{y}Z', '#c98f20')
    picture.fill(oval(1), ACCENT)
    picture.fill(oval(0.74), '#dfa02a')
    picture.fill(f'M{x} {y - high * 0.42}L{x + wide * 0.38} {y}L{x} {y + high * 0.42}L{x - wide * 0.38} {y}Z', '#ffe08a')


def collection_badge(light, deep, *layers):
    """layers: (path, width of its line or 0 for a filled shape)."""
    picture = Picture(192)
    disc = 'M12 2A10 10 0 1 1 12 22A10 10 0 1 1 12 2Z'
    picture.fill(disc, INK, 0.45, 0.5, 1.4)
    picture.fill(disc, (light, deep))
    picture.fill(disc, ('#24384a', NIGHT), grow=-1.2)
    for path, width in layers:
        picture.line(path, light, width) if width else picture.fill(path, light)
    return picture


COLLECTIONS = {
    'assistance': ('#8be6f2', '#2b8aa6', ('M10 6H14V10H18V14H14V18H10V14H6V10H10Z', 0)),
    'origin': ('#ffd97a', '#c08a24', ('M12 4.6L13.7 10.3L19.4 12L13.7 13.7L12 19.4L10.3 13.7L4.6 12L10.3 10.3Z', 0)),
    'veteran2018': ('#9fd6a8', '#3f7a52', ('M7 10.8L12 7.4L17 10.8', 2), ('M7 14.6L12 11.2L17 14.6', 2), ('M7 18.4L12 15L17 18.4', 2)),
    'furious': ('#ffa07c', '#c23b2c', ('M10.2 5.5L6.6 17.5L11.2 8.4Z', 0), ('M14 5L9.6 19.2L15.4 8.2Z', 0), ('M17.6 6.5L14 18L18.8 9.2Z', 0)),
    'musical': ('#cdb2ff', '#7a4fc0', ('M10 16.5V7L17 5.5V15', 1.8), ('M8.2 14.6A1.9 1.9 0 1 1 8.2 18.4A1.9 1.9 0 1 1 8.2 14.6Z', 0),
                ('M15.2 13.1A1.9 1.9 0 1 1 15.2 16.9A1.9 1.9 0 1 1 15.2 13.1Z', 0)),
}


# ---- cursors; content/README.md gives their points

HAND = ('M9.6 4.2V14', 'M13 9.6V14', 'M16 10.4V14.4', 'M18.9 11.6V15', 'M6.2 12.6L9.6 16.4')
PALM = 'M8.2 12.6H20.3V16C20.3 19.4 18.4 21.6 15 21.6H13.2C11 21.6 9.8 20.8 8.6 19.2L5.2 14.6Z'


def cursor(*layers):
    picture = Picture(64)
    for path, width in layers:
        picture.line(path, INK, width + 3, 0.30, 1.5, at=(0.5, 0.9)) if width else picture.fill(path, INK, 0.30, 1.5, 1.5, at=(0.5, 0.9))
    for rim, paint in ((1.15, INK), (0, WHITE)):
        for path, width in layers:
            picture.line(path, paint, width + 2 * rim) if width else picture.fill(path, paint, grow=rim)
    return picture


CURSORS = {
    'arrow': cursor(('M4 2.6L18.6 13.2L11.9 14.2L8.5 20.2Z', 0)),
    'hand': cursor((PALM, 0), *((finger, 2.7) for finger in HAND)),
    'text': cursor(('M8.6 4H10.4A1.6 1.6 0 0 1 12 5.6V18.4A1.6 1.6 0 0 1 10.4 20H8.6M15.4 4H13.6A1.6 1.6 0 0 0 12 5.6M12 18.4A1.6 1.6 0 0 0 13.6 20H15.4', 1.4)),
}


# ---- surfaces and what lies over the world

def polar(width, height=None):
    """Distance from the middle in half heights, and the direction."""
    height = height or width
    y, x = (numpy.mgrid[0:height, 0:width] + 0.5) * 2
    x, y = (x - width) / height, (y - height) / height
    return numpy.hypot(x, y), numpy.arctan2(x, -y), x, y


def smooth(low, high, values):
    share = numpy.clip((values - low) / (high - low), 0, 1)
    return share * share * (3 - 2 * share)


def scope(size=1024, radius=0.97):
    """The view through a telescope: dark towards its rim. Stretch what lies beside it in the same black."""
    far = polar(size)[0] / radius
    alpha = numpy.interp(far, (0.80, 0.93, 1.0), (0, 0.34, 0.9))
    alpha = numpy.maximum(alpha, smooth(1.0, 1.006, far))
    picture = Picture(size).blend(alpha, '#05080c')
    return picture.blend(smooth(0.010, 0.005, numpy.abs(far - 0.997)), '#1d2833')


def hit_direction(per_unit=4, ring=250, half_angle=25, thick=15, tooth=15):
    """A piece of a ring far around the crosshair, thickest where a tooth points outwards. 224 x 64 canvas units."""
    width, height, inner = 224, 64, 222
    y, x = numpy.mgrid[0:height * per_unit, 0:width * per_unit] + 0.5
    x, y = numpy.abs(x / per_unit - width / 2), inner + height - y / per_unit
    far, aside = numpy.hypot(x, y), numpy.arctan2(x, y) / math.radians(half_angle)
    outer = ring + thick * numpy.clip(1 - aside ** 2, 0, 1) + tooth * numpy.clip(1 - aside / 0.2, 0, 1)
    distance = numpy.maximum(numpy.maximum(far - outer, ring - far), (aside - 1) * ring * math.radians(half_angle))
    picture = Picture(width * per_unit, height * per_unit)
    for rim, colour, alpha in ((4, NIGHT, 0.5), (2, '#ffffff', 1), (0, DANGER, 1)):
        picture.blend(numpy.clip(0.5 - (distance - rim) * per_unit, 0, 1) * alpha, colour)
    return picture


def shooter(per_unit=4, width=28, height=24, half_width=9, tip=11):
    """Stands with its tip above whoever has just hit the player."""
    y, x = numpy.mgrid[0:height * per_unit, 0:width * per_unit] + 0.5
    x, y = numpy.abs(x / per_unit - width / 2), y / per_unit - 5
    distance = numpy.maximum(-y, (tip * x + half_width * (y - tip)) / math.hypot(tip, half_width))
    picture = Picture(width * per_unit, height * per_unit)
    for rim, colour, alpha in ((3.5, NIGHT, 0.5), (2, '#ffffff', 1), (0, DANGER, 1)):
        picture.blend(numpy.clip(0.5 - (distance - rim) * per_unit, 0, 1) * alpha, colour)
    return picture


def shot_from(width, height):
    """The side of a view from which a bullet came: dense along the middle of its upper edge, clear soon below it and in the corners."""
    y, x = numpy.mgrid[0:height, 0:width] + 0.5
    along = numpy.sin(math.pi * x / width)
    return numpy.clip(1 - y / height / (0.35 + 0.65 * along), 0, 1) ** 2 * smooth(0, 0.5, along)


def facets(width=1024, height=512, cell=90, light=0.10, dark=0.15, fine=3):
    """Flat triangles, lighter and darker than whatever lies under them."""
    random = numpy.random.default_rng(7)
    columns, rows = width // cell + 3, height // cell + 3
    points = (numpy.stack(numpy.meshgrid(numpy.arange(columns), numpy.arange(rows)), -1) - 0.5 + random.uniform(-0.31, 0.31, (rows, columns, 2))) * cell * fine
    shade = numpy.zeros((height * fine, width * fine), numpy.float32)
    for row in range(rows - 1):
        for column in range(columns - 1):
            a, b, c, d = points[row, column], points[row, column + 1], points[row + 1, column + 1], points[row + 1, column]
            for corners in (((a, b, c), (a, c, d)) if random.random() < 0.5 else ((a, b, d), (b, c, d))):
                fill_triangle(shade, corners, random.uniform(-dark, light))
    shade = shade.reshape(height, fine, width, fine).mean((1, 3))
    return Picture(width, height).blend(numpy.clip(-shade, 0, 1), INK).blend(numpy.clip(shade, 0, 1), '#ffffff')


def fill_triangle(target, corners, value):
    low = numpy.clip(numpy.floor(numpy.min(corners, 0)).astype(int), 0, (target.shape[1], target.shape[0]))
    high = numpy.clip(numpy.ceil(numpy.max(corners, 0)).astype(int) + 1, 0, (target.shape[1], target.shape[0]))
    y, x = numpy.mgrid[low[1]:high[1], low[0]:high[0]] + 0.5
    sides = [(q[0] - p[0]) * (y - p[1]) - (q[1] - p[1]) * (x - p[0]) for p, q in zip(corners, (*corners[1:], corners[0]))]
    inside = numpy.all([side >= 0 for side in sides], 0) | numpy.all([side <= 0 for side in sides], 0)
    target[low[1]:high[1], low[0]:high[0]][inside] = value


def overlays():
    save(scope(), 'scope')
    save_white(numpy.exp(-(polar(64)[0] / 0.22) ** 2) + 0.35 * numpy.exp(-(polar(64)[0] / 0.55) ** 2), 'sight_dot')
    save(hit_direction(), 'hit_direction')
    save(shooter(), 'shooter')
    _, _, x, y = polar(320, 180)
    edge = numpy.maximum(numpy.abs(x) * 180 / 320, numpy.abs(y))
    save_white(smooth(0.55, 1.05, edge * 0.55 + numpy.hypot(x * 180 / 320, y) * 0.45), 'vignette')
    save_white(view_cone(), 'view_cone')
    save_white(shot_from(96, 24), 'hurt_below')
    save_white(numpy.rot90(shot_from(60, 24), -1), 'hurt_right')


def view_cone(half_angle=36):
    """What the player sees, on the radar: it grows clear away from them, who are in the middle."""
    far, angle, _, _ = polar(96)
    return 0.8 * smooth(1.0, 0.15, far) * smooth(half_angle + 2, half_angle - 2, numpy.degrees(numpy.abs(angle)))


def surfaces():
    """dots and stripes repeat in both directions; fade grows denser to the right."""
    y, x = numpy.mgrid[0:32, 0:32] + 0.5
    dots = sum(numpy.clip(1.9 - numpy.hypot(x - cx, y - cy), 0, 1) for cx, cy in ((8, 8), (24, 24)))
    save_white(dots, 'dots')
    y, x = numpy.mgrid[0:32, 0:32] + 0.5
    across = (x + y) % 32
    save_white(numpy.clip(8.5 - numpy.abs(across - 16), 0, 1), 'stripes')
    far, angle, _, _ = polar(1024)
    beams = smooth(-0.25, 0.45, numpy.cos(angle * 12)) * 0.8 + 0.2 * smooth(0, 1, numpy.cos(angle * 5 + 1))
    save_white(beams * smooth(1.0, 0.15, far), 'rays')
    save_white(smooth(1.0, 0.0, polar(128)[0]), 'glow')
    save(facets(), 'facets')
    save_white(numpy.tile(smooth(0, 1, (numpy.arange(64) + 0.5) / 64), (8, 1)), 'fade')         # makes every shade behind text


def main():
    for name, look in MODES.items():
        save(mode_badge(*look), 'mode_' + name)
    for rank in range(len(RANKS)):
        for step in range(4):
            save(level_badge(rank, step), f'level_{rank * 4 + step + 1:02}')
    for heap in HEAPS:
        save(coins(heap), f'coins_{heap}')
    for name, look in COLLECTIONS.items():
        save(collection_badge(*look), 'collection_' + name)
    for name, picture in CURSORS.items():
        save(picture, 'cursor_' + name)
    overlays()
    surfaces()
    print('wrote the pictures of the interface')


if __name__ == '__main__':
    main()

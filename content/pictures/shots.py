"""Draws what is seen of a shot: the fire at the muzzle, each time another, the streak of the bullet, and the dust of what it hits, which is a film."""
import math
import random

import numpy

from kit.paths import asset_path
from kit.png import write_png

SIDE, FINE, COUNT = 160, 2, 4           # pixels of a fire; drawn so many times larger; so many in a row
DUST, FRAMES = 96, 12                   # pixels of a picture of dust; so many show a life
STREAK = (96, 24)                       # pixels of a streak's body; its head is a square beside it
FIRE = [(0, '#ff6e16'), (0.15, '#ff9a28'), (0.30, '#ffca50'), (0.43, '#ffeda0'), (0.55, '#fffdf0'), (1, '#ffffff')]
FIRE_OF_ATTACKERS = [(0, '#e8380a'), (0.17, '#ff6a14'), (0.31, '#ffb63c'), (0.46, '#fff0a8'), (0.60, '#ffffff')]
FIRE_OF_DEFENDERS = [(0, '#0a78d8'), (0.17, '#1cb4f8'), (0.31, '#9cecff'), (0.46, '#fff6c8'), (0.60, '#ffffff')]
OWN = [(0, '#ff7a14'), (0.35, '#ffae2a'), (0.62, '#ffe27a'), (0.85, '#ffffff')]
ATTACKERS = [(0, '#f0450c'), (0.35, '#ff7a18'), (0.62, '#ffe08a'), (0.85, '#ffffff')]
DEFENDERS = [(0, '#0a86d8'), (0.35, '#22c0f8'), (0.62, '#b8f2ff'), (0.85, '#ffffff')]
AHEAD = 135                             # degrees: so the barrel lies in the shooter's picture


def painted(heat, stops):
    """Colours by how hot it is."""
    places = [place for place, _ in stops]
    return numpy.stack([numpy.interp(heat, places, [int(text[i:i + 2], 16) / 255 for _, text in stops]) for i in (1, 3, 5)], -1)


def risen(value, start, end):
    share = numpy.clip((value - start) / (end - start), 0, 1)
    return share * share * (3 - 2 * share)


def square(side):
    """Coordinates from -1 to 1, y up."""
    rows, columns = numpy.mgrid[0:side * FINE, 0:side * FINE] + 0.5
    return columns / (side * FINE) * 2 - 1, 1 - rows / (side * FINE) * 2


def tongue(x, y, degrees, length, width, bend):
    """A flame out of the middle that gets thinner and colder towards its end."""
    angle = math.radians(degrees)
    along = x * math.cos(angle) + y * math.sin(angle)
    aside = y * math.cos(angle) - x * math.sin(angle) - bend * along * along
    left = numpy.clip(1 - along / length, 0, 1)
    reach = width * left ** 0.8 * (0.5 + 0.5 * risen(along, 0, length * 0.28)) + 1e-6
    return numpy.where(along > 0, numpy.clip(1 - numpy.abs(aside) / reach, 0, 1) * (0.2 + 0.8 * left), 0)


def forked(source, degrees, length, width, bend):
    """A flame with two lesser ones beside it."""
    side = source.choice((-1, 1))
    return [(degrees, length, width, source.uniform(-bend, bend)),
            (degrees + side * source.uniform(16, 26), length * source.uniform(0.50, 0.68), width * 0.7, 0),
            (degrees - side * source.uniform(22, 34), length * source.uniform(0.34, 0.48), width * 0.7, 0)]


def fire(seed, shape, stops=FIRE):
    """A white-hot middle that its flames leave."""
    source = random.Random(seed)
    middle, tongues = shape(source)
    x, y = square(SIDE)
    away, angle = numpy.hypot(x, y), numpy.arctan2(y, x)
    uneven = 1 + 0.05 * numpy.sin(5 * angle + source.uniform(0, 6)) + 0.03 * numpy.sin(9 * angle + source.uniform(0, 6))
    heat = numpy.clip(1.25 * (1 - away / (middle * uneven)), 0, 1)
    for parts in tongues:
        heat = numpy.maximum(heat, tongue(x, y, *parts))
    solid = risen(heat, 0, 0.20)                                                # a hard edge is a comic's star
    glow = 0.5 * numpy.clip(1 - away / 0.85, 0, 1) ** 2
    colours = painted(heat, stops) * solid[..., None] + painted(numpy.full_like(heat, 0.2), stops) * (1 - solid[..., None])
    return shrunk(colours, solid + glow * (1 - solid), SIDE, SIDE)


def pistol(source):
    """Small and round."""
    first = source.uniform(0, 60)
    return 0.44, [(first + i * 60 + source.uniform(-14, 14), source.uniform(0.60, 0.95) if i % 3 == 0 else source.uniform(0.44, 0.56), 0.30, source.uniform(-0.5, 0.5))
                  for i in range(6)]


def submachine_gun(source):
    """A quick star."""
    first = AHEAD + 45 + source.uniform(-18, 18)
    return 0.27, [part for i in range(4) for part in forked(source, first + i * 90 + source.uniform(-14, 14), source.uniform(0.68, 0.98), 0.20, 0.3)]


def rifle(source):
    """The brake at the muzzle sends it to both sides."""
    sides = [part for way in (-90, 90) for part in forked(source, AHEAD + way + source.uniform(-14, 14), source.uniform(0.84, 0.99), 0.27, 0.3)]
    return 0.27, [*sides, *forked(source, AHEAD + source.uniform(-20, 20), source.uniform(0.50, 0.66), 0.26, 0),
                  (AHEAD + 180 + source.uniform(-30, 30), source.uniform(0.28, 0.38), 0.20, 0)]


def shotgun(source):
    """A broad fan."""
    return 0.33, [part for i in range(7) for part in forked(
        source, AHEAD - 102 + i * 34 + source.uniform(-8, 8), source.uniform(0.50, 0.70) if i % 2 else source.uniform(0.80, 0.99), 0.20, 0.25)]


def sniper_rifle(source):
    """A great bloom."""
    tongues = [(AHEAD + source.uniform(-12, 12), source.uniform(0.55, 0.70), 0.26, 0)]
    for way in (-1, 1):
        tongues += forked(source, AHEAD + way * 90 + source.uniform(-10, 10), source.uniform(0.92, 0.99), 0.30, 0.2)
        tongues += [(AHEAD + way * 46 + source.uniform(-10, 10), source.uniform(0.62, 0.80), 0.22, 0),
                    (AHEAD + way * 135 + source.uniform(-12, 12), source.uniform(0.50, 0.70), 0.20, 0)]
    return 0.38, tongues


def from_outside(source):
    """To everybody else it is a star, from wherever they see it."""
    first = source.uniform(0, 72)
    return 0.40, [(first + i * 72 + source.uniform(-14, 14), source.uniform(0.80, 0.98) if i % 2 == 0 else source.uniform(0.55, 0.75), 0.26, source.uniform(-0.2, 0.2))
                  for i in range(5)]


def blow(source):
    """Whoever is hit."""
    first = source.uniform(0, 45)
    return 0.24, [(first + i * 45 + source.uniform(-9, 9), source.uniform(0.84, 0.98) if i % 2 == 0 else source.uniform(0.45, 0.62), 0.17, 0) for i in range(8)]


def dust(seed):
    """
    A burst with spikes that billows, and then thins from its holes: a film of one life, from left to right. It is white: the game gives it the
    colour of what was hit.
    """
    source = random.Random(seed)
    x, y = square(DUST)
    away, angle = numpy.hypot(x, y), numpy.arctan2(y, x)
    lobes = sum(numpy.cos(count * angle + source.uniform(0, math.tau)) * size for count, size in ((3, 0.06), (5, 0.07), (8, 0.06), (11, 0.035)))
    spikes = sum(numpy.abs(numpy.cos(half * angle + source.uniform(0, math.tau))) ** sharp / 2 for half, sharp in ((4.5, 6), (3.5, 8)))
    uneven = noise(seed, DUST * FINE, 6.5)
    pictures = []
    for age in numpy.linspace(0, 1, FRAMES):
        radius = (0.30 + 0.62 * (1 - (1 - age) ** 2.6)) * (1 + lobes * (1 + 0.4 * age)) + 0.34 * spikes * math.exp(-7 * age)
        thick = 1 - away / radius + uneven * (0.10 + 0.56 * age)
        gone = 0.7 * age ** 1.35
        alpha = risen(thick, gone, gone + 0.13 + 0.42 * age) * (1 - 0.8 * age ** 1.6)
        lit = risen((y * 0.8 - x * 0.5) / radius * 0.5 + 0.5 + uneven * 0.55, 0.25, 0.72)     # from above and the left
        pictures.append(shrunk(numpy.repeat((0.84 + 0.16 * lit)[..., None], 3, 2), alpha, DUST, DUST))
    return numpy.concatenate(pictures, 1)


def noise(seed, side, waves):
    """Soft hills around 0 without an edge, so many across."""
    spectrum = numpy.fft.fft2(numpy.random.default_rng(seed).standard_normal((side, side)))
    frequency = numpy.hypot(*numpy.meshgrid(*[numpy.fft.fftfreq(side) * side] * 2))
    hills = numpy.fft.ifft2(spectrum * numpy.exp(-(frequency / waves) ** 2) * (frequency > 0)).real
    return numpy.clip(hills / hills.std() / 4, -0.5, 0.5)


def streak(stops):
    """Its body runs to the right, white inside and in its colour at the edges; beside it is the head, which shines."""
    width, height = STREAK
    rows, columns = numpy.mgrid[0:height * FINE, 0:width * FINE] + 0.5
    along, aside = columns / (width * FINE), numpy.abs(1 - rows / (height * FINE) * 2)
    body = shrunk(painted(1.1 - aside * 1.25, stops), risen(0.94 - aside, 0, 0.34) * risen(along, 0, 0.7), height, width)
    x, y = square(height)
    away = numpy.hypot(x, y)
    head = shrunk(painted(1.25 - away * 1.5, stops), risen(0.96 - away, 0, 0.45), height, height)
    return numpy.concatenate([body, head], 1)


def shrunk(colours, alpha, height, width):
    pixels = numpy.concatenate([colours, alpha[..., None]], 2).reshape(height, FINE, width, FINE, 4)
    weight = numpy.maximum(pixels[..., 3:], 1e-3)                               # edges mix with the colour of what is not seen
    return (numpy.concatenate([(pixels[..., :3] * weight).sum((1, 3)) / weight.sum((1, 3)), pixels[..., 3:].mean((1, 3))], 2) * 255 + 0.5).astype(numpy.uint8)


def main():
    rows = [(pistol, FIRE), (submachine_gun, FIRE), (rifle, FIRE), (shotgun, FIRE), (sniper_rifle, FIRE),
            (from_outside, FIRE_OF_ATTACKERS), (from_outside, FIRE_OF_DEFENDERS), (blow, FIRE)]
    write_png(asset_path('pictures', 'effects', 'fires.png'), numpy.concatenate([
        numpy.concatenate([fire(seed, shape, stops) for seed in range(COUNT)], 1) for shape, stops in rows]))
    write_png(asset_path('pictures', 'effects', 'dust.png'), numpy.concatenate([dust(seed) for seed in (2, 3)]))
    write_png(asset_path('pictures', 'effects', 'streak.png'), numpy.concatenate([streak(stops) for stops in (OWN, ATTACKERS, DEFENDERS)]))


if __name__ == '__main__':
    main()

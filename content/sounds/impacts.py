"""Bullets and blades that meet something, and bullets that don't."""
import numpy as np

from synth import GLASS, METAL, WOOD, band, click, decay, high_pass, low_pass, mix, noise, struck, swell, tone, trim


def crumbs(rng, seconds, pitch, count):
    """Little bits that fall afterwards."""
    parts = [(rng.uniform(0.03, seconds), click(rng, pitch * rng.uniform(0.6, 1.6), 0.0025), rng.uniform(0.1, 0.5)) for _ in range(count)]
    return mix(*parts)


def smack(rng, low, high, half_life):
    return band(noise(0.2, rng), low, high, order=1) * decay(0.2, half_life)


def stone(rng):
    return mix((0, smack(rng, 500, 7000, 0.010)), (0, click(rng, 4200), 0.8), (0, crumbs(rng, 0.3, 3000, 12), 0.5))


def brick(rng):
    return mix((0, smack(rng, 300, 4200, 0.014)), (0, struck(0.1, 640, WOOD, 0.008, rng), 0.5), (0, crumbs(rng, 0.35, 2000, 14), 0.5))


def plaster(rng):
    return mix((0, smack(rng, 250, 3000, 0.016)), (0, crumbs(rng, 0.4, 1500, 16), 0.5))


def tile(rng):
    return mix((0, struck(0.3, 1900, GLASS, 0.014, rng), 0.7), (0, smack(rng, 1200, 9000, 0.006)), (0, crumbs(rng, 0.35, 4200, 14), 0.7))


def glass(rng):
    shards = mix(*[(rng.uniform(0, 0.28), struck(0.3, rng.uniform(2600, 6200), GLASS, 0.02, rng, 0.05), rng.uniform(0.1, 0.5)) for _ in range(14)])
    return mix((0, smack(rng, 2500, 12000, 0.010)), (0, shards))


def wood(rng):
    return mix((0, struck(0.25, rng.uniform(230, 300), WOOD, 0.020, rng, 0.05)), (0, smack(rng, 600, 4500, 0.006), 0.9), (0, crumbs(rng, 0.2, 1800, 7), 0.4))


def cardboard(rng):
    return mix((0, smack(rng, 150, 1500, 0.018)), (0, struck(0.15, 140, WOOD, 0.02, rng), 0.8))


def metal(rng, pitch, half_life):
    return mix((0, struck(0.9, pitch * rng.uniform(0.92, 1.08), METAL, half_life, rng, 0.03), 0.7), (0, click(rng, 4500), 1.0), (0, smack(rng, 900, 8000, 0.004), 0.8))


def thick_metal(rng):
    return metal(rng, 900, 0.05)


def thin_metal(rng):
    return metal(rng, 420, 0.09)


def grate(rng):
    return mix((0, metal(rng, 1300, 0.04)), (0.012, metal(rng, 1480, 0.03), 0.5))


def ground(rng):
    return mix((0, smack(rng, 120, 1400, 0.020)), (0, tone(0.15, 140, 70, 0.015) * decay(0.15, 0.016), 0.8), (0, crumbs(rng, 0.3, 900, 12), 0.5))


def slap(rng):
    """Cloth that a bullet meets. Guns leave room at this pitch, so that shooters hear whom they hit."""
    return band(noise(0.15, rng), 1000, 2000) * decay(0.15, 0.012)


def body(rng):
    return mix((0, low_pass(noise(0.12, rng), 900) * decay(0.12, 0.014), 0.6), (0, tone(0.12, 170, 75, 0.015) * decay(0.12, 0.018), 0.6), (0, slap(rng), 2.2))


def helmet(rng):
    return mix((0, struck(0.5, 1250, METAL, 0.035, rng), 0.8), (0, click(rng, 3800), 1.0), (0, body(rng), 0.5))


def near_miss(rng):
    """A bullet goes by the ear: the whip first, then its wake."""
    wake = band(noise(0.3, rng), 700, 3600) * decay(0.3, 0.045, attack=0.012)
    whistle = tone(0.28, rng.uniform(2600, 3300), 900, 0.05) * decay(0.28, 0.035, attack=0.01)
    return mix((0, click(rng, 5000, 0.0015), 1.0), (0.002, wake, 0.8), (0.002, whistle, 0.16))


def ricochet(rng):
    start = rng.uniform(2300, 3000)
    t = np.arange(int(48000 * 0.7)) / 48000
    pitch = start * 0.5 ** (t / 0.5) * (1 + 0.03 * np.sin(2 * np.pi * 38 * t))
    whine = np.sin(2 * np.pi * np.cumsum(pitch) / 48000) * decay(0.7, 0.12, attack=0.02)
    return mix((0, click(rng, 4800), 0.9), (0.004, whine, 0.35), (0, high_pass(noise(0.1, rng), 3000) * decay(0.1, 0.008), 0.5))


BULLETS = {
    'concrete': stone, 'brick': brick, 'plaster': plaster, 'tile': tile, 'glass': glass, 'wood': wood, 'cardboard': cardboard,
    'metal': thick_metal, 'thin_metal': thin_metal, 'metal_grate': grate, 'ground': ground, 'body': body, 'helmet': helmet,
}


def knife(surface, rng):
    """The same thing met by a blade: slower, with the blade's own ring."""
    return mix((0, surface(rng), 0.7), (0, struck(0.3, 3100, METAL, 0.025, rng), 0.25), (0, band(noise(0.06, rng), 1500, 6000) * swell(0.06, 0.02, 0.03), 0.4))


def impact(name, rng):
    return trim(BULLETS[name](rng))


def blade(name, rng):
    return trim(knife(BULLETS[name], rng))


def passing(sound, rng):
    return trim(PASSING[sound](rng))


PASSING = {'near_miss': near_miss, 'ricochet': ricochet}


def make(clips):
    for name in BULLETS:
        clips.add(f'impacts/{name}', impact, name, variants=3, loudness=-18)
    for name in ('concrete', 'wood', 'metal', 'ground'):
        clips.add(f'impacts/knife_{name}', blade, name, variants=2, loudness=-19)
    clips.add('impacts/near_miss', passing, 'near_miss', variants=4, loudness=-18)
    clips.add('impacts/ricochet', passing, 'ricochet', variants=3, loudness=-22)

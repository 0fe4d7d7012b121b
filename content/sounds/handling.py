"""Hands at work on weapons: magazines, bolts, rounds, cloth, blades."""
from synth import METAL, WOOD, band, click, decay, high_pass, low_pass, mix, noise, struck, swell, tone, trim

# Pitch of the metal of each family, and how heavy its parts are.
FAMILIES = {'pistol': (2100, 0.7), 'smg': (1700, 0.85), 'rifle': (1350, 1.0), 'sniper': (1050, 1.2), 'shotgun': (950, 1.15)}


def cloth(rng, seconds=0.22):
    return band(noise(seconds, rng), 500, 3800, order=1) * swell(seconds, seconds * 0.3, seconds * 0.6)


def scrape(rng, pitch, seconds):
    """Metal slides along metal."""
    return band(noise(seconds, rng), pitch, pitch * 3.2) * swell(seconds, seconds * 0.5, seconds * 0.4)


def knock(rng, pitch, weight):
    """Metal stops metal."""
    return mix((0, struck(0.16, pitch, METAL, 0.009 * weight, rng)), (0, click(rng, pitch * 1.8), 1.1), (0, struck(0.1, pitch * 0.22, WOOD, 0.012 * weight, rng), 0.9))


def magazine_out(family, rng):
    pitch, weight = family
    return trim(mix((0, click(rng, pitch * 2), 0.7), (0.02, scrape(rng, pitch, 0.12), 0.5), (0.11, knock(rng, pitch * 0.8, weight), 0.5), (0.1, cloth(rng), 0.3)))


def magazine_in(family, rng):
    pitch, weight = family
    return trim(mix((0, scrape(rng, pitch * 1.1, 0.09), 0.5), (0.085, knock(rng, pitch * 0.72, weight * 1.3)), (0.105, click(rng, pitch * 2.2), 0.6)))


def magazine_drop(family, rng):
    pitch, weight = family
    return trim(mix((0, knock(rng, pitch * 0.6, weight)), (0.11, knock(rng, pitch * 0.66, weight), 0.45), (0.17, knock(rng, pitch * 0.7, weight), 0.2)))


def magazine_take(family, rng):
    return trim(mix((0, cloth(rng, 0.28)), (0.13, click(rng, family[0]), 0.5)))


def bolt_back(family, rng):
    pitch, weight = family
    return trim(mix((0, click(rng, pitch * 1.5), 0.6), (0.005, scrape(rng, pitch * 0.9, 0.08 * weight), 0.6), (0.075 * weight, knock(rng, pitch, weight), 0.8)))


def bolt_forth(family, rng):
    pitch, weight = family
    return trim(mix((0, scrape(rng, pitch * 1.2, 0.05), 0.5), (0.042, knock(rng, pitch * 1.12, weight * 1.2)), (0.045, click(rng, pitch * 2.4), 0.8)))


def round_in(family, rng):
    """One cartridge pushed into the tube."""
    pitch, weight = family
    return trim(mix((0, click(rng, pitch * 1.4), 0.5), (0.03, scrape(rng, pitch * 0.8, 0.09), 0.6), (0.11, knock(rng, pitch * 0.9, weight * 0.8), 0.9)))


def deploy(family, rng):
    pitch, weight = family
    return trim(mix((0, cloth(rng, 0.3)), (0.14, knock(rng, pitch * 0.9, weight * 0.7), 0.5), (0.19, click(rng, pitch * 1.7), 0.4)))


def empty(rng):
    return trim(mix((0, click(rng, 3200, 0.003)), (0, struck(0.06, 2600, METAL, 0.004, rng), 0.4)))


def scope(rng, closer):
    sound = tone(0.14, 620 if closer else 900, 1000 if closer else 560, 0.03) * swell(0.14, 0.03, 0.09)
    return trim(mix((0, sound, 0.25), (0, click(rng, 2400), 0.9), (0.05, scrape(rng, 1800, 0.07), 0.3)))


def knife_draw(rng):
    ring = struck(0.5, 2900, METAL, 0.05, rng) * 0.3
    return trim(mix((0, high_pass(scrape(rng, 2600, 0.2), 2000)), (0.1, ring), (0, cloth(rng), 0.4)))


def knife_swing(rng, heavy):
    seconds = 0.30 if heavy else 0.20
    pitch = 500 if heavy else 900
    air = band(noise(seconds, rng), pitch, pitch * 3.4) * swell(seconds, seconds * 0.55, seconds * 0.4)
    return trim(mix((0, air), (seconds * 0.3, low_pass(noise(seconds * 0.5, rng), 300) * swell(seconds * 0.5, 0.05, 0.05), 0.4)))


def knife_hit_body(rng):
    return trim(mix((0, low_pass(noise(0.14, rng), 1100) * decay(0.14, 0.018)), (0, tone(0.14, 190, 80, 0.02) * decay(0.14, 0.02)), (0, click(rng, 2600), 0.35)))


def make(clips):
    for name, family in FAMILIES.items():
        magazine = () if name == 'shotgun' else (magazine_out, magazine_in, magazine_drop, magazine_take)
        for step in (*magazine, bolt_back, bolt_forth, deploy):
            clips.add(f'handling/{name}/{step.__name__}', step, family, loudness=-20 if step is not magazine_take else -26)
    clips.add('handling/shotgun/round_in', round_in, FAMILIES['shotgun'], variants=3, loudness=-20)
    clips.add('handling/empty', empty, variants=2, loudness=-24)
    clips.add('handling/scope_in', scope, True, loudness=-24)
    clips.add('handling/scope_out', scope, False, loudness=-24)
    clips.add('knife/draw', knife_draw, loudness=-21)
    clips.add('knife/swing', knife_swing, False, variants=3, loudness=-21)
    clips.add('knife/stab', knife_swing, True, variants=2, loudness=-20)
    clips.add('knife/body', knife_hit_body, variants=3, loudness=-16)

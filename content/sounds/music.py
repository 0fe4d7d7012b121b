"""
The music kits. Each plays for both sides: when a round is won, and while the bomb ticks. Then it lasts as long as the bomb and
grows all the time, so that players hear how much is left.
"""
from dataclasses import dataclass
from typing import Callable

from instruments import (
    bass, bell, brass, choir, clap, cymbal, deep_bass, great_drum, guitar, hat, kick, lead, marimba, pad, pluck, rise, shaker,
    snare, stab, steel_drum, strings, tick, tom)
from song import MAJOR, MINOR, Song, chord_keys

BOMB_SECONDS = 30
BAR = 4


@dataclass(frozen=True)
class Bar:
    """What a kit needs to know to play one bar."""
    beat: int
    root: int
    kind: tuple
    energy: float        # from 0 to 1
    calm: bool           # the counter-terrorists hear the clock, the terrorists their coming victory

    def keys(self, count, above):
        return chord_keys(self.root, self.kind, count, above)


@dataclass(frozen=True)
class Kit:
    tempo: int
    root: int
    play: Callable       # (song, bar)
    held: tuple          # instruments that hold the last chord of a victory
    chords: dict         # four bars for each occasion: (steps from the root, kind)


def sixteenths(pattern):
    """The beats of a bar that are marked: 'x..x..x.' and so on, sixteen signs."""
    return [i / 4 for i, sign in enumerate(pattern) if sign == 'x']


def dispersion(song, bar):
    """Drops of sound that find each other."""
    keys = bar.keys(5, 62)
    for i, step in enumerate((0, 2, 1, 3, 2, 4, 3, 1) * 2):
        at = bar.beat + i / 4
        drop = pluck(keys[step] + (12 if bar.energy > 0.75 and i % 4 == 3 else 0))
        song.add(at, drop, 0.22 + 0.16 * bar.energy, -0.7 if i % 2 else 0.7, hall=0.5)
        song.add(at + 0.75, drop, 0.10, 0.7 if i % 2 else -0.7, hall=0.6)
    song.chord(bar.beat, pad, bar.keys(4, 50), BAR, 0.55, hall=0.4, ducked=True)
    for beat in range(BAR):
        if bar.energy > 0.55 or (bar.energy > 0.15 and beat % 2 == 0):
            song.kick(bar.beat + beat, kick(), 0.75)
        if bar.energy > 0.4:
            song.add(bar.beat + beat + 0.5, hat(), 0.16, 0.3)
    if bar.energy > 0.25:
        song.line(bar.beat, bass, [(i / 2, bar.root - 12, 0.45) for i in range(8)], 0.34, hall=0, ducked=True)
    if bar.energy > 0.5 and not bar.calm:
        high = bar.keys(4, 74)
        song.line(bar.beat, lead, [(0, high[0], 1.5), (1.5, high[1], 0.5), (2, high[2], 1), (3, high[1], 1)], 0.2, hall=0.6)


def offensive(song, bar):
    """Guitars that leave no time to think."""
    root = bar.root
    accents = (0, 1.5, 2.5) if bar.energy > 0.3 else (0,)
    grid = [i / 4 for i in range(16) if bar.energy > 0.45 and i % 4 != 1 or i % 2 == 0]
    for at in grid:
        open_string = at in accents
        length = 0.9 if open_string else 0.24
        for side in (-0.8, 0.8):
            song.add(bar.beat + at + (0.008 if side > 0 else 0), guitar(root, length * song.beat, not open_string), 0.30 if open_string else 0.36, side, hall=0.06)
    for at in sixteenths('x..xx...x..xx...' if bar.energy < 0.8 else 'x.xxx.xxx.xxx.xx'):
        song.kick(bar.beat + at, kick(), 0.6)
    for beat in (1, 3):
        if bar.energy > 0.15:
            song.add(bar.beat + beat, snare(), 0.62, hall=0.15)
    for i in range(8 if bar.energy > 0.25 else 0):
        song.add(bar.beat + i / 2, hat(i % 2 == 1), 0.15, 0.4)
    if bar.beat % 16 == 0:
        song.add(bar.beat, cymbal(), 0.3, -0.3)
    if bar.energy > 0.5:
        high = bar.keys(4, 64)
        cry = [(0, high[2], 1), (1, high[1], 0.5), (1.5, high[2], 1), (2.5, high[3], 1.5)] if not bar.calm else [(0, root + 25, 2), (2, root + 24, 2)]
        song.line(bar.beat, lead, cry, 0.26, hall=0.35)


def ez4ence(song, bar):
    """Slow steps of somebody who has won already."""
    for at in sixteenths('x.....x....x....' if not bar.calm else 'x.........x.....'):
        song.add(bar.beat + at, deep_bass(bar.root - 12, 1.4 * song.beat), 0.5, hall=0)
        song.kick(bar.beat + at, kick(), 0.4)
    song.add(bar.beat + 2, clap(), 0.6, hall=0.25)
    song.add(bar.beat + 2, snare(), 0.35, hall=0.15)
    hats = [i / 2 for i in range(8)]
    if bar.energy > 0.3 and bar.beat // BAR % 2:
        hats += [3 + i / 6 for i in range(6)]
    for at in hats:
        song.add(bar.beat + at, hat(), 0.18, 0.25)
    keys = bar.keys(4, 65)
    for at, step in ((0, 0), (0.75, 2), (1.5, 1), (2.5, 3), (3.25, 2)):
        song.add(bar.beat + at, bell(keys[step]), 0.30, -0.4, hall=0.5)
    if bar.energy > 0.4:
        for at, length in ((0, 0.6), (0.75, 0.6), (1.5, 1.2)) if not bar.calm else ((0, 3.5),):
            song.chord(bar.beat + at, brass, bar.keys(4, 53), length, 0.9, hall=0.25)
    if bar.energy > 0.7:
        song.line(bar.beat, brass, [(2.5, keys[1], 0.5), (3, keys[2], 1)], 0.4, side=0.3, hall=0.4)


def cassie(song, bar):
    """Neon on a wet street."""
    for beat in range(BAR):
        if bar.energy > 0.12:
            song.kick(bar.beat + beat, kick(), 0.8)
        song.line(bar.beat + beat, bass, [(0.25, bar.root - 12, 0.2), (0.5, bar.root - 12, 0.2), (0.75, bar.root, 0.2)], 0.36, hall=0, ducked=True)
        if bar.energy > 0.35:
            song.add(bar.beat + beat + 0.5, hat(True), 0.14, 0.3)
    for beat in (1, 3):
        if bar.energy > 0.25:
            song.add(bar.beat + beat, clap(), 0.5, hall=0.4)
    for at in sixteenths('x..x..x...x..x..'):
        song.chord(bar.beat + at, stab, bar.keys(5, 57), 0.7, 0.35 + 0.35 * bar.energy, hall=0.3, ducked=True)
    high = bar.keys(5, 76 if not bar.calm else 69)
    if bar.energy > 0.45:
        sung = [(0, high[1], 0.75), (0.75, high[2], 0.75), (1.5, high[1], 0.5), (2, high[0], 1), (3, high[1], 1)]
        song.line(bar.beat, lead, sung if not bar.calm else sung[::3], 0.24, hall=0.5)


def paradise(song, bar):
    """A beach that somebody defends."""
    keys = bar.keys(6, 60)
    for at, step in ((0, 0), (0.75, 2), (1.5, 3), (2, 1), (2.75, 4), (3.5, 2)):
        song.add(bar.beat + at, marimba(keys[step]), 0.42, -0.35, hall=0.25)
        song.add(bar.beat + at, marimba(keys[step] - 12), 0.25, -0.2, hall=0.15)
    for i in range(16):
        song.add(bar.beat + i / 4, shaker(), 0.10 + 0.07 * (i % 4 == 2), 0.5, hall=0.05)
    for beat in range(BAR):
        if bar.energy > 0.2:
            song.kick(bar.beat + beat, kick(), 0.65)
    for at in sixteenths('...x..x....x..x.'):
        if bar.energy > 0.3:
            song.add(bar.beat + at, clap(), 0.34, 0.15, hall=0.2)
    song.line(bar.beat, bass, [(0, bar.root - 12, 0.7), (1.5, bar.root - 12, 0.45), (2.5, bar.root - 5, 0.45), (3, bar.root - 12, 0.8)], 0.5, hall=0, ducked=True)
    if bar.energy > 0.4:
        high = bar.keys(5, 72)
        song.line(bar.beat, lambda key, _: steel_drum(key), [(0, high[2], 1), (0.5, high[1], 1), (1, high[2], 1), (1.75, high[3], 1), (2.5, high[1], 1), (3.25, high[0], 1)], 0.3, side=0.3, hall=0.4)
    if bar.energy > 0.6:
        song.chord(bar.beat, pad, bar.keys(4, 60), BAR, 0.4, ducked=True)


def velinvorn(song, bar):
    """An army that comes over the hill."""
    keys = bar.keys(4, 60)
    for i, step in enumerate((0, 0, 1, 0, 2, 0, 1, 0) * 2):
        song.add(bar.beat + i / 4, strings(keys[step], 0.3), 0.34 + 0.14 * (i % 4 == 0), -0.4, hall=0.3)
        song.add(bar.beat + i / 4, strings(keys[step] - 12, 0.3), 0.3, 0.4, hall=0.3)
    song.add(bar.beat, strings(bar.root - 12, BAR * song.beat), 0.5, 0.5, hall=0.3)
    strokes = {0: 0.9, 1.5: 0.5, 2.5: 0.6, 3: 0.7} if bar.energy > 0.35 else {0: 0.7}
    for at, loud in strokes.items():
        song.add(bar.beat + at, great_drum(), loud, hall=0.4)
    if bar.energy > 0.7:
        for i in range(8):
            song.add(bar.beat + 2 + i / 4, tom(90 + i * 6), 0.12 + i * 0.04, i / 8 - 0.4, hall=0.3)
    if bar.energy > 0.3:
        song.chord(bar.beat, choir, bar.keys(4, 60), BAR, 0.35 + 0.3 * bar.energy, hall=0.6)
    if bar.energy > 0.5:
        high = bar.keys(5, 67 if not bar.calm else 55)
        call = [(0, high[0], 1.5), (1.5, high[1], 0.5), (2, high[2], 2)] if not bar.calm else [(0, high[0], 4)]
        for key_shift, loud in ((0, 0.5), (-12, 0.4)):
            song.line(bar.beat, lambda key, length: brass(key + key_shift, length), call, loud, side=0.15, hall=0.5)


SOMBRE = {
    'planted_tr': ((0, MINOR), (-4, MAJOR), (3, MAJOR), (-2, MAJOR)),
    'planted_ct': ((0, MINOR), (0, MINOR), (1, MAJOR), (0, MINOR)),
    'win_tr': ((-4, MAJOR), (-2, MAJOR), (0, MINOR), (0, MINOR)),
    'win_ct': ((3, MAJOR), (-4, MAJOR), (-2, MAJOR), (0, MAJOR)),
}
BRIGHT = {
    'planted_tr': ((0, MAJOR), (-5, MAJOR), (-3, MINOR), (5, MAJOR)),
    'planted_ct': ((-3, MINOR), (5, MAJOR), (-3, MINOR), (-8, MAJOR)),
    'win_tr': ((-3, MINOR), (5, MAJOR), (-5, MAJOR), (0, MAJOR)),
    'win_ct': ((5, MAJOR), (-5, MAJOR), (0, MAJOR), (0, MAJOR)),
}
HARD = SOMBRE | {'planted_tr': ((0, MINOR), (0, MINOR), (3, MAJOR), (5, MAJOR)), 'win_tr': ((0, MINOR), (3, MAJOR), (5, MAJOR), (0, MINOR))}

# Tempos at which whole bars last as long as the bomb does.
KITS = {
    'Dispersion': Kit(112, 50, dispersion, (pad, stab), SOMBRE),
    'Offensive': Kit(160, 40, offensive, (guitar, lead), HARD),
    'Ez4ence': Kit(144, 41, ez4ence, (brass, bell), HARD),
    'Cassie': Kit(128, 45, cassie, (stab, pad), BRIGHT),
    'Paradise': Kit(112, 48, paradise, (pad, stab), BRIGHT),
    'Velinvorn': Kit(96, 48, velinvorn, (brass, choir), SOMBRE),
}


def bomb_music(rng, kit, side):
    beats = kit.tempo * BOMB_SECONDS // 60
    song = Song(kit.tempo, beats)
    for beat in range(0, beats, BAR):
        play_bar(song, kit, f'planted_{side}', beat, beat / (beats - BAR), side)
    if side == 'ct':
        for beat in range(beats):
            song.add(beat, tick(), 0.12 + 0.25 * beat / beats, 0.2, hall=0.3)
    song.add(beats - 8, rise(8 * song.beat), 0.5, hall=0.3)
    return song.mixed()


def victory(rng, kit, side):
    """Three bars of the kit at its best, and a chord that stays."""
    song = Song(kit.tempo, 3 * BAR, ring=3.2)
    occasion = f'win_{side}'
    for beat in range(0, 3 * BAR, BAR):
        play_bar(song, kit, occasion, beat, 0.78, 'tr')
    step, kind = kit.chords[occasion][3]
    for instrument in kit.held:
        low = kit.root + step if instrument is guitar else 60
        keys = [low] if instrument is guitar else chord_keys(kit.root + step, kind, 4, low)
        song.chord(3 * BAR, instrument, keys, 2.2 / song.beat, 0.9, hall=0.5)
    song.add(3 * BAR, deep_bass(kit.root + step if kit.root < 45 else kit.root + step - 12, 1.8), 0.5)
    song.add(3 * BAR, kick(), 0.9)
    song.add(3 * BAR, cymbal(), 0.4, hall=0.4)
    return song.mixed(2.2)


def play_bar(song, kit, occasion, beat, energy, side):
    step, kind = kit.chords[occasion][beat // BAR % 4]
    kit.play(song, Bar(beat, kit.root + step, kind, energy, side == 'ct'))


def make(clips):
    for name, kit in KITS.items():
        for side in ('ct', 'tr'):
            clips.add(f'music/{name}/win_{side}', victory, kit, side, loudness=-15)
            clips.add(f'music/{name}/planted_{side}', bomb_music, kit, side, loudness=-16)

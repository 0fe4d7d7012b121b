"""First-person arms of both sides: the bodies' sleeves and gloves, close up."""
import numpy

from arms.cloth import place_in
from arms.glove import glove
from characters import ct_trooper, tr_nomad
from characters.figure import Figure, along_arm, arm_weights, sleeve_weights
from kit import *
from kit.rig import HAND_DIRECTION, REST, frame

SIDES = 8
NEAR_THE_EYE = 0.62                    # how light a sleeve is there: what lies below the chin gets little light
FOLD = 0.035                           # from its crease to its crest, along the arm
DARK_CREASE = 0.35
ROUND_THE_ARM = frame(HAND_DIRECTION, (0, -1, 0)) @ turn(55, 'Y')       # up looks to the player


class Arm(Figure):
    """Its sleeves are cloth; skin, leather and metal are not."""

    def sleeve(self, stations, colour, weight=arm_weights):
        """Smooth and plain. colour: one, or one for each piece between two stations."""
        part = tube([(along_arm(t), a, b, 2.2) for t, a, b in stations], up=(0, 1, 0), count=SIDES, caps=False)
        colours = [self.colour(one) for one in colour] if isinstance(colour, list) else [self.colour(colour)] * len(stations)
        self.geo.add(part, lambda _, i: colours[i // SIDES], weight)

    def cloth(self, stations, folds, colour, weight=arm_weights):
        """Pushed together: each fold rises steeply from a dark crease, falls off slowly towards the hand, and fades on its way round the arm.

        stations: (place along the arm, half width, half height) of the calm sleeve. folds: (place, depth in metres, where round the arm it is deepest, in
        degrees, how far the crease slants, in metres).
        """
        rings = sorted([(place, 0, 0, 0) for place, *_ in (stations[0], stations[-1])]
                       + [(place + on, depth, deepest, slant) for place, by, deepest, slant in folds for on, depth in ((0, -by), (FOLD, by))])
        vertices = [corner for ring in rings for corner in rumpled(stations, *ring)]
        quads = [[(ring, side), (ring, side + 1), (ring + 1, side + 1), (ring + 1, side)] for ring in range(len(rings) - 1) for side in range(SIDES)]
        picture = [[place_in((side + 0.5) / SIDES, rings[ring][0] / 2) for ring, side in quad] for quad in quads]

        def shaded(_, i):
            place, depth, deepest, _ = rings[i // SIDES]
            crease = max(0, math.cos(math.tau * (i % SIDES + 1) / SIDES - math.radians(deepest))) if depth < 0 else 0
            return shade(self.colour(colour), (1 - DARK_CREASE * crease) * (NEAR_THE_EYE + (1 - NEAR_THE_EYE) * smoothstep((place - 1.0) / 0.65)))

        self.geo.add((vertices, [[ring * SIDES + side % SIDES for ring, side in quad] for quad in quads]), shaded, weight, picture=picture)

    def worn(self, part, t, out, colour, angle=0):
        """Something small on the side of the forearm that looks to the player, `out` metres from its middle and turned about it by so many degrees."""
        self.geo.add(part, colour, sleeve_weights, Matrix.Translation(along_arm(t)) @ ROUND_THE_ARM @ turn(angle, 'Y') @ move(0, 0, out), smooth=False)


def rumpled(stations, place, depth, deepest, slant):
    """One ring of the cloth."""
    width, height = (numpy.interp(place, [station[0] for station in stations], [station[i] for station in stations]) for i in (1, 2))
    corners, _ = tube([(along_arm(at), width, height, 2.1) for at in (place, place + 0.01)], up=(0, 1, 0), count=SIDES, caps=False)
    for i, corner in enumerate(corners[:SIDES]):
        angle = math.tau * (i + 0.5) / SIDES - math.radians(deepest)
        out = (corner - along_arm(place)).normalized()
        yield corner + out * depth * (0.5 + 0.5 * math.cos(angle)) + HAND_DIRECTION * slant * math.sin(angle)


def ct(figure, is_left):
    """A crumpled sleeve with a cuff. One sees more of the left one: it has a pocket, and the strap that pulls the cuff tight."""
    folds = [(1.21, 0.006, 60, 0.018), (1.40, 0.005, 190, 0.014), (1.53, 0.006, 330, -0.016), (1.63, 0.006, 120, 0.012)]
    figure.cloth([(0.12, 0.054, 0.056), (1.00, 0.048, 0.050), (1.45, 0.0445, 0.0465), (1.76, 0.0400, 0.0415)], folds if is_left else folds[-2:], 'sleeve')
    figure.sleeve([(1.720, 0.0390, 0.0405), (1.725, 0.0450, 0.0465), (1.818, 0.0425, 0.0440), (1.832, 0.0420, 0.0435), (1.828, 0.020, 0.020)],
                  ['cuff', 'cuff', 'accent', 'cuff'], sleeve_weights)
    if is_left:
        flap = figure.palette['cuff']
        figure.worn(box(0.046, 0.074, 0.007, top=(0.90, 0.94), centre=(0, -0.010, 0), open_bottom=True), 1.395, 0.0475, shade(figure.palette['sleeve'], 0.88), -22)
        figure.worn(box(0.050, 0.026, 0.010, top=(0.94, 0.80), centre=(0, 0.024, 0), open_bottom=True), 1.395, 0.0480, flap, -22)
        figure.worn(box(0.013, 0.008, 0.004, centre=(0, 0.014, 0.006), open_bottom=True), 1.395, 0.0480, figure.palette['accent'], -22)
        figure.worn(box(0.034, 0.014, 0.006, top=(0.90, 0.80), open_bottom=True), 1.775, 0.0455, shade(figure.palette['sleeve'], 1.45), 22)


def tr(figure, is_left):
    """Rolled sleeve, bare forearm, a leather bracer that is laced with a cord."""
    folds = [(1.02, 0.005, 200, -0.014), (1.12, 0.006, 60, 0.016), (1.21, 0.005, 180, -0.012)]
    figure.cloth([(0.12, 0.058, 0.060), (0.95, 0.054, 0.056), (1.30, 0.0490, 0.0510)], folds if is_left else folds[-1:], 'sleeve')
    figure.sleeve([(1.285, 0.0490, 0.0510), (1.290, 0.0535, 0.0555), (1.365, 0.0520, 0.0540), (1.375, 0.0490, 0.0510), (1.372, 0.040, 0.042)], 'roll')
    figure.sleeve([(1.34, 0.0415, 0.0445), (1.50, 0.037, 0.039)], 'skin')
    figure.sleeve([(1.475, 0.0370, 0.0390), (1.480, 0.0450, 0.0470), (1.510, 0.0440, 0.0460), (1.740, 0.0400, 0.0410), (1.770, 0.0395, 0.0405), (1.766, 0.018, 0.018)],
                  ['trim', 'trim', 'bracer', 'trim', 'trim'], sleeve_weights)
    for i in range(3 if is_left else 0):
        figure.worn(flat(0.026, 0.0055), 1.565 + 0.05 * i, 0.0445 - 0.0009 * i, figure.palette['accent'])


def watch(figure, strap, rim, dial, hand):
    """On the left wrist, between glove and sleeve."""
    figure.sleeve([(1.845, 0.027, 0.026), (1.850, 0.0310, 0.0300), (1.915, 0.0310, 0.0300), (1.920, 0.027, 0.026)], strap, sleeve_weights)
    figure.worn(lathe([(0.0165, 0), (0.0165, 0.006), (0.0130, 0.0075)], 8, cap_start=False), 1.882, 0.030, lambda _, i: dial if i == 16 else rim)
    figure.worn(flat(0.0032, 0.0115), 1.892, 0.0390, hand)


def flat(width, length):
    return [Vector((x * width / 2, y * length / 2, 0)) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [[0, 1, 2, 3]]


WEARERS = {'ct': (ct_trooper.PALETTE, {'sleeve': '#28496a', 'cuff': '#182a3c'}, ct),
           'tr': (tr_nomad.PALETTE, {'sleeve': '#94431e', 'roll': '#9c4a22', 'bracer': '#6e3b20', 'trim': '#c08a4c'}, tr)}

GLOVES = {name: {part: hex_colour(colour) for part, colour in colours.items()} for name, colours in {
    'ct': {'back': '#3f6280', 'finger': '#688fae', 'dark': '#14202d', 'guard': '#22344a', 'palm': '#8c6f4c', 'inside': '#335068', 'tip': '#ba8c5a'},
    'tr': {'back': '#603822', 'finger': '#90603c', 'dark': '#2b160e', 'guard': '#3a2015', 'palm': '#b58a5a', 'inside': '#7d4a2a', 'tip': '#d0a169'},
}.items()}

WATCHES = {name: [hex_colour(colour) for colour in colours] for name, colours in {
    'ct': ('#1d2c3b', '#c8d3d8', '#17222d', '#ffc531'), 'tr': ('#3a2a20', '#d8a94e', '#f3ead6', '#7d2c17')}.items()}


def wrist_weights(point):
    """point in hand space: round the wrist it bends as the sleeve does, so that neither shows through the other."""
    hand_share = smoothstep((point.y / 0.03 + 1) / 2)
    return {bone: share for bone, share in (('LeftHand', hand_share), ('LeftForearm', 1 - hand_share)) if share > 0.01}


def arms(side):
    """Both arms; the right forefinger lies on the trigger."""
    palette, cloth, sleeve = WEARERS[side]
    palette = {**palette, **{part: hex_colour(colour) for part, colour in cloth.items()}}
    both = Geo()
    for right in (False, True):
        figure = Arm(palette)
        sleeve(figure, is_left=not right)
        if not right:
            watch(figure, *WATCHES[side])
        shape = glove(GLOVES[side], shoots=right)
        placed = Geo().join(shape, REST['LeftHand'])
        placed.weights = [shape.weights[i] or wrist_weights(point) for i, point in enumerate(shape.vertices)]
        figure.geo.join(placed)
        both.join(mirrored(figure.geo) if right else figure.geo)
    return both

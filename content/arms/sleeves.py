"""First-person arms of both sides: the bodies' sleeves and gloves, close up."""
from arms.cloth import place_in
from arms.glove import glove
from characters import ct_trooper, tr_nomad
from characters.figure import Figure, along_arm, arm_weights, sleeve_weights
from kit import *
from kit.rig import HAND_DIRECTION, REST, frame

SIDES = 8
ROUND_THE_ARM = frame(HAND_DIRECTION, (0, -1, 0)) @ turn(55, 'Y')       # up looks to the player


class Arm(Figure):
    """Its sleeves are cloth; skin, leather and metal are not."""

    def sleeve(self, stations, colour, weight=arm_weights, cloth=True, folds=0.0):
        """colour: one, or one for each piece between two stations. folds: how far, in metres, each ring but the outer two leans out of its plane, every
        one to another side."""
        picture = on_cloth([t / 2 for t, _, _ in stations]) if cloth else ()
        vertices, faces = tube([(along_arm(t), a, b, 2.2) for t, a, b in stations], up=(0, 1, 0), count=SIDES, caps=False)
        for i, vertex in enumerate(vertices[SIDES:-SIDES], SIDES):
            vertex += HAND_DIRECTION * folds * math.sin(math.tau * i / SIDES + 2.2 * (i // SIDES))
        colours = [self.colour(one) for one in colour] if isinstance(colour, list) else [self.colour(colour)] * len(stations)
        self.geo.add((vertices, faces), lambda _, i: colours[i // SIDES], weight, picture=picture)

    def worn(self, part, t, out, colour):
        """Something small on the side of the forearm that looks to the player, `out` metres from its middle."""
        self.geo.add(part, colour, sleeve_weights, Matrix.Translation(along_arm(t)) @ ROUND_THE_ARM @ move(0, 0, out))


def ct(figure):
    """A crumpled sleeve with a yellow hem."""
    figure.sleeve([(0.12, 0.054, 0.056), (1.18, 0.0430, 0.0450), (1.30, 0.0465, 0.0485), (1.42, 0.0405, 0.0425), (1.52, 0.0440, 0.0460),
                   (1.64, 0.0395, 0.0415), (1.76, 0.0415, 0.0430)], 'sleeve', folds=0.006)
    figure.sleeve([(1.755, 0.0405, 0.0420), (1.760, 0.0445, 0.0460), (1.830, 0.0440, 0.0455), (1.835, 0.030, 0.030)], 'accent', sleeve_weights, cloth=False)


def tr(figure):
    """Rolled sleeve, bare forearm, a leather bracer that is laced with a cord."""
    figure.sleeve([(0.12, 0.058, 0.060), (1.02, 0.060, 0.062), (1.12, 0.058, 0.060), (1.14, 0.044, 0.046)], 'shirt', folds=0.006)
    figure.sleeve([(1.05, 0.041, 0.043), (1.25, 0.0435, 0.0465), (1.50, 0.037, 0.039)], 'skin', cloth=False)
    figure.sleeve([(1.475, 0.0370, 0.0390), (1.480, 0.0450, 0.0470), (1.510, 0.0440, 0.0460), (1.740, 0.0400, 0.0410), (1.770, 0.0395, 0.0405), (1.775, 0.026, 0.025)],
                  ['accent', 'accent', 'vest', 'accent', 'accent'], sleeve_weights, cloth=False)
    for i in range(3):
        figure.worn(flat(0.034, 0.0055), 1.565 + 0.05 * i, 0.0445 - 0.0009 * i, figure.palette['accent'])


def watch(figure, strap, rim, dial, hand):
    """On the left wrist, between glove and sleeve."""
    figure.sleeve([(1.845, 0.027, 0.026), (1.850, 0.0310, 0.0300), (1.915, 0.0310, 0.0300), (1.920, 0.027, 0.026)], strap, sleeve_weights, cloth=False)
    figure.worn(lathe([(0.0165, 0), (0.0165, 0.006), (0.0130, 0.0075)], 8, cap_start=False), 1.882, 0.030, lambda _, i: dial if i == 16 else rim)
    figure.worn(flat(0.0032, 0.0115), 1.892, 0.0390, hand)


def on_cloth(rows):
    """Where each face of a sleeve lies in the picture. rows: how far along the arm its rings are, from 0 to 1."""
    faces = []
    for low, high in zip(rows, rows[1:]):
        for i in range(SIDES):
            left, right = ((i + 1) % SIDES - 0.5) / SIDES, ((i + 1) % SIDES + 0.5) / SIDES
            faces.append([place_in(left, low), place_in(right, low), place_in(right, high), place_in(left, high)])
    return faces


def flat(width, length):
    return [Vector((x * width / 2, y * length / 2, 0)) for x, y in ((-1, -1), (1, -1), (1, 1), (-1, 1))], [[0, 1, 2, 3]]


WEARERS = {'ct': ({**ct_trooper.PALETTE, 'sleeve': hex_colour('#34a3ba')}, ct), 'tr': (tr_nomad.PALETTE, tr)}

GLOVES = {name: {part: hex_colour(colour) for part, colour in colours.items()} for name, colours in {
    'ct': {'back': '#456a8a', 'finger': '#76a0bf', 'dark': '#14202d', 'guard': '#22344a', 'palm': '#8c6f4c', 'tip': '#ba8c5a'},
    'tr': {'back': '#6a3a20', 'finger': '#9c6239', 'dark': '#2b160e', 'guard': '#3a2015', 'palm': '#b58a5a', 'tip': '#d0a169'},
}.items()}

WATCHES = {name: [hex_colour(colour) for colour in colours] for name, colours in {
    'ct': ('#1d2c3b', '#c8d3d8', '#17222d', '#ffc531'), 'tr': ('#3a2a20', '#d8a94e', '#f3ead6', '#7d2c17')}.items()}


def wrist_weights(point):
    """point in hand space: round the wrist it bends as the sleeve does, so that neither shows through the other."""
    hand_share = smoothstep((point.y / 0.03 + 1) / 2)
    return {bone: share for bone, share in (('LeftHand', hand_share), ('LeftForearm', 1 - hand_share)) if share > 0.01}


def arms(side):
    """Both arms; the right forefinger lies on the trigger."""
    palette, sleeve = WEARERS[side]
    both = Geo()
    for right in (False, True):
        figure = Arm(palette)
        sleeve(figure)
        if not right:
            watch(figure, *WATCHES[side])
        shape = glove(GLOVES[side], shoots=right)
        placed = Geo().join(shape, REST['LeftHand'])
        placed.weights = [shape.weights[i] or wrist_weights(point) for i, point in enumerate(shape.vertices)]
        figure.geo.join(placed)
        both.join(mirrored(figure.geo) if right else figure.geo)
    return both

"""First-person arms of both sides: the bodies' sleeves and gloves, close up."""
from arms.glove import around, glove
from characters import ct_trooper, tr_nomad
from characters.figure import Figure, along_arm, arm_weights, hand_weights, sleeve_weights
from kit import *
from kit.rig import REST

SIDES = 12
PLATE = (8, 9, 10)                    # the sides of a forearm that look to the player


class Arm(Figure):
    """Its sleeves are cloth; skin, leather and metal are not."""

    def sleeve(self, stations, colour, weight=arm_weights, count=SIDES, cloth=True):
        picture = around('sleeve', count, [t / 2 for t, _, _ in stations], 0) if cloth else ()
        part = tube([(along_arm(t), a, b, 2.2) for t, a, b in stations], up=(0, 1, 0), count=count, caps=False)
        self.geo.add(part, self.colour(colour), weight, picture=picture)


def ct(figure):
    """Sleeve with a hem and a yellow band, and a guard round the forearm that has a light plate on its back."""
    figure.sleeve([(0.60, 0.054, 0.056), (1.00, 0.053, 0.055), (1.28, 0.051, 0.053), (1.60, 0.0450, 0.0475), (1.78, 0.0420, 0.0435), (1.785, 0.0450, 0.0465),
                   (1.86, 0.0440, 0.0455), (1.868, 0.027, 0.026)], 'sleeve')
    guard = [(1.16, 0.0515, 0.0535), (1.17, 0.0565, 0.0585), (1.22, 0.0560, 0.0580), (1.46, 0.0510, 0.0535), (1.51, 0.0500, 0.0525), (1.52, 0.0455, 0.0480)]
    figure.sleeve(guard, lambda _, i: figure.palette['plate' if i // SIDES == 2 and i % SIDES in PLATE else 'vest'], sleeve_weights, cloth=False)
    figure.sleeve([(1.595, 0.0440, 0.0465), (1.60, 0.0490, 0.0515), (1.66, 0.0475, 0.0500), (1.665, 0.0425, 0.0450)], 'accent')


def tr(figure):
    """Rolled sleeve, bare forearm, a leather bracer with three rings."""
    figure.sleeve([(0.55, 0.066, 0.068), (0.97, 0.060, 0.062), (1.0, 0.050, 0.052)], 'shirt')
    figure.sleeve([(0.85, 0.055, 0.057), (0.87, 0.070, 0.072), (1.02, 0.069, 0.071), (1.04, 0.050, 0.052)], shade(figure.palette['shirt'], 0.80))
    figure.sleeve([(0.90, 0.046, 0.048), (1.08, 0.048, 0.052), (1.30, 0.049, 0.052), (1.55, 0.042, 0.044)], 'skin', cloth=False)
    figure.sleeve([(1.48, 0.043, 0.045), (1.49, 0.050, 0.052), (1.86, 0.0430, 0.0440), (1.868, 0.027, 0.026)], 'vest', sleeve_weights, cloth=False)
    for t in (1.52, 1.66, 1.80):
        thinner = (t - 1.52) * 0.019
        figure.sleeve([(t, 0.045 - thinner, 0.047 - thinner), (t + 0.017, 0.052 - thinner, 0.054 - thinner), (t + 0.035, 0.044 - thinner, 0.046 - thinner)],
                      'accent', sleeve_weights, cloth=False)


WEARERS = {'ct': ({**ct_trooper.PALETTE, 'sleeve': hex_colour('#34a3ba'), 'plate': hex_colour('#6d93a8')}, ct), 'tr': (tr_nomad.PALETTE, tr)}

# Dark against the sleeves, with tips and guards that tell one finger from the next.
GLOVES = {name: {part: hex_colour(colour) for part, colour in colours.items()} for name, colours in {
    'ct': {'glove': '#3a5874', 'guard': '#5a7d99', 'tip': '#4a6a86', 'cuff': '#263b50'},
    'tr': {'glove': '#704a36', 'guard': '#a97543', 'tip': '#8a5f46', 'cuff': '#46301f'}}.items()}


def wrist_weights(is_thumb, point):
    """point in hand space: round the wrist it bends as the sleeve does, so that neither shows through the other."""
    if is_thumb:
        return hand_weights(True, point)
    hand_share = smoothstep((point.y / 0.03 + 1) / 2)
    return {bone: share for bone, share in (('LeftHand', hand_share), ('LeftForearm', 1 - hand_share)) if share > 0.01}


def arms(side):
    """Both arms; the right forefinger lies on the trigger."""
    palette, sleeve = WEARERS[side]
    both = Geo()
    for right in (False, True):
        figure = Arm(palette)
        sleeve(figure)
        shape, thumb = glove(GLOVES[side], shoots=right)
        placed = Geo().join(shape, REST['LeftHand'])
        placed.weights = [shape.weights[i] or wrist_weights(i in thumb, point) for i, point in enumerate(shape.vertices)]
        figure.geo.join(placed)
        both.join(mirrored(figure.geo) if right else figure.geo)
    return both

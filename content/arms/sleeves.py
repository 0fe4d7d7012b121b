"""First-person arms of both sides: the bodies' sleeves and gloves, close up."""
from arms.glove import around, glove
from characters import ct_trooper, tr_nomad
from characters.figure import Figure, along_arm, arm_weights, hand_weights, sleeve_weights
from kit import *
from kit.rig import ARM_TOP, ELBOW, REST, WRIST, frame

SIDES = 12


class Arm(Figure):
    """Its sleeves are cloth; skin, leather and metal are not."""

    def sleeve(self, stations, colour, weight=arm_weights, count=SIDES, cloth=True):
        picture = around('sleeve', count, [t / 2 for t, _, _ in stations], 0) if cloth else ()
        part = tube([(along_arm(t), a, b, 2.2) for t, a, b in stations], up=(0, 1, 0), count=count, caps=False)
        self.geo.add(part, self.colour(colour), weight, picture=picture)


def ct(figure):
    """Padded sleeve with a yellow band, a screen at the wrist."""
    figure.sleeve([(0.60, 0.050, 0.052), (1.00, 0.045, 0.048), (1.22, 0.045, 0.048), (1.30, 0.043, 0.046),
                   (1.36, 0.045, 0.048), (1.55, 0.041, 0.043), (1.62, 0.0395, 0.0415), (1.68, 0.041, 0.043), (1.82, 0.035, 0.035)], 'shirt')
    figure.sleeve([(1.34, 0.0455, 0.0485), (1.345, 0.0485, 0.0515), (1.39, 0.0475, 0.0505), (1.395, 0.044, 0.047)], 'accent')
    wrist = frame((WRIST - ELBOW).normalized(), ARM_TOP, along_arm(1.60))
    for part, colour in ((box(0.050, 0.080, 0.016, 0.005, centre=(0, 0, 0.044)), 'vest'), (box(0.036, 0.050, 0.008, 0.002, centre=(0, 0, 0.054)), 'sole'),
                         (box(0.030, 0.042, 0.002, centre=(0, 0, 0.059)), 'visor'), (box(0.012, 0.016, 0.0022, centre=(-0.006, 0.008, 0.0595)), 'glint')):
        figure.add(part, colour, sleeve_weights, wrist)


def tr(figure):
    """Rolled sleeve, bare forearm, a leather bracer with three rings."""
    figure.sleeve([(0.55, 0.066, 0.068), (0.97, 0.060, 0.062), (1.0, 0.050, 0.052)], 'shirt')
    figure.sleeve([(0.86, 0.064, 0.066), (0.87, 0.070, 0.072), (1.02, 0.069, 0.071), (1.04, 0.050, 0.052)], shade(figure.palette['shirt'], 0.80))
    figure.sleeve([(0.90, 0.046, 0.048), (1.08, 0.048, 0.052), (1.30, 0.049, 0.052), (1.55, 0.042, 0.044), (1.80, 0.033, 0.034), (1.865, 0.032, 0.032),
                   (1.885, 0.024, 0.024), (1.99, 0.024, 0.024)], 'skin', cloth=False)
    figure.sleeve([(1.48, 0.043, 0.045), (1.49, 0.050, 0.052), (1.80, 0.040, 0.041), (1.81, 0.032, 0.033)], 'vest', sleeve_weights, cloth=False)
    for t in (1.53, 1.64, 1.75):
        thinner = (t - 1.53) * 0.036
        figure.sleeve([(t, 0.045 - thinner, 0.047 - thinner), (t + 0.017, 0.052 - thinner, 0.054 - thinner), (t + 0.035, 0.044 - thinner, 0.046 - thinner)],
                      'accent', sleeve_weights, cloth=False)


WEARERS = {'ct': (ct_trooper.PALETTE, ct), 'tr': (tr_nomad.PALETTE, tr)}

# Lighter than on the bodies: close up, fingers must stand out from the guns, which are dark.
GLOVES = {name: {part: hex_colour(colour) for part, colour in colours.items()} for name, colours in {
    'ct': {'glove': '#3f6486', 'guard': '#dfe8ec', 'tip': '#2b4560', 'cuff': '#24384c'},
    'tr': {'glove': '#8a5f45', 'guard': '#e0b77c', 'tip': '#5d4030', 'cuff': '#4a3226'}}.items()}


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

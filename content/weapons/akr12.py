"""Modern assault rifle: one long ridged shell from the grip almost to the muzzle, an open frame for a stock, a heavy brake."""
from weapons.parts import *

MAGAZINE = GRIPS['rifle'].magazine


def build(weapon):
    body = weapon.body
    receiver(body)
    pistol_grip(body, DARK, OCHRE)
    trigger(body, DARK, YELLOW)
    ridged_shell(body)
    brake(body)
    frame_stock(body)
    sights(body)
    weapon.muzzle(-0.622, 0.062)
    box_magazine(weapon.part('Magazine1', MAGAZINE), MAGAZINE, 0.0, SLATE, OCHRE, half_width=0.0145, length=0.066, curve=0.026, lean=0.02, below=0.020, ribs=0)
    charging_handle(weapon.part('Gunlock1', (0, -0.080, 0.077)), -0.080, 0.077, x=0.0215, colour=FROST, end=hook)


def receiver(body):
    plate(body, [(0.080, 0.012), (0.080, 0.060), (-0.190, 0.060), (-0.190, 0.004), (-0.150, -0.016), (-0.066, -0.016), (-0.054, 0.008)], 0.0185, DARK, 0.0035)
    inlay(body, [(-0.070, 0.050), (-0.182, 0.050), (-0.182, 0.012), (-0.148, -0.006), (-0.070, -0.006)], 0.0185, SLATE)
    strip(body, 0.076, 0.0080, -0.052, 0.077, 0.0219, INK)                    # the bolt's handle runs in it
    screws(body, ((0.068, 0.026), (-0.048, 0.026), (-0.168, 0.034)), 0.0190, OCHRE)
    selector(body, 0.024, 0.034, 0.0185, YELLOW)
    engraved(body, 0.066, 0.050, 0.0190, IRON)
    engraved(body, -0.084, 0.036, 0.0199, IRON, (0.010, 0.022, 0.010))


def ridged_shell(body):
    """Three lengths of one roof, with dark joints between them. Arrows on it point at the muzzle."""
    roofed(body, 0.086, -0.148, (0.056, 0.082, 0.108), 0.0215, (SLATE, OCHRE), slant=0.010)
    roofed(body, -0.148, -0.176, (0.050, 0.080, 0.104), 0.0205, (DARK, DARK))
    roofed(body, -0.176, -0.500, (0.034, 0.078, 0.104), 0.0240, (OCHRE, OCHRE), slant=-0.010)
    for i in range(2):
        arrow(body, 0.020 - i * 0.030)
    for i in range(5):
        painted(body, [(-0.215 - i * 0.052, 0.044), (-0.227 - i * 0.052, 0.072), (-0.250 - i * 0.052, 0.072), (-0.238 - i * 0.052, 0.044)], 0.0247, INK)


def arrow(body, y, x=0.0215, crest=0.0075, eaves=0.082, top=0.108):
    """On both slopes of the roof."""
    for side in (1, -1):
        def on_roof(back, up):
            return Vector((side * (x + (crest - x) * up + 0.0008), back, eaves + (top - eaves) * up + 0.0008))

        points = [on_roof(y, 0.12), on_roof(y - 0.012, 0.12), on_roof(y - 0.024, 0.5), on_roof(y - 0.012, 0.88), on_roof(y, 0.88), on_roof(y - 0.012, 0.5)]
        body.add((points, [[5, 2, 1, 0], [4, 3, 2, 5]] if side > 0 else [[0, 1, 2, 5], [5, 2, 3, 4]]), DARK, smooth=False)


def sights(body):
    """On the ridge, behind and before everything else."""
    block(body, (0.016, 0.020, 0.016), (0, 0.056, 0.112), DARK, 0.002)
    block(body, (0.005, 0.021, 0.007), (0, 0.056, 0.1185), INK)
    plate(body, [(-0.462, 0.100), (-0.470, 0.124), (-0.480, 0.124), (-0.484, 0.100)], 0.0040, DARK, 0)
    block(body, (0.0045, 0.008, 0.006), (0, -0.475, 0.1265), YELLOW)


def brake(body):
    rod(body, -0.495, 0.070, 0.064, 0.0095, IRON)
    plate(body, [(-0.548, 0.044), (-0.548, 0.084), (-0.612, 0.084), (-0.622, 0.076), (-0.622, 0.052), (-0.612, 0.044)], 0.0165, DARK, 0.004)
    for y in (-0.570, -0.592):
        block(body, (0.0345, 0.010, 0.022), (0, y, 0.064), INK)
    muzzle_hole(body, -0.6222, 0.064, 0.0080)


def frame_stock(body):
    """Two arms, a pad, and air between them."""
    plate(body, [(0.078, 0.092), (0.078, 0.068), (0.262, 0.074), (0.262, 0.094)], 0.0120, DARK, 0.004)
    plate(body, [(0.078, 0.036), (0.078, 0.014), (0.255, -0.046), (0.262, -0.024)], 0.0120, DARK, 0.004)
    plate(body, [(0.256, 0.102), (0.256, -0.054), (0.276, -0.056), (0.284, 0.030), (0.280, 0.100)], 0.0185, OCHRE, 0.005)


def build_far(weapon):
    body = weapon.body
    flat(body, [(0.080, 0.010), (0.080, 0.064), (-0.470, 0.064), (-0.194, 0.0)], 0.0195, DARK)
    far_grip(body)
    roofed(body, 0.086, -0.500, (0.050, 0.078, 0.106), 0.0235, (OCHRE, OCHRE))
    strip(body, 0.024, 0.028, -0.162, 0.064, 0.0260, DARK)
    for y in (-0.260, -0.330, -0.400):
        strip(body, 0.030, 0.016, y, 0.066, 0.0260, DARK)
    bar(body, -0.500, -0.622, 0.046, 0.082, 0.0155, DARK)
    flat(body, [(0.078, 0.070), (0.270, 0.074), (0.270, 0.096), (0.078, 0.094)], 0.012, DARK)
    flat(body, [(0.078, 0.012), (0.262, -0.050), (0.262, -0.026), (0.078, 0.036)], 0.012, DARK)
    bar(body, 0.282, 0.256, -0.054, 0.100, 0.018, OCHRE)
    weapon.muzzle(-0.622, 0.062)
    far_magazine(weapon, MAGAZINE, length=0.066, below=0.022, foot=None)
    far_bolt(weapon, -0.080, 0.077)

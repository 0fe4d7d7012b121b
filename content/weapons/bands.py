"""Where textures of weapons show what: a weapon's side view in bands, one for each kind of surface (see palette.py)."""
LENGTH = 1.2                        # metres that the picture is wide and high
BUTT = 0.32                         # the left edge lies so far behind the grip
MIDDLE = -0.020                     # height of a band's middle line above the grip
BANDS = {'body': (0.0, 0.25), 'furniture': (0.25, 0.25), 'metal': (0.5, 0.25), 'bare': (0.75, 0.125), 'mark': (0.875, 0.125)}      # start, height
UPRIGHT = ('Knife', 'KnifeKarambit', 'DefuseKit')        # stand in the hand, and lie in textures and pictures with their blades to the right

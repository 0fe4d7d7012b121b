"""What a level is made of before anything is baked or written.

Layouts are drawn in Blender's axes: x east, y north, z up, metres. `pipeline/describe.py` turns them into
the game's, which are (-x, z, -y).
"""
import math
import random
from dataclasses import dataclass, field

from mathutils import Matrix, Vector

from kit import box, hex_colour, shade

SURFACES = ('Glass', 'Cardboard', 'MetalGrate', 'Wood', 'Plaster', 'Tile', 'Metal', 'Concrete', 'Brick',
            'SolidMetal', 'ThinMetal', 'ThinWood', 'Ground')
GLOW = hex_colour('#ffe9b0')                          # of every lamp
HOUSES = (('Plaster', 1.0), ('Masonry', 1.1), ('Upper', 0.5), ('Houses', 0.62), ('Roofs', 0.3))      # layers of a town's houses, and their detail
ALIKE = 15.0                                          # metres between two things of one kind on walls
COURSE = 0.25                                         # metres: height of a dressed stone
FENCE = 'Unknown'      # surface of what stops players and nothing else, see Level.fence
FENCE_LAYER = 13       # the game's layer for it


@dataclass
class Layer:
    """Polygons that get equally many texels a metre in the lightmap."""
    detail: float
    flatness: float = 0.72                            # cosine up to which neighbouring faces share a piece of the map
    is_whole: bool = False                            # keeps what nobody seems to see: narrow strips beside walls
    polygons: list = field(default_factory=list)      # corner positions
    colours: list = field(default_factory=list)       # display colours, 0...1


@dataclass
class Atmosphere:
    """Sun, sky and haze, as the game's shaders take them. Light is linear, sky colours are what the screen shows."""
    towards_sun: tuple                                # in Blender's axes, like everything in a layout
    sun: tuple = (1.55, 1.32, 0.98)
    ambient_tint: tuple = (0.90, 0.97, 1.15)
    character_sky: tuple = (0.62, 0.74, 0.90)
    character_ground: tuple = (0.46, 0.38, 0.30)
    fog: tuple = (0.70, 0.84, 0.93)
    fog_start: float = 25.0                           # metres
    fog_density: float = 0.0045                       # haze is 1 - 2^(-density * metres beyond the start)
    backdrop_haze: float = 0.42
    sky_middle: tuple = (0.42, 0.74, 0.93)
    sky_top: tuple = (0.16, 0.47, 0.80)
    sun_glow: tuple = (0.22, 0.16, 0.06)
    baked_sun: tuple = (1.0, 0.93, 0.80)              # tints what the sun's light bounces off
    baked_sky: tuple = (0.60, 0.78, 1.0)
    sky_strength: float = 1.0                         # more brightens narrow lanes
    lamps: tuple = (1.0, 0.80, 0.52)


@dataclass
class Shape:
    """A closed collider: a mesh, or a box given by the matrix that makes it out of a cube of 1 m."""
    surface: str
    corners: list = ()
    faces: list = ()
    box: Matrix = None
    layer: int = None                                 # of the game; most lie on the level's own


@dataclass
class Zone:
    """An upright box: centre of its floor, full size, and whom or what it is for."""
    owner: str
    floor: tuple
    size: tuple
    yaw: float = None                                 # degrees in the game's sense; without one, the way out is looked for
    modes: list = ()                                  # of a spawn zone; none means all
    opening: bool = False                             # of a spawn zone: a side stands here when a match begins


@dataclass
class Way:
    """A passage into a bomb site."""
    name: str
    zone: Zone


@dataclass
class SightLine:
    """A long view that a kind of gun lives from; both ends lie on the floor."""
    name: str
    gun: str
    start: tuple
    end: tuple


@dataclass
class View:
    """A camera for pictures: where it stands, what it looks at, vertical field of view."""
    name: str
    eye: tuple
    target: tuple
    field_of_view: float = 60.0


class Level:
    def __init__(self, name, display_name, atmosphere, palette, seed, pieces, lit=(), paint=('blue', 'teal', 'green'), street=None, quoins=None, second_coat=None, bare=()):
        """`pieces` are what the town's painter can do (parts/painters), and `street` tells for a place which of them hang there. `lit` names colours of
        the palette that have a lamp behind them: panes with somebody at home. `paint` names three that people take for what is theirs, `quoins` that
        of the dressed stones at corners, where houses have some. `second_coat` gives the shapes that its painter lays on walls between
        windows, as (outline, colour), from the wall's colour, the place and the limits of the free part.
        `bare` names colours of stone that no plaster covers."""
        self.name = name
        self.display_name = display_name
        self.atmosphere = atmosphere
        self.colours = {key: hex_colour(value) for key, value in palette.items()}
        self.lit, self.paint, self.quoins, self.second_coat, self.bare, self.pieces = lit, paint, quoins, second_coat, bare, pieces
        self.street = street or (lambda x, y: pieces)
        self.hung = []                                # (name, x, y) of what hangs on walls
        self.random = random.Random(seed)
        self.layers = {}
        self.strewn = []                              # (outline, height, colour, coats below) of what lies flat on floors
        self.backdrop = Layer(0.0)                    # unlit: hills, clouds, sea
        self.colliders = []
        self.loose_ground = []                        # boxes that carry dropped things
        self.lamps = []                               # (position, watts) of lamps that the bake switches on
        self.flames = []                              # (effect, position) of what burns and smokes
        self.site_marks = []                          # (x, y, z, radius) of the letters painted on bomb sites
        self.occluders = []
        self.lamp_posts = []                          # where a passage wants a lantern
        self.spawn_zones, self.buy_zones, self.bomb_sites = [], [], []
        self.ways, self.sight_lines = [], []
        self.ambience, self.ambience_zones = 'LevelDefault', []
        self.views, self.cover_view = [], None
        self.cell_edges = ([], [])                    # where the mesh is cut for culling, along x and y
        self.playable = (-20, 20, -20, 20)

    # ---- what is seen -------------------------------------------------------
    def layer(self, name, detail=1.0, flatness=0.72, is_whole=False):
        return self.layers.setdefault(name, Layer(detail, flatness, is_whole))

    def colour(self, colour):
        """A name from the palette, "#rrggbb", or a colour already."""
        if not isinstance(colour, str):
            return colour
        return hex_colour(colour) if colour.startswith('#') else self.colours[colour]

    def vary(self, colour, amount=0.03):
        """The same colour a little lighter or darker, so that neighbours differ."""
        return shade(self.colour(colour), 1 + self.random.uniform(-amount, amount))

    def add(self, layer, part, colour, matrix=None):
        """Adds (corners, faces). `colour` is a name, a colour, or a function of (face centre, face number)."""
        target = self.backdrop if layer == 'Backdrop' else self.layers[layer]
        corners, faces = part
        points = [matrix @ Vector(p) for p in corners] if matrix is not None else [Vector(p) for p in corners]
        mirrored = matrix is not None and matrix.determinant() < 0
        for number, face in enumerate(faces):
            polygon = distinct([points[i] for i in (reversed(face) if mirrored else face)])
            if len(polygon) < 3:
                continue
            seen = colour(sum(polygon, Vector()) / len(polygon), number) if callable(colour) else self.colour(colour)
            target.polygons.append(polygon)
            target.colours.append(shines(seen) if seen == GLOW else seen)

    def gradient(self, corners, colours):
        """A polygon of the backdrop with a colour for each of its corners."""
        self.backdrop.polygons.append(list(corners))
        self.backdrop.colours.append(tuple(colours))

    def block(self, layer, x0, x1, y0, y1, z0, z1, colour, matrix=None, skip='', bevel=0.0):
        """An upright box. `skip` names sides nobody sees: f front (-y), k back, l left (-x), r right, t top, b bottom."""
        if bevel:
            centre = ((x0 + x1) / 2, (y0 + y1) / 2, (z0 + z1) / 2)
            self.add(layer, box(x1 - x0, y1 - y0, z1 - z0, bevel, centre=centre), colour, matrix)
            return
        corners = [Vector((x, y, z)) for z in (z0, z1) for x, y in ((x0, y0), (x1, y0), (x1, y1), (x0, y1))]
        sides = dict(f=(0, 1, 5, 4), r=(1, 2, 6, 5), k=(2, 3, 7, 6), l=(3, 0, 4, 7), t=(4, 5, 6, 7), b=(3, 2, 1, 0))
        self.add(layer, (corners, [side for key, side in sides.items() if key not in skip]), colour, matrix)

    def panel(self, layer, x0, x1, y, z0, z1, colour, matrix=None):
        """An upright rectangle that faces -y."""
        self.quad(layer, (x0, y, z0), (x1, y, z0), (x1, y, z1), (x0, y, z1), colour, matrix)

    def tile(self, layer, x0, x1, y0, y1, z, colour, matrix=None):
        """A level rectangle that faces up."""
        self.quad(layer, (x0, y0, z), (x1, y0, z), (x1, y1, z), (x0, y1, z), colour, matrix)

    def quad(self, layer, a, b, c, d, colour, matrix=None):
        self.add(layer, ([a, b, c, d], [(0, 1, 2, 3)]), colour, matrix)

    def strew(self, outline, colour, z=0.0, coat=0):
        """Something flat on a floor, which takes that floor's light: corners as (x, y), and how many others it lies on. A number as `colour` means
        the floor's own, so much lighter or darker."""
        self.strewn.append(([tuple(corner[:2]) for corner in outline], z, colour if isinstance(colour, float) else self.colour(colour), coat))

    def may_hang(self, name, place, apart=ALIKE):
        """Whether no such thing hangs near a place: then this one may, and counts from now on. Whoever sees the same twice at once takes a town for a
        set."""
        if any(name == other and math.hypot(place.x - x, place.y - y) < apart for other, x, y in self.hung):
            return False
        self.hung.append((name, place.x, place.y))
        return True

    # ---- what is touched ----------------------------------------------------
    def solid(self, surface, part, matrix=None):
        """A closed collider from (corners, faces), wound outwards. Boxes are cheaper, see solid_block."""
        corners, faces = part
        points = [matrix @ Vector(p) for p in corners] if matrix is not None else [Vector(p) for p in corners]
        if matrix is not None and matrix.determinant() < 0:
            faces = [tuple(reversed(face)) for face in faces]
        self.colliders.append(Shape(surface, points, [tuple(face) for face in faces]))

    def solid_block(self, surface, x0, x1, y0, y1, z0, z1, matrix=None):
        centre = ((x0 + x1) / 2, (y0 + y1) / 2, (z0 + z1) / 2)
        place = (matrix or Matrix()) @ Matrix.Translation(centre) @ Matrix.Diagonal((x1 - x0, y1 - y0, z1 - z0, 1))
        self.colliders.append(Shape(surface, box=place))

    def solid_heap(self, surface, x0, x1, y0, y1, z0, z1, top, matrix=None):
        """A block that narrows to `top` of its width and depth: sacks, roofs, what lies in a heap."""
        self.solid(surface, box(x1 - x0, y1 - y0, z1 - z0, top=top, centre=((x0 + x1) / 2, (y0 + y1) / 2, (z0 + z1) / 2)), matrix)

    def fence(self, x0, x1, y0, y1, z0, z1, matrix=None):
        """Stops players, but neither bullets nor looks: rails, balustrades, the invisible walls over roofs and water, and
        the box round what stands about, so that nobody gets caught in its corners."""
        self.solid_block(FENCE, x0, x1, y0, y1, z0, z1, matrix)
        self.colliders[-1].layer = FENCE_LAYER

    def fence_round(self, outline, z0, z1):
        """The same with another ground plan than a rectangle, given counter-clockwise from above."""
        count = len(outline)
        sides = [(i, (i + 1) % count, (i + 1) % count + count, i + count) for i in range(count)]
        faces = [tuple(reversed(range(count))), tuple(range(count, 2 * count)), *sides]
        self.solid(FENCE, ([(x, y, z) for z in (z0, z1) for x, y in outline], faces))
        self.colliders[-1].layer = FENCE_LAYER

    def ground(self, x0, x1, y0, y1, z=0.0, surface='Ground', thickness=2.0):
        """Floor to walk on, and the thick box under it that carries loose bodies."""
        self.solid_block(surface, x0, x1, y0, y1, z - 0.5, z)
        self.loose_ground.append((surface, (x0, x1, y0, y1, z - thickness, z)))

    def slope(self, surface, x0, x1, y0, y1, z0, z1, steps=None):
        """A closed wedge that rises from z0 at y0 to z1 at y1, and the thick steps in it that carry loose bodies. `steps` of a stair are seen."""
        low, high = [(x0, y0, z0), (x1, y0, z0)], [(x1, y1, z1), (x0, y1, z1)]
        below = [(x1, y1, z0), (x0, y1, z0)]
        faces = [(0, 1, 2, 3), (1, 0, 5, 4), (3, 2, 4, 5), (0, 3, 5), (1, 4, 2)]
        if y1 < y0:
            faces = [face[::-1] for face in faces]
        self.solid(surface, (low + high + below, faces))
        self.loose_steps(surface, (x0, x1, y0, y1), 'y', z0, z1, steps)

    def loose_steps(self, surface, area, along, z0, z1, steps=None):
        """What loose bodies lie on, and feet stand on, where players walk on a slope. It rises along an axis from the first edge to the second:
        in `steps` that are seen, or evenly, and then no step may come out of it."""
        x0, x1, y0, y1 = area
        above, steps = (1, steps) if steps else (0, 24)
        for i in range(steps):
            a, b = ((y0, y1) if along == 'y' else (x0, x1))
            start, end = sorted(a + (b - a) * k / steps for k in (i, i + 1))
            top = z0 + (z1 - z0) * (i + above) / steps
            sides = (x0, x1, start, end) if along == 'y' else (start, end, y0, y1)
            self.loose_ground.append((surface, (*sides, top - 1.0, top)))

    def occluder(self, x0, x1, y0, y1, z0, z1):
        """A box wholly inside something opaque: what lies behind it need not be animated."""
        self.occluders.append((x0, x1, y0, y1, z0, z1))

    def occluder_in(self, matrix, x0, x1, y0, y1, z0, z1):
        """The same in the space of a wall that stands square to the axes."""
        a, b = matrix @ Vector((x0, y0, z0)), matrix @ Vector((x1, y1, z1))
        self.occluder(*(limit for i in range(3) for limit in sorted((a[i], b[i]))))


def distinct(corners):
    """Without corners that fall together, as at the tip of a cone: each would cost a triangle that nobody sees."""
    return [corner for corner, following in zip(corners, [*corners[1:], corners[0]]) if (corner - following).length_squared > 1e-10]


def shines(colour):
    """The same colour, seen alike in sun, shade and night: a fourth number of 0 tells the game."""
    return (*colour[:3], 0.0)


def airy(colour):
    """The same colour for what throws no shadow: that of pennants or washing would be a soft stain on a wall, as the light map has no room for its
    edges. A fourth number just below 1 tells the bake, and nobody sees it shine."""
    return (*colour[:3], 254 / 255)


def turned(x=0.0, y=0.0, z=0.0, degrees=0.0, scale=1.0):
    """Placement of a prop: on the spot, turned about the vertical, scaled."""
    return Matrix.Translation((x, y, z)) @ Matrix.Rotation(math.radians(degrees), 4, 'Z') @ Matrix.Diagonal((scale, scale, scale, 1))

"""Which large things hang or are painted on the walls of a town that one walks past. Each town has a painter of its own (parts/painters), and each street
some of their pieces, so that nobody has to ask where they are. All of it is flat, so it keeps its edges however near somebody stands.
pipeline/cladding.py says where there is room for one.
"""
from mathutils import Vector

from kit import shade

from levels.pipeline.flat import turns_left

SMALLEST, LARGEST = 0.70, 1.15                         # of a piece's own size
BEFORE_WALL, COAT = 0.0155, 0.0026        # metres: of what a layout hangs up itself, and between its coats
SHADOW = (0.028, -0.040)          # metres, along and up: of what hangs on a wall


def size_in(piece, half, tall):
    """How large a piece can be in a room that reaches `half` metres to both sides and `tall` up and down; 0 where it would be too small."""
    size = min(LARGEST, half / piece.half, tall / piece.tall)
    return size if size >= SMALLEST else 0.0


def choose(town, names, half, tall, place, numbers):
    """One of these pieces that fits into a room and hangs nowhere near, with its size, or nothing. Common ones come last."""
    names = list(names)
    numbers.shuffle(names)
    names.sort(key=lambda name: -town.pieces[name].apart)
    for name in names:
        size = size_in(town.pieces[name], half, tall)
        if size and town.may_hang(name, place, town.pieces[name].apart):
            return name, size
    return None, 0.0


def find(name, size, wall, town, numbers):
    """The shapes of a piece on a wall of a colour. What hangs there throws a shadow on it."""
    piece = town.pieces[name]
    shapes = [([(x * size, z * size) for x, z in (outline if turns_left(outline) else outline[::-1])], colour, coat)
              for outline, colour, coat in piece.draw(wall, town, numbers)]
    for outline, _, coat in shapes if piece.hangs else ():
        if coat == 0:
            yield [(x + SHADOW[0], z + SHADOW[1]) for x, z in outline], shade(wall, 0.78), 0
    for outline, colour, coat in shapes:
        yield outline, colour, coat + piece.hangs


def hang(level, place, x, z, name, size=1.0, wall='white'):
    """One piece where a layout wants it: on the wall that begins at `place`, around (x, z)."""
    at = place @ Vector((x, 0, z))
    level.hung.append((name, at.x, at.y))
    for outline, colour, coat in find(name, size, level.colour(wall)[:3], level, level.random.__class__(f'{at.x:.1f} {at.y:.1f}')):
        corners = [Vector((x + u, -BEFORE_WALL - coat * COAT, z + v)) for u, v in outline]
        level.add('Houses', (corners, [tuple(range(len(corners)))]), colour, place)


def hang_along(level, place, width, wall, height=2.02):
    """Whatever belongs to this street on an inner wall, above its rail, about every 3 m."""
    count = round(width / 3.0)
    for i in range(count):
        x = (i + 0.5) * width / count
        at = place @ Vector((x, 0, height))
        name, size = choose(level, level.street(at.x, at.y), width / count / 2 - 0.1, 0.68, at, level.random.__class__(f'{at.x:.1f} {at.y:.1f}'))
        if name:
            hang(level, place, x, height, name, size, wall)

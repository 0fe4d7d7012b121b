"""Finds faces of different colours that lie in one plane, where they would flicker, and lifts one above the other."""
import collections

import numpy

SAME_PLANE = 0.0012          # metres; what lies farther apart is told apart at any distance in a level
LIFT = 0.003
DISTINCT = 12                # of 255: nobody sees fainter colours flicker
SMALLEST = 4e-4              # square metres that two faces share; less is rounding along an edge
ALONG_EDGE = 1e-3            # metres by which neighbours may overlap
ROUNDS = 8                   # what is lifted may meet something else


def lift_overlaps(corners, colours):
    """Moves the smaller of two faces outwards. Three corners make a triangle; its neighbours follow, so that nothing gapes."""
    for _ in range(ROUNDS):
        corners = corners.astype(numpy.float32).astype(numpy.float64)     # as the file holds them: rounding brings some faces together again
        moves = collections.defaultdict(dict)
        for triangles, normal, pairs in overlaps(corners, colours):
            faces = connected(corners, colours, triangles)
            for face, steps in layers(corners, faces, pairs).items():
                for triangle in faces[face]:
                    for corner in range(triangle * 3, triangle * 3 + 3):
                        moves[place_of(corners[corner], colours[corner])][normal] = steps
        if not moves:
            break
        for i, corner in enumerate(corners):
            for normal, steps in moves.get(place_of(corner, colours[i]), {}).items():
                corner += numpy.array(normal) * LIFT * steps
    return corners.astype(numpy.float32)


def part_planes(corners, polygons):
    """Before light is baked, every face needs a plane of its own: where two share one, even in one colour, each would throw its shadow onto the
    other, and what one sees of them would be dotted. Three corners make a triangle, `polygons` tells which face it belongs to."""
    corners, numbers = corners.astype(numpy.float64), as_colours(polygons)
    for _ in range(ROUNDS):
        moved = False
        for triangles, normal, pairs in overlaps(corners, numbers, distinct=1):
            faces = collections.defaultdict(list)
            for triangle in triangles:
                faces[polygons[triangle]].append(triangle)
            for face, steps in layers(corners, faces, pairs).items():
                for triangle in faces[face]:
                    corners[triangle * 3:][:3] += numpy.array(normal) * LIFT * steps
                moved = True
        if not moved:
            break
    return corners.astype(numpy.float32)


def as_colours(numbers):
    """Tells apart what belongs to different numbers, whatever it looks like: a colour for each corner of each triangle."""
    return numpy.stack([numbers >> shift & 255 for shift in (0, 8, 16)], 1).repeat(3, 0)


def overlaps(corners, colours, distinct=DISTINCT):
    """For each plane in which faces lie over each other: the triangles in it, its normal, and the pairs that do."""
    triangles = corners.reshape(-1, 3, 3).astype(numpy.float64)
    tints = colours.reshape(-1, 3, colours.shape[-1])[:, 0, :3].astype(int)
    normals = numpy.cross(triangles[:, 1] - triangles[:, 0], triangles[:, 2] - triangles[:, 0])
    doubled = numpy.linalg.norm(normals, axis=1)
    normals /= numpy.maximum(doubled, 1e-12)[:, None]
    groups = collections.defaultdict(list)
    for i in numpy.nonzero(doubled > 2e-5)[0]:
        groups[tuple(numpy.floor(normals[i] * 200 + 0.37).astype(int))].append(i)
    for members in groups.values():
        normal = normals[members[0]]
        heights = triangles[members].mean(1) @ normal
        order = numpy.argsort(heights, kind='stable')
        members, heights = numpy.array(members)[order], heights[order]
        right = numpy.cross(normal, (0.31, 0.5, 0.81))
        right /= numpy.linalg.norm(right)
        flat = triangles[members] @ numpy.stack([right, numpy.cross(normal, right)], 1)
        for plane in numpy.split(numpy.arange(len(members)), numpy.nonzero(numpy.diff(heights) > SAME_PLANE)[0] + 1):
            pairs = [(members[plane[a]], members[plane[b]]) for a, b in pairs_of(flat[plane], heights[plane], tints[members[plane]], distinct)]
            if pairs:
                yield members[plane], tuple(normal), pairs


def pairs_of(flat, heights, tints, distinct):
    """`heights` rise: those far apart in a row may still be linked by others between them, somewhere else in the level."""
    low, high = flat.min(1), flat.max(1)
    for a in range(len(flat) - 1):
        near = ((low[a + 1:] < high[a] - 1e-3) & (high[a + 1:] > low[a] + 1e-3)).all(1) & (heights[a + 1:] < heights[a] + SAME_PLANE)
        differ = abs(tints[a + 1:] - tints[a]).max(1) >= distinct
        others = numpy.nonzero(near & differ)[0] + a + 1
        one = numpy.broadcast_to(flat[a], (len(others), 3, 2))
        for b in others[~(are_parted(one, flat[others]) | are_parted(flat[others], one))]:
            if shared_area(flat[a], flat[b]) > SMALLEST:
                yield a, b


def are_parted(triangles, others):
    """For each pair, whether a side of the first triangle has all of the other beyond it. Most neighbours do."""
    ways, to = numpy.roll(triangles, -1, 1) - triangles, others[:, None] - triangles[:, :, None]
    beyond = ways[:, :, None, 0] * to[..., 1] - ways[:, :, None, 1] * to[..., 0]
    return (beyond <= ALONG_EDGE * numpy.linalg.norm(ways, axis=2)[..., None]).all(2).any(1)


def shared_area(one, other):
    """Of two triangles that turn the same way: one is cut along the sides of the other."""
    shape = list(one)
    for start, end in zip(other, numpy.roll(other, -1, 0)):
        way = end - start
        sides = [way[0] * (point[1] - start[1]) - way[1] * (point[0] - start[0]) for point in shape]
        cut = []
        for i, (point, side) in enumerate(zip(shape, sides)):
            following, other_side = shape[(i + 1) % len(shape)], sides[(i + 1) % len(shape)]
            if side >= 0:
                cut.append(point)
            if side * other_side < 0:
                cut.append(point + side / (side - other_side) * (following - point))
        shape = cut
        if len(shape) < 3:
            return 0
    x, y = numpy.array(shape).T
    return abs(x @ numpy.roll(y, -1) - y @ numpy.roll(x, -1)) / 2


def connected(corners, colours, triangles):
    """The triangles of each face: those of one colour that share corners."""
    face_of, faces = {}, {}
    for triangle in triangles:
        places = [place_of(corners[i], colours[i]) for i in range(triangle * 3, triangle * 3 + 3)]
        joined = {face_of[place] for place in places if place in face_of}
        members = [triangle, *(member for face in joined for member in faces.pop(face))]
        faces[triangle] = members
        for member in members:
            for i in range(member * 3, member * 3 + 3):
                face_of[place_of(corners[i], colours[i])] = triangle
    return faces


def layers(corners, faces, pairs):
    """The largest face stays, and each that lies over larger ones goes one step above the highest of them."""
    face_of = {triangle: face for face, members in faces.items() for triangle in members}
    meets = collections.defaultdict(set)
    for a, b in pairs:
        meets[face_of[a]].add(face_of[b])
        meets[face_of[b]].add(face_of[a])
    steps = {}
    for face in sorted(meets, key=lambda face: (-area(corners, faces[face]), face)):
        steps[face] = max((steps[other] + 1 for other in meets[face] if other in steps), default=0)
    return {face: count for face, count in steps.items() if count}


def area(corners, triangles):
    shapes = corners.reshape(-1, 3, 3)[triangles]
    total = numpy.linalg.norm(numpy.cross(shapes[:, 1] - shapes[:, 0], shapes[:, 2] - shapes[:, 0]), axis=1).sum() / 2
    return round(total, 5)


def place_of(corner, colour):
    return (*numpy.rint(corner * 5000).astype(int).tolist(), *colour[:3].tolist())

"""Lightmap coordinates: flat charts at world scale, packed on an even grid into one square.

Every chart is at least 2 texels wide and starts on an odd texel, so that a bake at half the size hits each one too, also in the corner of
a triangle.
"""
import math
from dataclasses import dataclass

from mathutils import Vector

UV_LAYER = 'Light'
PADDING = 1
SMALLEST, SLANTED = 2.0, 2.2      # texels: of a chart that fills its rectangle, and of one that doesn't
NARROW = 0.085          # metres
FULL = 0.97
LARGE_CHART = 60        # square metres; smaller ones are never cut
FULL_CHART = 0.62       # share of its rectangle that a chart should fill


@dataclass
class Chart:
    target: object       # the Blender object
    faces: list
    u: Vector            # axes of the chart in the world
    v: Vector
    corner: tuple        # smallest u and v
    size: tuple          # metres
    detail: float        # texels against other charts of the same size
    smallest: float      # texels

    def texels(self, density):
        return tuple(max(self.smallest, side * density * self.detail) for side in self.size)


def unwrap(objects, size, detail=lambda target: 1.0, flatness=lambda target: 0.72):
    """Fills the UV layer of all objects for one map of size × size texels.

    detail(object): more texels than elsewhere above 1. flatness(object): cosine up to which neighbouring faces share a chart.
    Returns the charts' rectangles (x, y, width, height) in texels, for the light map.
    """
    strips = {target: find_strips(target) for target in objects}
    charts = [chart for target in objects for chart in find_charts(target, detail(target), flatness(target), strips[target])]
    density, places = densest_packing(charts, size)
    rectangles = [write_chart(chart, place, density, size) for chart, place in zip(charts, places)]
    for target in objects:
        light_strips(target, strips[target])
    print(f'unwrapped {len(charts)} charts at {density:.1f} texels a metre')
    return rectangles


def find_strips(target):
    """Edges of boards and frames, narrower than a texel or two: each with the wide face beside it, whose light it takes. A piece of the map for
    itself would hold one doubtful texel, and show as a dark hair line."""
    mesh = target.data
    neighbours, strips = face_neighbours(mesh), {}
    narrow = {polygon.index for polygon in mesh.polygons if is_narrow(mesh, polygon)}
    for strip in narrow:
        beside = [other for other in neighbours[strip] if other not in narrow and len(shared(mesh, strip, other)) == 2
                  and abs(mesh.polygons[other].normal.dot(mesh.polygons[strip].normal)) < 0.3]
        if beside:
            strips[strip] = max(beside, key=lambda other: (mesh.polygons[other].area, -other))
    return strips


def is_narrow(mesh, polygon):
    if len(polygon.vertices) != 4:
        return False
    a, b, c, _ = (mesh.vertices[i].co for i in polygon.vertices)
    short, long = sorted(((b - a).length, (c - b).length))
    return short < NARROW and long > 2.5 * short


def shared(mesh, strip, other):
    """Corners of a strip, as numbers of loops, with the corner of the other face in the same place. Only along the strip, not across it."""
    def places(face):
        return {tuple(round(x, 3) for x in mesh.vertices[mesh.loops[i].vertex_index].co): i for i in mesh.polygons[face].loop_indices}
    theirs = places(other)
    found = {i: theirs[place] for place, i in places(strip).items() if place in theirs}
    if len(found) == 2:
        a, b = (mesh.vertices[mesh.loops[i].vertex_index].co for i in found)
        if (a - b).length < NARROW:
            return {}
    return found


def light_strips(target, strips):
    mesh = target.data
    lights, colours = mesh.uv_layers[UV_LAYER].data, mesh.color_attributes['Col'].data
    for strip, other in strips.items():
        polygon, found = mesh.polygons[strip], shared(mesh, strip, other)
        loops = list(polygon.loop_indices)
        for place, loop in enumerate(loops):
            nearest = loop if loop in found else next(loops[(place + step) % 4] for step in (1, -1) if loops[(place + step) % 4] in found)
            lights[loop].uv = lights[found[nearest]].uv
            red, green, blue, shine = colours[loop].color
            tone = 0.88 + 0.14 * polygon.normal.z
            colours[loop].color = (red * tone, green * tone, blue * tone, shine)


def find_charts(target, detail, flatness, strips):
    mesh = target.data
    mesh.uv_layers.new(name=UV_LAYER)
    neighbours = face_neighbours(mesh)
    taken = [i in strips for i in range(len(mesh.polygons))]
    charts = []
    for start in sorted(range(len(mesh.polygons)), key=lambda i: -mesh.polygons[i].area):
        if taken[start]:
            continue
        normal = mesh.polygons[start].normal.copy()
        taken[start] = True
        faces, waiting = [], [start]
        while waiting:
            face = waiting.pop()
            faces.append(face)
            for other in neighbours[face]:
                if not taken[other] and mesh.polygons[other].normal.dot(normal) > flatness:
                    taken[other] = True
                    waiting.append(other)
        charts += [make_chart(target, part, normal, detail) for part in compact_parts(mesh, neighbours, faces, normal)]
    return charts


def compact_parts(mesh, neighbours, faces, normal):
    """Cuts large charts that leave much of their rectangle empty, such as streets seen from above, where they are narrowest."""
    u, v = chart_axes(normal)
    places = {face: (mesh.polygons[face].center.dot(u), mesh.polygons[face].center.dot(v)) for face in faces}
    low, high = ([limit(place[axis] for place in places.values()) for axis in (0, 1)] for limit in (min, max))
    sides = [high[axis] - low[axis] for axis in (0, 1)]
    if sides[0] * sides[1] < LARGE_CHART or sum(mesh.polygons[face].area for face in faces) > FULL_CHART * sides[0] * sides[1]:
        return [faces]
    along = 0 if sides[0] > sides[1] else 1
    spans = [sorted((places[face][along], places[other][along]))
             for face in faces for other in neighbours[face] if other in places and other > face]

    def seam(share):
        cut = low[along] + sides[along] * share
        return sum(start < cut <= end for start, end in spans), abs(share - 0.5)
    share = min((i / 40 for i in range(8, 33)), key=seam)
    cut = low[along] + sides[along] * share
    parts = [[face for face in faces if (places[face][along] < cut) == first] for first in (True, False)]
    return [smaller for part in parts for piece in connected(neighbours, part) for smaller in compact_parts(mesh, neighbours, piece, normal)]


def connected(neighbours, faces):
    """The faces in groups that hang together."""
    left = set(faces)
    while left:
        group, waiting = [], [left.pop()]
        while waiting:
            face = waiting.pop()
            group.append(face)
            near = left.intersection(neighbours[face])
            left -= near
            waiting += near
        yield group


def face_neighbours(mesh):
    """Faces that share an edge, also where the vertices are doubled."""
    places = [tuple(round(x, 3) for x in vertex.co) for vertex in mesh.vertices]
    edges = {}
    for polygon in mesh.polygons:
        corners = [places[i] for i in polygon.vertices]
        for a, b in zip(corners, corners[1:] + corners[:1]):
            edges.setdefault((a, b) if a < b else (b, a), []).append(polygon.index)
    neighbours = [[] for _ in mesh.polygons]
    for faces in edges.values():
        if len(faces) == 2:
            neighbours[faces[0]].append(faces[1])
            neighbours[faces[1]].append(faces[0])
    return neighbours


def chart_axes(normal):
    u = Vector((0, 0, 1)).cross(normal)
    u = Vector((1, 0, 0)) if u.length < 0.3 else u.normalized()
    return u, normal.cross(u)


def make_chart(target, faces, normal, detail):
    u, v = chart_axes(normal)
    mesh = target.data
    points = [mesh.vertices[i].co for face in faces for i in mesh.polygons[face].vertices]
    us, vs = [point.dot(u) for point in points], [point.dot(v) for point in points]
    size = (max(us) - min(us), max(vs) - min(vs))
    is_full = sum(mesh.polygons[face].area for face in faces) > FULL * size[0] * size[1]
    return Chart(target, faces, u, v, (min(us), min(vs)), size, detail, SMALLEST if is_full else SLANTED)


def densest_packing(charts, size):
    """Halves the interval of texels a metre until the charts just fit."""
    area = sum(chart.size[0] * chart.size[1] * chart.detail ** 2 for chart in charts)
    low, high, best = 0.0, size / math.sqrt(area), None
    for _ in range(9):
        density = (low + high) / 2
        places = pack(charts, density, size // 2 - 1)
        if places:
            low, best = density, (density, places)
        else:
            high = density
    if best is None:
        raise ValueError(f'{len(charts)} charts do not fit into {size} texels; use a larger map or fewer small faces')
    return best


def pack(charts, density, width):
    """Puts each chart, tallest first, where the skyline stays lowest. Works in pairs of texels."""
    def cells(texels):
        return int(math.ceil((texels + 2) / 2))

    sizes = [tuple(cells(side) for side in chart.texels(density)) for chart in charts]
    skyline = [(0, 0, width)]                    # steps (x, height, width)
    places = [None] * len(charts)
    for i in sorted(range(len(charts)), key=lambda i: (sizes[i][1], sizes[i][0]), reverse=True):
        place = lowest_place(skyline, *sizes[i], width)
        if place is None:
            return None
        x, y, step = place
        places[i] = (x, y)
        raise_skyline(skyline, step, x, y + sizes[i][1], sizes[i][0])
    return places


def lowest_place(skyline, width, height, limit):
    best = None
    for step, (x, _, _) in enumerate(skyline):
        if x + width > limit:
            break
        y, covered, i = 0, 0, step
        while covered < width:
            y = max(y, skyline[i][1])
            covered += skyline[i][2]
            i += 1
        if y + height <= limit and (best is None or (y + height, x) < best[0]):
            best = ((y + height, x), (x, y, step))
    return best[1] if best else None


def raise_skyline(skyline, step, x, top, width):
    end, last = x + width, step
    while last < len(skyline) and skyline[last][0] + skyline[last][2] <= end:
        last += 1
    changed = [(x, top, width)]
    if last < len(skyline) and skyline[last][0] < end:
        old_x, old_top, old_width = skyline[last]
        changed.append((end, old_top, old_x + old_width - end))
        last += 1
    skyline[step:last] = changed
    i = max(0, step - 1)
    while i + 1 < len(skyline) and i < step + 2:            # join steps of equal height
        (x0, top0, width0), (_, top1, width1) = skyline[i], skyline[i + 1]
        if top0 == top1:
            skyline[i:i + 2] = [(x0, top0, width0 + width1)]
        else:
            i += 1


def write_chart(chart, place, density, size):
    x, y = place[0] * 2 + 1, place[1] * 2 + 1
    width, height = chart.texels(density)
    scale_u, scale_v = width / max(chart.size[0], 1e-6), height / max(chart.size[1], 1e-6)
    mesh = chart.target.data
    uvs = mesh.uv_layers[UV_LAYER].data
    for face in chart.faces:
        for corner in mesh.polygons[face].loop_indices:
            point = mesh.vertices[mesh.loops[corner].vertex_index].co
            uvs[corner].uv = ((x + PADDING + (point.dot(chart.u) - chart.corner[0]) * scale_u) / size,
                              (y + PADDING + (point.dot(chart.v) - chart.corner[1]) * scale_v) / size)
    return x, y, int(math.ceil(width)) + 2 * PADDING, int(math.ceil(height)) + 2 * PADDING

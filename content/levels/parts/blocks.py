"""Fills a plan's closed ground with houses. A style says how their fronts and roofs look."""
from dataclasses import replace

from mathutils import Matrix, Vector

from kit import mix, shade

from levels.parts.facades import boards
from levels.parts.props import lantern
from levels.parts.walls import placed
from levels.plan import Box, Plot

WALL = 0.30
HEADROOM = 2.5                    # metres above the upper end of a slope: nobody's head is higher
FENCE = 7.0                       # metres above the eaves: nobody stands on a roof


def plots(level, plan, heights=(6.0, 7.4), longest=10.5):
    """The plan's houses, as high as given over the highest ground beside them. Long ones become rows of shorter ones."""
    number = 0
    for entry in plan.data['houses']:
        house = Box(*entry['area'])
        if 'number' in entry:
            yield Plot(house, entry['height'], entry['number'], entry.get('roof', True))
            continue
        width, depth = house.size
        long = max(width, depth)
        count = max(1, round(long / (longest * 0.72))) if long > longest else 1
        cuts = [0.0] + sorted(round((i + level.random.uniform(-0.18, 0.18)) * long / count * 2) / 2 for i in range(1, count)) + [long]
        for start, end in zip(cuts, cuts[1:]):
            box = (Box(house.x0 + start, house.x0 + end, house.y0, house.y1) if width >= depth else
                   Box(house.x0, house.x1, house.y0 + start, house.y0 + end))
            number += 1
            flat = [stretch.floor for stretch in plan.stretches(box) if stretch.floor is not None and stretch.floor == stretch.foot]
            ground = max(flat, default=0)
            yield Plot(box, round(ground + level.random.uniform(*heights), 1), number)


def roofed_plots(plan):
    """(name of the floor, the house over it)"""
    for entry in plan.data['roofed']:
        if 'number' not in entry:
            continue                                  # the layout builds this one
        yield entry['floor'], Plot(plan.floor(entry['floor']), entry['height'], entry['number'], entry.get('roof', True))


def side_place(box, stretch):
    """Where a stretch of a side starts and which way it runs, at height 0."""
    corner, degrees = (((box.x0, box.y0), 0), ((box.x1, box.y0), 90), ((box.x1, box.y1), 180), ((box.x0, box.y1), -90))[stretch.side]
    return placed(*corner, 0, degrees) @ Matrix.Translation((stretch.start, 0, 0))


def build_house(level, plan, plot, style):
    box, seen = plot.box, [False] * 4
    for stretch in plan.stretches(box, with_water=True):
        place, width = side_place(box, stretch), stretch.end - stretch.start
        if stretch.floor is None:                     # only what rises over a lower neighbour shows
            level.panel('Upper', 0, width, 0.01, 3.0, plot.height, style.colour(level, plot), place)
            continue
        if stretch.floor > stretch.foot:
            style.foundation(level, place @ Matrix.Translation((0, 0, stretch.foot)), width, stretch.floor - stretch.foot)
        place = place @ Matrix.Translation((0, 0, stretch.floor))
        if stretch.roofed:
            style.inner_wall(level, place, width, plot)
        else:
            seen[stretch.side] = True
            first, is_flat = len(level.colliders), stretch.floor == stretch.foot
            style.front(level, place, width, plot.height - stretch.floor, replace(plot, has_doors=is_flat))
            part_neighbours(level, plan, style, place, stretch, plot)
            if not is_flat:
                level.colliders[first:] = flattened(level.colliders[first:], place)
    hide_steps(level, style, box, plot, list(plan.stretches(box, with_water=True)))
    if plot.has_roof:
        style.roof(level, box, plot, seen)
    inset = min(WALL, min(box.size) / 2 - 0.1)
    core = (box.x0 + inset, box.x1 - inset, box.y0 + inset, box.y1 - inset)
    level.solid_block(style.surface, *core, -0.5, plot.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, plot.height, plot.height + FENCE)
    if min(box.size) > 1.2:                           # out of a room one sees over its walls, through the house
        top = min([plot.height - 0.3] + [stretch.floor + 2.9 for stretch in plan.stretches(box, with_water=True) if stretch.roofed and stretch.floor is not None])
        level.occluder(core[0], core[1], core[2], core[3], 0, top)


def hide_steps(level, style, box, plot, stretches):
    """Bands and feet follow the ground: where it lies higher round a corner, or goes on as a slope, they end behind a pillar."""
    for before, stretch in zip(stretches[-1:] + stretches, stretches):
        if not hasattr(style, 'corner') or before.roofed or stretch.roofed or None in (before.floor, stretch.floor):
            continue
        if (before.floor, before.foot) == (stretch.floor, stretch.foot):
            continue
        foot = min(before.foot, stretch.foot)
        place = side_place(box, stretch) @ Matrix.Translation((0, 0, foot))
        (style.corner if before.side != stretch.side else style.parting)(level, place, plot.height - foot)


def part_neighbours(level, plan, style, place, stretch, plot):
    """Where two houses stand wall to wall, their colours meet behind something that stands out of both."""
    if stretch.start > 0.01 or not hasattr(style, 'parting'):
        return
    before, behind = (place @ Vector((-0.3, side, 0)) for side in (-0.15, 0.15))
    if plan.floor_at(before.x, before.y) and not plan.floor_at(behind.x, behind.y):
        style.parting(level, place, plot.height - stretch.floor)


def flattened(colliders, place):
    """Over a slope, the foot of a wall would stop the heads of those who walk up beside it: there nothing stands out of the wall."""
    for shape in colliders:
        if shape.box is None:
            yield shape
            continue
        corners = [place.inverted() @ shape.box @ Vector((x, y, z)) for x in (-0.5, 0.5) for y in (-0.5, 0.5) for z in (-0.5, 0.5)]
        low, high = (Vector([limit(corner[i] for corner in corners) for i in range(3)]) for limit in (min, max))
        if low.y > -0.01 or low.z > HEADROOM:
            yield shape
        elif high.y > 0.05:
            low.y = 0
            yield replace(shape, box=place @ Matrix.Translation((low + high) / 2) @ Matrix.Diagonal((*(high - low), 1)))


def build_over(level, plan, plot, style, ceiling=3.05, openings=None, watts=38.0, lanterns=1):
    """A house that stands over a way or a room. `openings` gives the holes of a side (0...3: south, east, north, west); without,
    the whole side is an arch. Where roofed ground goes on, nothing closes it."""
    box = plot.box
    for stretch in plan.stretches(box):
        if stretch.floor is None or stretch.roofed:
            continue
        place = side_place(box, stretch) @ Matrix.Translation((0, 0, stretch.floor))
        holes = (openings or {}).get(stretch.side)
        style.pierced_front(level, place, stretch.end - stretch.start, plot.height - stretch.floor, plot, holes)
        part_neighbours(level, plan, style, place, stretch, plot)
    beams(level, box, box.z + ceiling)
    width, depth = box.size
    level.solid_block('Wood', box.x0 + 0.02, box.x1 - 0.02, box.y0 + 0.02, box.y1 - 0.02, box.z + ceiling, plot.height)
    level.fence(box.x0, box.x1, box.y0, box.y1, plot.height, plot.height + FENCE)
    if plot.has_roof:
        style.roof(level, box, plot, [True] * 4)
    for i in range(lanterns if watts else 0):
        along = (i + 0.5) / lanterns
        x, y = (box.x0 + width * along, box.middle[1]) if width >= depth else (box.middle[0], box.y0 + depth * along)
        lantern(level, x, y, box.z + ceiling - 0.5, 0.5, watts=watts / lanterns)


def beams(level, box, z, colour='wood3', beam='wood2'):
    """A ceiling of boards, with beams across the shorter way."""
    level.quad('Houses', (box.x0, box.y0, z), (box.x0, box.y1, z), (box.x1, box.y1, z), (box.x1, box.y0, z), colour)
    width, depth = box.size
    count = max(2, round(max(width, depth) / 0.95))
    for i in range(count):
        if width >= depth:
            x = box.x0 + (i + 0.5) * width / count
            level.block('Houses', x - 0.08, x + 0.08, box.y0, box.y1, z - 0.15, z, beam, skip='tfk')
        else:
            y = box.y0 + (i + 0.5) * depth / count
            level.block('Houses', box.x0, box.x1, y - 0.08, y + 0.08, z - 0.15, z, beam, skip='tlr')


def plain_inner_wall(level, place, width, colour, foot, height=3.1, surface='Wood'):
    """What a house shows to the way that leads under its neighbour: boards on a foot of stone."""
    colour = mix(level.colour(colour), level.colour('white'), 0.25)
    level.panel('Houses', 0, width, 0, 0, height, colour, place)
    boards(level, place, width, 0.5, height, colour)
    level.block('Masonry', 0, width, -0.05, 0, 0, 0.5, shade(level.colour(foot), 0.95), place, 'bk')
    level.solid_block(surface, 0, width, 0, WALL, 0, height, place)

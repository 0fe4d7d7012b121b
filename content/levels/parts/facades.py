"""What breaks up large walls near the eye: painted feet, dressed corners, timbers. All lies flat on the wall and is solid nowhere.

Walls lie in their own space as in walls.py. Every function takes its own `numbers` for chance, so that nothing else of a level moves.
"""
import math

from mathutils import Matrix

from kit import shade

from levels.scene import COURSE

ON_WALL = -0.012                  # metres before the wall: nearer would flicker, farther would throw a shadow
FRAME = 0.17                      # of a door or a gate
SHORT_STONES = (0.75, 1.25, 1.75, 2.25)      # metres above the ground: of the darker stones of a pillar, between the long ones that pipeline/cladding.py lays beside it


def between(width, openings, margin=FRAME, ground_only=False):
    """Stretches of a wall without openings, as (start, end)."""
    left = 0.0
    for opening in sorted(openings, key=lambda one: one.start):
        if ground_only and opening.bottom > 0.01:
            continue
        if opening.start - margin - left > 0.05:
            yield left, opening.start - margin
        left = opening.end + margin
    if width - left > 0.05:
        yield left, width


def painted_foot(level, matrix, width, openings, bottom, top, colour, line):
    """The lower part of a wall in a colour of its own, under a line."""
    for start, end in between(width, openings, ground_only=True):
        level.panel('Houses', start, end, ON_WALL, bottom, top - 0.07, colour, matrix)
        level.panel('Houses', start, end, ON_WALL, top - 0.07, top, line, matrix)


def free_places(width, openings, room, numbers, share):
    """Middles of stretches between windows and doors that are wide enough, by chance."""
    for start, end in between(width, openings, margin=0.62):
        count = int((end - start) / (2 * room + 0.9)) or (1 if end - start > 2 * room else 0)
        for i in range(count):
            if numbers.random() < share:
                slack = (end - start) / count / 2 - room
                yield start + (i + 0.5) * (end - start) / count + numbers.uniform(-slack, slack) * 0.8


def corner_stones(level, matrix, width, bottom, top, colour, numbers, joint=0.018):
    """Dressed stones at both ends of a wall, long and short in turn. They lie in mortar that shows between them and as an edge: without it, they are
    loose rectangles to whoever stands near."""
    shown = level.colour(colour)
    for row in range(int((top - bottom) / COURSE)):
        long, z = (0.46, 0.28)[row % 2], bottom + row * COURSE
        for start, end, left, right in ((0, long, 0, joint), (width - long, width, joint, 0)):
            level.panel('Houses', start, end, ON_WALL, z, z + COURSE, shade(shown, 0.66), matrix)
            level.panel('Houses', start + left, end - right, 1.5 * ON_WALL, z + joint, z + COURSE, shade(shown, numbers.uniform(0.93, 1.07)), matrix)


def pilaster(level, matrix, top, colour, foot=0.55, half=0.13):
    """A flat pillar over the start of a wall, with a foot and a head."""
    shown = level.colour(colour)
    level.block('Houses', -half, half, -0.045, 0, foot, top, shown, matrix, 'ktb')
    level.block('Houses', -half - 0.03, half + 0.03, -0.065, 0, 0, foot, shade(shown, 0.9), matrix, 'kb')
    level.block('Houses', -half - 0.03, half + 0.03, -0.065, 0, top - 0.22, top - 0.08, shade(shown, 1.04), matrix, 'k')
    for z in SHORT_STONES:
        level.panel('Houses', -half, half, -0.052, z, z + COURSE, shade(shown, 0.92), matrix)


def corner_post(level, matrix, top, colour):
    """A pillar round the corner at which a wall starts: what runs along one side of a house at another height than along the next ends there."""
    shown = level.colour(colour)
    level.block('Houses', -0.05, 0.22, -0.05, 0.22, 0, top, shown, matrix, 'tb')
    for z in SHORT_STONES:
        level.panel('Houses', -0.05, 0.22, -0.057, z, z + COURSE, shade(shown, 0.92), matrix)
        level.panel('Houses', -0.22, 0.05, -0.057, z, z + COURSE, shade(shown, 0.92), matrix @ Matrix.Rotation(-math.pi / 2, 4, 'Z'))


def timbers(level, matrix, width, openings, bottom, top, colour, numbers, apart=1.5, wide=0.15):
    """Posts of a timber-framed wall, clear of its windows' shutters, and braces where two have nothing between them."""
    posts = [wide / 2, width - wide / 2] if width > 0.6 else []
    for start, end in between(width, openings, margin=0.62):
        count = round((end - start) / apart) if end - start > 0.5 else 0
        posts += [x for x in (start + (i + 0.5) * (end - start) / count for i in range(count)) if 0.5 < x < width - 0.5]
    posts.sort()
    shown = level.colour(colour)
    for x in posts:
        level.panel('Houses', x - wide / 2, x + wide / 2, 2 * ON_WALL, bottom, top, shade(shown, numbers.uniform(0.92, 1.08)), matrix)
    for left, right in zip(posts, posts[1:]):
        if right - left > 0.7 and not any(left < opening.end + 0.5 and opening.start - 0.5 < right for opening in openings):
            low, high = (left, right) if numbers.random() < 0.5 else (right, left)
            brace(level, matrix, (low, bottom), (high, top), shade(shown, numbers.uniform(0.92, 1.08)), wide * 0.85)


def brace(level, matrix, foot, head, colour, wide):
    """A slanting beam between two points (x, z)."""
    (x0, z0), (x1, z1) = foot, head
    half = wide / 2 * math.hypot(x1 - x0, z1 - z0) / (z1 - z0)
    level.quad('Houses', (x0 - half, ON_WALL, z0), (x0 + half, ON_WALL, z0), (x1 + half, ON_WALL, z1), (x1 - half, ON_WALL, z1), colour, matrix)


def boards(level, matrix, width, bottom, top, colour, wide=0.36):
    """A panelled wall: every other board a little darker, under a rail."""
    count = max(1, round(width / wide))
    for i in range(0, count, 2):
        level.panel('Houses', i * width / count, (i + 1) * width / count, ON_WALL, bottom, top, shade(colour, 0.84), matrix)
    level.panel('Houses', 0, width, 2 * ON_WALL, 1.15, 1.29, shade(colour, 0.72), matrix)

"""Colours are tuples of three numbers from 0 to 1, as they look on screen (not linear light)."""


def hex_colour(text, brightness=1.0):
    """'#2c6f86' as a colour."""
    digits = text.lstrip('#')
    return tuple(min(1.0, int(digits[i:i + 2], 16) / 255 * brightness) for i in (0, 2, 4))


def shade(colour, factor):
    """Darker below 1, lighter above."""
    return tuple(min(1.0, max(0.0, channel * factor)) for channel in colour)


def mix(a, b, amount):
    return tuple(x + (y - x) * amount for x, y in zip(a, b))


def smoothstep(t):
    """0 to 1 with soft ends; clamps outside."""
    t = max(0.0, min(1.0, t))
    return t * t * (3 - 2 * t)

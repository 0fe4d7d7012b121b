"""The colours of all weapons. Each belongs to a kind of surface, which has its own band in the textures.

Skins paint bodies, furniture and metal; what is bare stays dark, so that grips and openings keep their shape.
"""
from kit import hex_colour, mix

KINDS = {
    'body': {'slate': '#3d4751', 'navy': '#2b4658', 'zinc': '#bcc5c6'},
    'furniture': {'sand': '#d9b273', 'dune': '#b98e52', 'wood': '#a8623a', 'bark': '#7d4429', 'chalk': '#cfcabc', 'stone': '#a9a596',
                  'teal': '#2f7f88', 'pine': '#3f6b52', 'moss': '#6f8f5c', 'ochre': '#db9038', 'frost': '#e3e8e6'},
    'metal': {'iron': '#7d8a94', 'steel': '#c3ccd2', 'nickel': '#a7b3bb', 'silver': '#e4e9eb', 'brass': '#e3b04b'},
    'bare': {'ink': '#14181c', 'dark': '#262c33', 'lens': '#16283c'},
    'mark': {'orange': '#f2703a', 'yellow': '#f6be3b', 'cyan': '#8fe3ea', 'red': '#e24b3b', 'green': '#5fd68a', 'shine': '#9fdcf0'},
}


def worn(colour):
    """As it looks where hands and belts rub."""
    return mix(colour, (1, 1, 1), 0.25)


KIND_OF = {look(hex_colour(text)): kind for kind, colours in KINDS.items() for text in colours.values() for look in (tuple, worn)}

SLATE, NAVY, ZINC = map(hex_colour, KINDS['body'].values())
INK, DARK, LENS = map(hex_colour, KINDS['bare'].values())
SAND, DUNE, WOOD, BARK, CHALK, STONE, TEAL, PINE, MOSS, OCHRE, FROST = map(hex_colour, KINDS['furniture'].values())
IRON, STEEL, NICKEL, SILVER, BRASS = map(hex_colour, KINDS['metal'].values())
ORANGE, YELLOW, CYAN, RED, GREEN, SHINE = map(hex_colour, KINDS['mark'].values())

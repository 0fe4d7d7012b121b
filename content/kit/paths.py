"""Where things lie in the repository."""
import os

CONTENT = os.path.dirname(os.path.dirname(os.path.abspath(__file__)))
ASSETS = os.path.join(os.path.dirname(CONTENT), 'assets')
SHEETS = os.path.join(CONTENT, 'sheets')


def asset_path(*parts):
    """Full path of a file below assets/; its folder is made when missing."""
    path = os.path.join(ASSETS, *parts)
    os.makedirs(os.path.dirname(path), exist_ok=True)
    return path

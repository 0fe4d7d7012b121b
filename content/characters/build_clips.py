"""Builds assets/models/characters/clips.glb: the bones and all clips, shared by every character."""
from characters.body_clips import body_clips
from characters.sockets import add_sockets
from characters.weapon_clips import weapon_clips
from kit import *
from kit.clips import add_clip
from kit.rig import make_armature


def add_clips(glb):
    for clip in body_clips() + weapon_clips():
        add_clip(glb, clip)


reset()
biped = make_armature()
export(asset_path('models', 'characters', 'clips.glb'), [biped, *add_sockets(biped)], add_clips)

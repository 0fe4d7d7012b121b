using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>The marks that bullets and knives leave. Their squares lie in one picture, row by row from the upper left corner.</summary>
sealed class DecalsDrawer
{
    const int Side = 128;

    readonly Decals decals;
    readonly PictureSprite[] sprites;

    public DecalsDrawer(Decals decals)
    {
        this.decals = decals;
        Texture atlas = Assets.Load<Texture>("pictures/effects/marks.png");
        decals.Picture = atlas;
        int columns = atlas.Width / Side;
        sprites = [.. Enumerable.Range(0, columns * (atlas.Height / Side)).Select(i =>
            new PictureSprite(atlas, new Area(i % columns * Side, atlas.Height - (((i / columns) + 1) * Side), Side, Side)))];
    }

    /// <summary>Upright, so that splinters follow the grain.</summary>
    /// <param name="size">Metres across.</param>
    public void DrawDecal(Vector3 point, Vector3 normal, float size, int decalIndex) =>
        decals.Add(sprites[decalIndex], point, normal, size, 0, Color.White);

    public void Clear() => decals.Clear();
}

using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>As long as a camera takes a killer's picture: a line around them in the colour of their side, and all others like glass.</summary>
sealed class KillerPortrait : IDisposable
{
    static readonly Color Faded = new(255, 255, 255, 50);

    readonly List<(Renderer Renderer, Material? Before)> others = [];
    readonly Camera camera;
    readonly Renderer? highlighted;
    readonly Material? highlight;
    readonly Material? portrait;

    /// <param name="killer">Actor number; 0 for somebody who is no player.</param>
    public KillerPortrait(Camera camera, int killer)
    {
        this.camera = camera;
        (highlighted, highlight) = (camera.Highlighted, camera.HighlightMaterial);
        var (body, side) = HighlightEffect.FindBody(killer);
        if (body == null)
            return;
        portrait = HighlightEffect.MakeMaterial();
        portrait.Tint = HighlightEffect.ColorOf(side);
        camera.HighlightMaterial = portrait;
        camera.Highlighted = body;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.OwnerId == killer)
                continue;
            Fade(other.CharacterLodGroup.CurrentRenderer);
            foreach (MeshRenderer part in other.Weaponry.CurrentWeapon?.Owner.GetAllBelow<MeshRenderer>() ?? [])
                Fade(part);
        }
    }

    public void Dispose()
    {
        (camera.Highlighted, camera.HighlightMaterial) = (highlighted, highlight);
        foreach (var (renderer, before) in others)
        {
            Material? faded = renderer.Material;
            renderer.Material = before;
            World.Current.Destroy(faded!);
        }

        if (portrait != null)
            World.Current.Destroy(portrait);
    }

    void Fade(Renderer renderer)
    {
        Material? before = renderer.Material;
        others.Add((renderer, before));
        renderer.Material = GlassLook.Of(before);
        renderer.Material.Tint = Faded;
    }
}

using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Where the bomb sites are, and how far away, also through walls, while players set out: "Guard A and B" told nobody. Whoever carries the bomb sees it until
/// they are there. The letters are those of the radar, which tells it later.
/// </summary>
public sealed class SiteMarksView : HudComponentView
{
    const float Height = 30, Letter = 28;

    /// <summary>The ground of a site, in metres: above the heads of those who stand there.</summary>
    const float Above = 2.6f;

    /// <summary>From when players may move. Most are at a site then, or know their way.</summary>
    const float SecondsToSetOut = 8, SecondsToFade = 1;

    /// <summary>Half of a mark, as a part of the picture's width.</summary>
    const float Edge = 0.04f;

    (BombSite Site, Rectangle Mark, Text Distance)[] marks = [];
    CanvasGroup group = null!;
    PlayerController? player;

    public static SiteMarksView Add(SceneObject canvas, IEnumerable<BombSite> sites)
    {
        SceneObject root = canvas.AddElement("Bomb sites", Rectangle.Fill());
        var view = new SiteMarksView { group = root.Add(new CanvasGroup()) };
        view.marks = [.. sites.Select(site => AddMark(root, site))];
        return root.Add(view);
    }

    public override void SetPlayer(PlayerController? player) => this.player = player;

    public override void UpdateView(PlayerController player)
    {
    }

    /// <summary>When the camera has followed the player.</summary>
    public override void LateUpdate(float seconds)
    {
        float opacity = player.Exists() && !BombManager.Instance.IsInBombSite(player.Transform) ? OpacityFor(player) : 0;
        group.Alpha = opacity;
        foreach (var (site, mark, distance) in marks)
            mark.Owner.Active = opacity > 0 && TryShow(site.ZoneBounds, mark, distance, seconds);
    }

    static (BombSite Site, Rectangle Mark, Text Distance) AddMark(SceneObject root, BombSite site)
    {
        SceneObject plate = root.AddPlate($"{site.Type}", new Rectangle { SizeDelta = new(0, Height) }, Colors.Dock, new Edges(1, 0, 8, 0), 4);
        plate.AddImage("Letter", Rectangle.Sized(Letter, Letter), site.Type == BombSiteId.B ? RadarMarks.SiteB : RadarMarks.SiteA);
        Text distance = plate.AddText("Distance", Rectangle.Fitted(), "", TextStyles.Strong);
        plate.Add(new CanvasGroup());
        plate.Active = false;
        return (site, plate.Get<Rectangle>()!, distance);
    }

    static float OpacityFor(PlayerController player) => GameController.Instance?.CurrentStateId switch
    {
        GameStateId.RoundStarting => 1,
        GameStateId.RoundRunning when BombManager.Instance.IsBomberView(player.NetView) => 1,
        GameStateId.RoundRunning => Math.Clamp((SecondsToSetOut - (float)GameRpcHelper.GetStateElapsedTime()) / SecondsToFade, 0, 1),
        _ => 0,
    };

    /// <returns>False where it is not wholly in the picture, or would lie before whom the player aims at.</returns>
    bool TryShow(Bounds site, Rectangle mark, Text distance, float seconds)
    {
        Vector3 place = site.Centre with { Y = site.Least.Y + Above };
        if (!InPicture.TryFind(place, out Vector2 seen, out _) || seen is not { X: > Edge and < 1 - Edge, Y: > Edge and < 1 - Edge } || InPicture.IsAtCrosshair(seen, Rectangle.Size))
            return false;
        mark.StandAt(seen);
        mark.Owner.Require<CanvasGroup>().FadeOnPlayers(seen, Rectangle.Size, seconds);
        WriteMetres(distance, (int)Vector3.Distance(place, player!.Transform.Position));
        return true;
    }

    static void WriteMetres(Text text, int metres)
    {
        Span<char> letters = stackalloc char[16];
        letters.TryWrite($"{metres} {LocalizedTerms.Defuse.Metres}", out int length);
        text.Write(letters[..length]);
    }
}

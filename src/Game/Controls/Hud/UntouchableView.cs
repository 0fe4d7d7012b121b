using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>How long a new life is still protected. The shield alone was a riddle.</summary>
public sealed class UntouchableView : HudComponentView
{
    /// <summary>Above health and armour: in the middle it would lie on whom the player aims at.</summary>
    const float Bottom = 60 + Space.Small;

    Image ring = null!;
    SceneObject words = null!;

    /// <summary>Where the thumbs own the corners, it stands in the middle, and has no room for them.</summary>
    public bool HasWords
    {
        set => words.Active = value;
    }

    public static UntouchableView Add(SceneObject canvas)
    {
        const float size = 56;
        var outline = new RoundedShape(size, outline: 4);
        SceneObject disc = canvas.AddImage("Protection", Rectangle.At(Corner.BottomLeft, Space.Screen, Bottom, size, size), RoundedShape.Pill, Colors.Dock).Owner;
        disc.AddImage("Way", Rectangle.Fill(5), outline, Colors.Gauge);
        Image ring = disc.AddImage("Ring", Rectangle.Fill(5), outline, Colors.Accent);
        ring.Fill = FillMode.CounterClockwise;   // what is left of it ends at the top: it runs out clockwise
        disc.AddImage("Shield", Rectangle.At(Corner.Center, 0, 0, 22, 22), Icons.Armor, Colors.Text);
        SceneObject words = disc.AddPlate("Words", new Rectangle { AnchorMin = new(1, 0.5f), AnchorMax = new(1, 0.5f), Pivot = new(0, 0.5f), Position = new(Space.Small, 0), SizeDelta = new(0, 30) }, Colors.Dock, new Edges(10, 0), 0);
        words.AddText("Text", Rectangle.Fitted(), static () => LocalizedTerms.Match.Protected, TextStyles.Strong);
        disc.Active = false;
        return disc.Add(new UntouchableView { ring = ring, words = words });
    }

    public override void SetPlayer(PlayerController? player) => SetVisible(player?.OwnerPlayer?.IsUntouchable(RelayNetwork.Client.ServerTime) == true);

    public override void UpdateView(PlayerController player)
    {
        if (!IsVisible || player.OwnerPlayer is not { } owner)
            return;
        double now = RelayNetwork.Client.ServerTime;
        ShowRemaining((float)(1 - ((now - owner.GetSpawnTime()) / owner.GetUntouchableDuration())));
        SetVisible(owner.IsUntouchable(now));
    }

    /// <param name="part">From 1 down to 0.</param>
    public void ShowRemaining(float part) => ring.FillAmount = part;
}

/*
 * Lays out the profile screen, with the card at the left and the statistics filling the rest. The
 * card is made once, but the statistics are made in Refresh, when the width is known, and made
 * again whenever that width crosses the limit. Refresh runs on showing, on each change of the
 * profile while the screen is shown, and from Update after such a crossing.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Profile;

/// <summary>The player, and what they have done in all their matches.</summary>
public sealed class ProfileController : TabController<ProfileController>
{
    const float CardWidth = 344;

    /// <summary>Below this width of the canvas the statistics stand in one column.</summary>
    const float NarrowWidth = 1200;

    OwnCard card = null!;
    PlayerStatsView? statistics;
    /// <summary>
    /// The arrangement that the statistics were built for, while IsNarrow measures the present one.
    /// A width of exactly 1200 counts as wide.
    /// </summary>
    bool isNarrow;

    bool IsNarrow => Owner.Require<Rectangle>().Width < NarrowWidth;

    public static ProfileController Add(SceneObject parent)
    {
        ProfileController screen = parent.AddScreen(new ProfileController());
        screen.Owner.Add(new Image { Color = Colors.Shade.WithAlpha(0.84f) });
        Rectangle place = Rectangle.Along(Side.Left, CardWidth, Space.MenuLeft);
        (place.OffsetMin, place.OffsetMax) = (place.OffsetMin with { Y = Space.Screen }, place.OffsetMax with { Y = -Space.Screen });
        screen.card = OwnCard.Add(screen.Owner, place);
        return screen;
    }

    protected override void OnShow()
    {
        MenuWorld.Instance?.Show(MenuPlace.Play, []);
        FoxieVorn.Instance?.ProfileChanged.Add(Refresh);
        Refresh();
        card.ForgetPortrait();
    }

    protected override void OnHide() => FoxieVorn.Instance?.ProfileChanged.Remove(Refresh);

    /// <summary>Somebody may draw the window wider.</summary>
    public override void Update(float seconds)
    {
        if (isNarrow != IsNarrow)
            Refresh();
    }

    void Refresh()
    {
        if (statistics == null || isNarrow != IsNarrow)
        {
            World.Destroy(statistics?.Owner);
            // Remembered before building, or Update would find a difference and rebuild in every
            // frame.
            isNarrow = IsNarrow;
            statistics = PlayerStatsView.Add(Owner, Rectangle.Fill(new Edges(Space.MenuLeft + CardWidth + Space.Medium, Space.Screen, Space.Screen, Space.Screen)), isNarrow);
        }

        statistics.Refresh();
        card.ShowRank();
    }
}

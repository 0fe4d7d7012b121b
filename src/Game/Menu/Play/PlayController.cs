using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>Where the menu begins: the player, their friends, and the way into a match.</summary>
public sealed partial class PlayController : TabController<PlayController>
{
    public static PlayController Add(SceneObject parent) => Fill(parent.AddScreen(new PlayController()));

    static PlayController Fill(PlayController screen)
    {
        SceneObject column = screen.Owner.AddElement("Modes", Rectangle.At(Corner.BottomLeft, 112, 24, 320, 0));
        column.Get<Rectangle>()!.FitHeight = true;
        column.Add(new VerticalLayout { Spacing = Space.Small });
        foreach (string mode in (string[])[GameModeNames.Deathmatch, GameModeNames.Defuse, GameModeNames.ArmsRace])
            column.AddButton(mode, Rectangle.Sized(0, 52), () => LocalizedTerms.Get($"GameModes/{mode}"), ButtonLook.Primary, Icons.Play).Clicked += () => Search(mode);
        return screen;
    }

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}

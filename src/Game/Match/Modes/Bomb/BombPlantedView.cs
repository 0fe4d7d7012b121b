using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The turn of a round: the bomb ticks, and at which site. It fills the place below the scores for a second, too large to be missed in a fight, and goes back into
/// the clock out of which it came. It ends above the picture of a killer.
/// </summary>
public sealed class BombPlantedView : PassingView
{
    const float Top = 52, Height = 74, SmallestSize = 0.25f;

    static readonly TextStyle Title = new(32, FontWeight.Bold, 1.15f, -0.02f), Letter = new(50, FontWeight.Bold, 1.1f);

    Text title = null!;
    Text task = null!;
    Text site = null!;

    protected override float Stay => 1.1f;

    protected override Vector2 Entrance => default;

    public static BombPlantedView Add(SceneObject parent)
    {
        SceneObject card = parent.AddElement("Bomb planted", Rectangle.At(Corner.Top, 0, Top, 0, Height));
        card.Get<Rectangle>()!.FitWidth = true;
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        card.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Danger, TakesPointer = false });
        card.Add(new HorizontalLayout());
        card.AddFacets(560, Height, 100).Rectangle.IgnoresLayout = true;
        card.AddElement("Bomb", Rectangle.Sized(Height, 0)).AddImage("Icon", Rectangle.At(Corner.Center, 4, 0, 50, 50), Icons.Bomb, Colors.Text);
        SceneObject words = card.AddElement("Words", new Rectangle { FitWidth = true });
        words.Add(new VerticalLayout { Padding = new Edges(Space.Tight, 0, Space.Large, 0), Alignment = Corner.Left, Stretch = false });
        Text title = words.AddText("Title", Rectangle.Fitted(), "", Title), task = words.AddText("Task", Rectangle.Fitted(), "", TextStyles.Row);
        Image tile = card.AddImage("Site", Rectangle.Sized(Height, 0), null, Colors.Text);
        card.Active = false;
        return card.Add(new BombPlantedView { title = title, task = task, site = tile.Owner.AddText("Letter", Rectangle.Fill(), "", Letter, Colors.Night, Corner.Center) });
    }

    /// <param name="toDo">By the player's side.</param>
    public void ShowPlant(BombSiteId where, string toDo)
    {
        title.Value = LocalizedTerms.Defuse.BombPlanted;
        task.Value = toDo;
        site.Value = where.ToString();
        Pass();
        Grow();
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        Grow();
    }

    void Grow() => Rectangle.Scale = new(float.Lerp(SmallestSize, 1, Presence));
}

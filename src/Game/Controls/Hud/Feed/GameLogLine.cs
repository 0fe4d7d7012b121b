using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>A line of the log: a name in its side's colour, if somebody speaks, and a text.</summary>
sealed class GameLogLine : PassingView
{
    public const float Height = 20;

    Text name = null!;
    Text text = null!;

    protected override float Stay => 6;

    protected override Vector2 Entrance => default;

    /// <summary>How wide it wants to be.</summary>
    public float WantedWidth => text.NaturalWidth + (name.Owner.Active ? name.NaturalWidth + Space.Small : 0);

    public static GameLogLine Add(SceneObject parent)
    {
        SceneObject line = parent.AddElement("Line", Rectangle.Along(Side.Top, Height));
        line.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left });
        Text name = line.AddText("Name", new Rectangle { FitWidth = true }, "", TextStyles.Small with { Weight = FontWeight.SemiBold });
        Text text = line.AddText("Text", new Rectangle { FitWidth = true }, "", TextStyles.Small);
        text.Overflow = TextOverflow.Dots;
        text.Markup = true;
        line.Active = false;
        return line.Add(new GameLogLine { name = name, text = text });
    }

    /// <param name="speaker">Null for a message of the game.</param>
    /// <param name="words">May hold colour tags: what players wrote must have none.</param>
    public void Write(string? speaker, Color nameColor, string words, Color color)
    {
        name.Owner.Active = speaker != null;
        name.Value = speaker ?? "";
        name.Color = nameColor;
        text.Value = words;
        text.Color = color;
    }
}

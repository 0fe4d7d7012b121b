using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>A message: the sender's name, and behind it the words, which go on below the name when they are many.</summary>
sealed class ChatLine
{
    /// <summary>Of one line of letters.</summary>
    const float Height = 22;

    const float Gap = 8;

    readonly Text words;
    readonly Text name;

    public ChatLine(SceneObject column)
    {
        words = column.AddText("Line", Rectangle.FittedHeight(), "", TextStyles.Body with { LineHeight = Height / TextStyles.Body.Size }, null, Corner.TopLeft);
        words.Wrap = true;
        name = words.Owner.AddText("Name", Rectangle.At(Corner.TopLeft, 0, 0, 0, Height), "", TextStyles.Strong);
        Place.Active = false;
    }

    public SceneObject Place => words.Owner;

    /// <param name="speaker">Empty for a message of the game.</param>
    public void Write(string speaker, Color nameColor, string text, Color color)
    {
        name.Value = speaker;
        name.Color = nameColor;
        words.Indent = speaker.Length == 0 ? 0 : name.NaturalWidth + Gap;
        words.Value = text;
        words.Color = color;
        Place.Active = true;
    }
}

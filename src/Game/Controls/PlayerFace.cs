using System.Globalization;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// A player's picture with round corners. Who has none is shown by the head of their figure, as they are met in the street; before they have
/// chosen a side, by letters of their name.
/// </summary>
public sealed class PlayerFace : Component
{
    /// <summary>As parts of the face's height.</summary>
    const float LetterSize = 0.46f;

    /// <summary>Of the picture that all share who have none.</summary>
    const float NobodyAlpha = 0.2f;

    /// <summary>How much of the side's colour is behind a figure's head, whose hat has that colour, too.</summary>
    const float BehindFigure = 0.5f;

    string? shownName;

    internal Image Ground { get; set; } = null!;

    internal Image Picture { get; set; } = null!;

    internal Text Letters { get; set; } = null!;

    public static PlayerFace Add(SceneObject parent, string name, Rectangle place, float radius = 4)
    {
        SceneObject frame = parent.AddElement(name, place);
        Image ground = frame.AddImage("Ground", Rectangle.Fill(), new RoundedShape(radius));
        SceneObject cut = frame.AddElement("Cut", Rectangle.Fill());
        cut.Add(new Mask { Radius = radius });
        return frame.Add(new PlayerFace
        {
            Ground = ground,
            Picture = cut.AddImage("Picture", Rectangle.Fill()),
            Letters = frame.AddText("Letters", Rectangle.Fill(), "", null, null, Corner.Center),
        });
    }

    /// <param name="isFaded">The player has fallen.</param>
    public void Show(RelayPlayer player, bool isFaded = false)
    {
        Color tint = isFaded ? new Color(107, 107, 107) : Color.White;
        bool hasPicture = AvatarSupport.HasPicture(player);
        Sprite? figure = hasPicture ? null : PlayerManager.Instance.Wardrobe?.FaceOf(player);
        Picture.Sprite = figure ?? AvatarSupport.GetAvatarSprite(player);
        Picture.Color = hasPicture || figure != null ? tint : tint.WithAlpha(NobodyAlpha);
        Ground.Owner.Active = !hasPicture;
        Letters.Owner.Active = !hasPicture && figure == null;
        if (hasPicture)
            return;
        Color ground = player.GetTeam() is Team.None ? Colors.Card : player.GetTeam().Colors().Wide;
        Ground.Color = (figure == null ? ground : Color.Blend(Colors.Night, ground, BehindFigure)) * tint;
        if (figure != null)
            return;
        Letters.Color = Colors.Text * tint;
        if (player.NickName == shownName)
            return;   // rows are filled anew with every point
        shownName = player.NickName;
        Letters.Style = new TextStyle(MathF.Round(Owner.Require<Rectangle>().Height * LetterSize), FontWeight.Bold, 1.2f, -0.02f);
        Letters.Value = LettersOf(player.ShortName());
    }

    /// <summary>Those by which names of one room differ most: "BW" of Big Wolf, "An" of Anna, "P10" of Player 10.</summary>
    internal static string LettersOf(string name)
    {
        string[] words = [.. new string([.. name.Select(static letter => char.IsPunctuation(letter) || char.IsSymbol(letter) ? ' ' : letter)])
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        if (words.Length == 0)
            return StringInfo.GetNextTextElement(name);
        string first = StringInfo.GetNextTextElement(words[0]);
        string start = first.ToUpper(CultureInfo.CurrentCulture);
        if (words.Length == 1)
            return IsWide(start) ? start : start + StringInfo.GetNextTextElement(words[0], first.Length);
        string last = words[^1];
        return start + (char.IsAsciiDigit(last[0]) ? last[..Math.Min(2, last.Length)] : StringInfo.GetNextTextElement(last).ToUpper(CultureInfo.CurrentCulture));
    }

    /// <summary>One letter of these scripts fills the place of two.</summary>
    static bool IsWide(string letter) => letter[0] >= '\u1100';
}

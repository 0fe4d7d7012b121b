using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>What a fight has cost both: the damage to the player, who else has helped with it, and the player's own.</summary>
sealed class DamageList : Component
{
    /// <summary>What the player's own damage takes. Without any, the card is narrower.</summary>
    public const float OwnWidth = 112;

    const float Left = 20, CaptionTop = 13, NumbersBottom = 12;

    static readonly TextStyle Number = new(28, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true);

    Text taken = null!;
    Text others = null!;
    Text given = null!;
    SceneObject own = null!;

    public static DamageList Add(SceneObject parent, Rectangle place)
    {
        SceneObject root = parent.AddElement("Damage", place);
        root.Add(new HorizontalLayout { Padding = new Edges(Left, 0, 0, 0) });
        SceneObject toPlayer = root.AddElement("To you", Rectangle.Sized(0, 0, grow: 1));
        AddCaption(toPlayer, static () => LocalizedTerms.Match.DamageTaken);
        SceneObject numbers = toPlayer.AddElement("Numbers", Rectangle.Along(Side.Bottom, 34, NumbersBottom));
        numbers.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        Text taken = numbers.AddText("Taken", Rectangle.Sized(0, 34), "", Number), others = numbers.AddText("Others", Rectangle.Fitted(), "", TextStyles.Tab, Colors.TextCalm);
        others.Overflow = TextOverflow.Dots;
        SceneObject own = root.AddElement("By you", Rectangle.Sized(OwnWidth, 0));
        own.AddImage("Line", Rectangle.Along(Side.Left, 1, 0, Space.Medium), null, Colors.Line);
        SceneObject words = own.AddElement("Words", Rectangle.Fill(new Edges(Space.Medium, 0, 0, 0)));
        AddCaption(words, static () => LocalizedTerms.Match.DamageGiven);
        return root.Add(new DamageList
        {
            taken = taken,
            others = others,
            given = words.AddText("Given", Rectangle.Along(Side.Bottom, 34, NumbersBottom), "", Number, Colors.Accent),
            own = own,
        });

        static void AddCaption(SceneObject column, Func<string> text) => column.AddText("Caption", Rectangle.Along(Side.Top, 20, CaptionTop), text, TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.TextSoft);
    }

    /// <param name="takenFrom">The killer.</param>
    /// <param name="givenTo">The killer; nobody reads a zero as anything but a reproach.</param>
    public void ShowDamage(int takenFrom, int givenTo, SideColors side)
    {
        taken.Write(takenFrom);
        taken.Rectangle.Width = MathF.Ceiling(taken.NaturalWidth);   // it isn't cut for somebody's long name
        taken.Color = side.Light;
        given.Write(givenTo);
        own.Active = givenTo > 0;
        TellOthers([]);
    }

    /// <param name="players">The worst first. There is room for one: nobody believes that they died of 6, and who did the other 94 explains it.</param>
    public void TellOthers(IReadOnlyList<(string Name, int Damage)> players) => others.Value = players.Count == 0 ? "" : $"+ {players[0].Damage} {players[0].Name}";
}

using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Who took how much of a life: whoever fired the deadly shot first and largest. Below it, what they got for it.</summary>
sealed class DamageList : Component
{
    /// <summary>With the killer.</summary>
    const int MostNames = 3;

    const float Left = 20, NumberWidth = 52, BetweenNumberAndName = 12;

    static readonly TextStyle OtherStyle = TextStyles.Tab;

    readonly Text[] numbers = new Text[MostNames], names = new Text[MostNames];
    Text given = null!;
    bool isWhole = true;

    public static DamageList Add(SceneObject parent, Rectangle place)
    {
        SceneObject root = parent.AddElement("Damage", place);
        root.AddText("Caption", Rectangle.Along(Side.Top, 20, 7, Left), static () => LocalizedTerms.Match.DamageTaken, TextStyles.Strong, Colors.TextSoft);
        var list = new DamageList();
        float top = 27;
        for (int i = 0; i < MostNames; i++)
        {
            float height = i == 0 ? 30 : 20;
            TextStyle number = i == 0 ? TextStyles.Question with { EvenDigits = true } : OtherStyle, name = i == 0 ? TextStyles.HudMedium : OtherStyle;
            SceneObject row = root.AddElement("Row", Rectangle.Along(Side.Top, height, top, Left));
            list.numbers[i] = row.AddText("Number", Rectangle.Along(Side.Left, NumberWidth), "", number, Colors.TextCalm, Corner.Right);
            list.names[i] = row.AddText("Name", Rectangle.Fill(new Edges(NumberWidth + BetweenNumberAndName, 0, 0, 0)), "", name, Colors.TextSoft);
            list.names[i].Overflow = TextOverflow.Dots;
            top += height;
        }

        list.given = root.AddText("Given", Rectangle.Along(Side.Bottom, 20, 7, Left), "", TextStyles.Strong, Colors.Text);
        list.given.Overflow = TextOverflow.Dots;
        return root.Add(list);
    }

    /// <param name="taken">From the killer.</param>
    /// <param name="given">To them; nobody reads a zero as anything but a reproach.</param>
    public void ShowDamage(string killer, int taken, int given, SideColors side)
    {
        SetRow(0, killer, taken);
        numbers[0].Color = names[0].Color = side.Light;
        this.given.Value = given == 0 ? "" : LocalizedTerms.Match.DamageGiven.With(given, killer);
        TellOthers([]);
    }

    /// <summary>
    /// Half a card has room only for the killer's number. That is left out, too, when others helped: nobody believes that they died of 6.
    /// </summary>
    public void ShowAll(bool isWhole)
    {
        this.isWhole = isWhole;
        given.Owner.Active = isWhole;
        for (int i = 1; i < MostNames; i++)
            names[i].Owner.Parent!.Active = isWhole;
        Owner.Active = isWhole || names[1].Value == "";
    }

    /// <param name="others">The worst first. There is no room for more than two.</param>
    public void TellOthers(IReadOnlyList<(string Name, int Damage)> others)
    {
        for (int i = 1; i < MostNames; i++)
        {
            if (i <= others.Count)
                SetRow(i, others[i - 1].Name, others[i - 1].Damage);
            else
                (names[i].Value, numbers[i].Value) = ("", "");
        }

        ShowAll(isWhole);
    }

    void SetRow(int row, string name, int damage)
    {
        names[row].Value = name;
        numbers[row].Write(damage);
    }
}

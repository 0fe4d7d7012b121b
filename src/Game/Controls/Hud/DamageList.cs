using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// What a life was lost to: each enemy's share of it, as a number and as a part of their bar, which is the whole health, and what the player has done to the
/// killer. The killer comes first, whose share may be the smallest: the largest has the largest number. A line parts everybody from the next one, whose
/// number seemed to belong to them.
/// </summary>
sealed class DamageList : Component
{
    /// <summary>Who is named, the killer included. Beside them is room for one more share: of the last one, or of all others together.</summary>
    const int MostNamed = 3;

    const float Left = 18, ShareWidth = 84, OwnWidth = 116, LeastWidth = 128;

    const float CaptionTop = 5, NumberTop = 22, NameTop = 47, BarHeight = 4, BarBottom = 7, LineLeft = 12;

    static readonly TextStyle Number = new(23, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true);

    /// <summary>Of whoever has done the most.</summary>
    static readonly TextStyle Most = Number with { Size = 28 };

    static readonly TextStyle Caption = TextStyles.Small with { Weight = FontWeight.SemiBold };

    readonly Share[] shares = new Share[MostNamed + 1];
    Text caption = null!;
    Text given = null!;
    Text to = null!;
    SceneObject own = null!;

    /// <summary>What it takes of the card.</summary>
    public float Width { get; private set; }

    public static DamageList Add(SceneObject parent, Rectangle place)
    {
        SceneObject root = parent.AddElement("Damage", place);
        Text caption = root.AddText("Caption", Rectangle.Along(Side.Top, 20, CaptionTop, Left), static () => LocalizedTerms.Match.DamageTaken, Caption, Colors.TextSoft);
        caption.Overflow = TextOverflow.Dots;
        SceneObject own = root.AddElement("By you", Rectangle.Along(Side.Right, OwnWidth));
        own.AddImage("Ground", Rectangle.Fill(), null, Colors.Card);
        own.AddText("Caption", Rectangle.Along(Side.Top, 20, CaptionTop, Space.Medium), static () => LocalizedTerms.Match.DamageGiven, Caption, Colors.TextSoft);
        Text given = own.AddText("Given", Rectangle.Along(Side.Top, 30, NumberTop, Space.Medium), "", Number, Colors.Accent);
        Text to = own.AddText("To", Rectangle.Along(Side.Top, 20, NameTop, Space.Medium), "", Caption);
        to.Overflow = TextOverflow.Dots;
        var list = new DamageList { caption = caption, given = given, to = to, own = own };
        for (int i = 0; i < list.shares.Length; i++)
            list.shares[i] = new Share(root, i);
        return root.Add(list);
    }

    /// <param name="takenFrom">The killer first, and then the worst.</param>
    /// <param name="givenTo">The killer; nobody reads a zero as anything but a reproach.</param>
    /// <param name="side">Of the killer.</param>
    public void ShowDamage(IReadOnlyList<(string Name, int Damage)> takenFrom, int givenTo, SideColors side)
    {
        float all = Math.Max(1, takenFrom.Sum(static share => share.Damage));
        int most = takenFrom.Max(static share => share.Damage);
        int used = Math.Min(takenFrom.Count, shares.Length);
        for (int i = 0; i < shares.Length; i++)
        {
            var (name, damage) = i < used ? takenFrom[i] : default;
            if (i == MostNamed && takenFrom.Count > shares.Length)
                (name, damage) = ($"+{takenFrom.Count - MostNamed}", takenFrom.Skip(MostNamed).Sum(static share => share.Damage));
            shares[i].Show(i < used, name ?? "", damage, damage / all, i == 0 ? side.Light : Colors.Text, isMost: used > 1 && damage == most);
        }

        to.Color = side.Light;
        to.Value = LocalizedTerms.Match.DamageGivenTo.With(takenFrom[0].Name);

        own.Active = givenTo > 0;
        given.Write(givenTo);
        caption.Rectangle.OffsetMax = new(own.Active ? -OwnWidth : 0, -CaptionTop);
        Width = Math.Max(LeastWidth, Left + (used * ShareWidth)) + (own.Active ? OwnWidth : 0);
    }

    sealed class Share
    {
        readonly SceneObject root;
        readonly Text number;
        readonly Text name;
        readonly Image part;

        public Share(SceneObject list, int index)
        {
            const float width = ShareWidth - Space.Medium;
            root = list.AddElement("Share", Rectangle.Along(Side.Left, ShareWidth, Left + (index * ShareWidth)));
            if (index > 0)
                root.AddImage("Line", Rectangle.At(Corner.TopLeft, -LineLeft, NumberTop + 4, 1, 42), null, Colors.Line);
            number = root.AddText("Taken", Rectangle.At(Corner.TopLeft, 0, NumberTop, width, 30), "", Number);
            name = root.AddText("Name", Rectangle.At(Corner.TopLeft, 0, NameTop, width, 20), "", Caption);
            name.Overflow = TextOverflow.Dots;
            Image health = root.AddImage("Health", Rectangle.At(Corner.BottomLeft, 0, BarBottom, width, BarHeight), null, Colors.Gauge);
            part = health.Owner.AddImage("Part", Rectangle.Fill());
            part.Fill = FillMode.FromLeft;
        }

        /// <param name="share">Of the whole health, from 0 to 1.</param>
        public void Show(bool isUsed, string who, int damage, float share, Color color, bool isMost)
        {
            root.Active = isUsed;
            number.Write(damage);
            number.Style = isMost ? Most : Number;
            name.Value = who;
            number.Color = part.Color = color;
            part.FillAmount = share;
        }
    }
}

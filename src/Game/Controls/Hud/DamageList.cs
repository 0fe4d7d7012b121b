using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// What a life was lost to: each enemy's share of it, as a number and as a part of a bar that is the whole health, and what the player has done to the
/// killer. The killer comes first, whose share may be the smallest: it says there how many hits it took.
/// </summary>
sealed class DamageList : Component
{
    /// <summary>Who is named, the killer included. Beside them is room for one more share: of the last one, or of all others together.</summary>
    const int MostNamed = 3;

    const float Left = 18, ShareWidth = 80, OwnWidth = 116, LeastWidth = 128;

    const float CaptionTop = 6, NumberTop = 23, NameTop = 50, BarHeight = 5;

    /// <summary>Of "in 2 hits", which stands behind the killer's number on the same line.</summary>
    const float HitsTop = 30, HitsGap = 6, ShareGap = 22;

    static readonly TextStyle Number = new(23, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true);

    static readonly TextStyle Caption = TextStyles.Small with { Weight = FontWeight.SemiBold };

    readonly Share[] shares = new Share[MostNamed + 1];
    Text caption = null!;
    Text hits = null!;
    Text given = null!;
    Text to = null!;
    SceneObject own = null!;
    Rectangle health = null!;

    /// <summary>What it takes of the card.</summary>
    public float Width { get; private set; }

    public static DamageList Add(SceneObject parent, Rectangle place)
    {
        SceneObject root = parent.AddElement("Damage", place);
        Text caption = root.AddText("Caption", Rectangle.Along(Side.Top, 20, CaptionTop, Left), static () => LocalizedTerms.Match.DamageTaken, Caption, Colors.TextSoft);
        caption.Overflow = TextOverflow.Dots;
        Text hits = root.AddText("Hits", Rectangle.At(Corner.TopLeft, 0, HitsTop, 0, 20), "", Caption);
        hits.Rectangle.FitWidth = true;
        SceneObject bar = root.AddElement("Health", Rectangle.Along(Side.Bottom, BarHeight));
        SceneObject own = root.AddElement("By you", Rectangle.Along(Side.Right, OwnWidth));
        own.AddImage("Ground", Rectangle.Fill(), null, Colors.Card);
        own.AddText("Caption", Rectangle.Along(Side.Top, 20, CaptionTop, Space.Medium), static () => LocalizedTerms.Match.DamageGiven, Caption, Colors.TextSoft);
        Text given = own.AddText("Given", Rectangle.Along(Side.Top, 30, NumberTop, Space.Medium), "", Number, Colors.Accent);
        Text to = own.AddText("To", Rectangle.Along(Side.Top, 20, NameTop, Space.Medium), "", Caption);
        to.Overflow = TextOverflow.Dots;
        var list = new DamageList { caption = caption, hits = hits, given = given, to = to, own = own, health = bar.Get<Rectangle>()! };
        for (int i = 0; i < list.shares.Length; i++)
            list.shares[i] = new Share(root, bar);
        return root.Add(list);
    }

    /// <param name="takenFrom">The killer first, and then the worst.</param>
    /// <param name="killerHits">In which the killer did their part.</param>
    /// <param name="givenTo">The killer; nobody reads a zero as anything but a reproach.</param>
    /// <param name="side">Of the killer.</param>
    public void ShowDamage(IReadOnlyList<(string Name, int Damage)> takenFrom, int killerHits, int givenTo, SideColors side)
    {
        float all = Math.Max(1, takenFrom.Sum(static share => share.Damage)), before = 0;
        int used = Math.Min(takenFrom.Count, shares.Length);
        shares[0].Show(true, "", takenFrom[0].Damage, 0, 1, side.Light);
        hits.Value = killerHits == 1 ? LocalizedTerms.Match.OneHit : LocalizedTerms.Match.Hits.With(killerHits);
        float hitsLeft = shares[0].NumberWidth + HitsGap, killerWidth = Math.Max(ShareWidth, hitsLeft + hits.NaturalWidth + ShareGap);
        for (int i = 0; i < shares.Length; i++)
        {
            var (name, damage) = i < used ? takenFrom[i] : default;
            if (i == MostNamed && takenFrom.Count > shares.Length)
                (name, damage) = ($"+{takenFrom.Count - MostNamed}", takenFrom.Skip(MostNamed).Sum(static share => share.Damage));
            shares[i].Show(i < used, name ?? "", damage, before / all, (before + damage) / all, i == 0 ? side.Light : Colors.Text);
            shares[i].Left = Left + (i == 0 ? 0 : killerWidth + ((i - 1) * ShareWidth));
            before += damage;
        }

        hits.Color = to.Color = side.Light;
        hits.Rectangle.Position = hits.Rectangle.Position with { X = Left + hitsLeft };
        to.Value = LocalizedTerms.Match.DamageGivenTo.With(takenFrom[0].Name);

        own.Active = givenTo > 0;
        given.Write(givenTo);
        health.OffsetMax = new(own.Active ? -OwnWidth : 0, BarHeight);
        caption.Rectangle.OffsetMax = new(own.Active ? -OwnWidth : 0, -CaptionTop);
        Width = Math.Max(LeastWidth, Left + killerWidth + ((used - 1) * ShareWidth)) + (own.Active ? OwnWidth : 0);
    }

    sealed class Share
    {
        readonly Text number;
        readonly Text name;
        readonly Image part;

        public Share(SceneObject root, SceneObject bar)
        {
            number = root.AddText("Taken", Rectangle.At(Corner.TopLeft, 0, NumberTop, ShareWidth - Space.Tight, 30), "", Number);
            name = root.AddText("Name", Rectangle.At(Corner.TopLeft, 0, NameTop, ShareWidth - Space.Small, 20), "", Caption);
            name.Overflow = TextOverflow.Dots;
            part = bar.AddImage("Part", Rectangle.Fill());
        }

        public float NumberWidth => number.NaturalWidth;

        public float Left
        {
            set
            {
                number.Rectangle.Position = number.Rectangle.Position with { X = value };
                name.Rectangle.Position = name.Rectangle.Position with { X = value };
            }
        }

        /// <param name="from">Of the bar, from 0 to 1.</param>
        /// <param name="to">Of the bar.</param>
        public void Show(bool isUsed, string who, int damage, float from, float to, Color color)
        {
            const float gap = 2;
            number.Owner.Active = name.Owner.Active = part.Owner.Active = isUsed;
            number.Write(damage);
            name.Value = who;
            number.Color = part.Color = color;
            part.Rectangle.AnchorMin = new(from, 0);
            part.Rectangle.AnchorMax = new(to, 1);
            part.Rectangle.OffsetMax = new(to < 1 ? -gap : 0, 0);
        }
    }
}

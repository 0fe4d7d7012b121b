/*
 * Builds and fills one player's row of the scoreboard. Add makes the pictures, stars and texts
 * once and leaves the row hidden; SetPlayer then writes a player into these parts, so a row can
 * pass from one player to another as the ranking changes. StatisticsPlayersView owns the rows, and
 * StatisticsView fills and shows them. The player given last is kept, because Update asks the
 * voice chat about them and a click reports them through Clicked.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Voice;

namespace Quorvane.Zandrove.Controls;

/// <summary>A player's row of the scoreboard.</summary>
public sealed class StatisticsPlayerView : View, IPointerClick
{
    public const float Height = 40;

    /// <summary>More don't fit beside each other.</summary>
    const int MostStars = 20;

    /// <summary>The widths of the numbers, from the money on.</summary>
    internal static ReadOnlySpan<float> Columns => [76, 64, 74, 68, 80, 66];

    /// <summary>
    /// In the order of Columns: money, kills, assists, deaths, score, ping. SetPlayer and the
    /// captions of StatisticsView rely on this order.
    /// </summary>
    readonly Text[] numbers = new Text[Columns.Length];
    readonly List<SceneObject> stars = [];
    Image ground = null!;
    Image edge = null!;
    PlayerFace face = null!;
    Image state = null!;
    Text nameText = null!;
    SceneObject muted = null!;
    SceneObject speaking = null!;
    Image badge = null!;
    /// <summary>
    /// Null until the first SetPlayer. Hiding the row doesn't clear it.
    /// </summary>
    RelayPlayer? player;

    /// <summary>A click on somebody else's row, with its place on the screen.</summary>
    public Action<RelayPlayer, Vector2>? Clicked { get; set; }

    public static StatisticsPlayerView Add(SceneObject parent)
    {
        SceneObject row = parent.AddElement("Player", Rectangle.Sized(0, Height));
        var view = new StatisticsPlayerView { ground = row.Add(new Image { Sprite = new RoundedShape(5) }) };
        row.Add(new HorizontalLayout { Padding = new Edges(4, 0, 16, 0), Alignment = Corner.Left, Stretch = false });
        view.edge = row.AddImage("Edge", Rectangle.Fill(), new RoundedShape(5, outline: 1.5f), Colors.Accent);
        // Else the layout would give the edge a place in the line instead of letting it surround
        // the row.
        view.edge.Rectangle.IgnoresLayout = true;
        view.face = PlayerFace.Add(row, "Face", Rectangle.Sized(32, 32));
        view.state = row.AddElement("State", Rectangle.Sized(30, 18)).AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, 18, 18));

        SceneObject words = row.AddElement("Words", Rectangle.Sized(0, Height, grow: 1));
        SceneObject line = words.AddElement("Line", Rectangle.Along(Side.Top, 20, 10));
        line.Add(new HorizontalLayout { Spacing = 6, Alignment = Corner.Left, Stretch = false });
        view.nameText = line.AddText("Name", Rectangle.Fitted(), "", TextStyles.Strong);
        view.muted = line.AddImage("Muted", Rectangle.Sized(15, 15), Icons.Muted, Colors.TextSoft).Owner;
        view.speaking = line.AddImage("Speaking", Rectangle.Sized(15, 15), Icons.Microphone, Colors.Good).Owner;
        view.speaking.Active = false;
        SceneObject awards = words.AddElement("Stars", Rectangle.Along(Side.Bottom, 11, 6));
        awards.Add(new HorizontalLayout { Spacing = 1, Alignment = Corner.Left });
        for (int i = 0; i < MostStars; i++)
            view.stars.Add(awards.AddImage("Star", Rectangle.Sized(11, 11), Icons.Star, Colors.Accent).Owner);

        view.badge = row.AddElement("Badge", Rectangle.Sized(40, 30)).AddImage("Picture", Rectangle.At(Corner.Center, 0, 0, 30, 30));
        for (int i = 0; i < Columns.Length; i++)
        {
            TextStyle style = i == 4 ? new TextStyle(17, FontWeight.Bold, 1.2f, 0, EvenDigits: true)
                : i == 5 ? TextStyles.Small with { EvenDigits = true }
                : new TextStyle(15, i == 1 ? FontWeight.SemiBold : FontWeight.Medium, 1.2f, 0, EvenDigits: true);
            view.numbers[i] = row.AddText("Number", Rectangle.Sized(Columns[i], 24), "", style, null, Corner.Right);
        }

        row.Active = false;
        return row.Add(view);
    }

    /// <param name="stateIcon">What the player carries, or null.</param>
    /// <param name="isFinal">After the match nobody has a body.</param>
    public void SetPlayer(RelayPlayer player, int score, bool showsMoney, Sprite? stateIcon, bool isMuted, bool isFinal)
    {
        this.player = player;
        bool isOwn = player.IsLocal, isDead = !isFinal && player.IsDead();
        // A dead player's texts fade, except in the own row, which keeps its colours and its
        // ground; there only the face, the skull and the badge tell of the death.
        Color strong = isDead && !isOwn ? Colors.TextFaint : Colors.Text;
        Color soft = isDead && !isOwn ? Colors.TextFaint : Colors.TextSoft;
        ground.Color = isOwn ? Colors.Own : Colors.Raised.WithAlpha(isDead ? 0.04f : 0.1f);
        edge.Enabled = isOwn;
        face.Show(player, isFaded: isDead);
        // The skull takes the place of what the player carried. With neither, the picture is
        // switched off, as it has no sprite to draw.
        state.Sprite = isDead ? Icons.Skull : stateIcon;
        state.Enabled = state.Sprite != null;
        state.Color = isDead ? Colors.TextFaint : strong;
        nameText.Value = player.ShortName();
        nameText.Color = strong;
        muted.Active = isMuted;
        ShowStars(player.GetMvpCount());
        badge.ShowBadge(player);
        badge.Color = Color.White.WithAlpha(isDead ? 0.5f : 1);

        // An empty text leaves the column its width, so the other numbers stay under their
        // captions.
        numbers[0].Value = showsMoney ? MoneyFormat.MoneyText(player.GetMoney()) : "";
        numbers[0].Color = isOwn ? Colors.Accent : soft;
        Write(1, player.GetKills(), strong);
        Write(2, player.GetAssists(), soft);
        Write(3, player.GetDeaths(), soft);
        Write(4, score, strong);
        Write(5, player.GetPing(), Colors.TextFaint);
    }

    /// <summary>
    /// Speech starts and ends without a call of SetPlayer, so it is asked for in each update.
    /// Without a player or a voice manager the result is false.
    /// </summary>
    public override void Update(float seconds) => speaking.Active = player != null && VoiceManager.Instance?.IsSpeaking(player) == true;

    void IPointerClick.OnPointerClick(PointerData pointer)
    {
        // The pattern also fails for null, so an unfilled row and the own one report nothing.
        if (player is { IsLocal: false } other)
            Clicked?.Invoke(other, pointer.Position);
    }

    void Write(int column, int number, Color color)
    {
        numbers[column].Write(number);
        numbers[column].Color = color;
    }

    /// <summary>The name makes room for them.</summary>
    void ShowStars(int count)
    {
        const float lift = 7;
        for (int i = 0; i < stars.Count; i++)
            stars[i].Active = i < count;
        nameText.Rectangle.Parent!.Position = new(0, count > 0 ? lift - 10 : -10);
    }
}

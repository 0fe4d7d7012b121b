using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The race as the player runs it: which weapon of all they are on, the next one, and a skull for each kill that it takes. It stands in one line with the
/// best players, also between two lives: when the whole line changed at a death, players looked for their place in it anew.
/// </summary>
public sealed class ArmsRaceNextWeaponIndicator : HudComponentView
{
    const float OwnWidth = 78, IconWidth = 84, IconHeight = 30;

    readonly ArmsRaceKillMarker[] marks = new ArmsRaceKillMarker[ArmsRaceWeapon.MostScore];
    IReadOnlyList<ArmsRaceWeapon> ladder = [];
    Text number = null!;
    Image icon = null!;
    Image finish = null!;

    /// <summary>Null between two lives.</summary>
    RelayPlayer? watched;
    (int Player, int Level, int Kills)? shown;

    /// <param name="scores">The dock in which the best players stand.</param>
    public static ArmsRaceNextWeaponIndicator Add(SceneObject scores, IReadOnlyList<ArmsRaceWeapon> ladder)
    {
        SceneObject dock = scores.AddElement("Ladder", new Rectangle { FitWidth = true });
        dock.SiblingIndex = 0;
        dock.Add(new HorizontalLayout { Spacing = Space.Hair });
        SceneObject own = dock.AddDockField("Own", OwnWidth, Colors.Accent).Owner;
        own.AddText("Caption", Rectangle.Along(Side.Top, 16, 3), static () => LocalizedTerms.ArmsRace.Weapon, TextStyles.Caption, Colors.OnAccent, Corner.Center);
        SceneObject line = own.AddElement("Line", Rectangle.Along(Side.Bottom, 28, 1)).With(new HorizontalLayout { Alignment = Corner.Center, Spacing = 3, Stretch = false });
        Text number = line.AddText("Number", Rectangle.Fitted(), "", new TextStyle(24, FontWeight.Bold, 1.15f, -0.01f, EvenDigits: true), Colors.OnAccent);
        line.AddText("All", Rectangle.Fitted(), $"/ {ladder.Count}", TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.OnAccent.WithAlpha(0.75f));
        SceneObject next = dock.AddElement("Next", new Rectangle { FitWidth = true })
            .With(new HorizontalLayout { Alignment = Corner.Center, Spacing = Space.Small, Padding = new Edges(Space.Medium, 0), Stretch = false });
        next.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.ArmsRace.Next, TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.TextSoft);
        SceneObject weapon = next.AddElement("Weapon", Rectangle.Sized(IconWidth, IconHeight));
        var view = new ArmsRaceNextWeaponIndicator
        {
            ladder = ladder,
            number = number,
            icon = weapon.AddImage("Icon", Rectangle.Fill(), null, Colors.Text),
            finish = weapon.AddImage("Finish", Rectangle.At(Corner.Center, 0, 0, 26, 26), Icons.Flag, Colors.Text),
        };
        view.icon.KeepProportions = true;
        number.Owner.Add(new Pulse());
        for (int i = 0; i < view.marks.Length; i++)
            view.marks[i] = ArmsRaceKillMarker.Add(next);
        return dock.Add(view);
    }

    public override void SetPlayer(PlayerController? player) => watched = player?.OwnerPlayer;

    public override void UpdateView(PlayerController player)
    {
    }

    /// <summary>A knife takes a weapon from the dead, too.</summary>
    public override void Update(float seconds)
    {
        if ((watched ?? RelayNetwork.Client.LocalPlayer) is { } player)
            ShowProgress(player.ActorNumber, player.GetLevel(), player.GetLevelKills());
    }

    /// <summary>Changes nothing while all three stay the same.</summary>
    /// <param name="level">Counts from 0. Whoever has won all weapons keeps the last one.</param>
    public void ShowProgress(int player, int level, int kills)
    {
        level = Math.Min(level, ladder.Count - 1);
        if (shown == (player, level, kills))
            return;
        bool hasRisen = shown is { } last && last.Player == player && last.Level < level;
        shown = (player, level, kills);
        number.Write(level + 1);
        if (hasRisen)
            number.Owner.Require<Pulse>().Scale(1.3f, 1, 0.3f, Motion.Pop);
        for (int i = 0; i < marks.Length; i++)
        {
            marks[i].SetVisible(i < ladder[level].Score);
            marks[i].SetFilled(i < kills);
        }

        bool isLast = level + 1 == ladder.Count;
        finish.Enabled = isLast;
        icon.Enabled = !isLast;
        if (!isLast)
            icon.Sprite = WeaponResources.LoadParameters(ladder[level + 1].Id).Sprites.Icon;
    }
}

using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The race in one place, where other modes have score and time: which weapon of all the player is on, and what the next one is, with a bar that each
/// kill fills. Beside it stands who leads, by name: faces and numbers of all others were read as more scores.
/// </summary>
public sealed class ArmsRaceNextWeaponIndicator : HudComponentView
{
    public const float Height = 58;

    const float OwnWidth = 150, NextWidth = 264, LeaderWidth = 144, BarHeight = 12;

    static readonly TextStyle WeaponName = new(20, FontWeight.Bold, 1.2f);

    readonly ArmsRaceKillMarker[] marks = new ArmsRaceKillMarker[ArmsRaceWeapon.MostScore];
    IReadOnlyList<ArmsRaceWeapon> ladder = [];
    Text number = null!;
    Text name = null!;
    Image icon = null!;
    Image finish = null!;
    Text leader = null!;
    Text leaderNumber = null!;
    Text leaderCaption = null!;
    (int Player, int Level, int Kills)? shown;

    public static ArmsRaceNextWeaponIndicator Add(SceneObject canvas, IReadOnlyList<ArmsRaceWeapon> ladder)
    {
        SceneObject dock = canvas.AddDock("Ladder", Corner.Top, 0, Height);
        SceneObject own = dock.AddDockField("Own", OwnWidth, Colors.Accent).Owner.AddElement("Line", Rectangle.Fill());
        own.Add(new HorizontalLayout { Alignment = Corner.Center, Spacing = 3, Stretch = false });
        own.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.ArmsRace.Weapon, TextStyles.Strong, Colors.OnAccent);
        own.AddElement("Gap", Rectangle.Sized(Space.Hair, 0));
        Text number = own.AddText("Number", Rectangle.Fitted(), "", new TextStyle(28, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true), Colors.OnAccent);
        own.AddText("All", Rectangle.Fitted(), $"/ {ladder.Count}", TextStyles.Row, Colors.OnAccent.WithAlpha(0.75f));
        SceneObject next = dock.AddDockField("Next", NextWidth).Owner;
        SceneObject words = next.AddElement("Words", Rectangle.At(Corner.TopLeft, Space.Medium, 5, 160, 28));
        words.Add(new HorizontalLayout { Alignment = Corner.Left, Spacing = 6, Stretch = false });
        words.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.ArmsRace.Next, TextStyles.Strong, Colors.TextSoft);
        SceneObject first = dock.AddDockField("Leader", LeaderWidth).Owner;
        first.AddText("Caption", Rectangle.Along(Side.Top, 18, 6, Space.Small), static () => LocalizedTerms.ArmsRace.Leader, TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.TextSoft);
        Text leaderCaption = first.AddText("Weapon's caption", Rectangle.At(Corner.TopRight, Space.Small, 6, 60, 18), static () => LocalizedTerms.ArmsRace.Weapon, TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.TextSoft, Corner.Right);
        Text leader = first.AddText("Name", Rectangle.At(Corner.BottomLeft, Space.Small, 7, 96, 24), "", TextStyles.Strong);
        leader.Overflow = TextOverflow.Dots;
        var view = new ArmsRaceNextWeaponIndicator
        {
            ladder = ladder,
            leader = leader,
            leaderCaption = leaderCaption,
            leaderNumber = first.AddText("Weapon", Rectangle.At(Corner.BottomRight, Space.Small, 7, 30, 24), "", new TextStyle(18, FontWeight.Bold, 1.2f, EvenDigits: true), null, Corner.Right),
            number = number,
            name = words.AddText("Name", Rectangle.Fitted(), "", WeaponName),
            icon = next.AddImage("Icon", Rectangle.At(Corner.TopRight, Space.Medium, 4, 92, 31), null, Colors.Text),
            finish = next.AddImage("Finish", Rectangle.At(Corner.TopRight, Space.Medium, 6, 26, 26), Icons.Flag, Colors.Text),
        };
        view.icon.KeepProportions = true;
        number.Owner.Add(new Pulse());
        SceneObject kills = next.AddElement("Kills", Rectangle.Along(Side.Bottom, BarHeight, 8, Space.Medium));
        kills.Add(new HorizontalLayout { Spacing = Space.Tight });
        for (int i = 0; i < view.marks.Length; i++)
            view.marks[i] = ArmsRaceKillMarker.Add(kills);
        view.ShowLeader(null);
        dock.Active = false;
        return dock.Add(view);
    }

    public override void SetPlayer(PlayerController? player)
    {
        shown = null;
        SetVisible(player != null);
    }

    public override void UpdateView(PlayerController player)
    {
        if (player.OwnerPlayer is { } owner)
            ShowProgress(owner.ActorNumber, owner.GetLevel(), owner.GetLevelKills());
    }

    /// <param name="player">Null as long as nobody has won a weapon.</param>
    public void ShowLeader(RelayPlayer? player)
    {
        leader.Value = player == null ? "–" : player.IsLocal ? LocalizedTerms.Common.You : player.ShortName();
        leader.Color = player == null ? Colors.TextSoft : player.IsLocal ? Colors.Accent : player.NameColor();
        leaderNumber.Owner.Active = leaderCaption.Owner.Active = player != null;
        leaderNumber.Write(Math.Min((player?.GetLevel() ?? 0) + 1, ladder.Count));   // whoever has won all of them has no further one
    }

    /// <summary>Changes nothing while all three stay the same.</summary>
    /// <param name="level">Counts from 0. Beyond the last one there is nothing to show.</param>
    public void ShowProgress(int player, int level, int kills)
    {
        if (shown == (player, level, kills))
            return;
        bool hasRisen = shown is { } last && last.Player == player && last.Level < level;
        shown = (player, level, kills);
        SetVisible(level < ladder.Count);
        if (level >= ladder.Count)
            return;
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
        name.Value = isLast ? LocalizedTerms.ArmsRace.Finish : WeaponResources.LoadParameters(ladder[level + 1].Id).ShownName;
        if (!isLast)
            icon.Sprite = WeaponResources.LoadParameters(ladder[level + 1].Id).Sprites.Icon;
    }
}

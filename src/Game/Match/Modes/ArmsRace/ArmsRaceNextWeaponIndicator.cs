using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The race in one line, where other modes have score and time: on which weapon the player is, the kills that it asks for, and what they win.
/// At both ends stands the best player of a side. More than that nobody reads in a fight.
/// </summary>
public sealed class ArmsRaceNextWeaponIndicator : HudComponentView
{
    public const float Height = 46;

    const float NumberWidth = 80, KillsWidth = 80, PictureWidth = 122;

    /// <summary>Of a kill's mark, if there is room for all.</summary>
    const float MarkSize = 28;

    readonly ArmsRaceKillMarker[] marks = new ArmsRaceKillMarker[ArmsRaceWeapon.MostScore];
    IReadOnlyList<ArmsRaceWeapon> ladder = [];
    ArmsRaceLeaderField ct = null!;
    ArmsRaceLeaderField tr = null!;
    Text number = null!;
    Image icon = null!;
    Image finish = null!;
    (int Player, int Level, int Kills)? shown;

    public static ArmsRaceNextWeaponIndicator Add(SceneObject canvas, IReadOnlyList<ArmsRaceWeapon> ladder)
    {
        SceneObject dock = canvas.AddDock("Ladder", Corner.Top, 0, Height);
        var ct = new ArmsRaceLeaderField(dock, "Ct", Colors.Ct.Deep, isFaceFirst: true);
        SceneObject own = dock.AddDockField("Own", NumberWidth, Colors.Accent).Owner.AddElement("Line", Rectangle.Fill());
        own.Add(new HorizontalLayout { Alignment = Corner.Center, Spacing = 3, Stretch = false });
        Text number = own.AddText("Number", Rectangle.Fitted(), "", new TextStyle(28, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true), Colors.OnAccent);
        own.AddText("All", Rectangle.Fitted(), $"/{ladder.Count}", TextStyles.Row, Colors.OnAccent.WithAlpha(0.75f));
        SceneObject kills = dock.AddDockField("Kills", KillsWidth).Owner;
        kills.Add(new HorizontalLayout { Alignment = Corner.Center, Spacing = Space.Tight, Stretch = false });
        SceneObject next = dock.AddDockField("Next", PictureWidth).Owner;
        next.AddImage("Way", Rectangle.At(Corner.Left, 0, 0, 22, 22), Icons.Play, Colors.TextFaint);
        var view = new ArmsRaceNextWeaponIndicator
        {
            ladder = ladder,
            ct = ct,
            tr = new ArmsRaceLeaderField(dock, "Tr", Colors.Tr.Deep, isFaceFirst: false),
            number = number,
            icon = next.AddImage("Icon", Rectangle.At(Corner.Right, 8, 0, 90, 34), null, Colors.Text),
            finish = next.AddImage("Finish", Rectangle.At(Corner.Center, 0, 0, 26, 26), Icons.Flag, Colors.Text),
        };
        view.icon.KeepProportions = true;
        number.Owner.Add(new Pulse());
        for (int i = 0; i < view.marks.Length; i++)
            view.marks[i] = ArmsRaceKillMarker.Add(kills);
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

    /// <param name="ctLeader">Null as long as none of them has won a weapon, like the other one.</param>
    public void ShowLeaders(RelayPlayer? ctLeader, RelayPlayer? trLeader)
    {
        ct.Show(ctLeader);
        tr.Show(trLeader);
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
        ShowKills(ladder[level].Score, kills);
        bool isLast = level + 1 == ladder.Count;
        finish.Enabled = isLast;
        icon.Enabled = !isLast;
        if (!isLast)
            icon.Sprite = WeaponResources.LoadParameters(ladder[level + 1].Id).Sprites.Icon;
    }

    void ShowKills(int needed, int made)
    {
        float size = Math.Min(MarkSize, ((KillsWidth - Space.Tight) / needed) - Space.Tight);
        for (int i = 0; i < marks.Length; i++)
        {
            marks[i].SetVisible(i < needed);
            marks[i].Rectangle.SizeDelta = new(size);
            marks[i].SetFilled(i < made);
        }
    }
}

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
/// The race as the player runs it: which weapon of all they are on, and what the next one is, with a bar that each kill fills, and how many it still takes. It stands in one line with the
/// best players, also between two lives: when the whole line changed at a death, players looked for their place in it anew.
/// </summary>
public sealed class ArmsRaceNextWeaponIndicator : HudComponentView
{
    const float OwnWidth = 136, NextWidth = 236, BarHeight = 12;

    static readonly TextStyle WeaponName = new(20, FontWeight.Bold, 1.2f);

    readonly ArmsRaceKillMarker[] marks = new ArmsRaceKillMarker[ArmsRaceWeapon.MostScore];
    IReadOnlyList<ArmsRaceWeapon> ladder = [];
    Text number = null!;
    Text name = null!;
    Text toGo = null!;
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
        var view = new ArmsRaceNextWeaponIndicator
        {
            ladder = ladder,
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
        kills.AddElement("Gap", Rectangle.Sized(Space.Hair, 0));
        view.toGo = kills.AddText("To go", Rectangle.Fitted(), "", TextStyles.Small with { Weight = FontWeight.SemiBold }, null, Corner.Right);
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

        int left = Math.Max(1, ladder[level].Score - kills);   // the next level comes a moment after the last of them
        toGo.Value = left == 1 ? LocalizedTerms.ArmsRace.OneToGo : LocalizedTerms.ArmsRace.ToGo.With(left);
        bool isLast = level + 1 == ladder.Count;
        finish.Enabled = isLast;
        icon.Enabled = !isLast;
        name.Value = isLast ? LocalizedTerms.ArmsRace.Finish : WeaponResources.LoadParameters(ladder[level + 1].Id).ShownName;
        if (!isLast)
            icon.Sprite = WeaponResources.LoadParameters(ladder[level + 1].Id).Sprites.Icon;
    }
}

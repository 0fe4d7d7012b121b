using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The rule of the race, below the best players: the weapon that comes next, and the kills that it still asks for. Above the weapon in hand it hid
/// the gun, and what came and went there told nobody the rule.
/// </summary>
public sealed class ArmsRaceNextWeaponIndicator : HudComponentView
{
    /// <summary>Between the best players and what tells the state of the match.</summary>
    public const float Top = 74, Height = 42;

    const float NumberWidth = 54, PictureWidth = 76, KillsWidth = 124;

    readonly ArmsRaceKillMarker[] marks = new ArmsRaceKillMarker[ArmsRaceWeapon.MostScore];
    IReadOnlyList<ArmsRaceWeapon> ladder = [];
    Text number = null!;
    Text needed = null!;
    Image icon = null!;
    Image glow = null!;
    Image finish = null!;
    (int Player, int Level, int Kills)? shown;

    public static ArmsRaceNextWeaponIndicator Add(SceneObject canvas, IReadOnlyList<ArmsRaceWeapon> ladder)
    {
        SceneObject panel = canvas.AddElement("Ladder", Rectangle.At(Corner.Top, 0, Top, NumberWidth + PictureWidth + KillsWidth + (3 * Space.Medium), Height));
        panel.Add(new Mask { Radius = Shapes.ControlRadius });
        panel.AddImage("Ground", Rectangle.Fill(), null, Colors.Dock);
        SceneObject next = panel.AddImage("Next", Rectangle.Along(Side.Left, NumberWidth), null, Colors.Accent).Owner;
        next.AddText("Caption", Rectangle.Along(Side.Top, 14, 4), static () => LocalizedTerms.ArmsRace.Next, new TextStyle(12, FontWeight.SemiBold, 1.2f), Colors.OnAccent, Corner.Center);
        SceneObject picture = panel.AddElement("Weapon", Rectangle.Along(Side.Left, PictureWidth, NumberWidth + Space.Medium));
        Image glow = picture.AddImage("Glow", Rectangle.At(Corner.Center, 0, 0, 80, 30), null, Colors.TextSoft.WithAlpha(0.5f));
        Image icon = picture.AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, 74, 28), null, Colors.Text);
        glow.KeepProportions = icon.KeepProportions = true;
        SceneObject kills = panel.AddElement("Kills", Rectangle.Along(Side.Right, KillsWidth, Space.Medium));
        SceneObject line = kills.AddElement("Marks", Rectangle.Along(Side.Bottom, 6, 8));
        line.Add(new HorizontalLayout { Spacing = Space.Tight });
        var view = new ArmsRaceNextWeaponIndicator
        {
            ladder = ladder,
            number = next.AddText("Number", Rectangle.Along(Side.Top, 24, 16), "", TextStyles.HudMedium with { Weight = FontWeight.Bold }, Colors.OnAccent, Corner.Center),
            needed = kills.AddText("Needed", Rectangle.Along(Side.Top, 20, 5), "", new TextStyle(14, FontWeight.SemiBold, 1.2f)),
            icon = icon,
            glow = glow,
            finish = picture.AddImage("Finish", Rectangle.At(Corner.Center, 0, 0, 26, 26), Icons.Flag, Colors.Text),
        };
        for (int i = 0; i < view.marks.Length; i++)
            view.marks[i] = ArmsRaceKillMarker.Add(line);
        panel.Active = false;
        return panel.Add(view);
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

    /// <summary>Changes nothing while all three stay the same.</summary>
    /// <param name="level">Counts from 0. Beyond the last one there is nothing to show.</param>
    public void ShowProgress(int player, int level, int kills)
    {
        if (shown == (player, level, kills))
            return;
        bool isNewWeapon = shown is not { } last || (last.Player, last.Level) != (player, level);
        shown = (player, level, kills);
        SetVisible(level < ladder.Count);
        if (level >= ladder.Count)
            return;
        number.Write(level + 1);
        int left = Math.Max(0, ladder[level].Score - kills);
        needed.Follow(() => LocalizedTerms.ArmsRace.KillsNeeded.With(left));
        for (int i = 0; i < marks.Length; i++)
        {
            marks[i].SetVisible(i < ladder[level].Score);
            if (isNewWeapon)
                marks[i].Empty();
            marks[i].SetFilled(i < kills);
        }

        bool isLast = level + 1 == ladder.Count;
        finish.Enabled = isLast;
        icon.Enabled = glow.Enabled = !isLast;
        if (isLast)
            return;
        WeaponSprites pictures = WeaponResources.LoadParameters(ladder[level + 1].Id).Sprites;
        icon.Sprite = pictures.Icon;
        glow.Sprite = pictures.Glow;
    }
}

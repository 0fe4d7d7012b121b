using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>Where the player stands on the ladder: the level, the kills that it asks for, and the weapon that they win.</summary>
public sealed class ArmsRaceNextWeaponIndicator : HudComponentView
{
    const float Bottom = 66;

    /// <summary>It lies over the gun, so it leaves when it has been read: after each kill and in each new life. The best players' row tells the level, too.</summary>
    const float SecondsToRead = 4, SecondsToLeave = 0.3f;

    readonly ArmsRaceKillMarker[] marks = new ArmsRaceKillMarker[ArmsRaceWeapon.MostScore];
    IReadOnlyList<ArmsRaceWeapon> ladder = [];
    Rectangle dock = null!;
    Text levelText = null!;
    Text caption = null!;
    Image icon = null!;
    Image glow = null!;
    (int Player, int Level, int Kills)? shown;
    float sinceNews;

    /// <param name="dock">The weapon in hand. This stands above it.</param>
    public static ArmsRaceNextWeaponIndicator Add(SceneObject canvas, Rectangle dock, IReadOnlyList<ArmsRaceWeapon> ladder)
    {
        const float levelWidth = 64;
        SceneObject panel = canvas.AddElement("Ladder", Rectangle.At(Corner.BottomRight, Space.Screen, Bottom, 240, 64));
        panel.Add(new Mask { Radius = Shapes.PanelRadius });
        panel.AddImage("Ground", Rectangle.Fill(), null, Colors.Dock);
        SceneObject level = panel.AddImage("Level", Rectangle.Along(Side.Left, levelWidth), null, Colors.Accent).Owner;
        level.AddText("Caption", Rectangle.Along(Side.Top, 15, 7), static () => LocalizedTerms.ArmsRace.Level, new TextStyle(13, FontWeight.SemiBold, 1.2f), Colors.OnAccent, Corner.Center);
        SceneObject room = panel.AddElement("Room", Rectangle.Fill(new Edges(levelWidth + Space.Medium, 0, Space.Medium, 7)));
        SceneObject next = room.AddElement("Next", Rectangle.Along(Side.Top, 26, 6));
        Text caption = next.AddText("Caption", Rectangle.Fill(), "", new TextStyle(14, FontWeight.Medium, 1.2f), Colors.TextSoft);
        Image glow = next.AddImage("Glow", Rectangle.At(Corner.Right, -3, 0, 76, 28), null, Colors.TextSoft.WithAlpha(0.5f));
        Image icon = next.AddImage("Icon", Rectangle.At(Corner.Right, 0, 0, 70, 26), null, Colors.Text);
        glow.KeepProportions = icon.KeepProportions = true;
        SceneObject kills = room.AddElement("Kills", Rectangle.Along(Side.Top, 8, 41));
        kills.Add(new HorizontalLayout { Spacing = Space.Tight });
        var view = new ArmsRaceNextWeaponIndicator
        {
            ladder = ladder,
            dock = dock,
            levelText = level.AddText("Number", Rectangle.Along(Side.Top, 36, 21), "", TextStyles.HudLarge with { Size = 32 }, Colors.OnAccent, Corner.Center),
            caption = caption,
            icon = icon,
            glow = glow,
        };
        for (int i = 0; i < view.marks.Length; i++)
            view.marks[i] = ArmsRaceKillMarker.Add(kills);
        panel.Active = false;
        return panel.Add(view);
    }

    public override void SetPlayer(PlayerController? player)
    {
        // For fingers, the docks stand in the middle.
        (Rectangle.AnchorMin, Rectangle.AnchorMax, Rectangle.Pivot) = (dock.AnchorMin, dock.AnchorMax, dock.Pivot);
        Rectangle.Position = new(dock.Position.X, Bottom);
        shown = null;
        SetVisible(player != null);
    }

    public override void UpdateView(PlayerController player)
    {
        if (player.OwnerPlayer is { } owner)
            ShowProgress(owner.ActorNumber, owner.GetLevel(), owner.GetLevelKills());
        sinceNews += World.Clock.FrameTime;
        Owner.GetOrAdd<CanvasGroup>().Alpha = 1 - Motion.Leave((sinceNews - SecondsToRead) / SecondsToLeave);
    }

    /// <summary>Changes nothing while all three stay the same.</summary>
    /// <param name="level">Counts from 0. Beyond the last one there is nothing to show.</param>
    public void ShowProgress(int player, int level, int kills)
    {
        if (shown == (player, level, kills))
            return;
        bool isNewWeapon = shown is not { } last || (last.Player, last.Level) != (player, level);
        shown = (player, level, kills);
        sinceNews = 0;
        SetVisible(level < ladder.Count);
        if (level >= ladder.Count)
            return;
        levelText.Write(level + 1);
        for (int i = 0; i < marks.Length; i++)
        {
            marks[i].SetVisible(i < ladder[level].Score);
            if (isNewWeapon)
                marks[i].Empty();
            marks[i].SetFilled(i < kills);
        }

        bool isLast = level + 1 == ladder.Count;
        caption.Follow(isLast ? static () => LocalizedTerms.ArmsRace.Last : static () => LocalizedTerms.ArmsRace.Next);
        icon.Enabled = glow.Enabled = !isLast;
        if (isLast)
            return;
        WeaponSprites pictures = WeaponResources.LoadParameters(ladder[level + 1].Id).Sprites;
        icon.Sprite = pictures.Icon;
        glow.Sprite = pictures.Glow;
    }
}

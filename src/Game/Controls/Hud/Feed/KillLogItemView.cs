using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>One line of the kill feed.</summary>
public sealed class KillLogItemView : PassingView
{
    public const float Height = 34;

    /// <summary>The player's own kills come in so much larger, are read, and settle among the others. Seconds.</summary>
    const float OwnSize = 1.2f, SecondsLarge = 0.55f, SecondsToSettle = 0.2f;

    /// <summary>How somebody fell is told in yellow: in white, the signs were lost beside the gun.</summary>
    const float SignSize = 30;

    Pulse size = null!;
    Image ground = null!;
    Image edge = null!;
    Text killerName = null!;
    Text plus = null!;
    Text assistName = null!;
    Text victimName = null!;
    Image weapon = null!;
    Image wall = null!;
    Image head = null!;

    protected override float Stay => 3;

    protected override Vector2 Entrance => new(24, 0);

    public static KillLogItemView Add(SceneObject parent)
    {
        SceneObject row = parent.AddPlate("Kill", Rectangle.At(Corner.TopRight, 0, 0, 0, Height), Colors.Panel, new Edges(10, 0), 8);
        Image edge = row.AddImage("Edge", Rectangle.Fill(), new RoundedShape(5, outline: 1.5f), Colors.Accent);
        edge.Rectangle.IgnoresLayout = true;
        var view = new KillLogItemView
        {
            size = row.Add(new Pulse()),
            ground = row.Require<Image>(),
            edge = edge,
            killerName = AddName("Killer"),
            plus = row.AddText("Plus", Rectangle.Fitted(), "+", TextStyles.Row, Colors.TextFaint),
            assistName = AddName("Assistant"),
            weapon = row.AddElement("Weapon", Rectangle.Sized(0, 25)).AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, 66, 25), null, Colors.Text),
            wall = row.AddImage("Wall", Rectangle.Sized(SignSize, SignSize), Icons.Bricks, Colors.TextSoft),
            head = row.AddImage("Head", Rectangle.Sized(SignSize, SignSize), Icons.Headshot, Colors.Accent),
            victimName = AddName("Victim"),
        };
        view.weapon.KeepProportions = true;
        view.wall.Owner.AddImage("Shot", Rectangle.Fill(), Icons.Penetration, Colors.Accent);
        row.Active = false;
        return row.Add(view);

        Text AddName(string name) => row.AddText(name, Rectangle.Fitted(), "", TextStyles.Row);
    }

    public void SetKill(RelayPlayer killer, RelayPlayer? assistant, RelayPlayer victim, WeaponParameters weapon, bool headshot, bool penetrated)
    {
        bool hasKiller = killer != victim;   // the bomb is nobody's shot
        killerName.Owner.Active = hasKiller;
        ShowName(killerName, killer);
        ShowName(victimName, victim);
        plus.Owner.Active = assistName.Owner.Active = hasKiller && assistant != null;
        if (assistant != null)
            ShowName(assistName, assistant);
        bool isBomb = weapon.Id == WeaponId.Bomb;   // its picture is a parcel, but the scores have a sign for it that everybody knows
        this.weapon.Sprite = isBomb ? Icons.Bomb : weapon.Sprites.Icon;
        this.weapon.Color = isBomb ? Colors.Accent : Colors.Text;
        this.weapon.Rectangle.Parent!.Width = WidthOf(weapon);
        head.Owner.Active = headshot;
        wall.Owner.Active = penetrated;
        bool isOwn = killer.IsLocal || victim.IsLocal || assistant?.IsLocal == true;
        ground.Color = isOwn ? Colors.Dock : Colors.Panel;
        edge.Enabled = isOwn;
        size.Scale(1, 1, 0, Motion.Arrive);
    }

    /// <param name="room">How wide it may be for that.</param>
    public void ComeInLarge(float room) => size.Scale(Math.Clamp(room / Rectangle.Width, 1, OwnSize), 1, SecondsLarge + SecondsToSettle, Settle);

    static float Settle(float part) => Motion.Move(((part * (SecondsLarge + SecondsToSettle)) - SecondsLarge) / SecondsToSettle);

    /// <summary>All pictures are as wide as the longest gun: short ones stood far from both names.</summary>
    static float WidthOf(WeaponParameters weapon) => weapon is not GunParameters gun ? weapon.Id == WeaponId.Bomb ? 28 : 61 : gun.GunType switch
    {
        GunType.Pistol => 28,
        GunType.Smg => 41,
        _ => 61,
    };

    static void ShowName(Text text, RelayPlayer player)
    {
        text.Value = player.ShortName();
        text.Color = player.NameColor();
    }
}

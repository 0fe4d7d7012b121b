using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Says below the crosshair whom the player has just killed, and in rounds how many enemies are left. In the corner, among the kills of all others, it was
/// read too late.
/// </summary>
public sealed class OwnKillView : PassingView
{
    /// <summary>Nearer to the crosshair, it lay on whoever had fallen there.</summary>
    const float Height = 38, BelowCrosshair = 236;

    Image sign = null!;
    Text name = null!;
    Text left = null!;

    /// <summary>Whether the dead don't come back before the next round.</summary>
    public Func<bool> CountsEnemies { get; set; } = static () => false;

    protected override float Stay => 1;

    protected override Vector2 Entrance => new(0, -14);

    public static OwnKillView Add(SceneObject parent)
    {
        SceneObject plate = parent.AddPlate("Own kill", Rectangle.At(Corner.Center, 0, -BelowCrosshair, 0, Height), Colors.Dock, new Edges(0, 0, 14, 0), Space.Small);
        Image tile = plate.AddImage("Tile", Rectangle.Sized(Height, Height), Shapes.Control, Colors.Danger);
        Image sign = tile.Owner.AddImage("Sign", Rectangle.At(Corner.Center, 0, 0, 28, 28));
        Text name = plate.AddText("Name", Rectangle.Fitted(), "", TextStyles.Heading);
        Text left = plate.AddText("Left", Rectangle.Fitted(), "", TextStyles.Strong, Colors.TextCalm);
        plate.Active = false;
        return plate.Add(new OwnKillView { sign = sign, name = name, left = left });
    }

    public void TellKill(RelayPlayer victim, bool isHeadshot)
    {
        ArgumentNullException.ThrowIfNull(victim);
        sign.Sprite = isHeadshot ? Icons.Headshot : Icons.Skull;
        name.Value = victim.ShortName();
        name.Color = victim.NameColor();
        int enemies = CountsEnemies() ? RelayNetwork.Client.Room!.Players.Count(player => player.GetTeam() == victim.GetTeam() && !player.IsDead()) : 0;
        left.Owner.Active = enemies > 0;
        left.Value = LocalizedTerms.Match.EnemiesLeft.With(enemies);
        Pass();
    }
}

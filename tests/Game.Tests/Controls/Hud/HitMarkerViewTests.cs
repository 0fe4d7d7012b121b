using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public class HitMarkerViewTests
{
    /// <summary>A mark lay on a wall when the player had turned away, or on the next enemy, who seemed hit: it belongs to whoever was hit, wherever they go.</summary>
    /// <param name="turn">Of the player, in degrees.</param>
    /// <param name="steps">Of the victim, in metres to the side.</param>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(12, 0, false)]
    [InlineData(0, 5, false)]
    [InlineData(14, 5, true)]
    public void A_hits_mark_is_there_as_long_as_the_player_looks_at_the_victim(float turn, float steps, bool isSeen)
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Tr), victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, victim) != null);
        room.Place(victim, new Vector3(0, 0, 20), 180);
        room.Run(0.5);
        bool isShown = room.In(0, () =>
        {
            SceneObject eyes = new SceneObject("Eyes").With(new Camera()).With(new MainCamera());
            eyes.Transform.SetPose(new Vector3(0, 1.6f, 0), Quaternion.Identity);
            SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
            HitMarkerView view = HitMarkerView.Add(canvas, AimView.Add(canvas));
            view.SetPlayer(own);
            view.ShowHit(isHead: false, damage: 30, victim.OwnerId);
            eyes.Transform.Rotation = Rotations.FromAngles(0, turn);
            room.Copy(0, victim)!.Transform.Position += new Vector3(steps, 0, 0);
            HitMark strokes = view.Owner.FindBelow("Hit")!.Require<HitMark>();
            strokes.LateUpdate(0);
            return strokes.Owner.Get<CanvasGroup>()!.Alpha > 0;
        });
        Assert.Equal(isSeen, isShown);
    }
}

using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public class HitMarkerViewTests
{
    /// <summary>It stayed at the crosshair: on a wall when the player had turned away, or on the next enemy, who seemed hit.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(12, 0)]
    [InlineData(0, 2)]
    public void A_hits_mark_stays_on_the_victim(float turn, float steps)
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Tr), victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, victim) != null);
        room.Place(victim, new Vector3(0, 0, 20), 180);
        room.Run(0.5);
        (Vector2 mark, Vector3 aim) = room.In(0, () =>
        {
            SceneObject eyes = new SceneObject("Eyes").With(new Camera()).With(new MainCamera());
            eyes.Transform.SetPose(new Vector3(0, 1.6f, 0), Quaternion.Identity);
            SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
            HitMarkerView view = HitMarkerView.Add(canvas, AimView.Add(canvas));
            view.SetPlayer(own);
            view.ShowHit(isHead: false, damage: 30, victim.OwnerId, new Vector3(0, 1.6f, 20));
            eyes.Transform.Rotation = Rotations.FromAngles(0, turn);
            room.Copy(0, victim)!.Transform.Position += new Vector3(steps, 0, 0);
            HitMark strokes = view.Owner.FindBelow("Hit")!.Require<HitMark>();
            strokes.LateUpdate(0);
            return (strokes.Owner.Get<Rectangle>()!.AnchorMin, eyes.Require<Camera>().WorldToViewport(new Vector3(steps, 1.6f, 20)));
        });
        Assert.True(Vector2.Distance(mark, new(aim.X, aim.Y)) < 0.01f, $"The mark stands at {mark}, and the victim at {aim}.");
    }
}

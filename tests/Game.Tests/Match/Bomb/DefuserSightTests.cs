using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class DefuserSightTests
{
    /// <summary>The bomb's mark lay on the words about the work.</summary>
    [Fact]
    public void Who_defuses_sees_neither_the_mark_of_the_bomb_nor_a_crosshair_until_they_let_go()
    {
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 20), 0);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        using World.Scope scope = defender.World.Enter();
        Transform eyes = new SceneObject("Camera").With(new MainCamera()).With(new Camera()).Transform;
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        AimView aim = AimView.Add(canvas);
        BombMarkView mark = BombMarkView.Add(canvas);
        mark.SetPlayer(defender);
        mark.Planted = eyes.Position + (5 * eyes.Forward) + eyes.Right;

        Assert.Equal((true, true), SeenAfter(new PlayerInput()));
        Assert.Equal((false, false), SeenAfter(new PlayerInput { Use = true }));
        Assert.Equal((true, true), SeenAfter(new PlayerInput()));

        (bool Mark, bool Crosshair) SeenAfter(PlayerInput input)
        {
            room.Players.Play(defender, 0.5, input);
            aim.UpdateView(defender);
            mark.LateUpdate(0);
            return (mark.Owner.FindBelow("Mark")!.Active, aim.Crosshair.Owner.Active);
        }
    }

    /// <summary>Right over the bomb, one saw neither its wires nor the pliers: the words lay on them.</summary>
    [Fact]
    public void The_words_about_the_work_lie_where_the_bomb_is_not()
    {
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 20), 0);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        room.Players.Play(defender, 0.5, new PlayerInput { Use = true });
        using World.Scope scope = defender.World.Enter();
        Transform eyes = new SceneObject("Camera").With(new MainCamera()).With(new Camera()).Transform;
        ProgressView words = ProgressView.Add(new SceneObject("Canvas").With(new Canvas()));
        foreach (float above in (ReadOnlySpan<float>)[0.3f, -0.3f, 0.3f])
        {
            eyes.SetPose(BombManager.Instance.BombPosition - new Vector3(0, above, 1), Quaternion.Identity);
            words.UpdateView(defender);
            Assert.True(words.IsVisible);
            Assert.Equal(above > 0, -words.Rectangle.Position.Y > words.Rectangle.Parent!.Height / 2);
        }
    }
}

using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public class HitIndicatorViewTests
{
    /// <summary>Each shooter stands on a circle around the player, who looks somewhere else in every frame.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(45)]
    [InlineData(90)]
    [InlineData(135)]
    [InlineData(180)]
    [InlineData(225)]
    [InlineData(270)]
    [InlineData(315)]
    public void A_mark_points_at_its_shooter_while_the_player_turns(float bearing)
    {
        using var ui = new UiFixture();
        HitIndicatorView view = HitIndicatorView.Add(ui.Root);
        Transform eyes = new SceneObject("Eyes").Transform;
        var (x, z) = MathF.SinCos(float.DegreesToRadians(bearing));
        var shooter = new Vector3(10 * x, 2, 10 * z);
        view.ShowHit(1, -shooter, 25, eyes);
        Rectangle mark = view.Owner.GetBelow<Pulse>()!.Owner.Parent!.Children.ToArray().Single(c => c.Name == "Mark" && c.Active).Get<Rectangle>()!;

        for (float yaw = 0; yaw < 360; yaw += 30)
        {
            eyes.Rotation = Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(yaw), 0.3f, 0);
            view.PointMarks(eyes);
            Vector2 away = mark.ToScreen(mark.Area.Center) - new Vector2(640, 360), shown = Vector2.Normalize(away);
            Assert.True(away.Length() > 160, $"looking to {yaw}°, the mark lies {away.Length()} from the crosshair, over whoever is aimed at");

            // From above: to the right of the view is to the right on the ring, ahead is up.
            Vector3 ahead = Vector3.Normalize(eyes.Forward with { Y = 0 });
            Vector2 real = Vector2.Normalize(new Vector2(Vector3.Dot(shooter, eyes.Right), Vector3.Dot(shooter, ahead)));
            Assert.True(Vector2.Dot(shown, real) > 0.999f, $"looking to {yaw}°, the mark points to {shown}, and the shooter is at {real}");
        }
    }

    /// <summary>Even red on all sides told that there was a hit, and not where to turn.</summary>
    /// <param name="bearing">Of the shooter, in degrees.</param>
    /// <param name="reddest">Clockwise, from the upper side on.</param>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(70, 1)]
    [InlineData(150, 2)]
    [InlineData(-100, 3)]
    public void The_rim_is_reddest_towards_the_shooter_and_redder_for_more_damage(float bearing, int reddest)
    {
        using var ui = new UiFixture();
        HitIndicatorView view = HitIndicatorView.Add(ui.Root);
        Transform eyes = new SceneObject("Eyes").Transform;
        Vector3 shot = -Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, bearing));
        view.ShowHit(1, shot, 10, eyes);
        byte[] scratch = [.. RedRim(view).Select(static side => side.Color.A)];
        Assert.Equal(4, scratch.Length);
        Assert.Equal(scratch.Max(), scratch[reddest]);

        view.ShowHit(1, shot, 60, eyes);
        Assert.True(RedRim(view)[reddest].Color.A > 1.5f * scratch[reddest]);

        ui.Run(2);
        view.PointMarks(eyes);
        Assert.Empty(RedRim(view));
    }

    /// <summary>Nobody is bound to the HUD then, and the camera looks from elsewhere.</summary>
    [Fact]
    public void The_deadly_hit_stays_in_the_picture_of_the_death()
    {
        using var ui = new UiFixture();
        HitIndicatorView view = HitIndicatorView.Add(ui.Root);
        Transform eyes = new SceneObject("Eyes").Transform;
        SceneObject camera = new SceneObject("Camera").With(new Camera()).With(new MainCamera());
        camera.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.PI, 0, 0);

        view.ShowHit(1, Vector3.UnitZ, 25, eyes);   // from behind
        view.SetPlayer(null);
        ui.Step();

        Assert.NotEmpty(RedRim(view));
    }

    /// <summary>
    /// Far away, players looked at everybody but the one who hit them. Walls must not tell who is behind them, and above a friend's helmet the mark
    /// made an enemy of the friend.
    /// </summary>
    /// <param name="metres">To the shooter. Whoever stands near needs no name.</param>
    /// <param name="friend">Metres from the eye, on the way to the shooter.</param>
    [Theory]
    [InlineData(30, 0, false, 60, 1)]
    [InlineData(30, 0, true, 60, 0)]
    [InlineData(30, 180, false, 60, 0)]
    [InlineData(30, 0, false, 4, 0)]
    [InlineData(8, 0, false, 60, 0)]
    public void Shooters_far_away_and_in_sight_have_a_mark_above_their_heads(float metres, float turn, bool isBehindWall, float friend, int marks)
    {
        using var room = new PlayersInRoom(3);
        PlayerController own = room.Join(0, Team.Tr), shooter = room.Join(1, Team.Ct), other = room.Join(2, Team.Tr);
        room.RunUntil(() => room.Copy(0, shooter) != null && room.Copy(0, other) != null);
        room.Place(shooter, new Vector3(0, 0, metres), 180);
        room.Place(other, new Vector3(0, 0, friend), 0);
        room.Run(0.3);
        HitIndicatorView view = room.In(0, () =>
        {
            SceneObject eyes = new SceneObject("Eyes").With(new Camera()).With(new MainCamera());
            eyes.Transform.SetPose(new Vector3(0, 1.6f, 0), Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(turn), 0, 0));
            if (isBehindWall)
            {
                var wall = new SceneObject("Wall") { Layer = Layers.Bullet };
                wall.Transform.Position = new Vector3(0, 0, 15);
                wall.Add(new BoxCollider { Size = new Vector3(10, 10, 1) });
            }

            HitIndicatorView added = HitIndicatorView.Add(new SceneObject("Canvas").With(new Canvas()));
            added.SetPlayer(own);
            added.ShowHit(shooter.OwnerId, -Vector3.UnitZ, 25, eyes.Transform);
            return added;
        });

        room.Run(0.1);

        Assert.Equal(marks, room.In(0, () => view.Owner.Children.ToArray().Count(static child => child is { Name: "Shooter", Active: true })));
        room.Run(2);
        Assert.Equal(0, room.In(0, () => view.Owner.Children.ToArray().Count(static child => child is { Name: "Shooter", Active: true })));
    }

    /// <summary>The name stood above one of them, and another one killed.</summary>
    /// <param name="aside">From the middle of the picture to each of them, in metres.</param>
    [Theory]
    [InlineData(3)]
    [InlineData(0.4f)]   // their names would lie on each other
    public void All_who_have_just_hit_are_named_and_the_last_one_is_seen_best(float aside)
    {
        using var room = new PlayersInRoom(3);
        PlayerController own = room.Join(0, Team.Tr), first = room.Join(1, Team.Ct), last = room.Join(2, Team.Ct);
        room.RunUntil(() => room.Copy(0, first) != null && room.Copy(0, last) != null);
        room.Place(first, new Vector3(-aside, 0, 16), 180);
        room.Place(last, new Vector3(aside, 0, 16), 180);
        room.Run(0.3);
        HitIndicatorView view = room.In(0, () =>
        {
            SceneObject eyes = new SceneObject("Eyes").With(new Camera()).With(new MainCamera());
            eyes.Transform.Position = new Vector3(0, 1.6f, 0);
            HitIndicatorView added = HitIndicatorView.Add(new SceneObject("Canvas").With(new Canvas()));
            added.SetPlayer(own);
            added.ShowHit(first.OwnerId, -Vector3.UnitZ, 72, eyes.Transform);
            return added;
        });
        room.Run(0.1);
        room.In(0, () =>
        {
            view.ShowHit(last.OwnerId, -Vector3.UnitZ, 12, MainCamera.Instance.CachedTransform);
            return true;
        });
        room.Run(0.3);

        SceneObject[] marks = room.In(0, () => view.Owner.Children.ToArray().Where(static child => child is { Name: "Shooter", Active: true }).OrderBy(static mark => mark.Get<Rectangle>()!.AnchorMin.X).ToArray());
        Assert.Equal(2, marks.Length);
        Assert.True(marks[1].Get<CanvasGroup>()!.Alpha > marks[0].Get<CanvasGroup>()!.Alpha, "The first one is seen better.");
        Area[] names = room.In(0, () => marks.Select(static mark => OnScreen(mark.FindBelow("Plate")!.Get<Rectangle>()!)).ToArray());
        Assert.True(names[0].Right <= names[1].X || names[0].Y >= names[1].Top, $"The names lie on each other: {names[0]}, {names[1]}.");

        static Area OnScreen(Rectangle place)
        {
            Vector2 low = place.ToScreen(new(place.Area.X, place.Area.Y)), high = place.ToScreen(new(place.Area.Right, place.Area.Top));
            return new Area(low.X, low.Y, high.X - low.X, high.Y - low.Y);
        }
    }

    /// <summary>Two marks on the ring lay on each other, and the one above a head stood over whoever had done less.</summary>
    /// <param name="apart">Between the two shooters, in degrees.</param>
    [Theory]
    [InlineData(15, 1)]
    [InlineData(90, 2)]
    public void Marks_dont_lie_on_each_other_and_the_worse_shooter_has_theirs(float apart, int marks)
    {
        using var ui = new UiFixture();
        HitIndicatorView view = HitIndicatorView.Add(ui.Root);
        Transform eyes = new SceneObject("Eyes").Transform;
        view.ShowHit(1, -Vector3.UnitZ, 28, eyes);
        view.ShowHit(2, -Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromYawPitchRoll(float.DegreesToRadians(apart), 0, 0)), 72, eyes);
        Image[] shown = Shown();
        Assert.Equal(marks, shown.Length);
        Assert.Contains(shown, mark => MathF.Abs(mark.Rectangle.Rotation + apart) < 1);

        ui.Run(0.8f);
        view.ShowHit(1, -Vector3.UnitZ, 30, eyes);   // now the first one shoots
        Assert.Contains(Shown(), static mark => MathF.Abs(mark.Rectangle.Rotation) < 1);

        Image[] Shown() => [.. view.Owner.Children.ToArray().Where(static c => c is { Name: "Mark", Active: true }).Select(static c => c.Require<Image>()).Where(static mark => mark.Enabled)];
    }

    /// <summary>The ring went on to point at somebody who had just fallen, and players looked for them.</summary>
    [Fact]
    public void Nobody_who_has_fallen_is_a_danger_any_more()
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Tr), shooter = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, shooter) != null);
        HitIndicatorView view = room.In(0, () =>
        {
            HitIndicatorView added = HitIndicatorView.Add(new SceneObject("Canvas").With(new Canvas()));
            added.SetPlayer(own);
            added.ShowHit(shooter.OwnerId, Vector3.UnitZ, 25, own.MainCameraHolder);   // from behind
            return added;
        });
        Assert.Equal(1, CountMarks());

        room.In(1, () =>
        {
            shooter.RequestDie();
            return true;
        });
        room.RunUntil(() => CountMarks() == 0);
        Assert.True(room.In(0, () => view.Owner.GetBelow<Pulse>()!.IsPlaying), "The mark would have gone by now in any case.");

        int CountMarks() => room.In(0, () =>
        {
            view.PointMarks(own.MainCameraHolder);
            return view.Owner.Children.ToArray().Count(static child => child is { Name: "Mark", Active: true } && child.Require<Image>().Enabled);
        });
    }

    static Image[] RedRim(HitIndicatorView view) => [.. view.Owner.Children.ToArray().Where(static c => c.Name == "Rim").Select(static c => c.Require<Image>()).Where(static side => side.Enabled && side.Color.A > 3)];
}

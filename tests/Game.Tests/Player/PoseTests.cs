using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class PoseTests
{
    [Fact]
    public void Feet_on_the_ground_stay_where_they_are()
    {
        foreach (bool crouch in new[] { false, true })
        {
            for (int angle = 0; angle < 360; angle += 45)
            {
                var (x, y) = MathF.SinCos(float.DegreesToRadians(angle));
                float slide = MeasureSlide(new PlayerInput { MoveX = x, MoveY = y, Crouch = crouch });
                Assert.True(slide < 0.1f, $"At {angle} degrees, crouched: {crouch}, a standing foot slides with {slide:P0} of the player's speed.");
            }
        }
    }

    /// <summary>Whoever went sideways in a fight crossed their legs at each step, as in a dance. Turning round is the moment in which legs are between two steps.</summary>
    [Theory]
    [InlineData(90, false)]
    [InlineData(90, true)]
    [InlineData(135, false)]
    [InlineData(-45, false)]
    public void Feet_stay_on_their_own_sides_when_somebody_goes_sideways(float angle, bool crouch)
    {
        const int framesEachWay = 50;
        const float least = 0.02f;   // metres
        using var player = new MovingPlayer();
        var (x, y) = MathF.SinCos(float.DegreesToRadians(angle));
        BipedMap body = player.Controller.BipedMap!;
        for (int i = 0; i < 4 * framesEachWay; i++)
        {
            int way = i / framesEachWay % 2 == 0 ? 1 : -1;
            player.Step(new PlayerInput { MoveX = x * way, MoveY = y * way, Crouch = crouch });
            float apart = Vector3.Dot(body.RequireBone(BoneId.RightFoot).Position - body.RequireBone(BoneId.LeftFoot).Position, body.RequireBone(BoneId.Hip).Right);
            Assert.True(apart > least, $"In frame {i} the right foot is {apart:0.00} m to the right of the left one.");
        }
    }

    /// <summary>Players go up a stair along an even slope through the edges of its steps, and their feet were in the stone.</summary>
    [Theory]
    [InlineData(0.17f, false)]
    [InlineData(-0.17f, false)]
    [InlineData(0.17f, true)]
    public void Each_foot_stands_on_the_step_below_it(float height, bool crouch)
    {
        using var player = new MovingPlayer();
        var input = new PlayerInput { Crouch = crouch };
        player.Hold(1, input);
        BipedMap body = player.Controller.BipedMap!;
        Vector3 left = body.RequireBone(BoneId.LeftFoot).Position, right = body.RequireBone(BoneId.RightFoot).Position;
        using (player.World.Enter())
        {
            new SceneObject("Eyes").Add(new MainCamera());
            player.AddBox(new Vector3(-3, -1, -3), new Vector3(0, height, 3), layer: Layers.LooseGround);
            player.AddBox(new Vector3(0, -1, -3), new Vector3(3, 0, 3), layer: Layers.LooseGround);
        }

        player.Hold(0.5f, input);
        Assert.Equal(height, body.RequireBone(BoneId.LeftFoot).Position.Y - left.Y, 0.02f);
        Assert.Equal(0, body.RequireBone(BoneId.RightFoot).Position.Y - right.Y, 0.02f);
    }

    /// <summary>Five bullets went into one body, and it stood there as before. The shot comes from the front, and a moment later all is as it was.</summary>
    [Theory]
    [InlineData(BoneId.LeftUpperarm, -0.2f, BoneId.LeftUpperarm, 0.04f)]
    [InlineData(BoneId.RightUpperarm, 0.2f, BoneId.RightUpperarm, 0.04f)]
    [InlineData(BoneId.Head, 0, BoneId.Head, 0.03f)]
    [InlineData(BoneId.LeftCalf, -0.1f, BoneId.LeftCalf, -0.1f)]   // the knee gives way to the front
    public void Who_is_hit_jerks_where_the_bullet_landed(BoneId hitBone, float right, BoneId seen, float back)
    {
        using var player = new MovingPlayer();
        player.Hold(1, new PlayerInput());
        BipedMap body = player.Controller.BipedMap!;
        Vector3 before = body.RequireBone(seen).Position, head = body.RequireBone(BoneId.Head).Position;
        var part = new HitboxHit(default, player.Controller.Transform.Point(new Vector3(right, 1.2f, 0)), 1, 10, 10, hitBone, false);
        var hit = new HitData { Direction = -player.Controller.Transform.Forward, WeaponId = WeaponId.AKR, Hits = [part] };
        ((PlayerHitReceiver)player.Controller.Aim).OnHitReceived(new HitEventArgs(null!, null!, 20, null!, null, false, false, 0, hit));
        player.Step(new PlayerInput());
        float moved = Vector3.Dot(body.RequireBone(seen).Position - before, hit.Direction);
        Assert.True(back > 0 ? moved > back : moved < back, $"It went back by {moved:0.000} m.");
        Assert.InRange(Vector3.Distance(body.RequireBone(BoneId.Head).Position, head), 0, 0.12f);   // the next bullet still meets it
        player.Hold(0.35f, new PlayerInput());
        Assert.InRange(Vector3.Distance(body.RequireBone(seen).Position, before), 0, 0.02f);
    }

    /// <summary>Whoever defused saw their pliers work in the air. The bomb lies at the feet, and they may stand with their back to it.</summary>
    [Theory]
    [InlineData(0, 0.9f, false)]
    [InlineData(-1.2f, -0.8f, false)]
    [InlineData(0, 0.9f, true)]
    public void Who_works_on_something_has_it_before_their_eyes(float right, float ahead, bool crouches)
    {
        using var player = new MovingPlayer();
        player.Controller.SwitchToFirstPerson();
        var input = new PlayerInput { Crouch = crouches };
        player.Hold(1, input);
        AimController aim = player.Controller.Aim;
        float height = aim.AimPivot.Position.Y;
        Vector3 bomb = player.Controller.Transform.Position + new Vector3(right, 0.1f, ahead);
        aim.WorkOn(bomb);
        player.Hold(0.5f, input);
        Assert.InRange(Vector3.Dot(aim.AimPivot.Forward, Vector3.Normalize(bomb - aim.AimPivot.Position)), 0.98f, 1);
        Assert.InRange(Vector3.Distance(bomb, aim.AimPivot.Position), 0.5f, 0.95f);   // near enough to see its wires, and not in it
        player.Hold(0.5f, input, degreesPerSecond: 240);
        Assert.True(Vector3.Dot(aim.AimPivot.Forward, Vector3.Normalize(bomb - aim.AimPivot.Position)) < 0.9f, "The player can't look about.");
        aim.WorkOn(null);
        player.Hold(0.5f, input);
        Assert.Equal(height, aim.AimPivot.Position.Y, 0.01f);

        // Who looked at it to the end would stand there with the ground before them while somebody comes.
        aim.WorkOn(bomb);
        player.Hold(0.5f, input);
        aim.WorkOn(null);
        player.Hold(0.5f, input);
        Assert.InRange(aim.AimPivot.Forward.Y, -0.2f, 0.2f);
    }

    /// <summary>They would see who waits behind it.</summary>
    [Fact]
    public void Who_bows_over_something_stays_on_their_side_of_a_wall()
    {
        using var player = new MovingPlayer();
        player.AddBox(new Vector3(-2, 0, 0.5f), new Vector3(2, 3, 0.6f), layer: Layers.Bullet);
        player.Controller.SwitchToFirstPerson();
        player.Hold(0.2f, default);
        player.Controller.Aim.WorkOn(new Vector3(0, 0.1f, 1.3f));
        player.Hold(0.5f, default);
        Assert.InRange(player.Controller.Aim.AimPivot.Position.Z, 0.2f, 0.4f);
    }

    /// <summary>Before each round a side stood there for eight seconds in one and the same aiming pose, and most of them in the same clothes.</summary>
    [Fact]
    public void Soldiers_lower_their_weapons_while_nobody_may_fire()
    {
        using var room = new PlayersInRoom(3);
        PlayerController[] players = [room.Join(0, Team.Ct), room.Join(1, Team.Ct)];
        room.Join(2, Team.Tr);
        room.RunUntil(() => players.All(player => room.Copy(2, player) != null));
        PlayerController[] seen = [.. players.Select(player => room.Copy(2, player)!)];
        Assert.NotEqual(seen[0].Owner.Name, seen[1].Owner.Name);
        foreach (PlayerController player in players)
            room.Give(player, WeaponId.AKR);

        Vector3[] Muzzles() => room.In(2, () => seen.Select(player => player.Transform.InversePoint(player.Weaponry.CurrentWeapon!.Transform.Point(Vector3.UnitZ))
            - player.Transform.InversePoint(player.Weaponry.CurrentWeapon!.Transform.Position)).ToArray());

        void Wait(double seconds)
        {
            for (double time = 0; time < seconds; time += 0.1)
                Array.ForEach(players, player => room.Play(player, 0.1, new PlayerInput()));
        }

        Wait(1.5);
        Assert.All(Muzzles(), muzzle => Assert.InRange(muzzle.Z, 0.93f, 1.01f));
        room.In(2, static () => PlayerManager.Instance.AreWeaponsLowered = true);
        Wait(1);
        Vector3[] lowered = Muzzles();
        Assert.All(lowered, muzzle => Assert.InRange(muzzle.Z, -1, 0.8f));
        Assert.True(Vector3.Distance(lowered[0], lowered[1]) > 0.3f, "Both hold their weapon in the same way.");
        room.In(2, static () => PlayerManager.Instance.AreWeaponsLowered = false);
        Wait(0.3);
        Assert.All(Muzzles(), muzzle => Assert.InRange(muzzle.Z, 0.93f, 1.01f));
    }

    /// <summary>They aimed from their first step to their last, at nothing, and a gun hid every face.</summary>
    [Theory]
    [InlineData(WeaponId.AKR)]
    [InlineData(WeaponId.G22)]
    public void Guns_that_nobody_uses_are_carried_low_and_are_up_when_they_fire(WeaponId weapon)
    {
        using var room = new PlayersInRoom(2);
        PlayerController player = room.Join(0, Team.Ct);
        room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(1, player) != null);
        PlayerController seen = room.Copy(1, player)!;
        room.Give(player, weapon);
        room.Play(player, 2, new PlayerInput());
        Assert.InRange(Slope(), -0.15f, 0.15f);
        room.Play(player, 3, new PlayerInput());
        Assert.InRange(Slope(), -0.7f, -0.35f);
        room.Play(player, 0.4, new PlayerInput { Fire = true });
        Assert.InRange(Slope(), -0.15f, 0.3f);   // it kicks

        float Slope() => room.In(1, () => seen.Weaponry.CurrentWeapon!.Transform.Forward.Y);
    }

    /// <summary>In a duel both are hit again and again. Each hit threw the gun 20 degrees aside, and the next streak came out of its flank.</summary>
    [Theory]
    [InlineData(WeaponId.G22, 9, 0)]
    [InlineData(WeaponId.G22, 9, 1)]
    [InlineData(WeaponId.G22, 3, 0)]
    [InlineData(WeaponId.AKR, 9, 0, 18)]   // who is aimed at sees the side of a long gun, also when it fires
    public void Who_is_hit_and_fires_points_at_what_the_bullet_meets(WeaponId weapon, float metres, float run, float aslant = 0)
    {
        const float secondsBetweenHits = 0.1f, mostDegrees = 8;   // bullets stray a little from the view
        using var room = new PlayersInRoom(2);
        PlayerController player = room.Join(0, Team.Ct);
        room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(1, player) != null);
        PlayerController seen = room.Copy(1, player)!;
        room.Give(player, weapon);
        room.Play(player, 2, new PlayerInput());
        var gun = (GunController)seen.Weaponry.CurrentWeapon!;
        Vector3 target = default;
        var angles = new List<float>();
        double nextHit = 0;
        for (int i = 0; i < 4; i++)
        {
            room.Play(player, 0.3, new PlayerInput { MoveX = run }, Watch);
            target = player.Transform.Point(new Vector3(0, 0, metres));
            room.LookAt(player, target);
            room.Play(player, 0.01, new PlayerInput { Fire = true }, Watch);
            room.Play(player, 0.3, new PlayerInput(), Watch);
        }

        Assert.Equal(4, angles.Count);
        Assert.All(angles, angle => Assert.InRange(angle, aslant - mostDegrees, aslant + mostDegrees));

        void Watch()
        {
            using World.Scope scope = room[1].Enter();
            Transform muzzle = gun.Map.MuzzlePoint!.Transform;
            if (gun.ShotCount > angles.Count)
                angles.Add(float.RadiansToDegrees(MathF.Acos(Vector3.Dot(muzzle.Forward, Vector3.Normalize(target - muzzle.Position)))));
            if (room[1].Clock.Time < nextHit)
                return;
            nextHit = room[1].Clock.Time + secondsBetweenHits;
            var part = new HitboxHit(default, seen.Transform.Point(new Vector3(0.2f, 1.2f, 0)), 1, 10, 10, BoneId.Spine2, false);
            var hit = new HitData { Direction = -seen.Transform.Forward, WeaponId = WeaponId.AKR, Hits = [part] };
            ((PlayerHitReceiver)seen.Aim).OnHitReceived(new HitEventArgs(null!, null!, 20, null!, null, false, false, 0, hit));
        }
    }

    /// <summary>A hat filled the picture of whoever had run into an enemy. Who looks at them from farther away sees them stand as always.</summary>
    [Fact]
    public void Nobody_has_a_face_right_before_their_eyes()
    {
        const float touching = 0.62f;   // from feet to feet
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct, ViewMode.FPS), other = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, other) != null);
        Transform eyes = room.In(0, static () => new SceneObject("Eyes").With(new MainCamera()).Transform);
        room.Place(own, default, 0);
        room.Place(other, new Vector3(0, 0, touching), 180);
        room.Give(other, WeaponId.AKR);
        Vector3 far = MeasureHead(new Vector3(0, 0, -5)), near = MeasureHead(default);
        Assert.InRange(near.Z - far.Z, 0.2f, 0.35f);
        Assert.InRange(near.Y, far.Y - 0.1f, far.Y + 0.1f);

        Vector3 MeasureHead(Vector3 fromOwnEyes) => room.In(0, () =>
        {
            eyes.Position = own.Aim.AimPivot.Position + fromOwnEyes;
            room.Play(other, 1, new PlayerInput());
            return room.Copy(0, other)!.BipedMap!.RequireBone(BoneId.Head).Position;
        });
    }

    /// <returns>Somebody who stands with a rifle in hand, and how another one sees them.</returns>
    static (PlayerController Player, PlayerController Seen) TakeRifle(PlayersInRoom room)
    {
        PlayerController player = room.Join(0, Team.Ct);
        room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(1, player) != null);
        PlayerController seen = room.Copy(1, player)!;
        room.Give(player, WeaponId.AKR);
        room.Play(player, 2, new PlayerInput());
        return (player, seen);
    }

    /// <summary>A shotgun became a rifle between two pictures, and no hand moved.</summary>
    [Fact]
    public void Another_gun_comes_up_from_below()
    {
        using var room = new PlayersInRoom(2);
        var (player, seen) = TakeRifle(room);
        room.Give(player, WeaponId.M4);
        var slopes = new List<float>();
        room.Play(player, 0.6, new PlayerInput(), () =>
        {
            if (seen.Weaponry.CurrentWeapon is { Id: WeaponId.M4, IsShown: true } gun)
                slopes.Add(room.In(1, () => gun.Transform.Forward.Y));
        });
        Assert.InRange(slopes[0], -1, -0.4f);
        Assert.InRange(slopes[^1], -0.15f, 0.15f);
    }

    /// <summary>Where a hit brings the next gun, killers lowered the one that had fired before its flash had gone.</summary>
    [Fact]
    public void Who_gets_another_gun_for_a_hit_aims_the_last_one_a_little_longer()
    {
        using var room = new PlayersInRoom(2);
        var (player, seen) = TakeRifle(room);
        var fired = (GunController)seen.Weaponry.CurrentWeapon!;
        room.Play(player, 0.02, new PlayerInput { Fire = true });
        room.Give(player, WeaponId.M4);
        room.Play(player, 0.3, new PlayerInput(), () => Assert.InRange(Slope(), -0.15f, 0.3f));
        Assert.Equal((1, fired), (fired.ShotCount, seen.Weaponry.CurrentWeapon));
        float lowest = 0;
        room.Play(player, 0.7, new PlayerInput(), () => lowest = Math.Min(lowest, Slope()));
        Assert.Equal(WeaponId.M4, seen.Weaponry.CurrentWeapon!.Id);
        Assert.InRange(lowest, -1, -0.3f);   // the new one is taken, and not there at once
        Assert.InRange(Slope(), -0.15f, 0.15f);

        float Slope() => room.In(1, () => seen.Weaponry.CurrentWeapon!.Transform.Forward.Y);
    }

    /// <summary>
    /// Whoever fired their last round and took the pistol was seen to fire with the rifle hanging down: flash and streak left from the knee. It depends on
    /// when the next update leaves, so there are several tries.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_fires_and_takes_another_gun_aims_until_the_flash_has_gone(bool hasDrops)
    {
        const double flash = 0.12;   // seconds
        using var room = new PlayersInRoom(2);
        PlayerController player = room.Join(0, Team.Ct, hasDrops: hasDrops);
        room.Join(1, Team.Tr, hasDrops: hasDrops);
        room.RunUntil(() => room.Copy(1, player) != null);
        PlayerController seen = room.Copy(1, player)!;
        room.Give(player, WeaponId.G22);
        room.Give(player, WeaponId.AKR);
        room.Play(player, 2, new PlayerInput());
        for (int i = 0; i < 6; i++)
        {
            var rifle = (GunController)seen.Weaponry.CurrentWeapon!;
            int shots = rifle.ShotCount;
            double shownAt = double.PositiveInfinity;
            void Watch()
            {
                if (rifle.ShotCount > shots)
                    (shots, shownAt) = (rifle.ShotCount, room[1].Clock.Time);
                if (room[1].Clock.Time - shownAt is < 0 or > flash)
                    return;
                Assert.Equal(rifle, seen.Weaponry.CurrentWeapon);
                Assert.InRange(room.In(1, () => rifle.Transform.Forward.Y), -0.15f, 0.3f);   // it kicks
            }

            room.Play(player, 0.01, new PlayerInput { Fire = true }, Watch);
            room.Play(player, 0.01, new PlayerInput { SelectSlot = WeaponIds.PistolSlot }, Watch);
            room.Play(player, 0.6, new PlayerInput(), Watch);
            Assert.True(double.IsFinite(shownAt), "Nobody saw the shot.");
            Assert.Equal(WeaponId.G22, seen.Weaponry.CurrentWeapon!.Id);
            Assert.InRange(room.In(1, () => seen.Weaponry.CurrentWeapon!.Transform.Forward.Y), -0.15f, 0.15f);   // ready for its own shot
            room.Play(player, 0.01, new PlayerInput { SelectSlot = WeaponIds.PrimarySlot });
            room.Play(player, 1.5 + (i / 60.0), new PlayerInput());
        }
    }

    /// <summary>Those of players who looked through their own eyes were put away, and darkened the ground in the middle of each town.</summary>
    [Fact]
    public void Feet_darken_the_ground_only_under_their_soldier()
    {
        using var room = new PlayersInRoom(2);
        PlayerController player = room.Join(0, Team.Ct, ViewMode.FPS);
        room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(1, player) != null);
        Assert.Empty(DistancesOfFeet(0, player));
        Assert.All(DistancesOfFeet(1, room.Copy(1, player)!), static metres => Assert.InRange(metres, 0, 0.6f));
        Assert.Equal(2, DistancesOfFeet(1, room.Copy(1, player)!).Length);

        float[] DistancesOfFeet(int viewer, PlayerController seen) =>
            room.In(viewer, () => seen.Owner.Require<ContactShadow>().Contacts.Select(foot => Vector3.Distance(foot.Part.Position, seen.Transform.Position)).ToArray());
    }

    /// <summary>How fast the lower foot moves while it lies flat, as a part of the player's speed. That is a fifth of a run.</summary>
    static float MeasureSlide(PlayerInput input)
    {
        using var player = new MovingPlayer();
        player.Hold(1, input);
        BipedMap body = player.Controller.BipedMap!;
        var slides = new List<float>();
        BoneId lastLower = BoneId.Head;
        Vector3 last = default;
        for (int i = 0; i < 120; i++)
        {
            player.Step(input);
            Vector3 left = body.RequireBone(BoneId.LeftFoot).Position;
            Vector3 right = body.RequireBone(BoneId.RightFoot).Position;
            BoneId lower = left.Y < right.Y ? BoneId.LeftFoot : BoneId.RightFoot;
            Vector3 foot = lower == BoneId.LeftFoot ? left : right;
            if (lower == lastLower)
                slides.Add(new Vector2(foot.X - last.X, foot.Z - last.Z).Length() * 60 / player.Movement.Data.HorizontalSpeed);
            (lastLower, last) = (lower, foot);
        }

        slides.Sort();
        return slides[slides.Count / 5];
    }

    [Theory]
    [InlineData(ViewMode.TPS)]
    [InlineData(ViewMode.FPS)]
    public void Each_foot_is_heard_when_it_comes_down(ViewMode view)
    {
        var ears = new Ears();
        using var player = new MovingPlayer(listener: ears);
        if (view == ViewMode.FPS)
            player.Controller.SwitchToFirstPerson();
        var run = new PlayerInput { MoveY = 1 };
        player.Hold(1, run);
        ears.Steps.Clear();
        for (int frame = 0; frame < 180; frame++)
        {
            int before = ears.Steps.Count;
            player.Step(run);
            if (ears.Steps.Count == before || view == ViewMode.FPS)
                continue;
            float comesDownAt = ears.Steps[^1] == 'A' ? 0 : 0.5f;
            Assert.Equal(comesDownAt, player.Controller.BodyAnim.GetGaitPhase(), 0.06f);
        }

        // Three seconds of running are five double steps.
        Assert.Contains(string.Concat(ears.Steps), new[] { "ABABABABAB", "BABABABABA" });
    }

    sealed class Ears : Quorvane.Engine.Component, FootstepListener
    {
        public List<char> Steps { get; } = [];

        public void OnFootstepA() => Steps.Add('A');

        public void OnFootstepB() => Steps.Add('B');
    }
}

using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class EmitterTests : IDisposable
{
    readonly TestWorld test = new();
    readonly Transform muzzle;

    static Camera Eyes => MainCamera.Instance.Require<Camera>();

    public EmitterTests()
    {
        test.World.Drawing.Resize(1280, 720);
        VideoSettingsStore.Instance.SetEffectsQuality(QualityLevel.VeryLow);
        EffectsBootstrap.InitializeAll(new SceneObject("Eyes").With(new MainCamera()).Add(new Camera()), "square");
        muzzle = new SceneObject("Muzzle").Transform;
        muzzle.Position = new Vector3(0, 0, 5);
    }

    [Fact]
    public void The_oldest_flash_makes_way_and_the_own_ones_last()
    {
        Flash(false, true, false, true);
        Assert.Equal([true, true, true, true], Playing(1, 2, 3, 4));
        Flash(true);
        Assert.Equal([false, true, true, true, true], Playing(1, 2, 3, 4, 5));
        Flash(true, true);
        Assert.Equal([false, false, true, true, true, true], Playing(2, 3, 4, 5, 6, 7));

        VideoSettingsStore.Instance.SetEffectsQuality(QualityLevel.Disabled);
        Flash(true);
        Assert.Equal([false, false, false, false, false], Playing(4, 5, 6, 7, 8));
    }

    /// <summary>Of the own shot only the first surface throws dust; of others', each that the camera sees.</summary>
    [Fact]
    public void Nothing_bursts_behind_a_wall_or_out_of_the_picture()
    {
        var wall = new SceneObject("Wall") { Layer = Layers.DynamicOcclusion };
        wall.Transform.Position = new Vector3(0, 0, 20);
        wall.Add(new BoxCollider { Size = new Vector3(10, 10, 1), IsTrigger = true });
        SurfaceHit front = Hit(19.5f), behind = Hit(21), back = Hit(-5);

        Assert.Equal(1, Bursts(ViewMode.TPS, front, behind, back));
        Assert.Equal(1, Bursts(ViewMode.FPS, behind, front));

        // Nor for each pellet of a shell.
        test.Step();
        Assert.Equal([1, 0, 0], new[] { 19.5f, 19.6f, 19.4f }.Select(z => Bursts(ViewMode.FPS, Hit(z))));

        static SurfaceHit Hit(float z) => new(new Vector3(0, 0, z), -Vector3.UnitZ, SurfaceType.Concrete);

        int Bursts(ViewMode mode, params SurfaceHit[] hits)
        {
            int before = SurfaceImpactsEmitter.Instance.LiveCount;
            SurfaceImpactsEmitter.Instance.Emit(WeaponId.AKR, hits, mode);
            return SurfaceImpactsEmitter.Instance.LiveCount - before;
        }
    }

    /// <summary>Shots into the harbour were seen nowhere: water stops no bullet.</summary>
    [Theory]
    [InlineData(-5.9f, 1)]
    [InlineData(-0.9f, 0)]   // a landing
    public void Bullets_splash_where_they_go_into_water(float z, int splashes)
    {
        LevelObjects.Build("pier");
        SurfaceImpactsEmitter.Instance.EmitSplash(new Vector3(9.7f, 2.2f, -0.9f), new Vector3(15.5f, -3.4f, z), ViewMode.FPS);
        Assert.Equal(splashes, SurfaceImpactsEmitter.Instance.LiveCount);
    }

    /// <summary>A bullet that ends in a foot has met no surface, and snow is as blue as water.</summary>
    [Theory]
    [InlineData("village", 9.3f, 0, 0.8f)]
    [InlineData("square", -16.2f, 0.02f, 9.3f)]
    public void Nobody_who_is_hit_in_the_foot_splashes(string level, float x, float ground, float z)
    {
        LevelObjects.Build(level);
        SurfaceImpactsEmitter.Instance.EmitSplash(new Vector3(x + 1, ground + 1.5f, z), new Vector3(x, ground + 0.12f, z), ViewMode.FPS);
        Assert.Equal(0, SurfaceImpactsEmitter.Instance.LiveCount);
    }

    [Theory]
    [InlineData(4.4f, true)]
    [InlineData(6, false)]
    public void What_hits_the_far_side_of_a_wall_is_not_heard(float z, bool isHeard)
    {
        using SoundOutput output = SoundOutput.OpenMemory();
        test.World.Audio.Output = output;
        var wall = new SceneObject("Wall") { Layer = Layers.DynamicOcclusion };
        wall.Transform.Position = new Vector3(0, 0, 5);
        wall.Add(new BoxCollider { Size = new Vector3(10, 10, 1), IsTrigger = true });

        SurfaceImpactsEmitter.Instance.Emit(WeaponId.AKR, [new SurfaceHit(new Vector3(0, 0, z), -Vector3.UnitZ, SurfaceType.Concrete)], ViewMode.TPS);
        test.Step();
        Assert.Equal(isHeard, output.Render(0.2f).Any(static sample => Math.Abs(sample) > 100));
    }

    [Theory]
    [InlineData(-10, 10, 0f)]         // right through
    [InlineData(-10, 0.5f, -0.375f)]  // ends beside the eyes
    [InlineData(-10, -2, null)]
    [InlineData(0.5f, 10, null)]      // somebody shoots from here
    public void A_bullet_whizzes_where_it_passes(float from, float to, float? place)
    {
        Vector3? passage = BulletTraceCameraTrigger.FindPassage(new Vector3(0, 0, from), new Vector3(0, 0, to), Vector3.Zero, 1.25f);
        Assert.Equal(place, passage?.Z);
        Assert.Null(BulletTraceCameraTrigger.FindPassage(new Vector3(1.3f, 0, from), new Vector3(1.3f, 0, to), Vector3.Zero, 1.25f));
    }

    /// <summary>A shot without length has no direction; its streak must not stay in the air. Others fly: slow ones hang there like wires.</summary>
    [Fact]
    public void Streaks_end()
    {
        BulletTraceEmitter.Instance.Emit(Vector3.One, Vector3.One, BulletTraceType.Rifle, Team.Tr, isThirdPerson: true, collimatorView: false);
        BulletTraceEmitter.Instance.Emit(Vector3.One, new Vector3(1, 1, 30), BulletTraceType.Rifle, Team.Tr, isThirdPerson: true, collimatorView: false);
        List<BulletTracer> tracers = test.World.FindComponents<BulletTracer>();
        Assert.Equal(1, tracers.Count(t => t.IsActive));
        for (int i = 0; i < 6; i++)
            test.World.Step(1f / 60);
        Assert.DoesNotContain(tracers, t => t.IsActive);
    }

    /// <summary>
    /// Players lost half of their health to somebody 30 metres away, and saw no shot, or a dart beside them that led back to nobody. Lines that stayed until
    /// one had found them were lasers, also across the killer's picture.
    /// </summary>
    [Theory]
    [InlineData(4, false)]
    [InlineData(60, false)]
    [InlineData(30, true)]
    public void Whoever_hits_the_player_is_found_at_the_end_of_a_line_that_is_gone_at_once(float metres, bool kills)
    {
        test.Step();
        Vector3 chest = Eyes.Transform.Position - new Vector3(0, 0.3f, 0), gun = chest + new Vector3(0.2f, 0.2f, metres);
        BulletTraceEmitter.Instance.Emit(gun, chest, BulletTraceType.Rifle, Team.Tr, isThirdPerson: true, collimatorView: false, kills: kills);

        Vector2 muzzle = Pixels(gun);
        for (int i = 0; i < 3; i++)
        {
            (Vector2 from, float width) = EndOfLine(atGun: true)!.Value;
            Assert.InRange(Vector2.Distance(from, muzzle), 0, 2);
            Assert.InRange(width, 2, 10);
            test.Step();
        }

        (Vector2 to, float widthAtEyes) = EndOfLine(atGun: false)!.Value;
        Assert.True(to.Y is < 0 or > 720, $"It ends in the picture, at {to}.");
        Assert.InRange(widthAtEyes, 4, 20);   // thicker ones were beams, three of them in a burst
        for (int i = 0; i < 4; i++)
            test.Step();
        Assert.Null(EndOfLine(atGun: true));
    }

    /// <summary>Lines began in the air beside whoever had fired and run on, and stayed there when the gun was gone.</summary>
    [Fact]
    public void The_line_of_a_hit_goes_with_the_gun()
    {
        test.Step();
        muzzle.Position = new Vector3(0, 0, 10);
        BulletTraceEmitter.Instance.Emit(muzzle.Position, Eyes.Transform.Position, BulletTraceType.Rifle, Team.Tr, isThirdPerson: true, collimatorView: false, muzzle);
        muzzle.Position = new Vector3(1, 0, 10);
        test.Step();
        Assert.InRange(Vector2.Distance(EndOfLine(atGun: true)!.Value.Place, Pixels(muzzle.Position)), 0, 2);

        muzzle.Owner.Active = false;
        for (int i = 0; i < 9; i++)
            test.Step();
        Assert.Null(EndOfLine(atGun: true));
    }

    /// <summary>There is no second one soon.</summary>
    [Theory]
    [InlineData(BulletTraceType.SniperRifle, true)]
    [InlineData(BulletTraceType.Rifle, false)]
    public void A_snipers_line_is_seen_for_longer(BulletTraceType type, bool isSeen)
    {
        test.Step();
        BulletTraceEmitter.Instance.Emit(new Vector3(-3, 0, 20), new Vector3(3, 0, 20), type, Team.Tr, isThirdPerson: true, collimatorView: false);
        for (int i = 0; i < 6; i++)
            test.Step();
        Assert.Equal(isSeen, EndOfLine(atGun: true) != null);
        for (int i = 0; i < 4; i++)
            test.Step();
        Assert.Null(EndOfLine(atGun: true));
    }

    /// <summary>
    /// A streak through the world was a wedge at the muzzle, which led nowhere; one that stays is a beam in a burst, before whom one shoots at.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(15)]
    [InlineData(70)]
    public void Ones_own_streak_runs_across_the_picture_to_the_aim_and_is_gone_before_the_next(float metres)
    {
        test.Step();
        Camera eyes = Eyes;
        Vector3 muzzle = eyes.ViewportToWorld(new Vector3(0.6f, 0.35f, OwnStreaks.Depth)), end = new(0, 0, metres);
        BulletTraceEmitter.Instance.Emit(muzzle, end, BulletTraceType.Rifle, Team.Tr, isThirdPerson: false, collimatorView: false);

        List<(float Tail, float Head)> ways = [];
        for (; FindStreak() is { } way; test.Step())
            ways.Add(way);
        Assert.InRange(ways.Count, 3, 5);
        Assert.Equal(ways.Order(), ways);
        Assert.Equal(0, ways[0].Tail, 0.01f);
        Assert.InRange(ways[^1].Tail, 0.5f, 1);
        Assert.InRange(ways[^1].Head, 0.85f, 0.95f);

        (float Tail, float Head)? FindStreak()
        {
            QuadMesh quads = eyes.Require<QuadMesh>();
            int first = Array.FindIndex(quads.Coordinates, static place => place != default) / QuadMesh.Corners * QuadMesh.Corners;
            int last = Array.FindLastIndex(quads.Coordinates, static place => place != default) / QuadMesh.Corners * QuadMesh.Corners;
            return quads.Coordinates.All(static place => place == default) ? null
                : (ShareOfWay(quads.Vertices[first], quads.Vertices[first + 3]), ShareOfWay(quads.Vertices[last + 1], quads.Vertices[last + 2]));
        }

        float ShareOfWay(Vector3 one, Vector3 other) => 1 - ((eyes.WorldToViewport((one + other) / 2).X - 0.5f) / 0.1f);
    }

    /// <summary>When one saw that a shot had killed, nothing of it was left. A knife or the bomb kills without a line.</summary>
    /// <param name="frames">Since the last shot.</param>
    [Theory]
    [InlineData(6, true)]
    [InlineData(30, false)]
    public void The_streak_of_the_shot_that_kills_is_seen_again(int frames, bool isSeen)
    {
        test.Step();
        Camera eyes = Eyes;
        Vector3 muzzle = eyes.ViewportToWorld(new Vector3(0.6f, 0.35f, OwnStreaks.Depth));
        BulletTraceEmitter.Instance.Emit(muzzle, new Vector3(0, 0, 15), BulletTraceType.Rifle, Team.Tr, isThirdPerson: false, collimatorView: false);
        for (int i = 0; i < frames; i++)
            test.Step();
        OwnStreaks own = eyes.Require<OwnStreaks>();
        Assert.False(own.IsFlying);
        own.ShowKill(muzzle);
        Assert.Equal(isSeen, own.IsFlying);

        // Behind a corner it was a dart on a bare wall.
        var wall = new SceneObject("Wall") { Layer = Layers.Bullet };
        wall.Transform.Position = new Vector3(0, 0, 5);
        wall.Add(new BoxCollider { Size = new Vector3(10, 10, 1) });
        test.Step(2);
        Assert.False(own.IsFlying);
    }

    /// <summary>The gun has kicked until one hears of the kill: the shot was two lines, which met at whoever fell, and both of them bent.</summary>
    [Fact]
    public void The_shot_that_kills_is_one_straight_line()
    {
        test.Step();
        Camera eyes = Eyes;
        BulletTraceEmitter.Instance.Emit(Muzzle(0.35f), new Vector3(0, 0, 15), BulletTraceType.Rifle, Team.Tr, isThirdPerson: false, collimatorView: false);
        test.Step(2);
        eyes.Require<OwnStreaks>().ShowKill(Muzzle(0.45f));

        QuadMesh quads = eyes.Require<QuadMesh>();
        Vector3[] middles = [.. Enumerable.Range(0, quads.Vertices.Length / QuadMesh.Corners).Select(i => i * QuadMesh.Corners)
            .Where(first => quads.Coordinates.AsSpan(first, QuadMesh.Corners).ContainsAnyExcept(Vector2.Zero))
            .Select(first => eyes.WorldToViewport((quads.Vertices[first] + quads.Vertices[first + 1]) / 2))];   // there its two triangles meet
        Vector3 from = eyes.WorldToViewport(Muzzle(0.45f)), way = new Vector3(0.5f, 0.5f, 0) - from;
        Assert.NotEmpty(middles);
        Assert.All(middles, middle => Assert.Equal(0, 720 * (middle.Y - from.Y - ((middle.X - from.X) * way.Y / way.X)), 1f));

        Vector3 Muzzle(float up) => eyes.ViewportToWorld(new Vector3(0.6f, up, OwnStreaks.Depth));
    }

    /// <summary>The fire of a pistol is gone after two pictures of a fast machine. A slow one drew none of it.</summary>
    [Theory]
    [InlineData(0.01f, 3)]
    [InlineData(0.1f, 1)]
    public void Every_flash_is_seen_at_least_once(float seconds, int pictures)
    {
        var fire = new ParticleEffect { Kinds = [new ParticleKind { Count = 1, LifeSeconds = new Vector2(0.036f), Size = Vector2.One }] };
        int burst = test.World.Drawing.Particles.Play(fire, default, Quaternion.Identity), seen = 0;
        for (test.World.Step(seconds); Playing(burst)[0]; test.World.Step(seconds))
            seen++;
        Assert.Equal(pictures, seen);
    }

    /// <summary>The fire of the last shot hung in the air beside the next gun.</summary>
    [Fact]
    public void Fire_goes_with_its_gun()
    {
        var fire = new ParticleEffect { Kinds = [new ParticleKind { Count = 1, LifeSeconds = new Vector2(1), Size = Vector2.One }] };
        int burst = test.World.Drawing.Particles.Play(fire, default, Quaternion.Identity, carrier: muzzle);
        test.Step();
        Assert.Equal([true], Playing(burst));
        muzzle.Owner.Active = false;
        test.Step();
        Assert.Equal([false], Playing(burst));
    }

    public void Dispose() => test.Dispose();

    /// <summary>Where the first line of somebody else's bullet begins or ends, and how wide it is there, in pixels. Null if it isn't seen.</summary>
    internal static (Vector2 Place, float Width)? EndOfLine(bool atGun)
    {
        QuadMesh quads = BulletTraceEmitter.Instance.Owner.Get<QuadMesh>()!;
        int trail = Array.FindIndex(quads.Coordinates, static place => place != default) / (TrailMesh.Parts * QuadMesh.Corners);
        int first = ((trail * TrailMesh.Parts) + (atGun ? 0 : TrailMesh.Parts - 1)) * QuadMesh.Corners;
        if (quads.Coordinates[first] == quads.Coordinates[first + 1])
            return null;
        (Vector2 one, Vector2 other) = atGun ? (Pixels(quads.Vertices[first]), Pixels(quads.Vertices[first + 3])) : (Pixels(quads.Vertices[first + 1]), Pixels(quads.Vertices[first + 2]));
        return ((one + other) / 2, Vector2.Distance(one, other));
    }

    internal static Vector2 Pixels(Vector3 place)
    {
        Vector3 seen = Eyes.WorldToScreen(place);
        return new Vector2(seen.X, seen.Y);
    }

    void Flash(params bool[] isFirstPerson)
    {
        foreach (bool isOwn in isFirstPerson)
            MuzzleFlashEmitter.Instance.Emit(MuzzleFlashType.RifleType1, muzzle, Team.Tr, isOwn);
    }

    bool[] Playing(params int[] bursts) => [.. bursts.Select(test.World.Drawing.Particles.IsPlaying)];
}

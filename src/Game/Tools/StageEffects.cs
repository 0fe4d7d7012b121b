/*
 * Casts a ray into a narrow cone ahead of its transform about eight times a second, and adds a
 * tracer, a mark and sparks where it hits. Update drives it all with a countdown and a count of
 * shots; a shot that hits nothing within 50 still uses up its turn.
 */
using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>Keeps shooting at the ground before the camera, so that marks, sparks and tracers can be judged.</summary>
sealed class StageEffects : Component
{
    const float SecondsBetweenShots = 0.12f;

    readonly PictureSprite mark = new(new Texture(BulletHole()));
    readonly TracerLook tracer = new(Speed: 90, Length: 5, Width: 0.03f, Color.Hex(0xFFE3A0));
    readonly ParticleEffect sparks = Assets.Load<ParticleEffect>("data/effects/spark-burst.json");
    float secondsToNext;
    int shots;

    public override void Update(float seconds)
    {
        secondsToNext -= seconds;
        if (secondsToNext > 0)
            return;
        // Time overrun is dropped, so a frame never fires more than one shot.
        secondsToNext = SecondsBetweenShots;
        // 2.4 radians are about 137 degrees, so successive shots go round an ellipse without soon
        // repeating a direction.
        float angle = shots++ * 2.4f;
        Vector3 muzzle = Transform.Position + Transform.Direction(new Vector3(0.4f, -0.3f, 1));
        Vector3 way = Transform.Direction(Vector3.Normalize(new Vector3(MathF.Cos(angle) * 0.25f, MathF.Sin(angle) * 0.15f, 1)));
        if (!World.Physics.CastRay(Transform.Position, way, 50, out RayHit hit))
            return;
        World.Drawing.Tracers.Add(muzzle, hit.Point, tracer);
        World.Drawing.Decals.Add(mark, hit.Point, hit.Normal, 0.09f, shots * 47, Color.White);
        World.Drawing.Particles.Play(sparks, hit.Point, Rotations.Look(hit.Normal, Vector3.UnitY));
    }

    /// <summary>A dark spot with a soft edge.</summary>
    static Picture BulletHole()
    {
        var picture = new Picture(32, 32);
        for (int i = 0; i < 32 * 32; i++)
        {
            float distance = new Vector2((i % 32) - 15.5f, (i / 32) - 15.5f).Length() / 16;
            byte grey = (byte)(distance < 0.45f ? 20 : 90);
            picture.Pixels.AsSpan(i * 4, 3).Fill(grey);
            // Opaqueness stays at 230 up to two thirds of the radius, then falls to 0 at the rim:
            // at 0.8 it is about 138. The clamp keeps the corners, where distance exceeds 1, at 0.
            picture.Pixels[(i * 4) + 3] = (byte)(Math.Clamp((1 - distance) * 3, 0, 1) * 230);
        }

        return picture;
    }
}

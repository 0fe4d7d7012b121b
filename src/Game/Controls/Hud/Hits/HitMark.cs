using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>Four strokes around somebody who was hit. They move with them, and leave the picture when the player looks elsewhere.</summary>
sealed class HitMark : Component
{
    const float Size = 96;

    Rectangle place = null!;

    /// <summary>Actor number; 0 for a mark that stays where it is.</summary>
    int victim;

    bool hasFallen;

    /// <summary>Where the mark stands, seen from the victim's feet or from the chest of a fallen body.</summary>
    Vector3 offset;

    /// <summary>Where the victim was last. A body that is taken away leaves the mark there.</summary>
    Vector3 last;

    public Pulse Strokes { get; private set; } = null!;

    public static HitMark Add(SceneObject parent, string name, float width, float length, float from, Color color)
    {
        SceneObject mark = parent.AddElement(name, Rectangle.At(Corner.Center, 0, 0, Size, Size)).With(new CanvasGroup { Alpha = 0 });
        AddStrokes(mark, width, length, from, 1.5f, Colors.Night.WithAlpha(0.75f));
        AddStrokes(mark, width, length, from, 0, color);
        return mark.Add(new HitMark { place = mark.Get<Rectangle>()!, Strokes = mark.Add(new Pulse()) });
    }

    public void Hide() => Strokes.Fade(0, 0, 0, Motion.Arrive);

    /// <param name="player">Actor number.</param>
    /// <param name="point">Where they were hit.</param>
    public void StayOnLiving(int player, Vector3 point)
    {
        (victim, hasFallen) = (player, false);
        if (FindVictim() is { } feet)
            (last, offset) = (feet, point - feet);
        else
            victim = 0;
        Follow();
    }

    /// <summary>Sinks with the body.</summary>
    /// <param name="player">Actor number.</param>
    public void StayOnFallen(int player)
    {
        (victim, hasFallen, offset) = (player, true, default);
        if (FindVictim() is { } chest)
            last = chest;
        else
            victim = 0;
        Follow();
    }

    public override void LateUpdate(float seconds)
    {
        if (Strokes.IsPlaying)
            Follow();
    }

    void Follow()
    {
        Vector2 shown = new(0.5f);
        if (victim != 0 && MainCamera.Exists)
        {
            last = FindVictim() ?? last;
            Vector3 seen = MainCamera.Instance.Require<Camera>().WorldToViewport(last + offset);
            shown = seen.Z > 0 ? new(seen.X, seen.Y) : new(-1);
        }

        place.AnchorMin = place.AnchorMax = shown;
    }

    Vector3? FindVictim() => hasFallen
        ? RagdollManager.IsCreated ? RagdollManager.Instance.GetActive(victim)?.Biped.RequireBone(BoneId.Spine2).Position : null
        : PlayerManager.IsCreated ? PlayerManager.Instance.GetPlayer(victim)?.Transform.Position : null;

    /// <summary>They lead away from the middle.</summary>
    static void AddStrokes(SceneObject parent, float width, float length, float from, float rim, Color color)
    {
        for (int i = 0; i < 4; i++)
        {
            Vector2 size = new(width + (2 * rim), length + (2 * rim));
            parent.AddImage("Stroke", new Rectangle { Pivot = new(0.5f, (rim - from) / size.Y), Position = default, SizeDelta = size, Rotation = 45 + (90 * i) }, RoundedShape.Pill, color);
        }
    }
}

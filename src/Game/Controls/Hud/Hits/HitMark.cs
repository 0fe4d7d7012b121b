using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Four strokes around the crosshair for somebody who was hit. They are there only as long as the player looks at them: a moment later they would lie on
/// a wall, or call the next enemy dead.
/// </summary>
sealed class HitMark : Component
{
    const float Size = 96;

    /// <summary>Half of a body's height and width in metres, and how far beside it the aim may sway, as a tangent.</summary>
    const float Half = 0.9f, HalfWidth = 0.45f, Sway = 0.03f;

    /// <summary>Actor number; 0 for a mark that belongs to nobody.</summary>
    int victim;

    bool hasFallen;

    /// <summary>The middle of the victim. A body that is taken away was there last.</summary>
    Vector3 place;

    public Pulse Strokes { get; private set; } = null!;

    /// <summary>How high the victim stands in the picture, as a part of it. For a mark that belongs to nobody it is all of it.</summary>
    public float HeightOfVictim => victim != 0 && InPicture.TryFind(place + new Vector3(0, Half, 0), out Vector2 top, out _)
        && InPicture.TryFind(place - new Vector3(0, Half, 0), out Vector2 bottom, out _) ? top.Y - bottom.Y : 1;

    public static HitMark Add(SceneObject parent, string name, float width, float length, float from, Color color)
    {
        SceneObject mark = parent.AddElement(name, Rectangle.At(Corner.Center, 0, 0, Size, Size)).With(new CanvasGroup { Alpha = 0 });
        AddStrokes(mark, width, length, from, 1.5f, Colors.Night.WithAlpha(0.75f));
        AddStrokes(mark, width, length, from, 0, color);
        return mark.Add(new HitMark { Strokes = mark.Add(new Pulse()) });
    }

    public void Hide() => Strokes.Fade(0, 0, 0, Motion.Arrive);

    /// <param name="player">Actor number, or 0.</param>
    /// <param name="fallen">Their body lies there, or sinks.</param>
    public void BelongTo(int player, bool fallen)
    {
        (victim, hasFallen) = (player, fallen);
        if (FindVictim() is { } body)
            place = body;
        else
            victim = 0;
    }

    public override void LateUpdate(float seconds)
    {
        if (Strokes.IsPlaying && !IsLookedAt())
            Hide();
    }

    bool IsLookedAt()
    {
        if (victim == 0 || !MainCamera.Exists)
            return true;
        place = FindVictim() ?? place;
        Transform eyes = MainCamera.Instance.CachedTransform;
        Vector3 way = place - eyes.Position;
        float ahead = Vector3.Dot(way, eyes.Forward);
        Vector3 beside = way - (eyes.Forward * ahead);
        float sway = Sway * ahead;
        return ahead > 0 && MathF.Abs(beside.Y) < Half + sway && (beside with { Y = 0 }).Length() < HalfWidth + sway;
    }

    Vector3? FindVictim() => hasFallen
        ? RagdollManager.IsCreated ? RagdollManager.Instance.GetActive(victim)?.Biped.RequireBone(BoneId.Spine2).Position : null
        : PlayerManager.IsCreated ? PlayerManager.Instance.GetPlayer(victim)?.Transform.Position + new Vector3(0, Half, 0) : null;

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

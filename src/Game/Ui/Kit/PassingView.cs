using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>Something that the game tells while playing: it slides in, stays for some seconds, fades and hides itself.</summary>
public abstract class PassingView : View
{
    const float LeaveSeconds = 0.3f;

    /// <summary>Null until it is first drawn or moved.</summary>
    Vector2? place;
    double begun;

    /// <summary>Seconds since it began, when it was last drawn anew.</summary>
    float passed;

    /// <summary>From 0, gone, to 1.</summary>
    public float Presence { get; private set; }

    /// <summary>Seconds until it begins to fade.</summary>
    protected abstract float Stay { get; }

    /// <summary>From where it slides in, seen from its place.</summary>
    protected abstract Vector2 Entrance { get; }

    /// <summary>Shows it from the beginning, also if it was there already.</summary>
    public void Pass()
    {
        begun = World.Clock.Time;
        passed = 0;
        Show();
        Apply();
    }

    /// <summary>Where it stands: <see cref="Rectangle.Position"/> when it has come in.</summary>
    public void MoveTo(Vector2 position)
    {
        place = position;
        Apply();
    }

    /// <summary>What it tells grows old also while something else hides it.</summary>
    public override void Update(float seconds)
    {
        bool hadCome = passed > Motion.Open;
        passed = (float)(World.Clock.Time - begun);
        if (passed > Stay + LeaveSeconds)
            Hide();
        else if (!hadCome || passed >= Stay)
            Apply();
    }

    void Apply()
    {
        Vector2 goal = place ??= Rectangle.Position;
        float come = Motion.Arrive(passed / Motion.Open);
        Rectangle.Position = goal + (Entrance * (1 - come));
        Owner.GetOrAdd<CanvasGroup>().Alpha = Presence = passed < Stay ? come : 1 - Motion.Leave((passed - Stay) / LeaveSeconds);
    }
}

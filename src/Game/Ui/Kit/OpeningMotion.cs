using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>Lets a panel come into sight within a moment whenever it is shown. Comes after its <see cref="ShrinkToFit"/>, if it has one.</summary>
public sealed class OpeningMotion : CanvasElement
{
    const float FirstScale = 0.97f;

    float passed;

    /// <summary>Seconds before anything is seen, for what is mostly over by then.</summary>
    public float Delay { get; set; }

    public override void OnEnabled()
    {
        base.OnEnabled();
        passed = -Delay;
        Apply();
    }

    public override void Update(float seconds)
    {
        if (passed >= Motion.Open)
            return;
        passed += World.Clock.RealFrameTime;
        Apply();
    }

    void Apply()
    {
        float part = Motion.Arrive(passed / Motion.Open);
        Rectangle.Scale = new Vector2(float.Lerp(FirstScale, 1, part) * (Owner.Get<ShrinkToFit>()?.Scale ?? 1));
        Owner.GetOrAdd<CanvasGroup>().Alpha = part;
    }
}

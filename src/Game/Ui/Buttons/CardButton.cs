using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>
/// A card that can be clicked: under the pointer its ground becomes lighter, an edge appears, its light grows stronger, and its
/// picture larger. Each part may be missing.
/// </summary>
public sealed class CardButton : Button
{
    static readonly StateColors Edges = new(Color.Clear, Color.White, Color.White, Color.Clear, Motion.Answer);

    static readonly StateColors Lights = new(new Color(255, 255, 255, 163), Color.White, Color.White, new Color(255, 255, 255, 80), Motion.Answer);

    /// <summary>Seen only under the pointer.</summary>
    public Graphic? Edge { get; set; }

    public Graphic? Light { get; set; }

    public Rectangle? Picture { get; set; }

    /// <summary>Of the picture, under the pointer.</summary>
    public float Zoom { get; set; } = 1.07f;

    protected override void DoStateTransition(SelectableState state, bool instant)
    {
        base.DoStateTransition(state, instant);
        float seconds = instant ? 0 : Motion.Answer;
        Edge?.FadeTint(Edges.Of(state), seconds);
        Light?.FadeTint(Lights.Of(state), seconds);
        if (Picture == null)
            return;
        float wanted = state is SelectableState.Highlighted or SelectableState.Pressed ? Zoom : 1;
        if (instant)
            Picture.Scale = new Vector2(wanted);
        else if (Picture.Scale.X != wanted)
            Picture.Owner.GetOrAdd<Pulse>().Scale(Picture.Scale.X, wanted, 2 * Motion.Answer, Motion.Arrive);
    }
}

using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

public sealed partial class World
{
    internal AnimatorList Animators => field ??= new AnimatorList(this);
}

/// <summary>The animators that are switched on, evaluated in the order in which they were.</summary>
sealed class AnimatorList
{
    readonly World world;
    readonly List<Animator> animators = [];

    public AnimatorList(World world)
    {
        this.world = world;
        world.AddTurn(FrameStage.Animate, Evaluate);
    }

    public void Add(Animator animator) => animators.Add(animator);

    public void Remove(Animator animator) => animators.Remove(animator);

    void Evaluate(float seconds)
    {
        for (int i = 0; i < animators.Count; i++)
        {
            try
            {
                animators[i].Evaluate(seconds);
            }
            catch (Exception e)
            {
                world.Log.LogError(e, "{Animator} could not be evaluated", animators[i]);
            }
        }
    }
}

using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>A level to run about in: the player behind keyboard and mouse, and simulated ones around them.</summary>
static class PracticeScene
{
    public static void Build(LevelTestOptions options, int simulatedPlayers)
    {
        LevelObjects.Build(options.Level);
        AmbientSound.Play(options.Level);
        Camera eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { LayerMask = ~(1 << Layers.FirstPerson) });

        // Until the player stands in the level: a look over it, not out of its ground.
        eyes.Transform.Position = new Vector3(0, 9, 0);
        eyes.Transform.LocalAngles = new Vector3(15, 0, 0);
        Camera arms = new SceneObject("ArmsCamera").Add(new Camera { Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson });
        var overlay = new SceneObject("Debug").With(new Canvas()).Add(new UI_PlayerDebug());
        overlay.Owner.Add(new PlayerDebugTool { Overlay = overlay });
        AddNotice(new SceneObject("Help").With(new Canvas()), options.IsInspector ? static () => "" : static () => LocalizedTerms.Play.KeyboardHelp);
        new SceneObject("Controls").Add(new PracticeControls());
        options = options with { HasDrops = true, HasBomb = true, IsBombForAll = true };
        new SceneObject("LevelTest")
            .With(new RagdollTesting())
            .With(new SoundTestScene { Options = options, MainCamera = eyes, FpsCamera = arms })
            .Add(new SimulatedPlayers { Count = simulatedPlayers, Options = options with { Team = Team.None }, CreateLine = world => new UdpTransport(world.Clock) });
    }

    /// <param name="keys">What stands there while the line to the others holds.</param>
    static void AddNotice(SceneObject canvas, Func<string> keys)
    {
        Text notice = canvas.AddText("Notice", Rectangle.At(Corner.Top, 0, 20, 900, 24), keys, TextStyles.Small, alignment: Corner.Center);
        notice.Shadow = Colors.Shadow;
        canvas.Add(new ConnectionNotice { Text = notice });
    }
}

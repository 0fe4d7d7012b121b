using System.Diagnostics;
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.App.Bench.Menu;

/// <summary>Ends a game that was started for it as soon as its menu answers, and prints how long that took.</summary>
sealed class StartWatch : Component
{
    /// <summary>How a game is told to do so.</summary>
    public const string Option = "until-menu";

    bool isReady;

    public static void Install() => new SceneObject(nameof(StartWatch)).With(new StartWatch()).SurviveSceneChange();

    /// <summary>The menu has been seen once it was drawn, which is before the next frame.</summary>
    public override void Update(float seconds)
    {
        if (isReady)
        {
            using Process process = Process.GetCurrentProcess();
            Console.WriteLine((DateTime.Now - process.StartTime).TotalSeconds.ToString("0.00", CultureInfo.InvariantCulture));
            World.End();
        }

        isReady = MainController.WhenReady().IsCompleted;
    }
}

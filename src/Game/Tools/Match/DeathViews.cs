using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>How well players see who has killed them: what their camera shows from the death on until the killer's picture stands.</summary>
public sealed class DeathViews
{
    /// <summary>By then the view should have turned to the killer, in seconds. What is wrong for a shorter time than the second one isn't noticed.</summary>
    const double Turned = 0.55, Noticed = 0.15;

    /// <summary>From nearer than this a killer is a chest, in metres.</summary>
    const float TooNear = 1.8f;

    /// <summary>With less of the picture free, something right before the camera fills it.</summary>
    const float LeastFree = 0.75f;

    /// <summary>Of the picture that is taken at the end, in degrees.</summary>
    const float AngleOfPicture = 30;

    /// <summary>What is so near to a face may be a part of it, in metres.</summary>
    const float Touching = 0.3f;

    /// <summary>Between the scores and the killer's card, in parts of the picture from its lower left corner.</summary>
    static readonly Vector2 Lowest = new(0.04f, 0.17f), Highest = new(0.96f, 0.92f);

    readonly Dictionary<World, DeathView> running = [];
    readonly List<DeathView> ended = [];

    /// <summary>Looks through the camera of the current world's player. In each frame.</summary>
    public void Look()
    {
        if (!MainCamera.Exists || GameController.Instance is not { } game)
            return;
        Camera eyes = MainCamera.Instance.Owner.Require<Camera>();
        StillFigure? killer = eyes.Owner.Get<HighlightEffect>()?.Killer;
        bool isPictured = game.GameView.GetView<ScreenshotView>().IsVisible;
        if (!running.TryGetValue(eyes.World, out DeathView? view))
        {
            if (killer.Exists() && !isPictured && GameController.LocalRoomPlayer.IsDead())
                running.Add(eyes.World, view = new DeathView { Since = eyes.World.Clock.Time });
            else
                return;
        }

        if (killer.Exists() && !isPictured)
        {
            view.Follow(eyes, killer.Transform.Position + new Vector3(0, killer.Height, 0));
            return;
        }

        view.FreePartOfPicture = isPictured ? CameraRoom.ClearPart(eyes.World, eyes.Transform.Position, view.Face, AngleOfPicture) : 1;
        running.Remove(eyes.World);
        ended.Add(view);
    }

    public string Describe()
    {
        return $"of {ended.Count} deaths {Share(static view => view.FirstSight <= Turned)} show the killer within {Turned} s, {Share(static view => view.Away > Noticed)} lose them again, "
            + $"{Share(static view => view.Hidden > view.Seconds / 2)} show mostly a wall before them, {Share(static view => view.Nearest < TooNear)} a chest, {Share(static view => view.Filled > Noticed)} something right before the camera, "
            + $"and {Share(static view => view.FreePartOfPicture < LeastFree)} end with a picture of that";

        string Share(Func<DeathView, bool> isOne) => $"{100.0 * ended.Count(isOne) / Math.Max(1, ended.Count):0} %";
    }

    /// <summary>One death. Times are in seconds, and all but the first begin when the view should have turned.</summary>
    sealed class DeathView
    {
        double last;

        public required double Since { get; init; }

        /// <summary>After so long the killer's face was in the picture.</summary>
        public double FirstSight { get; private set; } = double.PositiveInfinity;

        public double Seconds { get; private set; }

        /// <summary>With the face out of the picture.</summary>
        public double Away { get; private set; }

        /// <summary>With the face behind a wall, through which only their shape is seen.</summary>
        public double Hidden { get; private set; }

        public double Filled { get; private set; }

        /// <summary>Metres.</summary>
        public float Nearest { get; private set; } = float.PositiveInfinity;

        public float FreePartOfPicture { get; set; }

        /// <summary>Where it was last.</summary>
        public Vector3 Face { get; private set; }

        public void Follow(Camera eyes, Vector3 face)
        {
            double time = eyes.World.Clock.Time - Since, passed = time - last;
            (last, Face) = (time, face);
            Vector3 place = eyes.Transform.Position, seen = eyes.WorldToViewport(face);
            bool isInPicture = seen.Z > 0 && seen.X > Lowest.X && seen.X < Highest.X && seen.Y > Lowest.Y && seen.Y < Highest.Y;
            if (isInPicture)
                FirstSight = Math.Min(FirstSight, time);
            if (time < Turned)
                return;
            Seconds += passed;
            Away += isInPicture ? 0 : passed;
            Hidden += CameraRoom.Sees(eyes.World, place, face, Touching) ? 0 : passed;
            Filled += CameraRoom.ClearPart(eyes.World, place, place + (eyes.Transform.Forward * Vector3.Distance(place, face)), eyes.FieldOfView) < LeastFree ? passed : 0;
            Nearest = Math.Min(Nearest, Vector3.Distance(place, face));
        }
    }
}

/*
 * Draws each level into a hidden window of 320 by 180 pixels and turns the pictures into figures
 * for a report. For each level name in order, MeasureLevel builds the level in a world of its own,
 * looks for large areas of one colour, and then shows two soldiers in turn at the places that
 * FindMeetings yields. Flicker plays a rifle burst in a further world for each film place of the
 * level. PictureMeasures does the counting; one window serves all these worlds, one after another.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Commands;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Bench.Looks;

/// <summary>Whether players see each other, whether walls bore and whether shots dazzle, in each level.</summary>
static class LooksBench
{
    const float FrameTime = 1f / 60;
    const int Width = 320, Height = 180;

    /// <summary>Of each level.</summary>
    const int Meetings = 200;

    /// <summary>Metres between those who meet.</summary>
    const float Nearest = 20, Farthest = 30;

    public static Task Measure(FigureReport report)
    {
        using var window = new GameWindow("Zandrove", Width, Height, visible: false);
        foreach (string level in LevelObjects.Names.Order())
        {
            MeasureLevel(report, window, level);
            // Max throws on an empty sequence, so each level needs at least one film place.
            double worst = Assets.Load<Dictionary<string, FilmPlace>>(FilmPlace.Path).Values.Where(place => place.Level == level).Max(place => Flicker(window, place));
            report.AtMost("  flickers in a burst of one's own", worst * 100, "%", 10);
        }

        return Task.CompletedTask;
    }

    static void MeasureLevel(FigureReport report, GameWindow window, string level)
    {
        using var world = new World();
        world.Drawing.Resize(Width, Height);
        using World.Scope scope = world.Enter();
        LevelObjects.Build(level);
        if (world.FindComponent<LevelFlames>() is { } flames)
            world.DestroyNow(flames.Owner);   // no two pictures of a fire are alike
        Camera eyes = new SceneObject("Eyes").Add(new Camera { FieldOfView = 60 });
        world.Step(FrameTime);

        // Moves the one camera and steps the world, so each picture also takes the world 1/60 s
        // further.
        Picture Look(Vector3 from, Vector3 to)
        {
            eyes.Transform.Position = from;
            eyes.Transform.LookAt(to);
            return window.StepToPicture(world, FrameTime);
        }

        double[] areas = [.. LookCommand.Views(world, level, metres: 4).Select(view => PictureMeasures.LargestArea(Look(view.Eye, view.Target)))];
        report.AtMost($"{level}: largest area of one colour, on average", areas.Average() * 100, "%", 10);

        // Set only now, since the views above need the wide angle. Eight degrees span 2 · 25 · tan
        // 4°, about 3.5 m, at that distance.
        eyes.FieldOfView = 8;   // what is 25 m away fills the picture
        SceneObject[] sides = [.. ((string[])["ct_trooper", "tr_nomad"]).Select(model => FightStage.PlaceSoldier(new FilmSoldier { Model = model, Position = default }))];
        Outline line = HighlightEffect.LineAt(Farthest);   // as each enemy has one
        // Each channel is mirrored, 200 becoming 55, so an edge that vanishes with one line can
        // still show with the other.
        Outline otherLine = line with { Color = new Color((byte)(255 - line.Color.R), (byte)(255 - line.Color.G), (byte)(255 - line.Color.B)) };
        var contrasts = new List<((double Contrast, double Lost) Ct, (double Contrast, double Lost) Tr)>();
        foreach (var (eye, place) in FindMeetings(world, level))
        {
            // Null matches neither side and so hides both, which gives the empty view.
            Picture Show(SceneObject? shown, Outline line)
            {
                foreach (SceneObject side in sides)
                {
                    side.Active = side == shown;
                    // Height is dropped from the direction, so the soldier turns to the eye but
                    // stays upright.
                    side.Transform.SetPose(place, Rotations.Look((eye - place) with { Y = 0 }, Vector3.UnitY));
                    // The side may just have been switched off, so the search has to include
                    // inactive objects.
                    side.GetBelow<SkinnedMeshRenderer>(includeInactive: true)!.Outline = line;
                }

                return Look(eye, place + Vector3.UnitY);
            }

            Picture empty = Show(null, line);
            // A meeting counts only if both sides give a result, so both averages cover the same
            // places.
            if (Measure(sides[0]) is { } ct && Measure(sides[1]) is { } tr)
                contrasts.Add((ct, tr));

            (double Contrast, double Lost)? Measure(SceneObject side) => PictureMeasures.ContrastOfOutline(empty, Show(side, line), Show(side, otherLine));
        }

        // Average would throw on an empty list.
        if (contrasts.Count == 0)
        {
            report.Note($"  players who see each other over {Nearest} to {Farthest} m", 0, "");
            return;
        }

        double defenders = contrasts.Average(c => c.Ct.Contrast), attackers = contrasts.Average(c => c.Tr.Contrast);
        report.AtLeast("  defenders against what is behind them", defenders * 100, "%", 20);
        report.AtLeast("  attackers", attackers * 100, "%", 20);
        // The worse side of each meeting counts: 0.1 and 0.3 lost go into the average as 0.3.
        report.AtMost("  part of their outline that melts into it", contrasts.Average(c => Math.Max(c.Ct.Lost, c.Tr.Lost)) * 100, "%", 20);
        report.AtLeast("  the side that is seen worse, against the other", Math.Min(defenders, attackers) / Math.Max(defenders, attackers), "", 0.8);
    }

    /// <summary>Places that see each other over some 25 m, and the eye in one of them.</summary>
    static IEnumerable<(Vector3 Eye, Vector3 Place)> FindMeetings(World world, string level)
    {
        // Ends the search in a level with few long views, which then yields fewer meetings or
        // none.
        const int tries = 100_000;
        IReadOnlyList<Vector3> places = new WalkMap(world, LevelFile.Read(level).SpawnZones[0].Centre).Places;
        var random = new WorldRandom(5);
        int found = 0;
        for (int i = 0; i < tries && found < Meetings; i++)
        {
            Vector3 eye = places[random.Range(0, places.Count)] + new Vector3(0, 1.62f, 0), place = places[random.Range(0, places.Count)];
            Vector3 way = place + Vector3.UnitY - eye;
            float distance = way.Length();
            // The distance is tested first, so a place drawn twice, with length zero, is never
            // divided by. A hit on the way means that something blocks the view.
            if (distance is < Nearest or > Farthest || world.Physics.CastRay(eye, way / distance, distance, out _, (int)Layers.BulletMask))
                continue;
            found++;
            yield return (eye, place);
        }
    }

    /// <summary>Share of the view that flickers while the viewer empties a rifle at a wall.</summary>
    static double Flicker(GameWindow window, FilmPlace place)
    {
        const string film = "rifle-burst";
        using var world = new World();
        world.Drawing.Resize(Width, Height);
        Film burst = Assets.Load<Dictionary<string, Film>>(Film.Path)[film].In(place);
        using (world.Enter())
            FightStage.Build(burst);
        // Half a frame is taken off so that rounding in the sum can't add a step: 0.5 s would give
        // 30 steps.
        for (float time = 0; time < FightStage.StartsAfter - (FrameTime / 2); time += FrameTime)
            world.Step(FrameTime);
        // The last frame number sets how many pictures are taken. It must be at least 1, and at
        // most 60 to stay within the second that FlickeringShare expects.
        return PictureMeasures.FlickeringShare([.. Enumerable.Range(0, burst.Frames[^1]).Select(_ => window.StepToPicture(world, FrameTime))]);
    }
}

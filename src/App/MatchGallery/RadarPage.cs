/*
 * Draws one fixed moment of a fight on a real RadarMap, as the small radar or as the whole map.
 * Show adds the map to the given canvas, sets level and mode, and then places the marks between
 * Begin and End. Their positions are offsets from one spot, the defender's.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.App.MatchGallery;

/// <summary>Radar and map of a defender who stands in the middle of a fight, with every mark there is.</summary>
static class RadarPage
{
    /// <param name="canvas">Where the radar of a match lies.</param>
    public static void Show(SceneObject canvas, string levelName, bool isWhole)
    {
        RadarMap map = RadarMap.Add(canvas.AddElement("Sample", Rectangle.Fill()));
        // Room for 20 marks; Mark and MarkPlayer are called nine times at most, on the whole map.
        map.SetLevel(LevelCatalog.Get(levelName).Schema, mostMarks: 20);
        map.IsWhole = isWhole;
        var place = new Vector3(2, 0, -4);
        Color mates = Colors.Ct.Light;
        map.Begin(place, 40);
        // A site other than "A" gets the mark of B.
        foreach (BombSiteEntry site in LevelFile.Read(levelName).BombSites)
            map.Name(new RadarMarker(site.Centre, site.Site == "A" ? RadarMarks.SiteA : RadarMarks.SiteB, Color.White));
        if (isWhole)
        {
            Mark(-5, 9, RadarMarks.Fallen, mates);
            Mark(7, 3, RadarMarks.Fallen, Colors.Danger);
        }

        Mark(9, 9, RadarMarks.Enemy, Colors.Danger.WithAlpha(0.5f));
        Mark(-8, -3, RadarMarks.Bomb, mates);
        MarkPlayer(5, -9, RadarMarks.Friend, mates);
        MarkPlayer(-6, 3, RadarMarks.Friend, mates);
        MarkPlayer(-10, 22, RadarMarks.Friend, mates);
        MarkPlayer(3, 11, RadarMarks.Enemy, Colors.Danger);
        MarkPlayer(19, 5, RadarMarks.Enemy, Colors.Danger);
        map.End();

        // Offsets run along the level's axes: 5 right and -9 forward from (2, 0, -4) is (7, 0,
        // -13).
        void Mark(float right, float forward, Sprite mark, Color color) =>
            map.Mark(place + new Vector3(right, 0, forward), mark, color);

        // A new object at each call, so no two players are taken for the same one.
        void MarkPlayer(float right, float forward, Sprite mark, Color color) =>
            map.MarkPlayer(new object(), place + new Vector3(right, 0, forward), mark, color);
    }
}

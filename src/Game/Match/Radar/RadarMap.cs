using System.Numerics;
using System.Runtime.InteropServices;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The level from above with marks on it: a round window around the player that turns with them, or the whole level. The marks are set
/// anew in each frame, between <see cref="Begin"/> and <see cref="End"/>, the lowest first.
/// </summary>
public sealed class RadarMap : Component
{
    /// <summary>Of the round window.</summary>
    public const float Diameter = 184;

    /// <summary>From the player to the marks at the rim, in canvas units and in the world's metres.</summary>
    const float Radius = (Diameter / 2) - 15;
    const float Range = 17;

    const float WholeSize = 584;

    /// <summary>Of the player's own mark, in the window and on the whole map.</summary>
    const float OwnSize = 25, OwnSizeOnWhole = 36;

    /// <summary>Of all others. Larger ones lay in a heap as soon as four met.</summary>
    const float MarkSize = 18, MarkSizeOnWhole = 26;

    /// <summary>Arrows at the rim only say that somebody is farther away.</summary>
    const float FarMarkSize = 14;

    /// <summary>Marks whose middles are nearer to each other can't be read, in canvas units.</summary>
    const float Apart = 14;

    /// <summary>What names a place comes back there when nobody is so near to it any more: it would go to and fro.</summary>
    const float FreeAgain = 24;

    /// <summary>Marks that give way to others glide there: two side by side would change places from frame to frame. Parts of the way in a second.</summary>
    const float Glide = 9;

    /// <summary>
    /// Marks that would lie on one another give way, the own one excepted: bomb and letter of a site, or two fighters. None goes farther than this from where it belongs.
    /// </summary>
    const float MostShift = 10;

    /// <summary>
    /// The picture ends, the town goes on: at the edges there are only houses, and so many widths of the picture show more of them. A plain ground
    /// below it would be drawn for nothing wherever the picture lies.
    /// </summary>
    const float Beyond = 1;

    /// <summary>As wide as so many own marks.</summary>
    const float ConeSize = 4;

    /// <summary>Over the round window's picture: on paving in the sun, marks were pale on pale.</summary>
    static readonly Color Dusk = Color.Hex(0xA0ACC0);

    static readonly RoundedShape Rim = new(Diameter, outline: 3);

    readonly Sprite cone = Assets.Load<PictureSprite>("pictures/interface/view_cone.png");
    SceneObject window = null!;
    SceneObject whole = null!;
    RawImage windowPicture = null!;
    RawImage wholePicture = null!;

    /// <summary>Lies in the middle of the picture that is shown.</summary>
    SceneObject marks = null!;
    BalloonView ownBalloon = null!;
    BalloonView ownView = null!;
    BalloonViewPool balloons = null!;
    LevelSchema level = null!;
    RadarProjection projection;

    /// <summary>What is marked in this frame, the lowest first.</summary>
    readonly List<Placed> placed = [];

    /// <summary>The names of places in this frame.</summary>
    readonly List<Placed> names = [];

    /// <summary>By how much each mark stood beside its place in the last frame, and does in this one.</summary>
    Dictionary<object, Vector2> lastShifts = [], shifts = [];

    Vector2 ownPoint;

    /// <summary>Shows the whole level, from the next frame on.</summary>
    public bool IsWhole { get; set; }

    public static RadarMap Add(SceneObject parent)
    {
        SceneObject window = parent.AddElement("Window", Rectangle.At(Corner.TopLeft, Space.Screen, Space.Screen, Diameter, Diameter));
        SceneObject glass = window.AddElement("Glass", Rectangle.Fill());   // only what it must cut lies below it: the round edge costs time
        glass.Add(new Mask { Radius = Diameter / 2 });
        RawImage windowPicture = AddPicture(glass, new Rectangle());
        windowPicture.Color = Dusk;
        windowPicture.Part = new Area(-Beyond, -Beyond, 1 + (2 * Beyond), 1 + (2 * Beyond));
        window.AddImage("Edge", Rectangle.Fill(), Rim, Colors.Night);
        SceneObject marks = window.AddElement("Marks", Rectangle.At(Corner.Center, 0, 0, 0, 0));

        SceneObject whole = parent.AddElement("Whole", Rectangle.Fill());
        whole.AddImage("Shade", Rectangle.Fill(), null, Colors.Night.WithAlpha(0.5f));
        SceneObject frame = whole.AddElement("Frame", Rectangle.At(Corner.Center, 0, 0, WholeSize, WholeSize));
        frame.Add(new Mask { Radius = Shapes.PanelRadius });
        frame.Add(new OpeningMotion());
        RawImage wholePicture = AddPicture(frame, Rectangle.Fill());
        whole.Active = false;
        return parent.Add(new RadarMap { window = window, whole = whole, windowPicture = windowPicture, wholePicture = wholePicture, marks = marks });
    }

    /// <summary>Once.</summary>
    /// <param name="mostMarks">Further ones are left out.</param>
    public void SetLevel(LevelSchema schema, int mostMarks)
    {
        level = schema;
        windowPicture.Texture = wholePicture.Texture = schema.Texture;
        windowPicture.Rectangle.SizeDelta = new Vector2(2 * schema.CameraSize * Radius / Range * (1 + (2 * Beyond)));
        ownView = BalloonView.Add(marks, "Own view");
        balloons = new BalloonViewPool(BalloonView.Add(marks, "Mark"), mostMarks);
        ownBalloon = BalloonView.Add(marks, "Own");
    }

    /// <param name="place">Of the player whose map it is.</param>
    /// <param name="yaw">Where they look, in degrees.</param>
    public void Begin(Vector3 place, float yaw)
    {
        if (whole.Active != IsWhole)
        {
            whole.Active = IsWhole;
            window.Active = !IsWhole;
            marks.SetParent(IsWhole ? wholePicture.Owner : window, PoseChange.KeepLocal);
        }

        if (IsWhole)
        {
            projection = new RadarProjection(level.CameraPosition, 0, WholeSize / (2 * level.CameraSize), float.PositiveInfinity);
            projection.TryPlace(place, out Vector2 point);
            SetOwn(point, -yaw, OwnSizeOnWhole);
        }
        else
        {
            projection = new RadarProjection(place, yaw, Radius / Range, Radius);
            TurnPicture(place, yaw);
            SetOwn(default, 0, OwnSize);
        }

        placed.Clear();
        names.Clear();
        (lastShifts, shifts) = (shifts, lastShifts);
        shifts.Clear();
    }

    /// <summary>Left out where it would lie on or under what was marked before.</summary>
    public void MarkIfFree(Vector3 place, Sprite mark, Color color)
    {
        projection.TryPlace(place, out Vector2 point);
        if (Vector2.Distance(ownPoint, point) < Apart)
            return;
        foreach (Placed other in placed)
        {
            if (Vector2.Distance(other.Point, point) < Apart)
                return;
        }

        Place(mark, color, point, 0);
    }

    public void Mark(Vector3 place, Sprite mark, Color color)
    {
        projection.TryPlace(place, out Vector2 point);
        Place(mark, color, point, 0);
    }

    /// <summary>Names a place: the name stands there, or at the rim behind it as long as somebody is in its way.</summary>
    public void Name(RadarMarker marker)
    {
        projection.TryPlace(marker.Position, out Vector2 point);
        names.Add(new Placed(marker.Sprite, marker.Color, point, 0) { Shown = point, Key = marker });
    }

    /// <summary>An arrow points to who is too far away, unless the mark is a special one.</summary>
    /// <param name="player">The same one in each frame.</param>
    public void MarkPlayer(object player, Vector3 place, Sprite mark, Color color, bool isSpecial = false)
    {
        if (projection.TryPlace(place, out Vector2 point) || isSpecial)
            Place(mark, color, point, 0, player);
        else
            Place(RadarMarks.Far, color, point, RadarProjection.TurnTowards(point), player);
    }

    public void End()
    {
        Span<Placed> marks = CollectionsMarshal.AsSpan(placed), places = CollectionsMarshal.AsSpan(names);
        Spread(marks, ownPoint, projection.Radius);
        balloons.Reset();
        for (int i = 0; i < places.Length; i++)
        {
            ref Placed name = ref places[i];
            bool isAway = lastShifts.GetValueOrDefault(name.Key!).Length() > Apart / 2;
            if (!IsWhole)
                name.Shown = FindRoom(name.Point, ownPoint, marks, isAway ? FreeAgain : Apart, projection.Radius);
            foreach (ref readonly Placed other in places[..i])
                name.Shown = Beside(name.Shown, other.Shown);
        }

        foreach (ref Placed mark in marks)
        {
            foreach (ref readonly Placed name in places)
            {
                if (mark.Sprite == RadarMarks.Far)
                    mark.Shown = Beside(mark.Shown, name.Shown);
            }

            Show(ref mark);
        }

        foreach (ref Placed name in places)
            Show(ref name);
        balloons.HideRest();
    }

    /// <summary>Where the name of a place can be read: there, or at the rim behind it.</summary>
    /// <param name="place">Seen from the middle, where the player is.</param>
    /// <param name="room">That it needs around it.</param>
    internal static Vector2 FindRoom(Vector2 place, Vector2 own, ReadOnlySpan<Placed> marks, float room, float radius)
    {
        bool isFree = Vector2.Distance(place, own) >= room;
        foreach (ref readonly Placed mark in marks)
            isFree &= Vector2.Distance(place, mark.Shown) >= room;
        return isFree ? place : Vector2.Normalize(place == default ? Vector2.UnitY : place) * radius;
    }

    /// <summary>Two letters at one place of the rim can't be read, nor one below an arrow: what comes second goes along it, on its own side.</summary>
    internal static Vector2 Beside(Vector2 mark, Vector2 other)
    {
        float apart = Vector2.Distance(mark, other), radius = other.Length();
        if (apart >= MarkSize || radius < MarkSize)
            return mark;
        float side = (other.X * mark.Y) - (other.Y * mark.X) < 0 ? -1 : 1;
        return Vector2.Transform(other, Matrix3x2.CreateRotation(side * MarkSize / radius));
    }

    void Show(ref Placed mark)
    {
        GlideAside(ref mark);
        float size = IsWhole ? MarkSizeOnWhole : mark.Sprite == RadarMarks.Far ? FarMarkSize : MarkSize;
        if (balloons.HasNext)
            balloons.Next().SetMark(mark.Sprite, mark.Color, mark.Shown, mark.Turn, size);
    }

    /// <summary>Moves marks apart that can't be read.</summary>
    /// <param name="own">Stays where it is.</param>
    /// <param name="radius">Of the map.</param>
    internal static void Spread(Span<Placed> marks, Vector2 own, float radius)
    {
        const int rounds = 3;   // one mark may push the next
        for (int round = 0; round < rounds; round++)
        {
            for (int i = 0; i < marks.Length; i++)
            {
                marks[i].Shown += Gap(marks[i].Shown, own);
                for (int other = 0; other < i; other++)
                {
                    Vector2 half = Gap(marks[i].Shown, marks[other].Shown) / 2;
                    marks[i].Shown += half;
                    marks[other].Shown -= half;
                }
            }

            foreach (ref Placed mark in marks)
            {
                Vector2 shift = mark.Shown - mark.Point;
                mark.Shown = Shorten(mark.Point + Shorten(shift, MostShift), radius);
            }
        }

        static Vector2 Shorten(Vector2 way, float most) => way.Length() > most ? way * (most / way.Length()) : way;
    }

    /// <summary>The way that is missing between a mark and another one. From the very same place it leads along the rim.</summary>
    static Vector2 Gap(Vector2 mark, Vector2 other)
    {
        Vector2 way = mark - other;
        float distance = way.Length();
        if (distance >= Apart)
            return default;
        if (distance < 0.01f)
            way = mark == default ? Vector2.UnitX : new Vector2(-mark.Y, mark.X);
        return Vector2.Normalize(way) * (Apart - distance);
    }

    void GlideAside(ref Placed mark)
    {
        if (mark.Key is not { } key)
            return;
        Vector2 shift = mark.Shown - mark.Point;
        if (lastShifts.TryGetValue(key, out Vector2 last))
            shift = Vector2.Lerp(last, shift, Math.Min(1, Glide * World.Clock.FrameTime));
        shifts[key] = shift;
        mark.Shown = mark.Point + shift;
    }

    /// <summary>Yellow is the player's own, here as everywhere.</summary>
    void SetOwn(Vector2 point, float turn, float size)
    {
        ownPoint = point;
        ownView.SetMark(cone, Colors.Accent, point, turn, size * ConeSize);
        ownBalloon.SetMark(RadarMarks.Own, Colors.Accent, point, turn, size);
    }

    static RawImage AddPicture(SceneObject parent, Rectangle place) =>
        parent.AddElement("Level", place).Add(new RawImage { TakesPointer = false });

    /// <summary>Around the player's place in it.</summary>
    void TurnPicture(Vector3 place, float yaw)
    {
        Vector3 way = (place - level.CameraPosition) / (2 * level.CameraSize);
        windowPicture.Rectangle.Pivot = new Vector2(0.5f) + (new Vector2(way.X, way.Z) / (1 + (2 * Beyond)));
        windowPicture.Rectangle.Rotation = yaw;
    }

    void Place(Sprite mark, Color color, Vector2 point, float turn, object? key = null) =>
        placed.Add(new Placed(mark, color, point, turn) { Shown = point, Key = key });

    /// <param name="Point">Where it belongs.</param>
    /// <param name="Turn">Degrees, counter-clockwise.</param>
    internal record struct Placed(Sprite Sprite, Color Color, Vector2 Point, float Turn)
    {
        /// <summary>Where it is drawn.</summary>
        public Vector2 Shown { get; set; }

        /// <summary>Who or what it is, the same in each frame; null if it never glides.</summary>
        public object? Key { get; init; }
    }
}

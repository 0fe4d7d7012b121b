using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>Fires and chimneys of a level: each effect begins anew when it has ended.</summary>
public sealed class LevelFlames : Component
{
    /// <summary>Neighbours never look alike. No random number is spent on it: those decide matches.</summary>
    const double ShareOfNext = 0.618;

    readonly List<Flame> flames = [];

    /// <summary>All pictures of flames and smoke.</summary>
    public static Texture Atlas => Assets.Load<Texture>(Sheets.Atlas);

    static SheetEffectParams Sheets => Assets.Load<SheetEffectParams>("data/emitters/sheets.json");

    /// <summary>Add the component before the level's effects begin: a flame must be lit again before its emitter notices that it has burnt down.</summary>
    public static void Add(SceneObject level, IReadOnlyList<FlameEntry> places)
    {
        if (places.Count == 0)
            return;
        LevelFlames view = new SceneObject("Flames", level).Add(new LevelFlames());
        SheetEffectParams sheets = Sheets;
        foreach (IGrouping<string, FlameEntry> group in places.GroupBy(static place => place.Effect))
        {
            // A flame flickers several times while its smoke rises once.
            foreach (IGrouping<float, SheetPart> parts in sheets.Effects[group.Key].GroupBy(static part => part.Duration))
                view.Add(CreateTemplate(sheets, group.Key, parts), parts.Key, [.. group]);
        }
    }

    public override void Update(float seconds)
    {
        double now = World.Clock.Time;
        foreach (Flame flame in flames)
        {
            if (now < flame.Next)
                continue;
            flame.Next = now + flame.Duration;
            flame.Emitter.Emit(flame.Index, flame.Place, Quaternion.Identity);
        }

        if (!MainCamera.Exists)
            return;
        Vector3 eye = MainCamera.Instance.CachedTransform.Position;
        foreach (Flame flame in flames)
            flame.Emitter.Turn(flame.Index, Rotations.Look((flame.Place - eye) with { Y = 0 }, Vector3.UnitY));
    }

    void Add(UVEffect template, float duration, FlameEntry[] places)
    {
        UVEffectEmitter emitter = UVEffectEmitter.Create(template, places.Length);
        emitter.Owner.SetParent(Owner);
        World.Destroy(template.Owner);
        for (int i = 0; i < places.Length; i++)
            flames.Add(new Flame(emitter, i, places[i].Position, duration) { Next = World.Clock.Time + (duration * (ShareOfNext * i % 1)) });
    }

    static UVEffect CreateTemplate(SheetEffectParams sheets, string name, IEnumerable<SheetPart> parts)
    {
        var place = new SceneObject(name, active: false);
        Texture atlas = Atlas;
        foreach (SheetPart part in parts)
        {
            var quad = new SceneObject("Quad", place);
            quad.Transform.LocalPosition = new Vector3(0, part.Height + (part.Size.Y / 2), 0);
            quad.Transform.LocalScale = new Vector3(part.Size, 1);
            quad.Add(new UVTextureAnimator
            {
                Texture = atlas,
                AtlasSize = sheets.AtlasSize,
                AtlasX = part.Sheet % sheets.AtlasSize / (float)sheets.AtlasSize,
                AtlasY = 1 - (part.Sheet / sheets.AtlasSize / (float)sheets.AtlasSize),
                Rows = sheets.Rows,
                Columns = sheets.Columns,
                Duration = part.Duration,
            });
        }

        return place.Add(new UVEffect());
    }

    sealed record Flame(UVEffectEmitter Emitter, int Index, Vector3 Place, float Duration)
    {
        public double Next { get; set; }
    }
}

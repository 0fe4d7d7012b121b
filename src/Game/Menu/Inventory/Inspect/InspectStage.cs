using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A weapon before a wall of its colour, high above the menu's world. While it is shown, nothing else in the world is drawn.</summary>
sealed class InspectStage : Component
{
    const float FieldOfView = 24;
    const float Distance = 4;
    const float WallDistance = 6;
    const float ScreenHeight = 720;

    /// <summary>Degrees for each canvas unit of a drag.</summary>
    const float TurnRate = 0.35f;

    const float RaysPerSecond = 6;

    /// <summary>Where the weapon hangs, from the middle of the screen, and the room that it has there. Canvas units.</summary>
    static readonly Vector2 Place = new(77, 25), Room = new(930, 400);

    /// <summary>From the side, the muzzle a little farther away and lower.</summary>
    static readonly Quaternion FirstPose = Rotations.FromAngles(5, -9, -4) * Rotations.FromAngles(0, 90);

    /// <summary>Cameras, and the picture that stands for the world until it has loaded.</summary>
    readonly List<Component> others = [];

    Camera eyes = null!;
    SceneObject holder = null!;
    SceneObject? weapon;
    MeshRenderer wall = null!;
    QuadMesh rays = null!;
    Vector2 wallSize;
    (Color Color, bool IsWon) look;
    float size;
    float growing;
    float raysAngle;

    /// <summary>World units of a canvas unit where the weapon hangs.</summary>
    static float Unit => 2 * Distance * MathF.Tan(float.DegreesToRadians(FieldOfView / 2)) / ScreenHeight;

    public static InspectStage Add()
    {
        var root = new SceneObject("Inspecting", parent: null, active: false);

        // The sun stands above the left shoulder of whoever looks.
        root.Transform.SetPose(new Vector3(0, 80, 0), Rotations.FromAngles(0, 96));
        Camera eyes = new SceneObject("Eyes", root).Add(new Camera { FieldOfView = FieldOfView, Far = 2 * WallDistance, Background = Colors.Night, OwnLight = Atmosphere.Default });
        MeshRenderer wall = new SceneObject("Wall", root).Add(new MeshRenderer { Material = new Material { Name = "Wall", Shading = Shading.Unlit }, CastsShadow = false });
        wall.Transform.LocalPosition = new Vector3(0, 0, WallDistance);
        wall.Transform.LocalScale = new Vector3(Unit * WallDistance / Distance);
        return root.Add(new InspectStage
        {
            eyes = eyes,
            wall = wall,
            holder = new SceneObject("Holder", root),
            rays = new SceneObject("Rays", root, active: false).Add(new QuadMesh { Texture = SoftRays() }),
        });
    }

    /// <summary>The ground is there at once; the weapon comes with <see cref="ShowWeapon"/>.</summary>
    /// <param name="isWon">The weapon has just come out of a case: it has rays behind it, and grows.</param>
    public void Show(Color color, bool isWon)
    {
        look = (color, isWon);
        wallSize = default;
        growing = isWon ? 0 : 1;
        rays.Owner.Active = isWon;
        Owner.Active = true;
    }

    public void ShowWeapon(WeaponId id, Material material)
    {
        Clear();
        Model model = Assets.Load<Model>($"models/weapons/{id}.glb");
        string body = WeaponLodMeshes.Of(model).MainMesh.Material;
        weapon = model.Place("Weapon");
        (Vector3 least, Vector3 greatest) = (new(float.MaxValue), new(float.MinValue));
        foreach (MeshRenderer part in weapon.GetAllBelow<MeshRenderer>(includeInactive: true))
        {
            part.Owner.Active = !WeaponMap.IsHiddenAtRest(part.Owner.Name);
            if (part.Mesh!.Material == body)
                part.Material = material;   // lenses and lamps keep their own looks
            (least, greatest) = (Vector3.Min(least, part.Bounds.Least), Vector3.Max(greatest, part.Bounds.Greatest));
        }

        Vector3 length = greatest - least;
        weapon.SetParent(holder, PoseChange.KeepLocal);
        weapon.Transform.SetLocalPose(-(least + greatest) / 2, Quaternion.Identity);
        size = Unit * MathF.Min(Room.X / length.Z, Room.Y / length.Y);
        holder.Transform.LocalRotation = FirstPose;
        Update(0);
    }

    /// <param name="units">Of the pointer, in canvas units.</param>
    public void Turn(Vector2 units)
    {
        Quaternion turn = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(units.Y * TurnRate))
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(-units.X * TurnRate));
        holder.Transform.LocalRotation = Quaternion.Normalize(turn * holder.Transform.LocalRotation);
    }

    public void Hide()
    {
        Clear();
        Owner.Active = false;
    }

    public override void OnEnabled()
    {
        others.AddRange(World.Drawing.Cameras.ToArray().Where(camera => camera != eyes));
        others.AddRange(World.FindComponents<Canvas>().Where(static canvas => canvas.Order == CanvasOrder.Backdrop && canvas.Enabled));
        foreach (Component other in others)
            other.Enabled = false;
    }

    public override void OnDisabled()
    {
        foreach (Component other in others)
        {
            if (other.Exists())
                other.Enabled = true;
        }

        others.Clear();
    }

    public override void Update(float seconds)
    {
        var screen = new Vector2(ScreenHeight * World.Drawing.Width / World.Drawing.Height, ScreenHeight);
        if (screen != wallSize)
        {
            wallSize = screen;
            wall.Mesh = FacetWall.Build(screen, look.Color, look.IsWon ? 0.34f : 0.16f, look.IsWon ? 0.9f : 0.6f);
        }

        growing = MathF.Min(1, growing + (seconds / Motion.Announce));
        float part = Motion.Pop(growing);
        float narrow = MathF.Min(1, (screen.X - 120 - (2 * Place.X)) / Room.X);
        holder.Transform.LocalPosition = new Vector3(Place * Unit * MathF.Min(part, 1), Distance);
        holder.Transform.LocalScale = new Vector3(size * narrow * float.Lerp(0.25f, 1, part));
        if (look.IsWon)
            TurnRays(seconds);
    }

    void Clear()
    {
        World.Destroy(weapon);
        weapon = null;
    }

    void TurnRays(float seconds)
    {
        const float half = 750;
        raysAngle += seconds * RaysPerSecond;
        if (rays.Vertices.Length == 0)
        {
            rays.SetCount(1);
            (rays.Coordinates[0], rays.Coordinates[1], rays.Coordinates[2], rays.Coordinates[3]) = (new(0, 0), new(1, 1), new(1, 0), new(0, 1));
        }

        float unit = Unit * WallDistance / Distance;
        (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(raysAngle));
        for (int i = 0; i < QuadMesh.Corners; i++)
        {
            Vector2 corner = (rays.Coordinates[i] - new Vector2(0.5f)) * 2 * half;
            var turned = new Vector2((corner.X * cos) - (corner.Y * sin), (corner.X * sin) + (corner.Y * cos)) + Place;
            rays.Vertices[i] = Vector3.Transform(new Vector3(turned * unit, WallDistance - 0.05f), Transform.Matrix);
        }
    }

    /// <summary>The rays of the interface, as faint as they are behind a weapon.</summary>
    static Texture SoftRays()
    {
        const int side = 512;
        const float strength = 0.3f;
        Picture soft = Assets.Load<Picture>("pictures/interface/rays.png").Resized(side, side);
        for (int i = 3; i < soft.Pixels.Length; i += 4)
            soft.Pixels[i] = (byte)(soft.Pixels[i] * strength);
        return new Texture(soft);
    }
}

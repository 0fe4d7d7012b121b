using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Looks along its object's forward axis. The camera with the lowest order draws the surroundings; those above it draw
/// what their layers hold over that picture, each with its own field of view, such as the player's own arms.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>Vertical angle in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Above 0 the camera looks without perspective, and half of its picture is so many metres high.</summary>
    public float FlatSize { get; set; }

    /// <summary>Bit n stands for layer n.</summary>
    public int LayerMask { get; set; } = ~0;

    public new int Order { get; set; }

    /// <summary>Nothing nearer than this is drawn, in metres.</summary>
    public float Near { get; set; } = 0.08f;

    public float Far { get; set; } = 420;

    /// <summary>A plain colour in place of the sky.</summary>
    public Color? Background { get; set; }

    /// <summary>False for a picture of things without their surroundings. They are lit as if the level were there.</summary>
    public bool SeesLevel { get; set; } = true;

    /// <summary>
    /// Light that falls on all that the cameras see if this one is the lowest, as if they were in the open: for something that is looked at
    /// apart from its world. Null for the light of the place.
    /// </summary>
    public Atmosphere? OwnLight { get; set; }

    /// <summary>
    /// Level, sky and the shadows that fall on the level stay as they are now, as long as the camera does: where the processor draws, they are
    /// drawn only once. What moves is then drawn over them, so nothing of the level may hide it.
    /// </summary>
    public bool KeepsSurroundings { get; set; }

    /// <summary>Turns the picture's colours into others; see <see cref="ColorGrading"/>.</summary>
    public ColorGrading? Grading { get; set; }

    /// <summary>From the world into the camera's space: x right, y up, z forward.</summary>
    public Matrix4x4 View
    {
        get
        {
            Quaternion back = Quaternion.Conjugate(Transform.Rotation);
            Matrix4x4 view = Matrix4x4.CreateFromQuaternion(back);
            view.Translation = Vector3.Transform(-Transform.Position, back);
            return view;
        }
    }

    /// <summary>The planes around what the camera sees on the screen.</summary>
    public Frustum Frustum => new(View * Projection(ScreenAspect));

    float ScreenAspect => World.Drawing.Width / (float)World.Drawing.Height;

    /// <summary>From the camera's space into clip space, whose depth goes from −1 (near) to 1.</summary>
    public Matrix4x4 Projection(float aspect)
    {
        float depth = Far - Near;
        if (FlatSize > 0)
        {
            return new Matrix4x4(
                1 / (FlatSize * aspect), 0, 0, 0,
                0, 1 / FlatSize, 0, 0,
                0, 0, 2 / depth, 0,
                0, 0, -(Far + Near) / depth, 1);
        }

        float zoom = 1 / MathF.Tan(float.DegreesToRadians(FieldOfView) / 2);
        return new Matrix4x4(
            zoom / aspect, 0, 0, 0,
            0, zoom, 0, 0,
            0, 0, (Far + Near) / depth, 1,
            0, 0, -2 * Far * Near / depth, 0);
    }

    /// <summary>Where a point of the world appears: x and y from 0 to 1 inside the picture, z metres in front (negative behind).</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        Vector3 seen = Vector3.Transform(point, View);
        Vector4 clip = Vector4.Transform(new Vector4(seen, 1), Projection(ScreenAspect));
        float w = MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3((clip.X / w * 0.5f) + 0.5f, (clip.Y / w * 0.5f) + 0.5f, seen.Z);
    }

    /// <summary>The same in pixels from the lower left corner.</summary>
    public Vector3 WorldToScreen(Vector3 point) => WorldToViewport(point) * new Vector3(World.Drawing.Width, World.Drawing.Height, 1);

    /// <summary>The point of the world that appears at a place of the picture, so many metres in front of the camera.</summary>
    public Vector3 ViewportToWorld(Vector3 place)
    {
        Matrix4x4 projection = Projection(ScreenAspect);
        float spread = FlatSize > 0 ? 1 : place.Z;
        var seen = new Vector3(((place.X * 2) - 1) / projection.M11 * spread, ((place.Y * 2) - 1) / projection.M22 * spread, place.Z);
        return Transform.Position + Vector3.Transform(seen, Transform.Rotation);
    }

    /// <summary>
    /// Draws what this camera sees now, once, and returns it as a texture of its own. In a frame that no window shows, it is empty.
    /// </summary>
    public Texture TakePicture(int width, int height)
    {
        if (World.Drawing.Output is not { } graphics)
            return new Texture(new Picture(width, height));
        return new Texture(graphics.Worlds.TakePicture(World.Drawing, this, width, height)) { IsOpaque = Background is not { A: < 255 }, IsShownLarge = true };
    }

    /// <summary>Finds the memory for a picture beside the game, some frames before it is taken.</summary>
    public void PreparePicture(int width, int height) => World.Drawing.Output?.Worlds.FindPixelsAhead(width, height);

    public override void OnEnabled() => World.Drawing.Add(this);

    public override void OnDisabled() => World.Drawing.Remove(this);
}

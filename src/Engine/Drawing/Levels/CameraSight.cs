namespace Quorvane.Engine;

/// <summary>
/// Tells before a frame is drawn what a camera may show, by the rules of the drawing itself: what is out of sight here can be
/// left out without a difference in the picture.
/// </summary>
public sealed class CameraSight
{
    readonly Occluders occluders = new();
    Frustum frustum;

    /// <summary>From where the camera is now.</summary>
    public void Begin(Camera camera)
    {
        ArgumentNullException.ThrowIfNull(camera);
        WorldDrawing drawing = camera.World.Drawing;
        frustum = camera.Frustum;
        occluders.Begin(drawing.LeavesOutHidden && camera.FlatSize == 0 ? drawing.Level : null, camera.Transform.Position, frustum);
    }

    /// <summary>Whether something in a box is inside the picture's edges, hidden or not.</summary>
    public bool IsInPicture(in Bounds box) => frustum.Touches(box);

    /// <summary>False only when nothing in the box is to be seen. What reaches below the ground is seldom hidden by a house that stands on it.</summary>
    public bool MayShow(in Bounds box) => frustum.Touches(box) && !occluders.Hide(box);
}

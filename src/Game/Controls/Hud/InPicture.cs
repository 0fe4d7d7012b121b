using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>Where places of the world lie in the picture: all marks that stand above somebody are placed here.</summary>
static class InPicture
{
    /// <summary>Around the crosshair, in canvas units: who aims sees nothing there but the target.</summary>
    const float FreeMiddle = 80;

    /// <summary>Of somebody with a hat, in metres, and their width as a part of that.</summary>
    const float Tall = 2, Wide = 0.5f;

    /// <summary>What is left of a mark that lies on a player.</summary>
    const float Faint = 0.2f, SecondsToFade = 0.15f;

    /// <param name="seen">In parts of the picture from its lower left corner. It may lie beside it.</param>
    /// <param name="ahead">In metres.</param>
    /// <returns>False for what lies behind the camera, and where nobody looks into the world.</returns>
    public static bool TryFind(Vector3 place, out Vector2 seen, out float ahead)
    {
        Vector3 found = MainCamera.Exists ? MainCamera.Instance.Require<Camera>().WorldToViewport(place) : default;
        (seen, ahead) = (new(found.X, found.Y), found.Z);
        return ahead > 0;
    }

    public static bool Holds(Vector2 seen) => seen is { X: > 0 and < 1, Y: > 0 and < 1 };

    public static void StandAt(this Rectangle mark, Vector2 seen) => mark.AnchorMin = mark.AnchorMax = seen;

    /// <summary>Lets a mark fade as long as it lies on a player: on a friend's back, the bomb's sign was their luggage.</summary>
    /// <param name="picture">Its size in canvas units.</param>
    public static void FadeOnPlayers(this CanvasGroup mark, Vector2 seen, Vector2 picture, float seconds)
    {
        float step = seconds / SecondsToFade;
        mark.Alpha += Math.Clamp((IsOnPlayer(seen, picture) ? Faint : 1) - mark.Alpha, -step, step);
    }

    /// <summary>Moves up what would lie before the target: its tip still points down at them.</summary>
    /// <param name="mark">It stands on the place; its width counts.</param>
    public static Vector2 AboveCrosshair(Vector2 seen, Rectangle mark)
    {
        Vector2 picture = mark.Parent!.Size;
        bool isBeside = MathF.Abs(seen.X - 0.5f) * picture.X > FreeMiddle + (mark.Width / 2);
        float lowest = 0.5f + ((FreeMiddle - mark.Position.Y) / picture.Y);
        return isBeside || seen.Y > lowest || seen.Y < 0.5f - (FreeMiddle / picture.Y) ? seen : seen with { Y = lowest };
    }

    /// <summary>Whether a small mark would lie before whoever the player aims at.</summary>
    /// <param name="picture">Its size in canvas units.</param>
    public static bool IsAtCrosshair(Vector2 seen, Vector2 picture) => ((seen - new Vector2(0.5f)) * picture).Length() < FreeMiddle;

    /// <summary>Where the body of a living player is, in canvas units from the picture's lower left corner.</summary>
    /// <param name="picture">Its size in canvas units.</param>
    /// <returns>False if nothing of them is seen.</returns>
    public static bool TryFindBody(PlayerController player, Vector2 picture, out Area body)
    {
        body = default;
        if (player.Health < 1 || !player.Occlusion.IsSeen || !TryFind(player.Transform.Position, out Vector2 feet, out _) || !TryFind(player.Transform.Position + new Vector3(0, Tall, 0), out Vector2 hat, out _))
            return false;
        (feet, hat) = (feet * picture, hat * picture);
        float height = hat.Y - feet.Y;
        body = new Area(feet.X - (height * Wide / 2), feet.Y, height * Wide, height);
        return true;
    }

    static bool IsOnPlayer(Vector2 seen, Vector2 picture)
    {
        Vector2 place = seen * picture;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (TryFindBody(player, picture, out Area body) && place.X > body.X && place.X < body.Right && place.Y > body.Y && place.Y < body.Top)
                return true;
        }

        return false;
    }
}

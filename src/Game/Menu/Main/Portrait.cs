using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>A picture of a soldier alone.</summary>
static class Portrait
{
    /// <summary>Nobody else is on it.</summary>
    const int Layer = Layers.FirstPerson;

    /// <summary>Degrees from the view of the whole place: the head comes to the upper edge, and the soldier to the middle.</summary>
    const float Lower = 4, Aside = 1.2f;

    const float FieldOfView = 37.5f;

    /// <summary>Without the world around them, for cards and dialogs.</summary>
    public static Texture Take(MenuWorldData place, MenuSoldier wanted, int width, int height) =>
        Take(place, wanted, width, height, Rotations.FromAngles(Lower, Aside),
            new Camera { LayerMask = 1 << Layer, SeesLevel = false, Background = Colors.Night.WithAlpha(0), FieldOfView = FieldOfView });

    /// <summary>The whole place as it is seen in the menu.</summary>
    public static Texture TakeInPlace(MenuWorldData place, MenuSoldier wanted, int width, int height) =>
        Take(place, wanted, width, height, Quaternion.Identity, new Camera { LayerMask = 1 << Layer, FieldOfView = place.FieldOfView });

    static Texture Take(MenuWorldData place, MenuSoldier wanted, int width, int height, Quaternion turned, Camera eyes)
    {
        var person = new MenuPerson();
        person.Stand(place.People[0], wanted);
        SceneObject soldier = person.Owner!;
        soldier.Require<Animator>().Evaluate(0);
        SetLayer(soldier);
        Camera camera = new SceneObject("Portrait").Add(eyes);
        camera.Enabled = false;   // only for the one picture
        camera.Transform.SetPose(place.Eye, Rotations.Look(place.Target - place.Eye, Vector3.UnitY) * turned);
        Texture picture = camera.TakePicture(width, height);
        camera.World.DestroyNow(camera.Owner);
        camera.World.DestroyNow(soldier);
        return picture;
    }

    static void SetLayer(SceneObject item)
    {
        item.Layer = Layer;
        foreach (SceneObject child in item.Children)
            SetLayer(child);
    }
}

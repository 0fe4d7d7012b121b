using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>A picture of a soldier without the world around them, for cards and dialogs.</summary>
static class Portrait
{
    /// <summary>Nobody else is on it.</summary>
    const int Layer = Layers.FirstPerson;

    /// <summary>Degrees from the view of the whole place: the head comes to the upper edge, and the soldier to the middle.</summary>
    const float Lower = 4, Aside = 1.2f;

    const float FieldOfView = 37.5f;

    public static Texture Take(MenuWorldData place, MenuSoldier wanted, int width, int height)
    {
        var person = new MenuPerson();
        person.Stand(place.People[0], wanted);
        SceneObject soldier = person.Owner!;
        soldier.Require<Animator>().Evaluate(0);
        SetLayer(soldier);
        Camera camera = new SceneObject("Portrait").Add(new Camera { LayerMask = 1 << Layer, SeesLevel = false, Background = Colors.Night.WithAlpha(0), FieldOfView = FieldOfView });
        camera.Enabled = false;   // only for the one picture
        camera.Transform.SetPose(place.Eye, Rotations.Look(place.Target - place.Eye, System.Numerics.Vector3.UnitY) * Rotations.FromAngles(Lower, Aside));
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

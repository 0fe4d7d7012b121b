using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Profile;

/// <summary>The player, and what they have done in all their matches.</summary>
public sealed class ProfileController : TabController<ProfileController>
{
    public static ProfileController Add(SceneObject parent) => parent.AddScreen(new ProfileController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}

using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>The clan's place.</summary>
public sealed class ClanController : TabController<ClanController>
{
    public static ClanController Add(SceneObject parent) => parent.AddScreen(new ClanController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}

using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The five medals of those who helped, over the whole screen.</summary>
public sealed class MedalsController : TabController<MedalsController>
{
    public static MedalsController Add(SceneObject parent) => parent.AddScreen(new MedalsController());

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
    }
}

using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Packs of gold.</summary>
public sealed class GoldCurrencyController : TabController<GoldCurrencyController>
{
    decimal missing;

    public static GoldCurrencyController Add(SceneObject parent) => parent.AddScreen(new GoldCurrencyController());

    /// <summary>Opens the packs and says how much is missing.</summary>
    public void ShowMissing(decimal missing)
    {
        this.missing = missing;
        Open();
    }

    protected override void OnShow()
    {
    }

    protected override void OnHide() => missing = 0;
}

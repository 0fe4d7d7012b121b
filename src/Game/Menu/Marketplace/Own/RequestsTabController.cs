using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>A list of the player's own doings on the market: what they sell, or what they buy.</summary>
public abstract class RequestsTabController<T> : TabController<T>
    where T : RequestsTabController<T>
{
    static readonly ImmutableArray<MarketplaceRequestKind> Kinds = [MarketplaceRequestKind.Sale, MarketplaceRequestKind.Purchase];

    readonly RadioButtonGroup<MarketplaceRequestKind> kinds = new();
    SceneObject tools = null!;

    public MarketplaceRequestKind Kind
    {
        get => kinds.Value;
        set => kinds.Value = value;
    }

    /// <param name="bar">Gets the choice between both kinds, at its right end.</param>
    protected static T Add(SceneObject parent, SceneObject bar, T screen)
    {
        parent.AddScreen(screen);
        screen.tools = bar.AddElement("Tools", Rectangle.Sized(0, 0, grow: 1));
        Rectangle place = Rectangle.At(Corner.Right, 0, 0, 0, Space.Control);
        place.FitWidth = true;
        screen.tools.AddSegments("Kinds", place, screen.kinds);
        screen.tools.Active = false;
        return screen;
    }

    public override void Init()
    {
        base.Init();
        kinds.SetFormatter(static kind => kind == MarketplaceRequestKind.Sale ? LocalizedTerms.Marketplace.Sales : LocalizedTerms.Marketplace.Purchases);
        kinds.SetOptions([.. Kinds]);
        kinds.OnValueChanged = _ => Reload();
    }

    /// <summary>Loads the list of the current kind anew.</summary>
    protected abstract void Reload();

    protected override void OnShow()
    {
        tools.Active = true;
        kinds.Value = MarketplaceRequestKind.Sale;
    }

    protected override void OnHide()
    {
        if (tools.Exists())
            tools.Active = false;
    }
}

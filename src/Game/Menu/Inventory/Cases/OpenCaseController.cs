using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A case over the whole screen: what may be in it, and what comes out.</summary>
public sealed partial class OpenCaseController : TabController<OpenCaseController>, IBackHandler, IConfirmHandler
{
    InventoryItem? item;
    InventoryItem? rolling;
    InventoryItemDefinition? container;
    InventoryItemDefinition[] contents = [];

    public override bool IsOverlay => true;

    /// <summary>A case is being opened: nothing may come between the player and what they get.</summary>
    public bool IsRolling => rolling != null;

    public override void Init()
    {
        base.Init();
        close.CloseAction = Leave;
        main.Clicked += () =>
        {
            if (item != null)
                OpenCase(item).Forget();
            else
                Buy();
        };
    }

    /// <summary>One that the player owns, and may open.</summary>
    public void ShowItem(InventoryItem owned)
    {
        ArgumentNullException.ThrowIfNull(owned);
        (item, container) = (owned, owned.Definition);
        Open();
    }

    /// <summary>One in the shop.</summary>
    public void ShowDefinition(InventoryItemDefinition ware)
    {
        ArgumentNullException.ThrowIfNull(ware);
        (item, container) = (null, ware);
        Open();
    }

    void IBackHandler.OnBack() => Leave();

    void IConfirmHandler.OnConfirm() => main.Press();

    /// <summary>Whoever opens a case sees what they get, whatever they press.</summary>
    public override void RequestLeave(Action<bool> answer) => answer(!IsRolling);

    protected override void OnShow()
    {
        InventoryItemDefinition opened = container ?? throw new InvalidOperationException("Say with ShowItem or ShowDefinition which case it is.");
        contents = InventoryManager.GetContents(opened);
        screen.Active = true;
        roulette.Reset();
        ShowContainer(opened);
        ShowContents();
        main.Text!.Value = item != null ? LocalizedTerms.Inventory.Open : LocalizedTerms.Inventory.Buy;
        main.Interactable = contents.Length > 0;
        if (InspectController.Instance is { } inspecting)
            inspecting.VisibilityChanged += MakeWay;
    }

    protected override void OnHide()
    {
        item = rolling = null;
        if (InspectController.Instance is { } inspecting)
            inspecting.VisibilityChanged -= MakeWay;
        if (roulette.Exists())
            roulette.Reset();
    }

    /// <summary>The weapon that somebody looks at hangs in the world, behind all canvases.</summary>
    void MakeWay(bool isInspecting) => screen.Active = !isInspecting;

    void Leave()
    {
        if (!IsRolling)
            Close();
    }

    void Buy()
    {
        InventoryItemDefinition ware = container!;
        Close();
        BuyCaseController.Instance?.Show(ware);
    }

    /// <summary>
    /// The band runs while the server draws. If something has hidden this screen meanwhile, the thing is shown without it; without a menu it
    /// waits in the inventory, marked as new.
    /// </summary>
    async Task OpenCase(InventoryItem opened)
    {
        if (IsRolling)
            return;
        rolling = opened;
        InventoryItemDefinition won;
        try
        {
            Task<InventoryItem> opening = InventoryManager.Instance.OpenCase(opened);
            await ShakeLid();
            if (this.Exists() && rolling == opened)
                Roll();
            won = (await opening).Definition!;
        }
        catch (FoxieException failure)
        {
            if (!this.Exists())
                return;
            if (rolling == opened)
                Close();
            Dialogs.ShowError(LocalizedTerms.Inventory.OpenFailed, ServiceErrorPresenter.TextOf(failure));
            return;
        }

        if (this.Exists() && rolling == opened)
            await roulette.StopAt(CaseStrip.Draw(contents, World.Random), won);
        if (!this.Exists())
            return;
        if (rolling == opened)
            Close();
        InspectController.Instance?.ShowWon(won);
    }
}

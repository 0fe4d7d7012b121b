using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>
/// A small menu beside the point that was clicked. It stays inside the canvas and closes with a choice, a click elsewhere or
/// Escape. A subclass adds its items in <see cref="OnCreated"/>, after calling the base; whoever opens the menu hides those
/// that don't apply.
/// </summary>
public class PopupMenu : View, IBackHandler
{
    readonly List<PopupMenuItem> items = [];
    readonly List<PopupItemView> itemViews = [];
    Canvas canvas = null!;
    SceneObject? home;
    SceneObject? blocker;
    Vector2 point;
    bool prefersRight;

    /// <summary>Points to the left, when the menu stands on the right of the point.</summary>
    public Rectangle? LeftArrow { get; set; }

    public Rectangle? RightArrow { get; set; }

    /// <summary>Copied for every item, never shown itself.</summary>
    public PopupItemView? ItemView { get; set; }

    [NotCloned]
    public Action<PopupMenuItem>? ItemSelected { get; set; }

    /// <summary>Called once for each time that the menu was open.</summary>
    [NotCloned]
    public Action? Hidden { get; set; }

    /// <summary>In the order in which they were added.</summary>
    public IReadOnlyList<PopupMenuItem> Items => items;

    public override void OnCreated()
    {
        home = Owner.Parent;
        canvas = Owner.FindCanvas() ?? throw new MissingComponentException(Owner, typeof(Canvas));
        ItemView!.Owner.Active = false;
        Owner.Active = false;
    }

    /// <summary>A menu doesn't outlive the screen that opened it.</summary>
    public override void Update(float seconds)
    {
        if (blocker.Exists() && (!home.Exists() || !home.ActiveInHierarchy))
            Hide();
    }

    public override void OnDestroyed() => World.Destroy(blocker);

    public void AddItem(PopupMenuItem item)
    {
        SceneObject row = ItemView!.Owner.Clone(ItemView.Owner.Parent, active: false);
        var view = row.GetRequiredComponent<PopupItemView>();
        view.Caption!.Follow(() => item.Text);
        view.ClickAction = () => Choose(item);
        items.Add(item);
        itemViews.Add(view);
        view.Show();
        Arrange();
    }

    public void SetItemVisible(PopupMenuItem item, bool visible)
    {
        itemViews[items.IndexOf(item)].SetVisible(visible);
        Arrange();
    }

    /// <summary>Opens the menu beside a point of the screen, in pixels as pointers give it.</summary>
    public virtual void Show(Vector2 position, bool rightFirst)
    {
        point = position;
        prefersRight = rightFirst;
        Show();
        if (!blocker.Exists())
            blocker = CreateBlocker(canvas.Rectangle);
        Owner.SetParent(canvas.Owner, PoseChange.KeepLocal);
        Arrange();
    }

    public override void Hide()
    {
        if (!blocker.Exists())
            return;   // a menu that is switched off before its screen was ever seen would never be made
        base.Hide();
        World.Destroy(blocker);
        blocker = null;
        if (home.Exists())
            Owner.SetParent(home, PoseChange.KeepLocal);
        else
            World.Destroy(Owner);   // its screen has gone meanwhile
        Hidden?.Invoke();
    }

    void IBackHandler.OnBack()
    {
        Hide();
        AudioManager.Instance.PlayBack();
    }

    /// <summary>Takes every click outside of the menu.</summary>
    protected virtual SceneObject CreateBlocker(Rectangle canvasRectangle)
    {
        SceneObject item = new SceneObject("Menu blocker", canvasRectangle.Owner).With(Rectangle.Fill());
        item.Add(new CanvasGroup { IgnoresParentGroup = true });   // also while the screens below are faded out
        item.Add(new Image { Color = Color.Clear });
        item.Add(new BlockerElement { Clicked = _ => Hide() });
        return item;
    }

    void Choose(PopupMenuItem item)
    {
        ItemSelected?.Invoke(item);
        Hide();
        AudioManager.Instance.PlayClick();
    }

    /// <summary>Brings separators and, while the menu is open, its place in line with the visible items.</summary>
    void Arrange()
    {
        int last = itemViews.FindLastIndex(v => v.IsVisible);
        for (int i = 0; i < itemViews.Count; i++)
            itemViews[i].SplitLine!.Active = i < last;
        if (blocker.Exists())
            Place();
    }

    void Place()
    {
        const float margin = Space.Small;
        Vector2 room = canvas.Rectangle.Size;
        Vector2 at = point / canvas.PixelsPerUnit;
        Rectangle menu = Rectangle;
        Vector2 size = menu.Size;
        float reach = LeftArrow!.Width * LeftArrow.Pivot.X;
        bool isRight = prefersRight ? at.X + reach + size.X <= room.X - margin : at.X - reach - size.X < margin;

        // The pivot lies at the height of the point, so that the arrow finds it there.
        float bottom = MathF.Min(MathF.Max(at.Y - (size.Y / 2), margin), room.Y - margin - size.Y);
        float left = isRight ? MathF.Min(at.X + reach, room.X - margin - size.X) : MathF.Max(at.X - reach - size.X, margin);
        menu.AnchorMin = menu.AnchorMax = Vector2.Zero;
        menu.Pivot = new Vector2(isRight ? 0 : 1, (at.Y - bottom) / size.Y);
        menu.Position = new Vector2(isRight ? left : left + size.X, at.Y);

        RightArrow!.Owner.Active = !isRight;
        LeftArrow.Owner.Active = isRight;
        Rectangle arrow = isRight ? LeftArrow : RightArrow;
        float corner = (Shapes.PanelRadius + (arrow.Height / 2)) / size.Y;
        arrow.AnchorMin = arrow.AnchorMax = new Vector2(menu.Pivot.X, Math.Clamp(menu.Pivot.Y, MathF.Min(corner, 0.5f), MathF.Max(1 - corner, 0.5f)));
    }

    sealed class BlockerElement : Component, IPointerClick
    {
        [NotCloned]
        public Action<PointerData>? Clicked { get; set; }

        void IPointerClick.OnPointerClick(PointerData pointer) => Clicked?.Invoke(pointer);
    }
}

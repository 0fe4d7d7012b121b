using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>The handle of the line. See <see cref="ZoneEditor"/>.</summary>
public sealed class ZoneEditorControl : Component, IPointerDown, IDrag
{
    public required Action Pressed { get; init; }

    /// <summary>Gets the pointer's height as a part of the screen's.</summary>
    public required Action<float> Dragged { get; init; }

    void IPointerDown.OnPointerDown(PointerData pointer) => Pressed();

    void IDrag.OnDrag(PointerData pointer) => Dragged(pointer.Position.Y / World.Drawing.Height);
}

using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Chooses a number by a handle that moves from left to right.</summary>
public class Slider : Selectable, IDrag
{
    float least;
    float greatest = 1;
    float value;
    bool wholeNumbers;
    Rectangle? fillArea;
    Rectangle? handle;

    /// <summary>Raised for real changes only, whoever made them.</summary>
    public event Action<float>? ValueChanged;

    public float Min
    {
        get => least;
        set
        {
            least = value;
            Value = this.value;
            Show();
        }
    }

    public float Max
    {
        get => greatest;
        set
        {
            greatest = value;
            Value = this.value;
            Show();
        }
    }

    public bool WholeNumbers
    {
        get => wholeNumbers;
        set
        {
            wholeNumbers = value;
            Value = this.value;
        }
    }

    /// <summary>Stretched from the left end of its parent to the handle.</summary>
    public Rectangle? FillArea
    {
        get => fillArea;
        set
        {
            fillArea = value;
            Show();
        }
    }

    /// <summary>Moves along its parent, which is the way of the handle's middle.</summary>
    public Rectangle? Handle
    {
        get => handle;
        set
        {
            handle = value;
            Show();
        }
    }

    /// <summary>Kept in the range, and rounded if only whole numbers are allowed.</summary>
    public float Value
    {
        get => value;
        set
        {
            if (float.IsNaN(value))
                return;
            float next = Math.Clamp(wholeNumbers ? MathF.Round(value) : value, least, MathF.Max(least, greatest));
            if (next == this.value)
                return;
            this.value = next;
            Show();
            ValueChanged?.Invoke(next);
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float Part => greatest > least ? (value - least) / (greatest - least) : 0;

    public override void OnPointerDown(PointerData pointer)
    {
        base.OnPointerDown(pointer);
        Follow(pointer);
    }

    public void OnDrag(PointerData pointer) => Follow(pointer);

    void Follow(PointerData pointer)
    {
        if (!Interactable)
            return;
        Rectangle way = handle?.Parent ?? Rectangle;
        Area area = way.Area;
        if (area.Width > 0)
            Value = least + ((greatest - least) * Math.Clamp((way.FromScreen(pointer.Position).X - area.X) / area.Width, 0, 1));
    }

    void Show()
    {
        if (fillArea != null)
            fillArea.AnchorMax = new Vector2(Part, fillArea.AnchorMax.Y);
        if (handle != null)
        {
            handle.AnchorMin = new Vector2(Part, handle.AnchorMin.Y);
            handle.AnchorMax = new Vector2(Part, handle.AnchorMax.Y);
        }
    }
}

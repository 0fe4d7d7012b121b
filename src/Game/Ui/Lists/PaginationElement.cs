using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>The dot of one page.</summary>
public sealed class PaginationElement : View
{
    public Image? Image { get; set; }

    public Sprite? DefaultSprite { get; set; }

    public Sprite? SelectedSprite { get; set; }

    [NotCloned]
    public Action? Clicked { get; set; }

    [NotCloned]
    public bool Selected
    {
        get;
        set
        {
            field = value;
            Image!.Sprite = value ? SelectedSprite : DefaultSprite;
            Image.Color = value ? Colors.Accent : Colors.TextFaint;
        }
    }

    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => Clicked?.Invoke();
}

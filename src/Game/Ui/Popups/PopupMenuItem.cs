namespace Quorvane.Zandrove;

/// <summary>One thing that a menu offers. The object itself is what a menu tells its owner: keep it, or a table from it to an action.</summary>
public sealed class PopupMenuItem
{
    readonly Func<string> caption;

    public PopupMenuItem(string text)
    {
        ArgumentNullException.ThrowIfNull(text);
        caption = () => text;
    }

    /// <summary>For a caption that is read anew in every language.</summary>
    public PopupMenuItem(Func<string> caption)
    {
        ArgumentNullException.ThrowIfNull(caption);
        this.caption = caption;
    }

    public string Text => caption();
}

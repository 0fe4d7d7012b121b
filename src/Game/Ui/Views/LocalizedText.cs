using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Keeps the text on its object in the player's language. See <see cref="LocalizedTextExtensions.Follow"/>.</summary>
public sealed class LocalizedText : Component
{
    /// <summary>Reads the text; asked again whenever the language changes.</summary>
    public Func<string>? Source { get; set; }

    public override void OnCreated()
    {
        Localization.LanguageChanged += Refresh;
        Refresh();
    }

    public override void OnDestroyed() => Localization.LanguageChanged -= Refresh;

    public void Refresh()
    {
        if (Source != null)
            this.GetRequiredComponent<Text>().Value = Source();
    }
}

public static class LocalizedTextExtensions
{
    /// <summary>Shows a text and reads it again when the language changes: <c>title.Follow(() => LocalizedTerms.Common.Error)</c>.</summary>
    public static Text Follow(this Text text, Func<string> source)
    {
        text.Owner.GetOrAdd<LocalizedText>().Source = source;
        text.Value = source();
        return text;
    }
}

using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>One button for each option, side by side; the current one is marked.</summary>
public class RadioButtonGroup<T> : Field<T>
{
    static readonly Logger Log = Logger.Create(typeof(RadioButtonGroup<T>));

    RadioButtonGroupTemplate[] buttons = [];
    Func<T, string>? formatter;

    /// <summary>Copied below this object for every option, never shown itself.</summary>
    public RadioButtonGroupTemplate? Prefab { get; set; }

    /// <summary>See <see cref="SetOptions"/>.</summary>
    public T[] Options { get; private set; } = [];

    public override void OnCreated() => Localization.LanguageChanged += ShowCaptions;

    public override void OnDestroyed() => Localization.LanguageChanged -= ShowCaptions;

    /// <summary>Makes the captions of the options that are set afterwards.</summary>
    public void SetFormatter(Func<T, string> newFormatter)
    {
        ArgumentNullException.ThrowIfNull(newFormatter);
        formatter = newFormatter;
    }

    /// <summary>Builds the buttons anew. None is marked until a value is set.</summary>
    public void SetOptions(T[] options)
    {
        foreach (RadioButtonGroupTemplate button in buttons)
            World.Destroy(button.Owner);
        Options = options;
        if (formatter == null)
            UseDefaultFormatter();
        Prefab!.Hide();
        buttons = [.. options.Select(MakeButton)];
        ShowCaptions();
    }

    protected virtual void UseDefaultFormatter() => SetFormatter(static value => value?.ToString() ?? "");

    /// <summary>A value that is not among the options gives way to the first of them.</summary>
    protected override void SetValue(T newValue)
    {
        T value = Offered.Choose(Log, Options, newValue)!;
        int chosen = Array.IndexOf(Options, value);
        for (int i = 0; i < buttons.Length; i++)
            buttons[i].SetSelected(i == chosen);
        base.SetValue(value);
    }

    RadioButtonGroupTemplate MakeButton(T option)
    {
        var button = Prefab!.Owner.Clone(Owner, active: false).GetRequiredComponent<RadioButtonGroupTemplate>();
        button.SetSelected(false);
        button.ClickAction = () => SetValue(option);
        button.Show();
        return button;
    }

    void ShowCaptions()
    {
        for (int i = 0; i < buttons.Length; i++)
            buttons[i].SetCaption(formatter!(Options[i]));
    }
}

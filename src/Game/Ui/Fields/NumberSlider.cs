using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A number that is moved by a slider or written beside it. The text always tells the true value.</summary>
public abstract class NumberSlider<T> : Field<T>
    where T : struct
{
    bool wasFocused;
    bool hasTaken;

    public TextField? NumText { get; set; }

    /// <summary>Its range bounds the value.</summary>
    public Slider Slider
    {
        get => field ?? throw new InvalidOperationException($"{this} has no slider.");
        set;
    }

    public override void OnCreated()
    {
        ShowNumber();
        Slider.ValueChanged += _ => Take();
        NumText!.EditingEnded += TakeText;
    }

    /// <summary>What was written counts as soon as the player turns to something else; only Escape takes it back.</summary>
    public override void Update(float seconds)
    {
        bool isFocused = NumText!.IsFocused;
        if (wasFocused && !isFocused && World.Input.WentDown(Key.Escape))
            ShowNumber();
        else if (wasFocused && !isFocused)
            TakeText(NumText.Value);
        wasFocused = isFocused;
    }

    protected abstract T FromSlider(float position);

    protected abstract float ToSlider(T value);

    protected abstract bool TryParse(string text, out T value);

    protected abstract string Format(T value);

    /// <summary>False if the slider stood there already, or nobody listens to it yet: then no value was taken.</summary>
    protected bool Move(T value)
    {
        hasTaken = false;
        Slider.Value = ToSlider(value);
        return hasTaken;
    }

    /// <summary>Takes the value at which the slider stands, and reports it.</summary>
    protected void Take()
    {
        hasTaken = true;
        base.SetValue(FromSlider(Slider.Value));
        ShowNumber();
    }

    void TakeText(string text)
    {
        // Untouched text is rounded; the value is not.
        if (text != Format(FromSlider(Slider.Value)) && TryParse(text, out T value))
            Slider.Value = ToSlider(value);
        ShowNumber();
    }

    void ShowNumber() => NumText!.Value = Format(FromSlider(Slider.Value));
}

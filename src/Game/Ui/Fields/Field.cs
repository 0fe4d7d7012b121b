using Quorvane.Engine;

namespace Quorvane.Zandrove;

public delegate void ValueChangedHandler<in T>(T value);

/// <summary>A widget that holds a value and reports every change of it, made by the player or by code. Storing is the business of its screen.</summary>
public class Field<T> : View
{
    T value = default!;

    /// <summary>Also called when the same value is set again.</summary>
    [NotCloned]
    public ValueChangedHandler<T>? OnValueChanged { get; set; }

    [NotCloned]
    public T Value
    {
        get => value;
        set => SetValue(value);
    }

    protected virtual void SetValue(T newValue)
    {
        value = newValue;
        OnValueChanged?.Invoke(newValue);
    }
}

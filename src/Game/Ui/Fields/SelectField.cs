using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Steps through options with two arrows and shows the chosen one as a picture.</summary>
public abstract class SelectField<T> : Field<T>
{
    static readonly Logger Log = Logger.Create(typeof(SelectField<T>));

    int currentIndex = -1;

    public Button? LeftButton { get; set; }

    public Button? RightButton { get; set; }

    public Image? Image { get; set; }

    /// <summary>Set them before the value.</summary>
    public T[] Options { get; set; } = [];

    public override void OnCreated()
    {
        LeftButton!.Clicked += () => Step(-1);
        RightButton!.Clicked += () => Step(1);
    }

    protected abstract void ShowValue(Image image, T value);

    /// <summary>A value that is not among the options gives way to the first of them.</summary>
    protected override void SetValue(T newValue)
    {
        T value = Offered.Choose(Log, Options, newValue)!;
        currentIndex = Array.LastIndexOf(Options, value);
        base.SetValue(value);
        ShowValue(Image!, value);
    }

    void Step(int way)
    {
        int count = Options.Length;
        if (count == 0)
            return;
        int next = currentIndex < 0 && way < 0 ? count - 1 : (currentIndex + way + count) % count;
        SetValue(Options[next]);
    }
}

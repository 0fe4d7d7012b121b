using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Darkens the picture between two views. Hard cuts showed empty hands and the money from before, and let players believe that they were whoever they only
/// watched.
/// </summary>
public sealed class CurtainView : View
{
    public const float SecondsToClose = 0.15f;

    /// <summary>Until the arms of a new life have raised their weapon.</summary>
    const float SecondsToBeReady = 0.08f;

    const float SecondsToOpen = 0.3f;

    /// <summary>Nothing new may come: the line is lost, or the match has ended meanwhile.</summary>
    const float LongestDark = 0.7f;

    Image cloth = null!;
    bool isOpening;
    float passed;

    public static CurtainView Add(SceneObject canvas)
    {
        Image cloth = canvas.AddImage("Curtain", Rectangle.Fill(), null, Colors.Night);
        cloth.Owner.Active = false;
        return cloth.Owner.Add(new CurtainView { cloth = cloth });
    }

    /// <summary>Something else will be seen soon.</summary>
    /// <param name="delay">Seconds until it begins to close.</param>
    public void Close(float delay = 0)
    {
        if (IsVisible)
            return;   // what follows is near already
        (isOpening, passed) = (false, -delay);
        Show();
        Apply();
    }

    /// <summary>The new view stands: it appears out of the dark.</summary>
    public void Open()
    {
        (isOpening, passed) = (true, -SecondsToBeReady);
        Show();
        Apply();
    }

    public override void Update(float seconds)
    {
        passed += seconds;
        if (isOpening && passed >= SecondsToOpen)
            Hide();
        else if (!isOpening && passed >= SecondsToClose + LongestDark)
            Open();
        else
            Apply();
    }

    void Apply()
    {
        float darkness = isOpening ? 1 - Motion.Arrive(passed / SecondsToOpen) : Motion.Move(passed / SecondsToClose);
        cloth.Enabled = darkness > 0;
        cloth.Color = Colors.Night.WithAlpha(darkness);
    }
}

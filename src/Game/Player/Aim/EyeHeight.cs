namespace Quorvane.Zandrove.Player;

/// <summary>
/// Keeps the eyes steady while the feet jump from step to step. Two filters in a row turn stairs into a slope: a run up
/// shakes the view by a few millimetres instead of the height of a step.
/// </summary>
/// <param name="followRate">How quickly each filter follows: the part of the way that it makes good in a second.</param>
sealed class EyeHeight(float followRate)
{
    /// <summary>More than a step is a new place.</summary>
    const float MostMetres = 0.6f;

    float feet;
    float firstLag;
    float secondLag;

    /// <summary>How far the eyes are from where the feet would have them, in metres.</summary>
    public float Lag => firstLag + secondLag;

    public void Reset(float feetHeight)
    {
        feet = feetHeight;
        firstLag = 0;
        secondLag = 0;
    }

    /// <summary>Once a frame, when the feet have moved. In the air the eyes fly with the feet.</summary>
    public void Follow(float feetHeight, bool isOnGround, float seconds)
    {
        float rise = feetHeight - feet;
        feet = feetHeight;
        if (MathF.Abs(rise) > MostMetres)
        {
            Reset(feetHeight);
            return;
        }

        float kept = MathF.Exp(-followRate * seconds);
        float firstBefore = firstLag;
        firstLag = (isOnGround ? firstLag - rise : firstLag) * kept;
        float passedOn = firstLag - firstBefore + rise;
        secondLag = (isOnGround ? secondLag - passedOn : secondLag) * kept;
    }
}

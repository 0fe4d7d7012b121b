namespace Quorvane.Zandrove.Player;

/// <summary>Keeps the eyes steady while the feet jump from step to step.</summary>
sealed class EyeHeight(float followRate)
{
    /// <summary>More than a step is a new place.</summary>
    const float MostMetres = 0.6f;

    float feet;

    /// <summary>How far the eyes are from where the feet would have them, in metres.</summary>
    public float Lag { get; private set; }

    public void Reset(float feetHeight)
    {
        feet = feetHeight;
        Lag = 0;
    }

    public void Follow(float feetHeight, bool isOnGround, float seconds)
    {
        float rise = feetHeight - feet;
        feet = feetHeight;
        if (MathF.Abs(rise) > MostMetres)
            Lag = 0;
        else if (isOnGround)
            Lag -= rise;
        Lag = Math.Clamp(Lag * MathF.Exp(-followRate * seconds), -MostMetres, MostMetres);
    }
}

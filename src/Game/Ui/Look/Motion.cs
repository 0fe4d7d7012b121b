namespace Quorvane.Zandrove.Look;

/// <summary>How things move: at once when the player acts, gently when the game does.</summary>
public static class Motion
{
    /// <summary>Seconds for answers to the player: hover, press, a chosen tab.</summary>
    public const float Answer = 0.08f;

    /// <summary>Panels and dialogs that open.</summary>
    public const float Open = 0.16f;

    /// <summary>What the game announces: a result, a reward.</summary>
    public const float Announce = 0.4f;

    /// <summary>Starts fast and settles: for what comes. Takes and gives 0 to 1.</summary>
    public static float Arrive(float t)
    {
        float left = 1 - Math.Clamp(t, 0, 1);
        return 1 - (left * left * left);
    }

    /// <summary>Starts slowly and speeds up: for what goes.</summary>
    public static float Leave(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t;
    }

    /// <summary>Soft at both ends: for what moves in sight.</summary>
    public static float Move(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - (2 * t));
    }

    /// <summary>Goes a little too far and comes back: for a mark that wants to be seen.</summary>
    public static float Pop(float t)
    {
        const float beyond = 1.7f;
        t = Math.Clamp(t, 0, 1) - 1;
        return 1 + (t * t * (((beyond + 1) * t) + beyond));
    }
}

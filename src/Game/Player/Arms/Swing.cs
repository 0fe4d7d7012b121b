namespace Quorvane.Zandrove.Player;

/// <summary>A value with weight: it sets out late, goes a little too far and comes to rest. Its way is the same at any frame rate.</summary>
struct Swing
{
    /// <summary>Share of a swing that is lost on the way: it overshoots by an eighth.</summary>
    const float Damping = 0.55f;

    float speed;

    public float Value { get; private set; }

    /// <param name="rate">Swings a second.</param>
    public void Follow(float target, float rate, float seconds)
    {
        float turns = MathF.Tau * rate;
        float damped = turns * MathF.Sqrt(1 - (Damping * Damping));
        float left = MathF.Exp(-Damping * turns * seconds);
        var (sin, cos) = MathF.SinCos(damped * seconds);
        float off = Value - target;
        Value = target + (left * ((off * cos) + ((speed + (Damping * turns * off)) / damped * sin)));
        speed = left * ((speed * cos) - (((turns * turns * off) + (Damping * turns * speed)) / damped * sin));
    }
}

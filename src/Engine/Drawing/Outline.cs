namespace Quorvane.Engine;

/// <summary>A line around all that a renderer shows. Walls hide it like the thing itself.</summary>
/// <param name="Width">In pixels of a picture with 720 rows. It grows with larger ones, and never gets thinner.</param>
public readonly record struct Outline(Color Color, float Width);

namespace Quorvane.Engine;

/// <summary>A line around all that a renderer shows.</summary>
/// <param name="Width">In pixels of a picture with 720 rows. It grows with larger ones, and never gets thinner.</param>
/// <param name="Group">Any number. Renderers with the same one, such as those of somebody and their gun, have one line around all of them.</param>
/// <param name="IsThroughWalls">Else they hide it like the thing itself.</param>
/// <param name="Veil">How much of the colour also lies over the thing itself, from 0 to 1.</param>
/// <param name="Shade">With a line through walls: how much of the colour lies over what hides the thing, from 0 to 1.</param>
public readonly record struct Outline(Color Color, float Width, int Group = 0, bool IsThroughWalls = false, float Veil = 0, float Shade = 0);

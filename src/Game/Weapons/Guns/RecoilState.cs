namespace Quorvane.Zandrove.Weapons;

/// <summary>How far a gun's shots go beside its aim. Degrees.</summary>
/// <param name="Vertical">Positive lifts the shot.</param>
/// <param name="Horizontal">Positive turns it to the right.</param>
/// <param name="Spread">How far it may miss that point.</param>
public readonly record struct RecoilState(float Vertical, float Horizontal, float Spread);

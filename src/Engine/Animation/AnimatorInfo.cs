namespace Quorvane.Engine;

/// <summary>A state of an animator's layer, as it was at the last evaluation.</summary>
/// <param name="Hash">Of its name; 0 when there is no such state.</param>
/// <param name="Time">How often the state has played, with the fraction of the running turn.</param>
/// <param name="Length">Seconds of one turn at speed 1.</param>
/// <param name="Speed">With everything that multiplies it.</param>
public readonly record struct AnimatorStateInfo(int Hash, float Time, float Length, float Speed);

/// <summary>A running cross-fade.</summary>
/// <param name="Hash">Of the transition's name; 0 for a fade that code began, and for transitions without a name.</param>
/// <param name="Progress">From 0 to 1.</param>
public readonly record struct AnimatorTransitionInfo(int Hash, float Progress, float Seconds);

namespace Quorvane.Engine;

/// <summary>How a clip begins and ends.</summary>
/// <param name="Loops">It begins again at its end, until it is stopped.</param>
/// <param name="Offset">Seconds that are left out at the beginning.</param>
/// <param name="Length">Seconds after which it stops; 0 means when it is over.</param>
/// <param name="FadeIn">Seconds until it has its full loudness.</param>
/// <param name="Delay">Seconds from the frame's start until it begins, exact to the sample. Null means as soon as possible.</param>
readonly record struct ClipStart(bool Loops = false, float Offset = 0, float Length = 0, float FadeIn = 0, float? Delay = null);

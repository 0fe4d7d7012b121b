namespace Quorvane.Zandrove.App.Bench.Evening;

/// <summary>What a game tells at the end of an evening that it has played by itself.</summary>
/// <param name="Places">The frames in matches, in the menu, and on the ways between them.</param>
/// <param name="Megabytes">Of memory in use, in the menu after each match.</param>
sealed record EveningFigures(PlaceFigures[] Places, double[] Megabytes);

/// <param name="Slowest">The slowest first.</param>
sealed record PlaceFigures(string Name, int Frames, int LongOnes, double Median, double NinetyNine, SlowFrame[] Slowest, SlowFrame? Heaviest);

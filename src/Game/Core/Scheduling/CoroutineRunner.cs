namespace Quorvane.Zandrove;

/// <summary>Runs the routines of classes that are no components themselves. They end with the scene.</summary>
public sealed class CoroutineRunner : LazySingleton<CoroutineRunner>;

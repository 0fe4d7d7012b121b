namespace Quorvane.Data;

/// <summary>An asset is missing or wrong. The message is one line that names the file, what is wrong and what to do.</summary>
public sealed class AssetException(string message, Exception? inner = null) : Exception(message, inner);

/*
 * Derives the path of the Release build from the folder that holds the assets.
 */
using Quorvane.Data;

namespace Quorvane.Backend.Tests.Support;

static class ServerProgram
{
    /// <summary>The program that <c>./run</c> starts.</summary>
    public static string File => Path.Combine(Path.GetDirectoryName(AssetFolder.Path)!, "src/App/bin/Release/net10.0/Zandrove.dll");
}

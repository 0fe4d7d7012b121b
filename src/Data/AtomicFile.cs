namespace Quorvane.Data;

/// <summary>Writes files so that a crash or a power cut leaves either the old content or the new one, never half of it.</summary>
public static class AtomicFile
{
    /// <param name="path">An existing file is replaced.</param>
    /// <param name="content">All of the new content.</param>
    /// <param name="forOwnerOnly">Nobody else on the machine may read the file.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool forOwnerOnly = false)
    {
        string draft = $"{path}.new";
        File.Delete(draft);   // one that a crash left behind would keep its rights
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (forOwnerOnly && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;   // Windows keeps a user's folder private by itself
        using (var file = new FileStream(draft, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        File.Move(draft, path, overwrite: true);
    }
}

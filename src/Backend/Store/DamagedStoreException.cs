namespace Quorvane.Backend;

/// <summary>The store's file can't be read. Whatever players own is in it, so nothing is done about it by itself.</summary>
public sealed class DamagedStoreException(string file, Exception inner) : Exception(
    $"{file} is damaged ({inner.Message}). Put a copy of it back, or rename it: then the server begins without accounts, things and friends.", inner)
{
    public string File => file;

    /// <summary>Renames the file, so that the next start makes a new one.</summary>
    /// <returns>Its new name.</returns>
    public string SetAside()
    {
        int number = 1;
        while (System.IO.File.Exists($"{file}.damaged{number}"))
            number++;
        string aside = $"{file}.damaged{number}";
        System.IO.File.Move(file, aside);

        // What wasn't in it yet would be taken for the new one's.
        foreach (string part in (string[])["-wal", "-shm"])
        {
            if (System.IO.File.Exists(file + part))
                System.IO.File.Move(file + part, aside + part);
        }

        return aside;
    }
}

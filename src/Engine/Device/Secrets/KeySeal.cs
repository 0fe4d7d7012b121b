/*
 * Encrypts and decrypts with AES-GCM under a 32-byte key that lies in a file. Encrypt gets the key
 * from FindOrMakeKey, which prefers keyFolder and falls back on lastResort, and keeps it in ownKey
 * for later calls. Decrypt makes no key and doesn't look at ownKey: it reads both folders afresh,
 * since the key of either may have sealed the bytes.
 */
using System.Runtime.Versioning;
using System.Security.Cryptography;

namespace Quorvane.Engine;

/// <summary>With a random key of the user's, which is made when something is first sealed.</summary>
[UnsupportedOSPlatform("windows")]
sealed class KeySeal(string keyFolder, string lastResort, Action<string> warn) : Seal
{
    const int KeyBytes = 32;
    const string FileName = "log-in.key";

    static readonly int NonceBytes = AesGcm.NonceByteSizes.MaxSize;
    static readonly int TagBytes = AesGcm.TagByteSizes.MaxSize;

    byte[]? ownKey;

    public override string Key => $"the key that sealed them, which was {Path.Combine(keyFolder, FileName)}";

    protected override byte[] Encrypt(byte[] content, byte[] name)
    {
        // Nonce, tag, then ciphertext as long as the content: 12 + 16 + 20 = 48 bytes for a
        // content of 20. Decrypt cuts at the same places, so another order would make stored texts
        // unreadable.
        byte[] bytes = new byte[NonceBytes + TagBytes + content.Length];
        Span<byte> nonce = bytes.AsSpan(0, NonceBytes);
        // GCM loses its protection if a nonce repeats under one key.
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(ownKey ??= FindOrMakeKey(), TagBytes);
        // The name goes into the tag but not into the bytes, so Decrypt fails under another name
        // just as for damage.
        cipher.Encrypt(nonce, content, bytes.AsSpan(NonceBytes + TagBytes), bytes.AsSpan(NonceBytes, TagBytes), name);
        return bytes;
    }

    protected override byte[]? Decrypt(byte[] bytes, byte[] name)
    {
        // Anything shorter would give the content a negative length; exactly 28 bytes is an empty
        // content.
        if (bytes.Length < NonceBytes + TagBytes)
            return null;
        foreach (string folder in (string[])[keyFolder, lastResort])
        {
            if (Read(folder) is not { } key)
                continue;
            try
            {
                byte[] content = new byte[bytes.Length - NonceBytes - TagBytes];
                using var cipher = new AesGcm(key, TagBytes);
                cipher.Decrypt(bytes.AsSpan(0, NonceBytes), bytes.AsSpan(NonceBytes + TagBytes), bytes.AsSpan(NonceBytes, TagBytes), content, name);
                return content;
            }
            catch (AuthenticationTagMismatchException)
            {
                // Damaged, or the other key's.
            }
        }

        return null;
    }

    byte[] FindOrMakeKey()
    {
        try
        {
            // Read turns its failures into null, so what is caught here comes from Make. If both
            // folders are the same, it goes on to Encrypt's caller.
            return Read(keyFolder) ?? Make(keyFolder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException && keyFolder != lastResort)
        {
            warn($"Whoever gets {lastResort} can read the log-ins in it, since {keyFolder} takes no key: {e.Message}");
            return Read(lastResort) ?? Make(lastResort);
        }
    }

    static byte[]? Read(string folder)
    {
        try
        {
            byte[] key = File.ReadAllBytes(Path.Combine(folder, FileName));
            return key.Length == KeyBytes ? key : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Another window may make one in the same moment: the first one counts.</summary>
    static byte[] Make(string folder)
    {
        string path = Path.Combine(folder, FileName), draft = $"{path}.{Guid.NewGuid():N}";
        Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        byte[] key = RandomNumberGenerator.GetBytes(KeyBytes);
        AtomicFile.Write(draft, key, forOwnerOnly: true);
        try
        {
            // Without overwriting, this fails if a key is already there. The draft is complete by
            // now, so nobody reads half a key.
            File.Move(draft, path);
            return key;
        }
        catch (IOException) when (File.Exists(path))
        {
            if (Read(folder) is { } first)
                return first;
            File.Move(path, $"{draft}.damaged");   // it opens nothing any more
            File.Move(draft, path);
            return key;
        }
        finally
        {
            File.Delete(draft);
        }
    }
}

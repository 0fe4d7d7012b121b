/*
 * The store of passwords is tested through real files in a temporary folder, with the data and the
 * key in separate places. Keep and Read each start a World of their own and dispose of it, so a
 * value can only pass from one to the other through the disk. By moving, deleting or blocking the
 * key folder between these calls, the tests show what becomes of a password without its key.
 * IsLost tells an entry that cannot be opened from one that opens.
 */
using System.Text.Json;
using Xunit;

namespace Quorvane.Engine.Tests;

/// <summary>Players copy their data folder, or send it to somebody who helps them. Passwords must be of no use there.</summary>
public sealed class CredentialsTests : IDisposable
{
    const string Password = "correct horse";
    const string KeepsKey = "Windows keeps the key itself, not in a file.";

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly ListLogger log = new();

    string Data => Path.Join(folder, "data");

    /// <summary>
    /// Two levels deep, so that a test can block the key folder by putting a file in the place of
    /// \"state\".
    /// </summary>
    string Keys => Path.Join(folder, "state", "game");

    string Stored => Path.Join(Data, "credentials.json");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_password_opens_with_the_key_alone_and_is_back_with_it()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), KeepsKey);
        Keep("password", Password);
        Assert.DoesNotContain(Password, File.ReadAllText(Stored), StringComparison.Ordinal);
        Assert.Equal((Password, false), Read("password"));
        if (!OperatingSystem.IsWindows())
        {
            const UnixFileMode owner = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            // The owner alone may read and write both files; the folder needs the execute bit as
            // well to be entered. Single also checks that just one key file was made.
            Assert.Equal((owner, owner, owner | UnixFileMode.UserExecute), (File.GetUnixFileMode(Stored), File.GetUnixFileMode(Directory.GetFiles(Keys).Single()), File.GetUnixFileMode(Keys)));
        }

        string away = $"{Keys} away";
        Directory.Move(Keys, away);
        // The entry still exists but cannot be opened: no password is returned, and it counts as
        // lost.
        Assert.Equal((null, true), Read("password"));
        Keep("other", "new");   // which makes a new key
        Assert.Equal((null, true), Read("password"));
        // Adding another entry overwrote nothing, so no copy may have been put aside. The lock
        // file is not counted.
        Assert.Single(Directory.GetFiles(Data, "credentials.json*"), static file => !file.EndsWith(".lock", StringComparison.Ordinal));

        // The new key makes room for the old one. What was sealed with the old key opens again,
        // and what was sealed with the new one is now lost.
        Directory.Delete(Keys, recursive: true);
        Directory.Move(away, Keys);
        Assert.Equal((Password, false), Read("password"));
        Assert.Equal((null, true), Read("other"));
    }

    [Fact]
    public void What_takes_the_place_of_a_lost_password_leaves_it_in_a_file_aside()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), KeepsKey);
        Keep("password", Password);
        byte[] before = File.ReadAllBytes(Stored);
        Directory.Delete(Keys, recursive: true);
        // No key opens the old entry any more, and this replaces it. The file as it was before
        // must remain, byte for byte, under another name.
        Keep("password", "new");
        Assert.Equal(("new", false), Read("password"));
        Assert.Equal(before, File.ReadAllBytes($"{Stored}.damaged1"));
    }

    [Fact]
    public void A_damaged_password_costs_no_other_one()
    {
        Keep("first", Password);
        Keep("second", Password);
        Dictionary<string, string> texts = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(Stored))!;
        // Both entries were sealed with the same key and hold the same password. That the copy
        // still doesn't open shows that a sealed text is bound to the name it was stored under.
        texts["first"] = texts["second"];   // somebody else's in the place of one's own
        File.WriteAllText(Stored, JsonSerializer.Serialize(texts));
        Assert.Equal((null, true), Read("first"));
        Assert.Equal((Password, false), Read("second"));
    }

    [Fact]
    public void Passwords_of_earlier_versions_are_sealed_at_the_next_start()
    {
        Directory.CreateDirectory(Data);
        // One value is plain text. The other begins like a sealed one but isn't, and must be taken
        // as the password it is.
        File.WriteAllText(Stored, JsonSerializer.Serialize(new Dictionary<string, string> { ["password"] = Password, ["odd"] = "sealed:!" }));
        Assert.Equal((Password, false), Read("password"));
        // Reading alone was enough to seal the file; nobody called Commit in this test.
        Assert.DoesNotContain(Password, File.ReadAllText(Stored), StringComparison.Ordinal);
        Assert.Equal((Password, false), Read("password"));
        Assert.Equal(("sealed:!", false), Read("odd"));
        Assert.Empty(log.Lines);
    }

    [Fact]
    public async Task Windows_that_start_in_the_same_moment_make_one_key()
    {
        for (int round = 0; round < 20; round++)
        {
            // Both threads set their value first and meet here, so that their commits start as
            // close together as possible. Twenty rounds raise the chance of a collision.
            using var moment = new Barrier(2);
            await Task.WhenAll(Task.Run(() => Change("first")), Task.Run(() => Change("second")));
            // Both can be read only if they were sealed with the same key and neither commit
            // dropped the entry of the other.
            Assert.Equal((Password, Password), (Read("first").Password, Read("second").Password));
            // The next round has to start without a key and without data.
            Directory.Delete(folder, recursive: true);

            void Change(string window)
            {
                using World world = Start();
                world.Device.Credentials[window] = Password;
                moment.SignalAndWait(TimeSpan.FromSeconds(30));
                // A commit may return false while the other window is busy, so it is tried again
                // until it succeeds.
                Assert.True(Patience.Until(world.Device.Credentials.Commit));
            }
        }

        // The last round removed the folder, and Dispose would throw if it were missing.
        Directory.CreateDirectory(folder);
    }

    /// <summary>Some systems let nobody write to the home folder. The game has its data elsewhere then, and a new account at each start would be worse.</summary>
    [Fact]
    public void Where_no_key_can_be_kept_players_keep_their_account_and_the_log_warns()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), KeepsKey);
        // A file where a folder is needed: the key folder cannot be created below it.
        File.WriteAllText(Path.Join(folder, "state"), "");
        Keep("password", Password);
        // Keeping the password succeeds in spite of this and leaves exactly one line in the log.
        Assert.Contains("can read the log-ins", Assert.Single(log.Lines), StringComparison.Ordinal);
        Assert.Equal((Password, false), Read("password"));
    }

    /// <summary>
    /// Each call gives a new World on the same folders, as a restart of the game would. They share
    /// the log, so its lines add up over a test.
    /// </summary>
    World Start() => new(new WorldOptions { DataFolder = Data, KeyFolder = Keys, Log = log });

    void Keep(string key, string text)
    {
        using World world = Start();
        world.Device.Credentials[key] = text;
        // Nobody competes for the file here, so the first attempt has to succeed.
        Assert.True(world.Device.Credentials.Commit());
    }

    (string? Password, bool IsLost) Read(string key)
    {
        using World world = Start();
        // Both answers come from the same World, before it is disposed of at the end of the
        // method.
        return (world.Device.Credentials[key], world.Device.Credentials.IsLost(key));
    }
}

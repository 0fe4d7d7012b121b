/*
 * Checks how ServicesLogIn keeps a player's name and password on disk. The tests work on a
 * temporary folder, and the helpers open a new World over it for each step and dispose it again.
 * What one step knows of another therefore comes from the files alone, as between two starts of
 * the game. Between the steps a test deletes or puts back one of these files and then compares
 * what is read.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.WebSocket;

public sealed class ServicesLogInTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no test finds the files of
    /// another.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("log-in-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Many delete that file when the game looks wrong. Their account, and all they own, was gone with it.</summary>
    [Fact]
    public void Whoever_deletes_their_settings_is_still_the_same_player()
    {
        // The folder is still empty here, so this first Read makes up an account. The comparison
        // below covers both name and password.
        var before = Read("server");
        File.Delete(Path.Join(folder, "preferences.json"));
        Assert.Equal(before, Read("server"));
    }

    /// <summary>They lie in two files, and only one of them may have been written.</summary>
    [Fact]
    public void A_name_comes_with_its_own_password()
    {
        string preferences = Path.Join(folder, "preferences.json");
        SignIn("ann", "first secret");
        byte[] old = File.ReadAllBytes(preferences);
        SignIn("bob", "second secret");
        // Now one file is from ann's time and the other from bob's. A mixture such as ("ann",
        // "second secret") would open no account, so the pair has to come whole from the later
        // sign-in.
        File.WriteAllBytes(preferences, old);
        Assert.Equal(("bob", "second secret"), Read("server"));
    }

    [Fact]
    public void The_own_server_knows_its_players_at_every_port()
    {
        var before = Read("127.0.0.1:2222", "own");
        Assert.Equal(before, Read("127.0.0.1:2223", "own"));
        // Without "own" the account belongs to the address with its port, so 2223 gets a different
        // one.
        Assert.NotEqual(before, Read("127.0.0.1:2223"));
    }

    [Fact]
    public void Whoever_played_at_another_port_before_it_was_kept_for_the_own_server_keeps_their_account()
    {
        // The order matters: the account is first made under the address alone, then found by the
        // first Read for "own". Port 2222 never had an account, so the last line passes only if
        // that Read also kept it under "own".
        var before = Read("127.0.0.1:2223");
        Assert.Equal(before, Read("127.0.0.1:2223", "own"));
        Assert.Equal(before, Read("127.0.0.1:2222", "own"));
    }

    /// <summary>The game would have made up a new player, as if the old one had never been.</summary>
    [Fact]
    public void Whoever_lost_the_key_to_their_password_is_asked_for_it_at_each_start()
    {
        SignIn("ann", "secret");
        File.Delete(Path.Join(folder, "log-in.key"));
        // Two starts, because the first must not leave anything behind that makes the second look
        // signed in or new.
        for (int start = 0; start < 2; start++)
            Assert.Equal((true, "ann"), State());
        SignIn("ann", "secret");
        Assert.Equal((false, "ann"), State());
        Assert.Equal(("ann", "secret"), Read("server"));

        (bool IsSignedOut, string? Name) State()
        {
            using var world = new World(new WorldOptions { DataFolder = folder, RealTime = TimeProvider.System });
            using (world.Enter())
                return (new ServicesLogIn("server", 1).IsSignedOut, new ServicesLogIn("server", 1).TypedName);
        }
    }

    /// <summary>Nobody could type that secret again. The own server lies in the same folder, so it takes another one.</summary>
    [Fact]
    public void Whoever_moves_to_another_machine_is_the_same_player_on_their_own_server()
    {
        var before = Read("server");
        File.Delete(Path.Join(folder, "log-in.key"));
        (string Name, string Secret)? told = null;
        // A refused renewal must change nothing: the second call begins with the same assertion
        // that only a renewal is needed. It also overwrites told, so the comparison below is with
        // the secret that was taken.
        Assert.False(Renew(takes: false));
        Assert.True(Renew(takes: true));
        Assert.Equal(told, Read("server"));
        Assert.Equal(before.Token, told!.Value.Name);
        Assert.NotEqual(before.Password, told.Value.Secret);

        bool Renew(bool takes)
        {
            using var world = new World(new WorldOptions { DataFolder = folder, RealTime = TimeProvider.System });
            using (world.Enter())
            {
                var logIn = new ServicesLogIn("server", 1);
                Assert.Equal((true, true), (logIn.NeedsOnlyRenewal, logIn.IsSignedOut));
                // The callback plays the server: it gets the name with a newly made secret and
                // answers whether it takes them.
                bool isNew = logIn.Renew((name, secret) =>
                {
                    told = (name, secret);
                    return Task.FromResult(takes);
                }).GetAwaiter().GetResult();
                Assert.Equal(!takes, logIn.IsSignedOut);
                return isNew;
            }
        }
    }

    void SignIn(string token, string password)
    {
        using var world = new World(new WorldOptions { DataFolder = folder, RealTime = TimeProvider.System });
        // ServicesLogIn is handed no world, so it is made and used while this one is entered.
        using (world.Enter())
            new ServicesLogIn("server", 1).Keep(token, password);
    }

    (string Token, string Password) Read(string server, string? keptFor = null)
    {
        using var world = new World(new WorldOptions { DataFolder = folder, RealTime = TimeProvider.System });
        using (world.Enter())
            return new ServicesLogIn(server, 1, keptFor).Read();
    }
}

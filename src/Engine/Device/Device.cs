using System.Diagnostics;
using System.Text;
using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>What the game keeps on the machine, and what it may ask of it.</summary>
public sealed class Device
{
    readonly World world;

    internal Device(World world)
    {
        this.world = world;
        FilePicker = new DesktopFilePicker();
        string? folder = world.Options.DataFolder;
        DataFolder = (folder == null ? Directory.CreateTempSubdirectory("zandrove-") : Directory.CreateDirectory(folder)).FullName;
        Preferences = new TextStore(Path.Combine(DataFolder, "preferences.json"), null, world);
        Credentials = new TextStore(Path.Combine(DataFolder, "credentials.json"), Seal.OfUser(world.Options.KeyFolder ?? DataFolder, DataFolder, Warn), world);
        world.Disposing += () =>
        {
            Preferences.FinishCommits();
            Credentials.FinishCommits();
            if (folder == null)
                Directory.Delete(DataFolder, recursive: true);
        };

        void Warn(string text) => world.Log.LogWarning("{Text}", text);
    }

    /// <summary>Where the game keeps its files. Without <see cref="WorldOptions.DataFolder"/> it is fresh and goes with the world.</summary>
    public string DataFolder { get; }

    /// <summary>Settings and the like. Everybody who uses this machine's account may read them.</summary>
    public TextStore Preferences { get; }

    /// <summary>What the player signs in with. Only their own account on this machine can read it, also when others get the file.</summary>
    public TextStore Credentials { get; }

    /// <summary>Stays the same as long as the data folder does.</summary>
    public string Id => field ??= ReadOrMakeId();

    public PlatformKind Platform => world.Options.Platform;

    public bool IsMobile => Platform != PlatformKind.Desktop;

    /// <summary>Such as "1.0.0". Players with different versions don't meet.</summary>
    public static string GameVersion { get; } = typeof(Device).Assembly.GetName().Version!.ToString(3);

    /// <summary>How much memory the game may use.</summary>
    public int MemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The screen doesn't go dark, and the machine doesn't fall asleep, though nobody touches it. The window sees to that.</summary>
    public bool KeepsScreenOn { get; set; }

    /// <summary>The game covers the whole screen, at the resolution that the desktop has. The window sees to that.</summary>
    public bool IsFullScreen { get; set; }

    /// <summary>
    /// Each picture waits until the screen has shown the one before. Without that, the player sees sooner what the hand does, but some pictures
    /// are torn. The window sees to that.
    /// </summary>
    public bool WaitsForScreen { get; set; } = true;

    /// <summary>Lets the player choose a file. A test puts its own here.</summary>
    public IFilePicker FilePicker { get; set; }

    /// <summary>Null where nobody shows videos for a reward, as on every computer.</summary>
    public IVideoAds? VideoAds { get; set; }

    /// <summary>Opens a web address in the browser. A test puts its own action here.</summary>
    public Action<Uri> Browser { get; set; } = static address =>
        Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose();

    /// <summary>
    /// Shows a web page in the browser. Anything but a web address is refused, since the system would start programs for
    /// some. False if it couldn't be opened; the log says why.
    /// </summary>
    public bool OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? page) || (page.Scheme != Uri.UriSchemeHttps && page.Scheme != Uri.UriSchemeHttp))
        {
            world.Log.LogError("\"{Address}\" is not a web address and was not opened", address);
            return false;
        }

        try
        {
            Browser(page);
            return true;
        }
        catch (Exception e)
        {
            world.Log.LogError(e, "No browser could open {Address}", address);
            return false;
        }
    }

    /// <summary>The folder of a program's data in the user's account. It may not exist yet.</summary>
    public static string UserFolder(string program) =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), program);

    /// <summary>The folder of a program's keys, for <see cref="WorldOptions.KeyFolder"/>. Windows keeps them itself.</summary>
    public static string UserKeyFolder(string program)
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
        if (OperatingSystem.IsMacOS())
            return Path.Combine(home, "Library", "Preferences", program);
        string? state = Environment.GetEnvironmentVariable("XDG_STATE_HOME");
        return Path.Combine(Path.IsPathRooted(state) ? state : Path.Combine(home, ".local", "state"), program);
    }

    string ReadOrMakeId()
    {
        string path = Path.Combine(DataFolder, "device-id");
        const string copy = "device-id";
        if (File.Exists(path) && Guid.TryParse(File.ReadAllText(path), out Guid known))
        {
            // The settings are kept under it, so they keep it, too: otherwise a damaged file would lose them all.
            if (Preferences[copy] != known.ToString("N"))
                KeepCopy(known.ToString("N"));
            return known.ToString("N");
        }

        // A world without real time repeats its run exactly, ids included.
        string id = Preferences[copy] ?? (world.Options.RealTime == null ? world.Random.NewId() : Guid.NewGuid()).ToString("N");
        KeepCopy(id);
        try
        {
            AtomicFile.Write(path, Encoding.ASCII.GetBytes(id));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            world.Log.LogError("This machine gets another id next time, since {File} can't be written: {Reason}", path, e.Message);
        }

        return id;

        void KeepCopy(string id)
        {
            Preferences[copy] = id;
            Preferences.Commit();
        }
    }
}

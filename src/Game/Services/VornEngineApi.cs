using Quorvane.Engine;
using Quorvane.RpcSupport;
using Quorvane.Vorn;

namespace Quorvane.Zandrove;

/// <summary>Starts the services SDK in the current world, and keeps what the game was started for.</summary>
public static class VornEngineApi
{
    static readonly Slot<LaunchIntentParams> Launch = new();

    public static Platform PlatformCode => World.Current.Device.Platform switch
    {
        PlatformKind.Android => Platform.Android,
        PlatformKind.IPhone => Platform.Ios,
        _ => Platform.Unknown,
    };

    public static bool HasLaunchParams => Launch.Value != null;

    /// <summary>Makes <c>VornClient.Instance</c>, which lives as long as the world. It doesn't connect yet.</summary>
    /// <exception cref="VornException">It runs already.</exception>
    public static void Init()
    {
        if (VornClient.IsInitialized)
            throw new VornException("The services SDK runs already in this world. Ask VornClient.IsInitialized first.");

        World world = World.Current;
        VornSettings settings = VornSettings.Instance;
        var log = new TaggedLog("Vorn", world.Log);
        string folder = world.Device.DataFolder;
        var client = new VornClient(
            new VornClientSettings
            {
                GameId = settings.GameId,
                GameVersion = Device.GameVersion,
                Platform = PlatformCode,
                CacheDirectory = Path.Join(folder, "cache"),
                CertificateCheck = new KnownServers(Path.Join(folder, "known-servers"), log).CheckOf,
            },
            log)
        {
            PrimaryHost = settings.PrimaryHost,
            FallbackHost = settings.FallbackHost,
            ServicePort = settings.Port,
        };
        VornInstances.Set(client);
        new SceneObject("Vorn").Add(new VornEngineBridge(client)).Owner.SurviveSceneChange();
    }

    public static void SetLaunchParams(LaunchIntentParams? launch) => Launch.Value = launch;

    /// <summary>What the game was started for, once: the next caller gets none.</summary>
    public static LaunchIntentParams? TakeLaunchParams()
    {
        LaunchIntentParams? launch = Launch.Value;
        Launch.Value = null;
        return launch;
    }
}

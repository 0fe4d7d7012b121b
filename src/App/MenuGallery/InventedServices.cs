using System.Text;
using System.Threading.Channels;
using Quorvane.Engine;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>
/// The other end of the services' line for pages of the gallery. It lets the player in with an invented profile and answers requests as the
/// page that is open says; what the page doesn't know gets an empty answer.
/// </summary>
sealed class InventedServices : IServicesSocket
{
    static readonly Slot<InventedServices> Installed = new();

    readonly Channel<string?> incoming = Channel.CreateUnbounded<string?>();
    ScramblingKey? key;

    /// <summary>Null before the first page.</summary>
    public static InventedServices? Current => Installed.Value;

    /// <summary>Everything that the game says after its log-in.</summary>
    public event Action<FoxieMessage>? Heard;

    public bool IsOpen { get; private set; }

    public DateTimeOffset? ServerTime => null;

    /// <summary>By the request's type. A page replaces those of the page before. Null: the answer is still on its way.</summary>
    public Dictionary<string, Func<FoxieMessage, FoxieMessage?>> Answers { get; } = [];

    /// <summary>What the player is when the page opens. A whole one: see <see cref="ProfileKeys"/>.</summary>
    public FoxieMessage Profile { get; private set; } = [];

    /// <summary>The world's, from its first page on.</summary>
    public static InventedServices For(FoxieMessage profile)
    {
        InventedServices services = Installed.Value ??= new InventedServices();
        services.Answers.Clear();
        services.Profile = profile;
        profile[FoxieMessage.TypeKey] = FoxieTypes.Profile;
        if (FoxieVorn.Instance == null)
            FoxieVorn.Install(() => services, new ServicesLogIn("gallery", 1)).Connect();
        else
            services.Push(profile);

        // The page's first frame has it already.
        FoxieVorn.Instance!.Profile.Set(FoxieMessage.FromJson(profile.ToJson())!);
        return services;
    }

    /// <summary>Something that happens by itself.</summary>
    public void Push(FoxieMessage message)
    {
        if (key != null)
            incoming.Writer.TryWrite(Fudge.FrameStart + Fudge.ScrambleForGame(message.ToJson(), key) + Fudge.FrameEnd);
    }

    public Task Connect(CancellationToken cancellation)
    {
        (IsOpen, key) = (true, null);   // the first message is the log-in again
        return Task.CompletedTask;
    }

    public Task Send(string text, CancellationToken cancellation)
    {
        if (key == null)
        {
            key = new ScramblingKey(FoxieMessage.FromJson(Encoding.ASCII.GetBytes(text))!.FindText("token")!, World.Current.Clock);
            Push(Profile);
            return Task.CompletedTask;
        }

        foreach (FoxieMessage request in Fudge.GetFromGame(text, key)!.FindList(FoxieTypes.BatchKey)!.Cast<FoxieMessage>())
        {
            Heard?.Invoke(request);
            if (request.RequestId is not { } id)
                continue;
            if ((Answers.TryGetValue(request.Type!, out var make) ? make(request) : []) is not { } answer)
                continue;
            answer[FoxieMessage.TypeKey] = request.Type;
            answer[FoxieMessage.RequestIdKey] = id;
            Push(answer);
        }

        return Task.CompletedTask;
    }

    public async Task<string?> Receive(CancellationToken cancellation) => await incoming.Reader.ReadAsync(cancellation);

    public Task Close()
    {
        IsOpen = false;
        incoming.Writer.TryWrite(null);
        return Task.CompletedTask;
    }

    /// <summary>The faces that lie beside the services' data, and levels by their names.</summary>
    public Task<byte[]?> LoadPicture(string id, CancellationToken cancellation) => Task.FromResult(
        Assets.Exists($"data/backend/avatars/{id}.png") ? Assets.Load<Picture>($"data/backend/avatars/{id}.png").ToPng()
        : Assets.Exists($"levels/{id}/full-screen.png") ? Assets.Load<Picture>($"levels/{id}/full-screen.png").ToPng()
        : null);

    public void Dispose()
    {
        // The world ends with its line.
    }
}

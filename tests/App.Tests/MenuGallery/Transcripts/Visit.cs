using System.Diagnostics;
using System.Numerics;
using System.Text;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>A fresh page of the gallery, and what the player does there.</summary>
sealed class Visit : IDisposable
{
    /// <summary>Frames in which everything comes to rest.</summary>
    const int ToRest = 60;

    /// <summary>A longer value is a picture.</summary>
    const int MostLetters = 200;

    static readonly string[] Usual = ["hover", "click"];

    /// <summary>Some sounds have several clips, and luck chooses.</summary>
    static readonly char[] Variants = ['_', '1', '2', '3'];

    readonly TestScreen screen;
    readonly ScreenReader reader;
    readonly List<string> asked = [];
    readonly List<string> heard = [];

    public Visit(string page)
    {
        screen = new TestScreen($"Gallery {page}");
        var faces = new Faces();
        reader = new ScreenReader(screen.World, faces);
        AvatarImage.Loader = face => Task.FromResult(faces.Draw(face));
        AudioManager.Instance.Played += clip => heard.Add(clip[(clip.LastIndexOf('/') + 1)..].TrimEnd(Variants));
        screen.World.Device.Browser = address => asked.Add($"opens {address.AbsoluteUri}");

        // Nobody moves the relay: who looks for a match goes on looking.
        var relay = new MemoryRelay(new RelayServerOptions(), screen.World.Clock, seed: 1, new LineQuality(0, 0, 0), screen.World.Log);
        RelayNetwork.Install(new RelayClient(relay.CreateLine(), screen.World.Clock, screen.World.Log));
        InventedServices.Current!.Heard += request => asked.Add($"asks {Tell(request)}");
        screen.Until(static () => World.Current.FindComponent<LoginDialog>() != null || (MainController.Instance != null && MainController.WhenReady().IsCompleted), 10);
        screen.Step(2 * ToRest);
        AwaitPictures();
        Shown = reader.Read();
    }

    /// <summary>After the last step.</summary>
    public List<string> Shown { get; private set; }

    /// <summary>A line with the sounds since the last step began; none for those that every click has.</summary>
    public string[] Heard => heard.Except(Usual).ToArray() is { Length: > 0 } told ? [$"hears {string.Join(", ", told)}"] : [];

    /// <summary>Does something, and waits for all that comes of it.</summary>
    /// <returns>What is seen, heard and asked for since.</returns>
    public List<string> Do(Action<TestScreen> act)
    {
        List<string> before = Shown;
        asked.Clear();
        heard.Clear();
        act(screen);
        screen.Step(ToRest);
        Shown = reader.Read();
        return [.. Differences.Between(before, Shown), .. Heard, .. asked];
    }

    /// <summary>A thread reads them from the disk when the machine has time for it, and no frame makes that sooner.</summary>
    void AwaitPictures()
    {
        long start = Stopwatch.GetTimestamp();
        while (screen.World.FindComponents<Spinner>().Exists(static spinner => spinner is { IsRunning: true, Owner.Parent.Name: "Loading" }) && Stopwatch.GetElapsedTime(start).TotalSeconds < 20)
        {
            Thread.Sleep(1);
            screen.World.Step(0);
        }
    }

    /// <param name="target">As the reader tells it. Of several with the same name, the first, or "the 2nd [Dot]".</param>
    public List<string> Click(string target)
    {
        List<string> seen = Do(screen =>
        {
            screen.Input.MousePosition = FindPoint(target);
            screen.Step(1);
            screen.Input.Press();
            screen.Step(1);
            screen.Input.Release();
        });
        return heard.Exists(static sound => sound != "hover") ? seen : [.. seen, "hears nothing"];
    }

    /// <param name="field">What stands in the field. Null: the one that the player is in.</param>
    public List<string> Write(string? field, string text) => Do(screen =>
    {
        TextField found = screen.World.FindComponents<TextField>().Find(found => found.IsRunning && (field == null ? found.IsFocused : NameOf(found.Owner) == field))
            ?? throw Missing(field ?? "open field");
        found.Focus();
        screen.Input.Type(text);
        screen.Strike(Key.Enter);
    });

    public void Dispose() => screen.Dispose();

    /// <summary>As steps call it: without what is said of its letters.</summary>
    string NameOf(SceneObject item) => ScreenReader.WithoutMarks(string.Join(' ', reader.Read(item)));

    Exception Missing(string target) => Xunit.Sdk.FailException.ForFailure($"There is no {target} to click or to write into. If it has another name now, give it that in the transcript's steps, too. The screen shows:\n{string.Join('\n', Shown)}");

    Vector2 FindPoint(string target)
    {
        int before = target[0] == '[' ? 0 : target["the ".Length] - '1';
        foreach (Canvas canvas in screen.World.Canvases.All)
        {
            foreach (Vector2 point in Find(canvas.Owner, target[target.IndexOf('[', StringComparison.Ordinal)..]))
            {
                if (before-- == 0)
                    return point;
            }
        }

        throw Missing(target);
    }

    IEnumerable<Vector2> Find(SceneObject item, string name)
    {
        if (!item.ActiveInHierarchy)
            yield break;
        if (item.Get<IPointerClick>() != null && NameOf(item) == name && PointOf(item) is { } own)
            yield return own;
        foreach (Vector2 point in item.Children.ToArray().SelectMany(child => Find(child, name)))
            yield return point;
    }

    /// <summary>Where the pointer reaches it: something else may lie in its middle.</summary>
    Vector2? PointOf(SceneObject item)
    {
        if (item.Get<Rectangle>() is not { } place)
            return null;
        foreach (float x in (float[])[0.5f, 0.2f, 0.8f, 0.05f])
        {
            Vector2 point = place.ToScreen(new Vector2(place.Area.X + (place.Area.Width * x), place.Area.Center.Y));
            SceneObject? over = screen.World.Canvases.Find(point);
            while (over != null && over.Get<IPointerClick>() == null)
                over = over.Parent;
            if (over == item)
                return point;
        }

        return null;
    }

    static string Tell(FoxieMessage request) => $"{request.Type} {string.Join(' ', request
        .Where(static field => field.Key is not (FoxieMessage.TypeKey or FoxieMessage.RequestIdKey))
        .Select(static field => $"{field.Key}={Value(field.Value)}"))}".TrimEnd();

    static string Value(object? value) => value switch
    {
        FoxieMessage table => Encoding.ASCII.GetString(table.ToJson()),
        List<object?> list => $"({string.Join(", ", list.Select(Value))})",
        string { Length: > MostLetters } text => $"({text.Length} letters)",
        _ => FormattableString.Invariant($"{value}"),
    };
}

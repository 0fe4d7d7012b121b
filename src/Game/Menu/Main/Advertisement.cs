/*
 * Shows a message from the server's configuration with a picture, a button that opens a web page,
 * and a skip button held back for a given number of seconds. Show reads the message, starts the
 * time, and begins loading the picture without waiting for it. Update then fills the ring on the
 * skip button and releases it when the time has passed; the back action obeys the same limit
 * through MaySkip. The picture and the time don't depend on each other, so a slow or failed
 * download never holds the player.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

/// <summary>What the server wants to tell everybody. It can be skipped once its time has passed, whether its picture has come or not.</summary>
public sealed class Advertisement : View, IBackHandler
{
    const float Width = 720;
    const float Height = 500;

    RawImage banner = null!;
    SceneObject loadIndicator = null!;
    Text title = null!;
    Text description = null!;
    Text skipDescription = null!;
    Text goDescription = null!;
    ButtonEx skipButton = null!;
    Image progress = null!;
    string address = "";
    /// <summary>
    /// On the same clock that MaySkip and Update read.
    /// </summary>
    double shownSince;
    /// <summary>
    /// How long skipping is held back. Update's parameter has the same name, which is why this
    /// field is written as this.seconds there.
    /// </summary>
    double seconds;

    /// <summary>Empty without an advertisement.</summary>
    static FoxieMessage? Content => FoxieVorn.Instance?.ServerConfig.Get(CatalogueKeys.Advertisement) as FoxieMessage;

    /// <summary>
    /// With 0 seconds this is true at once.
    /// </summary>
    bool MaySkip => World.Clock.RealSeconds - shownSince >= seconds;

    /// <summary>Hidden.</summary>
    public static Advertisement Add(SceneObject parent)
    {
        const float margin = 32, ringSize = 28, buttonHeight = 52;
        DialogFrame frame = parent.AddDialogFrame("Advertisement", Width, Height);
        frame.Panel.World.Destroy(frame.Close.Owner);   // "Skip" is the way out
        SceneObject panel = frame.Panel.AddImage("Ground", Rectangle.Fill(), null, Colors.Night).Owner;
        SceneObject top = panel.AddElement("Top", Rectangle.Along(Side.Top, 380));
        var view = new Advertisement
        {
            loadIndicator = panel.AddSpinner("Loading", Rectangle.At(Corner.Top, 0, 150, 48, 48)),
            banner = top.AddElement("Banner", Rectangle.Fill()).Add(new RawImage { TakesPointer = false, Enabled = false }),
        };
        top.AddShadeBelow(200, Width, Colors.Night);
        top.AddShadeBelow(110, Width, Colors.Night);
        SceneObject words = panel.AddElement("Words", Rectangle.Along(Side.Bottom, 120, 100, margin));
        words.Add(new VerticalLayout { Spacing = 6, Alignment = Corner.BottomLeft });
        view.title = words.AddText("Title", Rectangle.FittedHeight(), "", TextStyles.Name with { Size = 44, LineHeight = 1.14f });
        view.description = words.AddText("Text", Rectangle.FittedHeight(), "", TextStyles.Body with { Size = 17 }, Colors.TextCalm);
        view.title.Overflow = TextOverflow.Dots;
        view.description.Wrap = true;

        SceneObject row = panel.AddElement("Buttons", Rectangle.Along(Side.Bottom, buttonHeight, 28, margin));
        row.Add(new HorizontalLayout { Spacing = 10 });
        view.skipButton = row.AddButton("Skip", Rectangle.Sized(190, 0), " ");
        SceneObject line = view.skipButton.Text!.Owner.Parent!;
        SceneObject ring = line.AddElement("Ring", Rectangle.Sized(ringSize, ringSize));
        // Moves the ring in front of the words, which were in the line first.
        ring.SiblingIndex = 0;
        // The radius is far larger than the ring of 28, which makes the outline a circle. Both
        // images share the shape, so the passed part covers the track exactly.
        var shape = new RoundedShape(10000, outline: 3);
        ring.AddImage("Way", Rectangle.Fill(), shape, Colors.Chosen);
        view.progress = ring.AddImage("Passed", Rectangle.Fill(), shape, Colors.Text);
        view.progress.Fill = FillMode.Clockwise;
        ButtonEx go = row.AddButton("Go", Rectangle.Sized(0, 0, grow: 1), " ", ButtonLook.Primary, Icons.Globe);
        go.Text!.Style = TextStyles.Button with { Size = 19 };
        (view.skipDescription, view.goDescription) = (view.skipButton.Text, go.Text);
        view.skipButton.Clicked += view.Hide;
        go.Clicked += view.Go;
        return frame.Root.Add(view);
    }

    /// <summary>Does nothing when the server has nothing to tell.</summary>
    public override void Show()
    {
        // Content is looked up once and held in a local, so the texts, address and time come from
        // one message even if the configuration changes meanwhile.
        if (Content is not { } content)
            return;
        // Read prefers the player's language, then takes the first text of the table, and gives an
        // empty string if there is none.
        title.Value = Read(content, AdvertisementKeys.Title);
        description.Value = Read(content, AdvertisementKeys.Description);
        // An empty description is switched off, so that it takes no room under the title.
        description.Owner.Active = description.Value.Length > 0;
        skipDescription.Value = Read(content, AdvertisementKeys.Skip);
        goDescription.Value = Read(content, AdvertisementKeys.Go);
        address = content.FindText(AdvertisementKeys.Address) ?? "";
        // A message without a time can be skipped immediately.
        seconds = content.FindNumber(AdvertisementKeys.Seconds) ?? 0;
        shownSince = World.Clock.RealSeconds;
        Owner.SetParent(Dialogs.Instance.Owner, PoseChange.KeepLocal);
        base.Show();
        // Not awaited: the dialog is up with its spinner while the picture loads.
        LoadBanner(content.FindText(AdvertisementKeys.Picture) ?? "").Forget();
    }

    public override void Update(float seconds)
    {
        skipButton.Interactable = MaySkip;
        // The first case avoids dividing by zero. With 5 seconds to wait, the ring is at 0.4 after
        // 2 and stays at 1 from the fifth on.
        progress.FillAmount = this.seconds <= 0 ? 1 : (float)Math.Min(1, (World.Clock.RealSeconds - shownSince) / this.seconds);
    }

    void IBackHandler.OnBack()
    {
        // Before its time has passed, going back leaves the advertisement open.
        if (MaySkip)
            Hide();
    }

    /// <summary>
    /// Unlike skipping, this isn't held back by MaySkip.
    /// </summary>
    void Go()
    {
        Hide();
        WebPages.Open(address);
    }

    async Task LoadBanner(string id)
    {
        // Instance can't be null here: Show has just read Content through it, and an async method
        // runs on the caller's thread up to its first await.
        byte[]? file = await FoxieVorn.Instance!.LoadImage(id);
        // The view may have been destroyed during the download, so that is checked before anything
        // is touched. Without a usable picture the banner stays disabled and the spinner keeps
        // turning.
        if (!this.Exists() || file == null || TextureUtil.LoadTexture(file) is not { } picture)
            return;
        banner.Texture = picture;
        banner.Enabled = true;
        banner.CutToFit();
        loadIndicator.Active = false;
    }

    /// <summary>In the player's language, or else in whatever there is.</summary>
    static string Read(FoxieMessage content, string key) =>
        content.FindTable(key) is { } texts ? texts.FindText(Localization.Language) ?? texts.Values.OfType<string>().FirstOrDefault() ?? "" : "";
}

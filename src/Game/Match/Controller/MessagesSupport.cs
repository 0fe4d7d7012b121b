using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>Tells during a match how many private messages and invitations are new: on the pause button, and on the entry of the pause menu.</summary>
public sealed class MessagesSupport : Component
{
    public required PauseButton PauseButton { get; init; }

    /// <summary>See <see cref="Kit.Parts.AddCount"/>.</summary>
    public required Text EntryCount { get; init; }

    public override void OnCreated()
    {
        FoxieVorn.Instance?.ProfileChanged.Add(ShowCount);
        ShowCount();
    }

    public override void OnDestroyed() => FoxieVorn.Instance?.ProfileChanged.Remove(ShowCount);

    void ShowCount()
    {
        int count = FoxieVorn.Instance?.CountNews() ?? 0;
        PauseButton.SetMessagesCount(count);
        EntryCount.Owner.Parent!.Active = count > 0;
        EntryCount.Write(count);
    }
}

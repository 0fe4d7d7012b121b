/*
 * Builds a player's row beside the chat, with a mark for muted ones and an anchor for the menu.
 * Add makes the row, SetPlayer fills it, and a click hands the player shown to Clicked.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>A player beside the chat. A click on the row opens what one can do with them.</summary>
sealed class ChatPlayerView : PlayerView
{
    const float Height = 46;

    [NotCloned]
    public Action<RelayPlayer>? Clicked { get; set; }

    /// <summary>Where the menu with the player's actions opens.</summary>
    public Rectangle PopupPoint { get; set; } = null!;

    internal SceneObject Muted { get; set; } = null!;

    public static ChatPlayerView Add(SceneObject parent)
    {
        SceneObject row = parent.AddRowGround("Player", Height);
        ChatPlayerView view = AddTo(row, new ChatPlayerView(), 32, TextStyles.Strong with { LineHeight = 1.2f }, 11);
        view.Muted = row.AddImage("Muted", Rectangle.Sized(18, 18), Icons.Muted, Colors.TextSoft).Owner;
        row.Add(new ButtonClickPlay());
        view.PopupPoint = row.AddElement("Popup", Rectangle.At(Corner.Right, 0, 0, 0, 0)).Get<Rectangle>()!;
        // The anchor has no size and stays out of the row's layout, so it keeps to the right edge.
        view.PopupPoint.IgnoresLayout = true;
        return view;
    }

    /// <summary>
    /// Clicked is read at the click, so it may be set after Add; the row needs its player by then.
    /// </summary>
    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => Clicked?.Invoke(Player!);

    public override void SetPlayer(RelayPlayer player)
    {
        // Read only here: a later change shows when SetPlayer runs again.
        Muted.Active = ChatManager.Exists && ChatManager.Instance.IsMuted(player);
        base.SetPlayer(player);
    }
}

using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>A player in a list: face, name, what they are doing, and what can be done with them at once. See <see cref="Kit.Parts.AddFriendRow{T}"/>.</summary>
public class FriendRowView : View
{
    static readonly Color Dimmed = new(140, 140, 140);

    public AvatarImage? Face { get; set; }

    public OnlineMark? Mark { get; set; }

    public Text? NameText { get; set; }

    public Text? StatusText { get; set; }

    /// <summary>The line of the row: what is added to it stands at its right end.</summary>
    public SceneObject? Line { get; set; }

    /// <summary>Hidden until somebody shows it.</summary>
    public ButtonEx? Action { get; set; }

    public void Bind(VornPlayer player)
    {
        ArgumentNullException.ThrowIfNull(player);
        OnlineStatus status = player.OnlineStatus;
        bool isOffline = status == OnlineStatus.StateOffline;
        NameText!.Value = player.Name;
        NameText.Color = isOffline ? Colors.TextSoft : Colors.Text;
        StatusText!.Value = PresenceText.StatusText(player);
        StatusText.Color = status == OnlineStatus.StateOnline ? Colors.Good : Colors.TextFaint;
        Face!.ShowAvatar(player);
        Face.Color = isOffline ? Dimmed : Color.White;
        Mark!.Show(status);
    }

    /// <summary>While the menu beside the row is open, for instance.</summary>
    public void SetSelected(bool selected) => Owner.Require<Image>().Color = selected ? Colors.Tab : Colors.CardPointed;

    /// <summary>Shows the button in the row, or hides it without a caption.</summary>
    public void SetAction(string? caption)
    {
        Action!.Owner.Active = caption != null;
        Action.Text!.Value = caption ?? "";
    }
}

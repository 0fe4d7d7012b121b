using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Profile;

/// <summary>Who the player is: face, name, medal and level. Face and name can be changed with a click.</summary>
public sealed class ShortProfileView : View
{
    public required AvatarImage AvatarImage { get; init; }

    public required Button AvatarButton { get; init; }

    public required Text IdText { get; init; }

    public required Text NameText { get; init; }

    public required Button NameButton { get; init; }

    /// <summary>The medal that the player wears.</summary>
    public required Image BadgeImage { get; init; }

    public required PlayerLevelView LevelView { get; init; }

    public void Bind(VornPlayer player)
    {
        ArgumentNullException.ThrowIfNull(player);
        IdText.Value = LocalizedTerms.Profile.Id.With(player.Uid);
        NameText.Value = player.Name;
        AvatarImage.ShowAvatar(player);
        BadgeImage.Sprite = InventoryManager.Instance.FindBadge(InventoryManager.Instance.GetEquippedBadgeId())?.Sprite;
        BadgeImage.Owner.Active = BadgeImage.Sprite != null;
        LevelView.Refresh();
    }
}

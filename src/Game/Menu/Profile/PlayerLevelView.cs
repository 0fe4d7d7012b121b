using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Profile;

/// <summary>The player's rank, and how far it is to the next. On the last level a medal waits in the place of the bar.</summary>
public sealed class PlayerLevelView : View
{
    public required Image IconImage { get; init; }

    public required Text LevelIdText { get; init; }

    /// <summary>Null where there is no room for it.</summary>
    public Text? LevelNameText { get; init; }

    public required Text XpText { get; init; }

    /// <summary>Fills from the left.</summary>
    public required Image ProgressImage { get; init; }

    /// <summary>Holds the bar.</summary>
    public required SceneObject ProgressLayout { get; init; }

    public required ButtonEx GetVeteranMedalButton { get; init; }

    public void Refresh()
    {
        ProfileManager profile = ProfileManager.Instance;
        int level = profile.CurrentLevel;
        LevelDefinition definition = profile.GetLevelDefinition(level);
        IconImage.Sprite = Assets.Load<PictureSprite>($"pictures/interface/{definition.Icon}.png");
        LevelIdText.Value = LocalizedTerms.Common.Level.With(level + 1);
        if (LevelNameText != null)
            LevelNameText.Value = definition.ShownName();

        int needed = profile.XpToNextLevel(level);
        XpText.Value = $"{profile.CurrentXp} <color={Colors.TextSoft}>/ {needed}</color>";
        ProgressImage.FillAmount = profile.CurrentXp / (float)needed;
        ProgressLayout.Active = XpText.Owner.Active = !profile.IsAtMaxLevel;
        GetVeteranMedalButton.Owner.Active = profile.CanClaimVeteranMedal;
    }
}

namespace Quorvane.Zandrove.Settings.Game;

public sealed class GameSettingsStore : SettingsStore<GameSettingsStore, GameSettings>
{
    const float StandardFieldOfView = 45;
    const float IncreasedFieldOfView = 40;

    /// <summary>Of the first-person camera, in degrees. The increased setting brings the world nearer.</summary>
    public float FieldOfView => Current.FieldOfViewType == FieldOfViewType.Increased ? IncreasedFieldOfView : StandardFieldOfView;

    protected override string Name => "settings.game";
}

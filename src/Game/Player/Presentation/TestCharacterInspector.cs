/*
 * Gives a player the cameras set here, then switches that player to first person.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Looks through the eyes of any player, for test scenes.</summary>
public sealed class TestCharacterInspector : LazySingleton<TestCharacterInspector>
{
    public Camera? MainCamera { get; set; }

    public Camera? FpsCamera { get; set; }

    public void Inspect(PlayerController player)
    {
        // Thrown before the player is touched; a missing FpsCamera is merely skipped.
        player.SetMainCamera(MainCamera ?? throw new InvalidOperationException("The inspector has no main camera. Set it before the first player comes."));
        if (FpsCamera != null)
            player.SetFpsCamera(FpsCamera);
        player.SwitchToFirstPerson();
    }
}

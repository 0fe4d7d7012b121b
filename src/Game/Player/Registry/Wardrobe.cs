using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Who wears what. Players keep their looks as long as they stay on a side, and each has another one where there are enough: whoever sees a
/// face beside the score knows whom to look for in the street.
/// </summary>
public sealed class Wardrobe(PlayerCharacters ct, PlayerCharacters tr)
{
    /// <summary>Of a face in the picture of a side, in pixels.</summary>
    const int FaceSize = 128;

    /// <summary>Of the last body, by actor.</summary>
    readonly Dictionary<int, (Team Side, string Skin)> worn = [];
    readonly Dictionary<(Team Side, string Skin), Sprite> faces = [];

    /// <summary>A line for each side that has not as many heads as looks: somebody would be shown without one, or with another's.</summary>
    [DataCheck(PlayerCharacters.Folder)]
    public static IEnumerable<string> FindProblems() =>
        from file in Assets.Files(PlayerCharacters.Folder, ".json")
        where !HasAllFaces(Assets.Load<PlayerCharacters>(file))
        select $"assets/{file}: its picture has not as many heads as there are skins; take them with content/build pictures-portraits.";

    internal static bool HasAllFaces(PlayerCharacters characters) => Assets.Load<Texture>(characters.FacesPath).Width == characters.Skins.Length * FaceSize;

    /// <summary>Somebody has got a body.</summary>
    public void Note(int actorNumber, string bodyId) => worn[actorNumber] = CharacterKeys.ParseId(bodyId);

    /// <summary>What a player of a side wears, or will wear in their first life.</summary>
    public string SkinOf(RelayPlayer player, Team side)
    {
        ArgumentNullException.ThrowIfNull(player);
        if (worn.TryGetValue(player.ActorNumber, out var last) && last.Side == side)
            return last.Skin;

        // All who begin together choose at the same time, so each looks from another place on.
        string[] skins = CharactersOf(side).Skins;
        int[] friends = [.. (RelayNetwork.Client.Room?.Players ?? []).PlayersOfTeam(side).Select(static friend => friend.ActorNumber).Where(number => number != player.ActorNumber)];
        int place = friends.Count(number => number < player.ActorNumber);
        for (int i = 0; i < skins.Length; i++)
        {
            string skin = skins[(place + i) % skins.Length];
            if (!Array.Exists(friends, number => worn.TryGetValue(number, out var other) && other == (side, skin)))
                return skin;
        }

        return skins[place % skins.Length];
    }

    /// <summary>The head of a player's figure on a transparent ground. Null for those without a side.</summary>
    public Sprite? FaceOf(RelayPlayer player)
    {
        ArgumentNullException.ThrowIfNull(player);
        Team side = player.GetTeam();
        if (side == Team.None)
            return null;
        string skin = SkinOf(player, side);
        if (faces.TryGetValue((side, skin), out Sprite? known))
            return known;
        PlayerCharacters characters = CharactersOf(side);
        var picture = Assets.Load<Texture>(characters.FacesPath);
        var face = new PictureSprite(picture, new Area(Array.IndexOf(characters.Skins, skin) * FaceSize, 0, FaceSize, FaceSize));
        faces.Add((side, skin), face);
        return face;
    }

    PlayerCharacters CharactersOf(Team side) => side == Team.Ct ? ct : tr;
}

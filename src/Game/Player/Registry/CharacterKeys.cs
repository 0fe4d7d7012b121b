using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Player;

/// <summary>How player objects are named in the room, and where their models lie.</summary>
public static class CharacterKeys
{
    const char Separator = '_';

    /// <summary>The name by which the relay knows an object of this side and skin: <c>Ct_trooper</c>.</summary>
    public static string MakeId(Team team, string skin) => $"{team}{Separator}{skin}";

    public static (Team Team, string Skin) ParseId(string id)
    {
        string[] parts = id.Split(Separator);
        return parts.Length == 2 && Enum.TryParse(parts[0], out Team team)
            ? (team, parts[1])
            : throw new InvalidOperationException($"\"{id}\" names no player object; such names look like \"{MakeId(Team.Ct, "skin")}\".");
    }

    public static Model LoadArms(string arms) => Assets.Load<Model>($"models/arms/{arms}.glb");

    public static Dictionary<string, Model> LoadCharacterModels(PlayerCharacters characters) =>
        characters.Skins.ToDictionary(skin => skin, skin => Assets.Load<Model>($"models/characters/{characters.Character}_{skin}.glb"));

    /// <summary>The cloth of the sleeves. At the lowest qualities they are plain.</summary>
    public static Material LoadArmsMaterial(QualityLevel quality)
    {
        string? cloth = quality switch
        {
            >= QualityLevel.High => "high",
            QualityLevel.Medium => "medium",
            QualityLevel.Low => "low",
            _ => null,
        };
        return new Material { Name = "Sleeves", Texture = cloth == null ? null : Assets.Load<Texture>($"models/arms/cloth_{cloth}.png") };
    }
}

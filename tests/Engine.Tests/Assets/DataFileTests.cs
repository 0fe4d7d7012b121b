/*
 * Pins down how DataFile turns JSON into records and, above all, the exact text of its error
 * messages. The nested records serve as a schema: their types, defaults, "required" and attributes
 * are the rules that the parser enforces. Parse feeds it text under a fixed file name, so messages
 * can be compared as a whole. Changing a field, a limit or an enum value here changes the messages
 * expected below.
 */
using System.Numerics;
using System.Text;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class DataFileTests
{
    public enum Grip
    {
        OneHand,
        TwoHands,
    }

    /// <summary>
    /// A record within a record. Its fields are reported with their path, as in "recoil.pitch".
    /// </summary>
    public sealed record Recoil
    {
        /// <summary>
        /// Zero itself is allowed, unlike with Above(0); the sound file below uses a pitch of 0.
        /// </summary>
        [AtLeast(0)]
        public required float Pitch { get; init; }

        public Vector3 Push { get; init; }
    }

    /// <summary>
    /// JSON names begin with a small letter: ShotsPerSecond is read from "shotsPerSecond".
    /// </summary>
    public sealed record Weapon
    {
        [Above(0)]
        public required float ShotsPerSecond { get; init; }

        /// <summary>
        /// The limits apply to what a file gives. A file without the field gets 30.
        /// </summary>
        [Between(1, 200)]
        public int Rounds { get; init; } = 30;

        public Grip Grip { get; init; }

        /// <summary>
        /// Null is allowed and means no sound; only an empty text is refused.
        /// </summary>
        [NotEmpty]
        public string? Sound { get; init; }

        public Recoil? Recoil { get; init; }

        /// <summary>
        /// The limit holds for each number in the list, and the message names the index: [3, 0]
        /// fails at damageByDistance[1].
        /// </summary>
        [Above(0)]
        public float[] DamageByDistance { get; init; } = [];
    }

    public sealed record Armoury
    {
        public required Dictionary<string, Weapon> Weapons { get; init; }

        public List<Part> Parts { get; init; } = [];
    }

    /// <summary>
    /// Slot needs no attribute, since its type already limits it to 0 to 255. Id also gives the
    /// entry its name in messages.
    /// </summary>
    public sealed record Part
    {
        public required string Id { get; init; }

        public byte Slot { get; init; }
    }

    /// <summary>
    /// The text also has a comment and a comma after the last weapon, neither of which strict JSON
    /// allows, so this shows that both are accepted.
    /// </summary>
    [Fact]
    public void A_sound_file_fills_the_record_and_keeps_defaults()
    {
        Armoury armoury = Parse("""
            {
              "weapons": {
                "rifle": { "shotsPerSecond": 9.5, "grip": "TwoHands", "sound": null, "recoil": { "pitch": 0, "push": [0, 1, -2.5] }, "damageByDistance": [30, 12.5] }, // the first one
              },
              "parts": [{ "id": "scope", "slot": 2 }]
            }
            """);
        Weapon rifle = armoury.Weapons["rifle"];
        Assert.Equal((9.5f, 30, Grip.TwoHands, new Vector3(0, 1, -2.5f)), (rifle.ShotsPerSecond, rifle.Rounds, rifle.Grip, rifle.Recoil!.Push));
        Assert.Equal([30, 12.5f], rifle.DamageByDistance);
        Assert.Equal("scope", armoury.Parts[0].Id);
    }

    /// <summary>
    /// A near miss such as "shotPerSecond" gets one suggestion, while "colour" resembles nothing
    /// and gets the whole list in alphabetical order. 1e99 is valid JSON but too large for a float,
    /// so it is refused as if it were no number.
    /// </summary>
    [Theory]
    [InlineData("\"shotsPerSecond\": 0", "\"rifle\" has shotsPerSecond 0; give a number above 0.")]
    [InlineData("\"rounds\": 30", "\"rifle\" lacks \"shotsPerSecond\"; add a number.", 2)]
    [InlineData("\"shotsPerSecond\": \"fast\"", "\"rifle\" has shotsPerSecond \"fast\"; give a number.")]
    [InlineData("\"shotsPerSecond\": 1e99", "\"rifle\" has shotsPerSecond 1e99; give a number.")]
    [InlineData("\"shotsPerSecond\": null", "\"rifle\" has shotsPerSecond null; give a number.")]
    [InlineData("\"shotPerSecond\": 3, \"shotsPerSecond\": 3", "\"rifle\" has no field \"shotPerSecond\"; write \"shotsPerSecond\".")]
    [InlineData("\"colour\": 3, \"shotsPerSecond\": 3", "\"rifle\" has no field \"colour\"; remove it, or use one of damageByDistance, grip, recoil, rounds, shotsPerSecond, sound.")]
    [InlineData("\"shotsPerSecond\": 3, \"shotsPerSecond\": 4", "\"rifle\" has \"shotsPerSecond\" twice; keep one.")]
    [InlineData("\"shotsPerSecond\": 3, \"rounds\": 201", "\"rifle\" has rounds 201; give a number from 1 to 200.")]
    [InlineData("\"shotsPerSecond\": 3, \"rounds\": 2.5", "\"rifle\" has rounds 2.5; give a whole number from -2147483648 to 2147483647.")]
    [InlineData("\"shotsPerSecond\": 3, \"grip\": \"Teeth\"", "\"rifle\" has grip \"Teeth\"; give one of \"OneHand\", \"TwoHands\".")]
    [InlineData("\"shotsPerSecond\": 3, \"sound\": \"\"", "\"rifle\" has sound \"\"; give a text.")]
    [InlineData("\"shotsPerSecond\": 3, \"recoil\": {}", "\"rifle\" lacks \"recoil.pitch\"; add a number.")]
    [InlineData("\"shotsPerSecond\": 3, \"recoil\": { \"pitch\": -1 }", "\"rifle\" has recoil.pitch -1; give a number of at least 0.")]
    [InlineData("\"shotsPerSecond\": 3, \"recoil\": { \"pitch\": 1, \"push\": [1, 2] }", "\"rifle\" has recoil.push a list; give three numbers [x, y, z].")]
    [InlineData("\"shotsPerSecond\": 3, \"damageByDistance\": [3, 0]", "\"rifle\" has damageByDistance[1] 0; give a number above 0.")]
    [InlineData("\"shotsPerSecond\" 3", "this is not valid JSON ('3' is invalid after a property name. Expected a ':'); correct it here or just above.")]
    public void A_wrong_file_tells_line_field_and_remedy(string fields, string problem, int line = 3)
    {
        var error = Assert.Throws<AssetException>(() => Parse($"{{ \"weapons\": {{\n\"rifle\": {{\n{fields}\n}} }} }}"));
        Assert.Equal($"assets/data/armoury.json:{line}: {problem}", error.Message);
    }

    [Fact]
    public void An_entry_of_a_list_is_named_by_its_id()
    {
        // A dictionary entry is named by its key, but a list entry has none, so "scope" is taken
        // from its id. The empty "weapons" satisfies "required".
        var error = Assert.Throws<AssetException>(() => Parse("""{ "weapons": {}, "parts": [{ "id": "scope", "slot": 300 }] }"""));
        Assert.Equal("assets/data/armoury.json:1: \"scope\" has slot 300; give a whole number from 0 to 255.", error.Message);
    }

    [Fact]
    public void A_missing_asset_says_so()
    {
        // The path is given without "assets/", and the message adds it. Load throws for a missing
        // file, while LoadIfExists answers null.
        var error = Assert.Throws<AssetException>(() => Quorvane.Engine.Assets.Load<Weapon>("data/no-such.json"));
        Assert.StartsWith("assets/data/no-such.json is missing.", error.Message, StringComparison.Ordinal);
        Assert.Null(Quorvane.Engine.Assets.LoadIfExists<Weapon>("data/no-such.json"));
    }

    static Armoury Parse(string json) => DataFile.Parse<Armoury>(Encoding.UTF8.GetBytes(json), "assets/data/armoury.json");
}

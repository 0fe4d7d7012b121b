using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Quorvane.Engine;

/// <summary>
/// An animator as its JSON file has it. An entry with <c>"each": "weapon"</c> stands for one entry a row of the table
/// <c>rows.weapon</c>, with <c>{column}</c> replaced by the row's value in all of its texts. What several animators share may
/// lie in a file that they include: its parameters, rows and drives come before their own, and layers of one name are joined.
/// </summary>
sealed record AnimatorFile
{
    /// <summary>Model files whose clips are used, from the assets folder on.</summary>
    public required string[] Models { get; init; }

    /// <summary>Name → 0.0 (a number), 0 (a whole number), false (a switch) or "trigger".</summary>
    public Dictionary<string, JsonElement> Parameters { get; init; } = [];

    public Dictionary<string, Dictionary<string, JsonElement>[]> Rows { get; init; } = [];

    public required LayerEntry[] Layers { get; init; }

    /// <summary>Clip → parameter → keys [share of the clip, value], for parameters that follow a clip.</summary>
    public Dictionary<string, Dictionary<string, float[][]>> Drives { get; init; } = [];

    static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
    };

    static readonly JsonDocumentOptions Comments = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    /// <param name="readText">Finds a file that this one includes.</param>
    public static AnimatorFile Read(string json, Func<string, string> readText)
    {
        JsonNode root = Parse(json);
        if (root.AsObject().Remove("includes", out JsonNode? included))
            root = Join(Parse(readText(included!.GetValue<string>())).AsObject(), root.AsObject());
        if (root["layers"] is JsonArray layers)
        {
            foreach (JsonNode? layer in layers)
            {
                RepeatRows(layer?["states"] as JsonArray, root["rows"]);
                RepeatRows(layer?["transitions"] as JsonArray, root["rows"]);
            }
        }

        return root.Deserialize<AnimatorFile>(Format)!;
    }

    public static AnimatorFile OfClips(Model model)
    {
        StateEntry[] states = [.. model.Clips.Keys.Select(clip => new StateEntry { Name = clip, Clip = clip, Loops = false })];
        if (states.Length == 0)
            throw new InvalidDataException($"{model.Name} has no clips to play.");
        return new AnimatorFile { Models = [model.Name], Layers = [new LayerEntry { Name = "Clips", Start = states[0].Name, States = states }] };
    }

    static JsonNode Parse(string json) => JsonNode.Parse(json, documentOptions: Comments) ?? throw new InvalidDataException("it is empty.");

    static JsonObject Join(JsonObject shared, JsonObject own)
    {
        foreach (var (name, value) in own.ToArray())
        {
            own.Remove(name);
            if (shared[name] is JsonObject table && value is JsonObject fields)
                Join(table, fields);
            else if (name == "layers" && shared[name] is JsonArray layers && value is JsonArray others)
                shared[name] = JoinLayers(layers, others);
            else if (shared[name] is JsonArray list && value is JsonArray items)
                Append(list, items);
            else
                shared[name] = value;
        }

        return shared;
    }

    /// <summary>In the order of the animator's own file.</summary>
    static JsonArray JoinLayers(JsonArray shared, JsonArray own)
    {
        var joined = new JsonArray();
        foreach (JsonNode? layer in own.ToArray())
        {
            own.Remove(layer);
            JsonNode? twin = shared.FirstOrDefault(s => s!["name"]!.GetValue<string>() == layer!["name"]!.GetValue<string>());
            shared.Remove(twin);
            joined.Add(twin == null ? layer : Join(twin.AsObject(), layer!.AsObject()));
        }

        Append(joined, shared);
        return joined;
    }

    static void Append(JsonArray list, JsonArray items)
    {
        foreach (JsonNode? item in items.ToArray())
        {
            items.Remove(item);
            list.Add(item);
        }
    }

    static void RepeatRows(JsonArray? entries, JsonNode? tables)
    {
        for (int i = 0; i < (entries?.Count ?? 0); i++)
        {
            if (entries![i] is not JsonObject entry || !entry.Remove("each", out JsonNode? tableName))
                continue;
            string name = tableName!.GetValue<string>();
            JsonArray table = tables?[name] as JsonArray ?? throw new InvalidDataException($"\"each\" names \"{name}\", which is not in \"rows\".");
            string template = entry.ToJsonString();
            entries.RemoveAt(i);
            foreach (JsonNode? row in table)
            {
                string text = template;
                foreach (var (column, value) in row!.AsObject())
                    text = text.Replace($"{{{column}}}", value!.ToString(), StringComparison.Ordinal);
                entries.Insert(i++, JsonNode.Parse(text));
            }

            i--;
        }
    }
}

sealed record LayerEntry
{
    public required string Name { get; init; }

    /// <summary>The state in which the layer begins.</summary>
    public required string Start { get; init; }

    /// <summary>Bones that the layer moves, with all below them. Without it, the layer moves what its clips move.</summary>
    public string[]? Mask { get; init; }

    public float Weight { get; init; } = 1;

    public required StateEntry[] States { get; init; }

    public TransitionEntry[] Transitions { get; init; } = [];
}

/// <summary>A clip, or a blend of others. Neither moves nothing: the layers below show.</summary>
record MotionEntry
{
    public string? Clip { get; init; }

    /// <summary>One or two parameters that choose between the motions of <see cref="Of"/>.</summary>
    public string[]? By { get; init; }

    public MotionEntry[]? Of { get; init; }

    /// <summary>The parameters' values at which this motion alone is shown.</summary>
    public float[]? At { get; init; }
}

sealed record StateEntry : MotionEntry
{
    public required string Name { get; init; }

    public bool Loops { get; init; } = true;

    public float Speed { get; init; } = 1;

    /// <summary>A parameter that multiplies the speed.</summary>
    public string? SpeedBy { get; init; }
}

sealed record TransitionEntry
{
    public string? Name { get; init; }

    /// <summary>A state, or "*" for all of the layer.</summary>
    public string From { get; init; } = "*";

    public required string To { get; init; }

    /// <summary>All must hold: "Aiming", "!Aiming", "MotionSpeed &gt; 0.1", "ActiveWeaponId == 3", or a trigger's name.</summary>
    public string[] When { get; init; } = [];

    /// <summary>Not before the state has played this often; 1 is once.</summary>
    public float? After { get; init; }

    /// <summary>Length of the cross-fade.</summary>
    public float Seconds { get; init; } = 0.15f;

    /// <summary>Where in the new state it begins, as a share of it.</summary>
    public float Offset { get; init; }

    /// <summary>Whether a transition from "*" may restart the state that is already playing.</summary>
    public bool Restarts { get; init; }
}

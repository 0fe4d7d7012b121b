using System.Text.Json;

namespace Quorvane.Data;

enum DataKind
{
    Nothing,
    Truth,
    Number,
    Text,
    List,
    Table,
}

/// <summary>A value of a JSON file that still knows its place there.</summary>
sealed class DataNode(DataKind kind, long place)
{
    public DataKind Kind => kind;

    /// <summary>Bytes from the start of the file.</summary>
    public long Place => place;

    /// <summary>A text, or a number as it is written.</summary>
    public string Text { get; private set; } = "";

    public bool Truth { get; private set; }

    public List<DataNode> Items { get; } = [];

    public List<(string Name, long Place, DataNode Value)> Fields { get; } = [];

    /// <summary>Throws a <see cref="JsonException"/> that knows the line if the text is no JSON.</summary>
    public static DataNode Parse(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json, new JsonReaderOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip });
        reader.Read();
        DataNode root = Read(ref reader);
        reader.Read();   // complains about anything behind the value
        return root;
    }

    /// <summary>The value as a person would write it, shortened.</summary>
    public override string ToString() => Kind switch
    {
        DataKind.Nothing => "null",
        DataKind.Truth => Truth ? "true" : "false",
        DataKind.Number => Text,
        DataKind.Text => Text.Length <= 40 ? $"\"{Text}\"" : $"\"{Text[..40]}…\"",
        DataKind.List => "a list",
        _ => "an object",
    };

    static DataNode Read(ref Utf8JsonReader reader)
    {
        long place = reader.TokenStartIndex;
        switch (reader.TokenType)
        {
            case JsonTokenType.StartObject:
                var table = new DataNode(DataKind.Table, place);
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    string name = reader.GetString()!;
                    long namePlace = reader.TokenStartIndex;
                    reader.Read();
                    table.Fields.Add((name, namePlace, Read(ref reader)));
                }

                return table;
            case JsonTokenType.StartArray:
                var list = new DataNode(DataKind.List, place);
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                    list.Items.Add(Read(ref reader));
                return list;
            case JsonTokenType.String:
                return new DataNode(DataKind.Text, place) { Text = reader.GetString()! };
            case JsonTokenType.Number:
                return new DataNode(DataKind.Number, place) { Text = System.Text.Encoding.ASCII.GetString(reader.ValueSpan) };
            case JsonTokenType.True or JsonTokenType.False:
                return new DataNode(DataKind.Truth, place) { Truth = reader.TokenType == JsonTokenType.True };
            default:
                return new DataNode(DataKind.Nothing, place);
        }
    }
}

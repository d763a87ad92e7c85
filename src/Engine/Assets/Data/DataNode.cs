using System.Text.Json;

namespace Engine.Assets;

/// <summary>A value in a JSON file, with the number of its line. The files may contain comments and trailing commas.</summary>
public sealed class DataNode
{
    static readonly JsonReaderOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    static readonly List<(string Name, DataNode Value)> noMembers = [];
    static readonly List<DataNode> noItems = [];

    // Numbers share empty lists, because most nodes are numbers and one tile of the city has tens of thousands of them.
    readonly List<(string Name, DataNode Value)> members;
    readonly List<DataNode> items;

    DataNode(JsonValueKind kind, int line, string text = "")
    {
        Kind = kind;
        Line = line;
        Text = text;
        members = kind == JsonValueKind.Object ? [] : noMembers;
        items = kind == JsonValueKind.Array ? [] : noItems;
    }

    public JsonValueKind Kind { get; }

    public int Line { get; }

    /// <summary>The text of a string without its quotes. Numbers, true and false as they are written.</summary>
    public string Text { get; }

    public IReadOnlyList<(string Name, DataNode Value)> Members => members;

    public IReadOnlyList<DataNode> Items => items;

    public DataNode? this[string member]
    {
        get
        {
            foreach (var (name, value) in members)
                if (name == member)
                    return value;
            return null;
        }
    }

    /// <summary>Parses a JSON text. Throws <see cref="DataException"/> if it is invalid.</summary>
    public static DataNode Parse(ReadOnlySpan<byte> text)
    {
        if (text.StartsWith("\uFEFF"u8))
            text = text[3..];
        var reader = new Utf8JsonReader(text, options);
        var lines = new LineCounter(text);
        try
        {
            reader.Read();
            var root = Read(ref reader, ref lines);
            reader.Read();
            return root;
        }
        catch (JsonException exception)
        {
            throw new DataException((int)(exception.LineNumber ?? 0) + 1, exception.Message.Split(" LineNumber:")[0]);
        }
    }

    static DataNode Read(ref Utf8JsonReader reader, ref LineCounter lines)
    {
        var line = lines.LineOf((int)reader.TokenStartIndex);
        switch (reader.TokenType)
        {
            case JsonTokenType.StartObject:
                var value = new DataNode(JsonValueKind.Object, line);
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    var name = reader.GetString()!;
                    if (value[name] != null)
                        throw new DataException(lines.LineOf((int)reader.TokenStartIndex), $"'{name}' appears twice");
                    reader.Read();
                    value.members.Add((name, Read(ref reader, ref lines)));
                }
                return value;
            case JsonTokenType.StartArray:
                var list = new DataNode(JsonValueKind.Array, line);
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                    list.items.Add(Read(ref reader, ref lines));
                return list;
            case JsonTokenType.String:
                return new DataNode(JsonValueKind.String, line, reader.GetString()!);
            case JsonTokenType.Number:
                return new DataNode(JsonValueKind.Number, line, System.Text.Encoding.UTF8.GetString(reader.ValueSpan));
            case JsonTokenType.True:
                return new DataNode(JsonValueKind.True, line, "true");
            case JsonTokenType.False:
                return new DataNode(JsonValueKind.False, line, "false");
            default:
                return new DataNode(JsonValueKind.Null, line);
        }
    }

    ref struct LineCounter(ReadOnlySpan<byte> text)
    {
        readonly ReadOnlySpan<byte> text = text;
        int counted;
        int line = 1;

        /// <summary>Returns the number of the line at this position. Positions must not decrease from call to call.</summary>
        public int LineOf(int place)
        {
            line += text[counted..place].Count((byte)'\n');
            counted = place;
            return line;
        }
    }
}

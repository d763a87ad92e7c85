/*
 * Builds JSON text piece by piece. Object and List open a bracket, hand each member or item to a
 * callback and close the bracket; the callback can call Member or Value on the same writer, which
 * go on into nested values. GoTo first adds line breaks up to the line of the source. Use a new
 * writer for each separate text, since the line number never goes back.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;
using Engine.Assets;

namespace Content.Missions;

/// <summary>Writes values as JSON and keeps the lines of the source file, so that faults are reported with the right line.</summary>
sealed class MissionWriter
{
    /// <summary>Names that fields had in older files.</summary>
    static readonly Dictionary<string, string> renamed =
        new() { ["minimapShowTarget"] = "MinimapShowTarget", ["mapShowTarget"] = "WorldShowTarget" };

    readonly StringBuilder text = new();
    int line = 1;

    public override string ToString() => text.ToString();

    /// <summary>Writes an object. The members in <paramref name="more"/>, which aren't in the source file, come first.</summary>
    public MissionWriter Object(DataNode node, IEnumerable<(string Name, string Value)> more, Action<string, DataNode> write)
    {
        // The values in "more" must be finished JSON, since they are written without quotes or
        // escapes.
        Open('{', node.Line);
        foreach (var (name, value) in more)
            text.Append(JsonSerializer.Serialize(name)).Append(':').Append(value).Append(',');
        foreach (var (name, value) in node.Members)
            write(name, value);
        return Close('}');
    }

    public void Member(string name, DataNode value, Func<string, DataNode, string?>? change = null)
    {
        GoTo(value.Line);
        // Only the written name is replaced; "change" still gets the name from the source.
        text.Append(JsonSerializer.Serialize(renamed.GetValueOrDefault(name, name))).Append(':');
        Value(value, name, change);
        text.Append(',');
    }

    public void Member(string name, int line, string json)
    {
        GoTo(line);
        text.Append(JsonSerializer.Serialize(name)).Append(':').Append(json).Append(',');
    }

    /// <summary>Writes a value. If <paramref name="change"/> returns a text, it is written instead.</summary>
    public void Value(DataNode node, string name, Func<string, DataNode, string?>? change = null)
    {
        GoTo(node.Line);
        // Asked before the kind matters, so even a whole object or list can be replaced.
        if (change?.Invoke(name, node) is { } other)
        {
            text.Append(other);
            return;
        }
        switch (node.Kind)
        {
            case JsonValueKind.Object:
                Object(node, [], (member, value) => Member(member, value, change));
                break;
            case JsonValueKind.Array:
                // Items have no name, so "change" gets that of the list.
                List(node.Line, node.Items, item => Value(item, name, change));
                break;
            case JsonValueKind.String:
                text.Append(JsonSerializer.Serialize(node.Text));
                break;
            default:
                text.Append(node.Kind == JsonValueKind.Null ? "null" : node.Text);
                break;
        }
    }

    public void List(int at, IEnumerable<DataNode> items, Action<DataNode> write)
    {
        Open('[', at);
        foreach (var item in items)
        {
            write(item);
            text.Append(',');
        }
        Close(']');
    }

    /// <summary>
    /// Writes at most three decimals, with a point in any culture: 1.5, 0 and 2.12345 give
    /// [1.5,0,2.123].
    /// </summary>
    public static string Numbers(Vector3 place) =>
        string.Create(CultureInfo.InvariantCulture, $"[{place.X:0.###},{place.Y:0.###},{place.Z:0.###}]");

    void Open(char mark, int at)
    {
        GoTo(at);
        text.Append(mark);
    }

    MissionWriter Close(char mark)
    {
        // Members and items each end with a comma, so the last one is removed; an empty object or
        // list ends in its opening bracket and loses nothing.
        if (text[^1] == ',')
            text.Length--;
        text.Append(mark);
        return this;
    }

    void GoTo(int next)
    {
        for (; line < next; line++)
            text.Append('\n');
    }
}

using Generators.Schema;

namespace Generators.Protocol;

/// <summary>A field of a message, from a line such as "Attributes list&lt;AttributeProto&gt; 3".</summary>
sealed class FieldSchema
{
    static readonly HashSet<string> numbers = ["int", "uint", "long", "ulong", "bool"];

    public FieldSchema(SchemaEntry entry, ProtocolSchema schema)
    {
        Name = entry[0];
        Comment = entry.Comment;
        var word = entry[1];
        Number = entry.Integer(2);
        IsStrict = entry.Words.Length == 4 && entry[3] == "strict";
        if (Number is < 1 or > 255)
            throw entry.Fault($"{Name} has the number {Number}; it must lie between 1 and 255.");
        if (entry.Words.Length > 3 && !IsStrict)
            throw entry.Fault($"'{entry[3]}' is one word too many.");

        var isList = word.StartsWith("list<", StringComparison.Ordinal) && word.EndsWith(">", StringComparison.Ordinal);
        if (isList)
            word = word.Substring(5, word.Length - 6);
        Type = word == "bytes" ? "byte[]" : word;
        IsEnum = schema.Enums.ContainsKey(word);

        int content, layout;
        if (numbers.Contains(word))
        {
            Shape = FieldShape.Value;
            content = 1;
            layout = 1;
        }
        else if (word == "float")
        {
            Shape = FieldShape.Value;
            content = 2;
            layout = 2;
        }
        else if (word == "double")
        {
            Shape = FieldShape.Value;
            content = 3;
            layout = 3;
        }
        else if (IsEnum && !isList)
        {
            Shape = FieldShape.Value;
            content = 4;
            layout = 1;
        }
        else if (word == "string" || word == "bytes" && !isList)
        {
            Shape = FieldShape.Text;
            content = 4;
            layout = 4;
        }
        else if (schema.Messages.ContainsKey(word))
        {
            Shape = FieldShape.Message;
            content = 16;
            layout = 4;
        }
        else
            throw entry.Fault($"{Name} has the type '{entry[1]}', which is neither a basic type nor in any schema file.");

        if (isList)
        {
            content = content * 4 + 1;
            if (Shape == FieldShape.Value)
                layout = 5;
            Shape += FieldShape.Values - FieldShape.Value;
        }
        Key = $"0x{content << 16 | Number << 8 | layout:X6}";
    }

    public string Name { get; }

    public string Comment { get; }

    public int Number { get; }

    public FieldShape Shape { get; }

    /// <summary>C# type of the field, or of an element for lists.</summary>
    public string Type { get; }

    public bool IsEnum { get; }

    /// <summary>The key before the value in a message body. It contains the content type, the field number and the layout.</summary>
    public string Key { get; }

    /// <summary>Whether reading fails if an element of the list extends beyond the end of the list.</summary>
    public bool IsStrict { get; }
}

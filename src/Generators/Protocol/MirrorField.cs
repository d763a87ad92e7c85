/*
 * Turns one field of a message schema into the pieces of C# text that MirrorWriter pastes into a
 * mirror class. The constructor works out each piece from the field's shape, and the properties
 * only hand them out. Values and texts become plain properties that are copied through setters,
 * while messages and lists become children that have their own methods for copying.
 */
namespace Generators.Protocol;

/// <summary>A message field in its mirror: either a value, or a child object with its own null and dirty flags.</summary>
sealed class MirrorField
{
    public MirrorField(FieldSchema field)
    {
        // Copy reads Name, so it is set before the snippets are built.
        Name = field.Name;
        IsChild = field.Shape is not (FieldShape.Value or FieldShape.Text);
        var element = field.Type + "Client";
        Type = field.Shape switch
        {
            FieldShape.Value => field.IsEnum ? $"Net.{field.Type}" : field.Type,
            FieldShape.Text => field.Type + "?",
            FieldShape.Message => element,
            FieldShape.Messages => $"ListClientData<{element}>",
            _ => $"ListBasicData<{field.Type}>",
        };
        // Only used for children, because WriteCreation skips values. A list of messages also
        // needs the factory of its elements.
        Creation = field.Shape == FieldShape.Messages ? $"{Type}.Create({element}.Create)" : $"{Type}.Create()";
        FromNetData = Copy("netData", field.Shape);
        FromClientData = Copy("clientData", field.Shape);
        // The mirror fills the same netData each time, so lists are cleared first; otherwise the
        // elements of the last conversion would stay.
        ToNetData = field.Shape switch
        {
            FieldShape.Value or FieldShape.Text => $"        netData.{Name} = {Name};\n",
            FieldShape.Message => $"        netData.{Name} = {Name}.ConvertToNetData(clearDirty);\n",
            FieldShape.Messages => $"        netData.{Name}.Clear();\n        for (var i = 0; i < {Name}.Count; i++)\n"
                + $"            netData.{Name}.Add({Name}[i].ConvertToNetData(clearDirty)!);\n",
            _ => $"        netData.{Name}.Clear();\n        for (var i = 0; i < {Name}.Count; i++)\n"
                + $"            netData.{Name}.Add({Name}[i]);\n",
        };
    }

    public string Name { get; }

    public string Type { get; }

    public bool IsChild { get; }

    public string Creation { get; } = "";

    public string FromNetData { get; }

    public string FromClientData { get; }

    public string ToNetData { get; }

    /// <summary>
    /// Returns a statement without its indent and last semicolon, which WriteClone adds. For the
    /// source netData, a message field Pos gives Pos.CloneFromNetData(netData.Pos).
    /// </summary>
    string Copy(string source, FieldShape shape)
    {
        var from = char.ToUpperInvariant(source[0]) + source.Substring(1);
        return shape switch
        {
            FieldShape.Value or FieldShape.Text => $"Set{Name}({source}.{Name})",
            FieldShape.Message => $"{Name}.CloneFrom{from}({source}.{Name})",
            FieldShape.Messages => $"{Name}.Resize({source}.{Name}.Count);\n        for (var i = 0; i < {Name}.Count; i++)\n"
                + $"            {Name}[i].CloneFrom{from}({source}.{Name}[i])",
            _ => $"{Name}.Refresh({source}.{Name})",
        };
    }
}

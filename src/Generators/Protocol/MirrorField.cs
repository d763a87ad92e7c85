namespace Generators.Protocol;

/// A message field as its mirror holds it: a value, or a child with null and dirty flags of its own.
sealed class MirrorField
{
    public MirrorField(FieldSchema field)
    {
        Name = field.Name;
        Holder = "_" + char.ToLowerInvariant(Name[0]) + Name.Substring(1);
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
        Creation = field.Shape == FieldShape.Messages ? $"{Type}.Create({element}.Create)" : $"{Type}.Create()";
        FromNetData = Copy("netData", field.Shape, Name);
        FromClientData = Copy("clientData", field.Shape, Holder);
        ToNetData = field.Shape switch
        {
            FieldShape.Value or FieldShape.Text => $"        _netData.{Name} = {Holder};\n",
            FieldShape.Message => $"        _netData.{Name} = {Holder}.ConvertToNetData(clearDirty);\n",
            FieldShape.Messages => $"        _netData.{Name}.Clear();\n        for (var i = 0; i < {Holder}.Count; i++)\n"
                + $"            _netData.{Name}.Add({Holder}[i].ConvertToNetData(clearDirty)!);\n",
            _ => $"        _netData.{Name}.Clear();\n        for (var i = 0; i < {Holder}.Count; i++)\n            _netData.{Name}.Add({Holder}[i]);\n",
        };
    }

    public string Name { get; }

    /// The private field behind the property.
    public string Holder { get; }

    public string Type { get; }

    public bool IsChild { get; }

    public string Creation { get; } = "";

    public string FromNetData { get; }

    public string FromClientData { get; }

    public string ToNetData { get; }

    string Copy(string source, FieldShape shape, string member)
    {
        var from = char.ToUpperInvariant(source[0]) + source.Substring(1);
        return shape switch
        {
            FieldShape.Value or FieldShape.Text => $"Set{Name}({source}.{member})",
            FieldShape.Message => $"{Holder}.CloneFrom{from}({source}.{member})",
            FieldShape.Messages => $"{Holder}.Resize({source}.{member}.Count);\n        for (var i = 0; i < {Holder}.Count; i++)\n"
                + $"            {Holder}[i].CloneFrom{from}({source}.{member}[i])",
            _ => $"{Holder}.Refresh({source}.{member})",
        };
    }
}

/*
 * Builds the source of a message class piece by piece in one StringBuilder. Write calls the other
 * methods in the order in which their members appear in the class. Each of these goes through
 * message.Fields and picks the code by the field's shape, so a new shape has to be considered in
 * all of them. The generated Size, Read and Write must agree: Size sets the length of the buffer
 * that Write fills, and Read looks for the same keys that Write puts before the values.
 */
using System.Text;

namespace Generators.Protocol;

/// <summary>Writes the code of one message class.</summary>
sealed class MessageWriter(MessageSchema message)
{
    readonly StringBuilder code = new();

    public string Write(string head)
    {
        code.Append(head).Append($"public sealed unsafe class {message.Name} : PbObj\n{{\n");
        WriteFields();
        WriteClear();
        WriteCloneFrom();
        WriteSize();
        WriteReading();
        WriteWriting();
        return code.Append("}\n").ToString();
    }

    void WriteFields()
    {
        if (message.IsUnion)
            code.Append($"    /// <summary>Names the member that is sent.</summary>\n    public {message.Name}Type EnumType;\n\n");
        foreach (var field in message.Fields)
        {
            if (field.Comment.Length > 0)
                code.Append($"    /// <summary>{Escape(field.Comment)}</summary>\n");
            // The setter of a message field copies the given message into the field's own object,
            // so later changes to the one passed in don't show here, and null clears it. Lists
            // start as empty instances, texts and byte arrays as null.
            code.Append(field.Shape switch
            {
                FieldShape.Value => $"    public {field.Type} {field.Name};\n\n",
                FieldShape.Text => $"    public {field.Type}? {field.Name};\n\n",
                FieldShape.Message => $$"""
                        public {{field.Type}}? {{field.Name}}
                        {
                            get => _{{field.Name}}.Data;
                            set
                            {
                                if (value == null)
                                    _{{field.Name}}.Clear();
                                else
                                    _{{field.Name}}.Present().CloneFrom(value);
                            }
                        }

                        PbClass<{{field.Type}}> _{{field.Name}};


                    """,
                FieldShape.Texts => $"    public List<string> {field.Name} = [];\n\n",
                _ => $"    public PBList<{field.Type}> {field.Name} = new();\n\n",
            });
        }
        // The generated Read collects fields with unknown keys in extend, and GetBuffer reuses buf
        // from one call to the next.
        code.Append("    UnknownFields extend;\n\n    byte[]? buf;\n\n");
    }

    /// <summary>
    /// Ampersands go first, since the replacement for '&lt;' contains one itself, which would then
    /// be escaped again.
    /// </summary>
    static string Escape(string text) => text.Replace("&", "&amp;").Replace("<", "&lt;");

    void WriteClear()
    {
        // Lists are emptied in place and buf stays, so a cleared message can be filled and written
        // again without a new array if the old one is long enough.
        code.Append("    public void Clear()\n    {\n");
        if (message.IsUnion)
            code.Append("        EnumType = default;\n");
        foreach (var field in message.Fields)
            code.Append(field.Shape switch
            {
                FieldShape.Value or FieldShape.Text => $"        {field.Name} = default;\n",
                FieldShape.Message => $"        _{field.Name}.Clear();\n",
                _ => $"        {field.Name}.Clear();\n",
            });
        code.Append("        extend = default;\n    }\n\n");
    }

    void WriteCloneFrom()
    {
        // The comparison with itself must come before Clear, which would otherwise empty the
        // source too. A null source leaves a cleared message.
        code.Append($$"""
                /// <summary>Copies all fields. Texts and byte arrays are shared with the source.</summary>
                public void CloneFrom({{message.Name}}? source)
                {
                    if (source == this)
                        return;
                    Clear();
                    if (source == null)
                        return;

            """);
        if (message.IsUnion)
            code.Append("        EnumType = source.EnumType;\n");
        // The last arm also serves single messages: the assignment goes through the property,
        // whose setter copies the content. Elements of message lists are cloned one by one.
        foreach (var field in message.Fields)
            code.Append(field.Shape switch
            {
                FieldShape.Values => $"        foreach (var value in source.{field.Name}.Valid)\n            {field.Name}.Add(value);\n",
                FieldShape.Texts => $"        {field.Name}.AddRange(source.{field.Name});\n",
                FieldShape.Messages =>
                    $"        foreach (var value in source.{field.Name}.Valid)\n"
                    + $"            {field.Name}.ApplyOneData().CloneFrom(value);\n",
                _ => $"        {field.Name} = source.{field.Name};\n",
            });
        code.Append("    }\n\n");
    }

    void WriteSize()
    {
        code.Append("    public int Size() =>\n");
        if (message.IsUnion)
        {
            // A union counts just the member that EnumType names, as its Write sends no other;
            // with None only extend is counted.
            code.Append("        EnumType switch\n        {\n");
            foreach (var field in message.Fields)
                code.Append($"            {message.Name}Type.{field.Name} => PbSize.Of({field.Name}),\n");
            code.Append("            _ => 0,\n        } +\n");
        }
        else
            foreach (var field in message.Fields)
                code.Append($"        PbSize.Of{(field.Shape == FieldShape.Messages ? "Messages" : "")}({field.Name}) +\n");
        // The parts before this end in "+", so this closes the sum, and a message without fields
        // is left with extend.Length alone.
        code.Append("        extend.Length;\n\n");
    }

    void WriteReading()
    {
        // For arrays, a negative start or an end beyond the array throws, while the nint overload
        // returns PbFunc.Overlong for a null pointer or a negative length. None of the overloads
        // clears the message first, so a field that is absent from the data keeps its value.
        code.Append($$"""
                public int Unmarshal(byte[] dAtA, int iNdEx, int l)
                {
                    ArgumentOutOfRangeException.ThrowIfNegative(iNdEx);
                    ArgumentOutOfRangeException.ThrowIfGreaterThan(l, dAtA.Length);
                    fixed (byte* data = dAtA)
                    {
                        var reader = new PbReader(data, iNdEx, l, isArray: true);
                        Read(ref reader);
                        return reader.Code;
                    }
                }

                public int Unmarshal(nint data, int len) => data == 0 || len < 0 ? PbFunc.Overlong : Unmarshal((byte*)data, len);

                public int Unmarshal(byte* ptr, int len)
                {
                    var reader = new PbReader(ptr, 0, len, isArray: false);
                    Read(ref reader);
                    return reader.Code;
                }


            """);
        if (message.Fields.Count == 0)
        {
            code.Append("    /// <summary>The message has no fields, so it accepts any data and ignores it.</summary>\n"
                + "    internal void Read(ref PbReader reader) => reader.Ignore();\n\n");
            return;
        }
        code.Append("    internal void Read(ref PbReader reader)\n    {\n");
        // The cases share this variable. It is declared only if one of them uses it, which keeps
        // an unused variable out of the generated code.
        if (message.Fields.Any(field => field.Shape is FieldShape.Message or FieldShape.Messages))
            code.Append("        byte* end;\n");
        code.Append("        while (reader.Next(out var key))\n            switch (key)\n            {\n");
        foreach (var field in message.Fields)
        {
            // The key holds type and number together: an int with number 3 has 0x010301, a list of
            // messages with number 3 has 0x410304. A known number with another type therefore
            // lands in the default case, as an unknown field.
            code.Append($"                case {field.Key}:\n");
            if (message.IsUnion)
                code.Append($"                    EnumType = {message.Name}Type.{field.Name};\n");
            code.Append(field.Shape switch
            {
                FieldShape.Message => WriteInner($"_{field.Name}.Present()"),
                FieldShape.Messages => WriteInner($"{field.Name}.ApplyOneData()"),
                FieldShape.Values => $"                    reader.Read({field.Name}{(field.IsStrict ? ", strict: true" : "")});\n",
                FieldShape.Texts => $"                    reader.Read({field.Name});\n",
                _ => $"                    reader.Read(ref {field.Name});\n",
            });
            code.Append("                    break;\n");
        }
        code.Append($$"""
                            default:
                                extend.{{(message.KeepsLastUnknown ? "KeepOnly" : "Add")}}(reader.Unknown(key));
                                break;
                        }
                }


            """);

        // The target is evaluated only after Enter succeeds, so a failure adds no element to a
        // list. Clear makes the content start empty even if the object was filled before, as when
        // a single message occurs twice in the data.
        static string WriteInner(string target) => $$"""
                                if (reader.Enter(out end))
                                {
                                    var inner = {{target}};
                                    inner.Clear();
                                    inner.Read(ref reader);
                                    reader.Leave(end);
                                }

            """;
    }

    void WriteWriting()
    {
        // MarshalTo returns the position after the last byte, not a count: 5 bytes written from
        // index 10 give 15. Marshal starts at 0, so there it is the length, by which it cuts a
        // copy out of the buffer. GetBuffer's array itself may be longer than the message and is
        // shared between calls.
        code.Append("""
                public int MarshalTo(byte[] dAtA, int i)
                {
                    ArgumentOutOfRangeException.ThrowIfNegative(i);
                    ArgumentOutOfRangeException.ThrowIfGreaterThan(i, dAtA.Length);
                    fixed (byte* data = dAtA)
                    {
                        var writer = new PbWriter(data + i, data + dAtA.Length);
                        Write(ref writer);
                        return (int)(writer.Position - data);
                    }
                }

                public byte[] Marshal()
                {
                    var bytes = GetBuffer();
                    return bytes[..MarshalTo(bytes, 0)];
                }

                public byte[] GetBuffer()
                {
                    var size = Size();
                    if (buf == null || buf.Length < size)
                        buf = new byte[PbFunc.FindNextPowerOf2(size)];
                    return buf;
                }

                internal void Write(ref PbWriter writer)
                {

            """);
        // The field number in the variable's name keeps it unique, because a variable from an if
        // condition stays in scope for the rest of the method. A null element of a message list is
        // still written, with empty content, so the other elements keep their positions.
        foreach (var field in message.Fields)
            code.Append(field.Shape switch
            {
                FieldShape.Message =>
                    $"        if ({(message.IsUnion ? $"EnumType == {message.Name}Type.{field.Name} && " : "")}{field.Name} is {{ }} "
                    + $"at{field.Number})\n"
                    + $"        {{\n            var content = writer.Enter({field.Key});\n"
                    + $"            at{field.Number}.Write(ref writer);\n            writer.Leave(content);\n        }}\n",
                FieldShape.Messages => $"        foreach (var value in {field.Name}.Valid)\n"
                    + $"        {{\n            var content = writer.Enter({field.Key});\n            value?.Write(ref writer);\n"
                    + $"            writer.Leave(content);\n        }}\n",
                _ => $"        writer.Write({field.Key}, {field.Name});\n",
            });
        // Unknown fields follow after the known ones, which go out in the order of their numbers.
        code.Append("        writer.Write(extend.Bytes);\n    }\n");
    }
}

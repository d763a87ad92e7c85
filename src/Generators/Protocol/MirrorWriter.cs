/*
 * Assembles the source text of one mirror class in a single StringBuilder. Write emits the header,
 * flags and properties, then calls the other Write methods in the order in which their members
 * stand in the class. In the generated class, Create takes an instance from the pool and gives it
 * children, setters and clones change it and mark it dirty, ConvertToNetData copies it into one
 * reused message, and Dispose gives it back. Each mirror has its own null and dirty flags, and
 * IsNull and IsDirty combine them with those of its children.
 */
using System.Text;

namespace Generators.Protocol;

/// <summary>Writes the code of one mirror class.</summary>
sealed class MirrorWriter(MessageSchema message)
{
    readonly StringBuilder code = new();
    readonly string mirror = message.Name + "Client";
    readonly MirrorField[] fields = [.. message.Fields.Select(field => new MirrorField(field))];

    IEnumerable<MirrorField> Children => fields.Where(member => member.IsChild);

    IEnumerable<MirrorField> Values => fields.Where(member => !member.IsChild);

    public string Write()
    {
        code.Append($$"""
            #nullable enable
            using Net = Veyra.Protocol;
            using Core;

            namespace Veyra.Mirrors;

            public sealed class {{mirror}} : IReference, IClientData, ICopies<{{mirror}}>
            {
                bool isNull = true;
                bool isDisposed;

            """);
        if (message.IsUnion)
            code.Append($"    Net.{message.Name}Type enumType;\n");
        code.Append($"    readonly Net.{message.Name} netData = new();\n    bool isDirty;\n\n");
        // Children are declared with null! because the generated Create fills them, not the
        // constructor. A mirror has to come from Create before its children can be used.
        foreach (var field in fields)
            code.Append($"    public {field.Type} {field.Name} {{ get; private set; }}{(field.IsChild ? " = null!;" : "")}\n\n");

        WriteState();
        WriteCreation();
        WriteSetters();
        WriteClone("NetData", $"Net.{message.Name}", "netData == null", field => field.FromNetData);
        WriteClone("ClientData", mirror, "clientData == null || clientData.IsNull", field => field.FromClientData);
        WriteConversion();
        WriteRelease();
        return code.Append("}\n").ToString();
    }

    /// <summary>
    /// A mirror is null only if its own flag and all its children say so. With children A and B the
    /// line becomes isNull &amp;&amp; A.IsNull &amp;&amp; B.IsNull, so filling A alone already
    /// makes the parent count as present.
    /// </summary>
    void WriteState()
    {
        code.Append($$"""
                public bool IsNull => isNull{{string.Concat(Children.Select(child => $" && {child.Name}.IsNull"))}};

                public bool IsDirty => isDirty{{string.Concat(Children.Select(child => $" || {child.Name}.IsDirty"))}};

                public void MarkDirty() => isDirty = true;

                public void ClearDirty()
                {
                    isDirty = false;
            {{ForChildren("ClearDirty()")}}    }

                public void SetNull(bool value)
                {
                    if (value == isNull)
                        return;
                    isDirty = true;
                    isNull = value;

            """);
        // Becoming null is passed down to the children, but becoming non-null is not: they stay
        // null until they get content themselves.
        if (Children.Any())
            code.Append($"        if (!value)\n            return;\n{ForChildren("SetNull(true)")}");
        code.Append("    }\n\n");
    }

    void WriteCreation()
    {
        code.Append($$"""
                public static {{mirror}} Create()
                {
                    var mirror = ReferencePool.Get<{{mirror}}>();

            """);
        foreach (var child in Children)
            code.Append($"        mirror.{child.Name} = {child.Creation};\n");
        // A child leaves its own Create as non-null, so it is set to null here until content
        // arrives.
        foreach (var child in Children)
            code.Append($"        mirror.{child.Name}.SetNull(true);\n");
        // isNull is true at this point, from its initializer or from Clear, so SetNull(false)
        // passes its guard and marks the mirror dirty. Both CreateFrom methods therefore end with
        // ClearDirty, or freshly loaded data would count as a change.
        code.Append($$"""
                    mirror.SetNull(false);
                    mirror.isDisposed = false;
                    return mirror;
                }

                public static {{mirror}} CreateFromNetData(Net.{{message.Name}}? netData)
                {
                    var mirror = Create();
                    mirror.CloneFromNetData(netData);
                    mirror.ClearDirty();
                    return mirror;
                }

                public static {{mirror}} CreateFromClientData({{mirror}}? source)
                {
                    var mirror = Create();
                    mirror.CloneFromClientData(source);
                    mirror.ClearDirty();
                    return mirror;
                }


            """);
    }

    void WriteSetters()
    {
        if (message.IsUnion)
            WriteSetter("EnumType", $"Net.{message.Name}Type", "enumType");
        foreach (var field in Values)
            WriteSetter(field.Name, field.Type, field.Name);
    }

    /// <summary>
    /// SetNull(false) comes before the comparison, because setting a value makes the mirror present
    /// even if the value is the same. Setting 0 on a null mirror that holds 0 returns early, but
    /// leaves it non-null and dirty.
    /// </summary>
    void WriteSetter(string name, string type, string holder) => code.Append($$"""
            public void Set{{name}}({{type}} value)
            {
                SetNull(false);
                if (value == {{holder}})
                    return;
                {{holder}} = value;
                isDirty = true;
            }


        """);

    /// <summary>
    /// Both clone methods copy values through the setters, so equal values don't mark a present
    /// mirror as dirty. An absent source makes the whole mirror null instead.
    /// </summary>
    void WriteClone(string from, string type, string isAbsent, Func<MirrorField, string> copy)
    {
        var source = char.ToLowerInvariant(from[0]) + from.Substring(1);
        code.Append($$"""
                public void CloneFrom{{from}}({{type}}? {{source}})
                {
                    if ({{isAbsent}})
                    {
                        SetNull(true);
                        return;
                    }
                    SetNull(false);

            """);
        // The message has a property EnumType, while a mirror keeps its type in a private field,
        // which another instance of the same class may read.
        if (message.IsUnion)
            code.Append($"        SetEnumType({source}.{(from == "NetData" ? "EnumType" : "enumType")});\n");
        foreach (var field in fields)
            code.Append($"        {copy(field)};\n");
        code.Append("    }\n\n");
    }

    /// <summary>
    /// The generated test uses IsNull rather than the flag isNull, so a mirror in which only a
    /// child has content is still converted.
    /// </summary>
    void WriteConversion()
    {
        code.Append($$"""
                /// <summary>
                /// Returns the content as a message. It is always the same object: send or copy it before the mirror changes again.
                /// </summary>
                public Net.{{message.Name}}? ConvertToNetData(bool clearDirty)
                {
                    if (IsNull)
                        return null;

            """);
        if (message.IsUnion)
            code.Append("        netData.EnumType = enumType;\n");
        foreach (var field in fields)
            code.Append(field.ToNetData);
        code.Append("        if (clearDirty)\n            ClearDirty();\n        return netData;\n    }\n\n");
    }

    /// <summary>
    /// isDisposed keeps a second Dispose from releasing the same object twice, and Create resets
    /// it. Clear keeps the references to the children, which Create replaces before the next use.
    /// </summary>
    void WriteRelease()
    {
        code.Append($$"""
                public void Dispose()
                {
                    if (isDisposed)
                        return;
                    isDisposed = true;
            {{ForChildren("Dispose()")}}        ReferencePool.Release(this);
                }

                /// <summary>The children are already back in their pools, so they aren't reset here.</summary>
                void IReference.Clear()
                {
                    isDirty |= !isNull;
                    isNull = true;

            """);
        if (message.IsUnion)
            code.Append("        enumType = default;\n");
        foreach (var value in Values)
            code.Append($"        {value.Name} = default;\n");
        code.Append("    }\n");
    }

    /// <summary>
    /// Each line ends with its own line break, so the templates continue directly behind the call.
    /// Without children, no empty line is left.
    /// </summary>
    string ForChildren(string call) => string.Concat(Children.Select(child => $"        {child.Name}.{call};\n"));
}

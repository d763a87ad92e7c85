using System.Text;

namespace Generators.Protocol;

/// Writes the upload mirror of one message.
sealed class MirrorWriter(MessageSchema message)
{
    readonly StringBuilder _code = new();
    readonly string _mirror = message.Name + "Client";
    readonly MirrorField[] _fields = [.. message.Fields.Select(field => new MirrorField(field))];

    IEnumerable<MirrorField> Children => _fields.Where(member => member.IsChild);

    IEnumerable<MirrorField> Values => _fields.Where(member => !member.IsChild);

    public string Write()
    {
        _code.Append($$"""
            #nullable enable
            using Net = Veyra.NetModule;
            using Veyra.Framework.Lib;

            namespace Veyra.ClientDataModule;

            public sealed class {{_mirror}} : IReference, IClientData, ICopies<{{_mirror}}>
            {
                bool _isNull = true;
                bool _isDisposed;

            """);
        if (message.IsUnion)
            _code.Append($"    Net.{message.Name}Type _enumType;\n");
        foreach (var field in _fields)
            _code.Append($"    {field.Type} {field.Holder}{(field.IsChild ? " = null!" : "")};\n");
        _code.Append($"    readonly Net.{message.Name} _netData = new();\n    bool _isDirty;\n\n");
        foreach (var field in _fields)
            _code.Append($"    public {field.Type} {field.Name} => {field.Holder};\n\n");

        WriteState();
        WriteCreation();
        WriteSetters();
        WriteClone("NetData", $"Net.{message.Name}", "netData == null", field => field.FromNetData);
        WriteClone("ClientData", _mirror, "clientData == null || clientData.IsNull", field => field.FromClientData);
        WriteConversion();
        WriteRelease();
        return _code.Append("}\n").ToString();
    }

    void WriteState()
    {
        _code.Append($$"""
                public bool IsNull => _isNull{{string.Concat(Children.Select(child => $" && {child.Holder}.IsNull"))}};

                public bool IsDirty => _isDirty{{string.Concat(Children.Select(child => $" || {child.Holder}.IsDirty"))}};

                public void MarkDirty() => _isDirty = true;

                public void ClearDirty()
                {
                    _isDirty = false;
            {{ForChildren("ClearDirty()")}}    }

                public void SetNull(bool value)
                {
                    if (value == _isNull)
                        return;
                    _isDirty = true;
                    _isNull = value;

            """);
        if (Children.Any())
            _code.Append($"        if (!value)\n            return;\n{ForChildren("SetNull(true)")}");
        _code.Append("    }\n\n");
    }

    void WriteCreation()
    {
        _code.Append($$"""
                public static {{_mirror}} Create()
                {
                    var mirror = ReferencePool.Get<{{_mirror}}>();

            """);
        foreach (var child in Children)
            _code.Append($"        mirror.{child.Holder} = {child.Creation};\n");
        foreach (var child in Children)
            _code.Append($"        mirror.{child.Holder}.SetNull(true);\n");
        _code.Append($$"""
                    mirror.SetNull(false);
                    mirror._isDisposed = false;
                    return mirror;
                }

                public static {{_mirror}} CreateFromNetData(Net.{{message.Name}}? netData)
                {
                    var mirror = Create();
                    mirror.CloneFromNetData(netData);
                    mirror.ClearDirty();
                    return mirror;
                }

                public static {{_mirror}} CreateFromClientData({{_mirror}}? source)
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
            WriteSetter("EnumType", $"Net.{message.Name}Type", "_enumType");
        foreach (var field in Values)
            WriteSetter(field.Name, field.Type, field.Holder);
    }

    void WriteSetter(string name, string type, string holder) => _code.Append($$"""
            public void Set{{name}}({{type}} value)
            {
                SetNull(false);
                if (value == {{holder}})
                    return;
                {{holder}} = value;
                _isDirty = true;
            }


        """);

    void WriteClone(string from, string type, string isAbsent, Func<MirrorField, string> copy)
    {
        var source = char.ToLowerInvariant(from[0]) + from.Substring(1);
        _code.Append($$"""
                public void CloneFrom{{from}}({{type}}? {{source}})
                {
                    if ({{isAbsent}})
                    {
                        SetNull(true);
                        return;
                    }
                    SetNull(false);

            """);
        if (message.IsUnion)
            _code.Append($"        SetEnumType({source}.{(from == "NetData" ? "EnumType" : "_enumType")});\n");
        foreach (var field in _fields)
            _code.Append($"        {copy(field)};\n");
        _code.Append("    }\n\n");
    }

    void WriteConversion()
    {
        _code.Append($$"""
                /// The same message every time: send it or copy it before the mirror changes again.
                public Net.{{message.Name}}? ConvertToNetData(bool clearDirty)
                {
                    if (IsNull)
                        return null;

            """);
        if (message.IsUnion)
            _code.Append("        _netData.EnumType = _enumType;\n");
        foreach (var field in _fields)
            _code.Append(field.ToNetData);
        _code.Append("        if (clearDirty)\n            ClearDirty();\n        return _netData;\n    }\n\n");
    }

    void WriteRelease()
    {
        _code.Append($$"""
                public void Dispose()
                {
                    if (_isDisposed)
                        return;
                    _isDisposed = true;
            {{ForChildren("Dispose()")}}        ReferencePool.Release(this);
                }

                /// The children are back in their pools by now, so they are left alone.
                void IReference.Clear()
                {
                    _isDirty |= !_isNull;
                    _isNull = true;

            """);
        if (message.IsUnion)
            _code.Append("        _enumType = default;\n");
        foreach (var value in Values)
            _code.Append($"        {value.Holder} = default;\n");
        _code.Append("    }\n");
    }

    string ForChildren(string call) => string.Concat(Children.Select(child => $"        {child.Holder}.{call};\n"));
}

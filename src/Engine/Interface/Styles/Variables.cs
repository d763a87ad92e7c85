using System.Text.RegularExpressions;

namespace Engine.Interface;

/// <summary>The custom properties of an element and its parents.</summary>
sealed partial class Variables(Variables? outer)
{
    readonly Dictionary<string, string> own = [];

    internal void Set(string name, string text) => own[name] = PutInto(text, this);

    internal string? Find(string name) => own.TryGetValue(name, out var text) ? text : outer?.Find(name);

    /// <summary>Replaces each var(--name) by its value. Unknown variables are kept, which makes the value invalid.</summary>
    internal static string PutInto(string text, Variables? variables) =>
        Use().Replace(text, use => variables?.Find(use.Groups[1].Value) ?? use.Value);

    [GeneratedRegex(@"var\(\s*(--[\w-]+)\s*\)")]
    private static partial Regex Use();
}

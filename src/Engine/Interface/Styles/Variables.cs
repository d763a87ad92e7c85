using System.Text.RegularExpressions;

namespace Engine.Interface;

/// The custom properties that hold at an element: its own, then those of its parents.
sealed partial class Variables(Variables? outer)
{
    readonly Dictionary<string, string> own = [];

    internal void Set(string name, string text) => own[name] = PutInto(text, this);

    internal string? Find(string name) => own.TryGetValue(name, out var text) ? text : outer?.Find(name);

    /// Replaces each var(--name) by what it stands for; an unknown one stays and makes the value invalid.
    internal static string PutInto(string text, Variables? variables) =>
        Use().Replace(text, use => variables?.Find(use.Groups[1].Value) ?? use.Value);

    [GeneratedRegex(@"var\(\s*(--[\w-]+)\s*\)")]
    private static partial Regex Use();
}

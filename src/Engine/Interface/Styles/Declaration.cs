namespace Engine.Interface;

/// <summary>A declaration in a style rule. If it uses variables, its value is parsed for each element to which it applies.</summary>
sealed class Declaration(string name, string text, int line)
{
    /// <summary>Cache of parsed values whose variables have been replaced.</summary>
    static readonly Dictionary<(string, string), (StyleProperty, StyleValue)[]> known = [];

    readonly (StyleProperty, StyleValue)[]? values = text.Contains("var(", StringComparison.Ordinal)
        || name.StartsWith("--", StringComparison.Ordinal) ? null : Read(name, text);

    internal string Name => name;

    internal string Text => text;

    internal int Line => line;

    internal bool IsVariable => name.StartsWith("--", StringComparison.Ordinal);

    internal ReadOnlySpan<(StyleProperty Property, StyleValue Value)> Values(Variables? variables)
    {
        if (values != null)
            return values;
        var complete = Variables.PutInto(text, variables);
        if (!known.TryGetValue((name, complete), out var read))
            known[(name, complete)] = read = Read(name, complete);
        return read;
    }

    /// <summary>Returns a description of the error, or null if the declaration is valid. Values with variables aren't checked.</summary>
    internal string? FindFault()
    {
        if (IsVariable)
            return null;
        foreach (var (longName, value) in Shorthands.Expand(name, text))
        {
            if (!StyleProperties.ByName.TryGetValue(longName, out var property))
                return $"there is no property '{name}'";
            if (!value.Contains("var(", StringComparison.Ordinal) && property.Read(value) == null)
                return $"'{text}' isn't a valid value for '{name}'";
        }
        return null;
    }

    static (StyleProperty, StyleValue)[] Read(string name, string text)
    {
        var read = new List<(StyleProperty, StyleValue)>();
        foreach (var (longName, value) in Shorthands.Expand(name, text))
            if (StyleProperties.ByName.TryGetValue(longName, out var property) && property.Read(value) is { } known)
                read.Add((property.Property, known));
        return [.. read];
    }
}

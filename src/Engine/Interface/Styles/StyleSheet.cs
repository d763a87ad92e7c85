namespace Engine.Interface;

/// <summary>The rules of a style sheet, indexed by the last part of their selectors.</summary>
public sealed class StyleSheet
{
    readonly Dictionary<string, List<StyleRule>> byName = [], byClass = [], byTag = [];

    /// <summary>Parses a style sheet. Errors are reported with the number of their line, and the valid rules are used.</summary>
    public StyleSheet(string text, Action<int, string>? report = null) => Read(text, report);

    /// <summary>Incremented each time that the text is read again.</summary>
    internal int Version { get; private set; }

    public void Read(string text, Action<int, string>? report = null)
    {
        byName.Clear();
        byClass.Clear();
        byTag.Clear();
        Version++;
        foreach (var rule in StyleSheetReader.Read(text, report ?? ((line, fault) => Log.Warning($"Style sheet, line {line}: {fault}."))))
        {
            var last = rule.Selector.Last;
            if (last.Name != null)
                Add(byName, last.Name, rule);
            else if (last.Classes.Length > 0)
                Add(byClass, last.Classes[0], rule);
            else
                Add(byTag, last.Tag ?? nameof(Element), rule);
        }
    }

    /// <summary>Adds all rules that match the element, each with its rank in the cascade.</summary>
    internal void Find(Element element, int place, List<(long Rank, StyleRule Rule)> into)
    {
        foreach (var tag in element.Tags)
            Try(byTag, tag, element, place, into);
        foreach (var name in element.Classes)
            Try(byClass, name, element, place, into);
        if (element.Name.Length > 0)
            Try(byName, element.Name, element, place, into);
    }

    static void Add(Dictionary<string, List<StyleRule>> rules, string key, StyleRule rule)
    {
        if (!rules.TryGetValue(key, out var list))
            rules[key] = list = [];
        list.Add(rule);
    }

    static void Try(Dictionary<string, List<StyleRule>> rules, string key, Element element, int place,
        List<(long Rank, StyleRule Rule)> into)
    {
        if (!rules.TryGetValue(key, out var list))
            return;
        foreach (var rule in list)
            if (rule.Selector.Matches(element))
                into.Add(((long)rule.Selector.Weight << 40 | (long)place << 32 | (uint)rule.Order, rule));
    }
}

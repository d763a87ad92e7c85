/*
 * Walks down the tree in Update and calculates all values of an element in Resolve. Later steps
 * overwrite earlier ones: defaults, inherited values, rules by rank, the written style, and values
 * set in code. Parents come before children, which read their values and variables. The static
 * lists and the buffer are reused for each element, so only one update may run at a time.
 */
using System.Runtime.InteropServices;

namespace Engine.Interface;

/// <summary>Calculates the style values of elements from their parents, the style sheets and the values set in code.</summary>
static class StyleResolver
{
    /// <summary>
    /// The sheets that apply at the current element, those of outer elements first.
    /// </summary>
    static readonly List<StyleSheet> sheets = [];
    static readonly List<(long Rank, StyleRule Rule)> found = [];
    static readonly StyleValue[] values = new StyleValue[StyleProperties.Count];

    /// <summary>Updates the elements at and below this one that need it.</summary>
    internal static void Update(Element element, bool force = false)
    {
        if (!force && !element.NeedsStyle && !element.NeedsStyleBelow)
            return;
        var outer = sheets.Count;
        if (element.Sheets is { } own)
            foreach (var sheet in own)
                if (!sheets.Contains(sheet))
                    sheets.Add(sheet);
        // Children inherit values, so a recalculated element forces everything below it.
        force |= element.NeedsStyle;
        element.NeedsStyle = false;
        element.NeedsStyleBelow = false;
        if (force)
            Resolve(element);
        for (var i = 0; i < element.Children.Count; i++)
            Update(element.Children[i], force);
        // Drops only the sheets added here, so siblings don't see them.
        sheets.RemoveRange(outer, sheets.Count - outer);
    }

    static void Resolve(Element element)
    {
        StyleProperties.Defaults.CopyTo(values, 0);
        if (element.Parent is { } parent)
            for (var i = 0; i < StyleProperties.InheritedCount; i++)
                values[i] = parent[(StyleProperty)i];

        found.Clear();
        // The index becomes part of the rank: at equal selector weight, the sheet of an inner
        // element wins.
        for (var i = 0; i < sheets.Count; i++)
            sheets[i].Find(element, i, found);
        // Insertion sort, which is the fastest for so few rules.
        var rules = CollectionsMarshal.AsSpan(found);
        for (var i = 1; i < rules.Length; i++)
            for (var j = i; j > 0 && rules[j - 1].Rank > rules[j].Rank; j--)
                (rules[j - 1], rules[j]) = (rules[j], rules[j - 1]);

        // The parent's variables are shared until a rule declares one. All are collected before
        // any value is applied, so a declaration can use a variable from a later rule.
        var variables = element.Parent?.Variables;
        var hasOwn = false;
        foreach (var (_, rule) in rules)
            foreach (var declaration in rule.Declarations)
                if (declaration.IsVariable)
                {
                    if (!hasOwn)
                    {
                        variables = new Variables(variables);
                        hasOwn = true;
                    }
                    variables!.Set(declaration.Name, declaration.Text);
                }
        element.Variables = variables;
        foreach (var (_, rule) in rules)
            Apply(rule.Declarations, variables);
        Apply(element.WrittenStyle, variables);
        foreach (var (property, value) in element.Style.Own)
            values[(int)property] = value;
        // The next Resolve overwrites this buffer.
        element.Take(values);
    }

    static void Apply(Declaration[] declarations, Variables? variables)
    {
        foreach (var declaration in declarations)
            if (!declaration.IsVariable)
                foreach (var (property, value) in declaration.Values(variables))
                    values[(int)property] = value;
    }
}

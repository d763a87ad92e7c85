namespace Engine.Interface;

/// <summary>A selector of a style sheet, such as ".card MButton.press &gt; #label". It describes an element and its parents.</summary>
sealed class Selector(Selector.Part[] parts, string text)
{
    /// <summary>Conditions for one element. <paramref name="Tag"/> is the class of the control or one of its base classes.</summary>
    internal sealed record Part(string? Tag, string? Name, string[] Classes, bool IsChild);

    internal string Text => text;

    internal Part Last => parts[^1];

    /// <summary>Specificity: a name counts more than any number of classes, and a class more than a control.</summary>
    internal int Weight { get; } =
        parts.Sum(part => (part.Name != null ? 10000 : 0) + part.Classes.Length * 100 + (part.Tag != null ? 1 : 0));

    internal bool Matches(Element element) => Fits(parts[^1], element) && MatchesAbove(element, parts.Length - 1);

    bool MatchesAbove(Element element, int part)
    {
        if (part == 0)
            return true;
        for (var parent = element.Parent; parent != null; parent = parent.Parent)
        {
            if (Fits(parts[part - 1], parent) && MatchesAbove(parent, part - 1))
                return true;
            if (parts[part].IsChild)
                return false;
        }
        return false;
    }

    static bool Fits(Part part, Element element)
    {
        if (part.Name != null && part.Name != element.Name || part.Tag != null && !element.IsA(part.Tag))
            return false;
        foreach (var name in part.Classes)
            if (!element.HasClass(name))
                return false;
        return true;
    }
}

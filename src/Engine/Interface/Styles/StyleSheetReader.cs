/*
 * Reads style sheet text into a list of rules. Read finds the braces, ReadDeclarations splits what
 * is between them, and ReadSelector takes apart each selector before them. Faulty pieces are left
 * out and reported with their line, and reading goes on where it can.
 */
using System.Text.RegularExpressions;

namespace Engine.Interface;

/// <summary>Parses rules such as "selector, selector { name: value; }". After an error it continues behind the next ";" or "}".</summary>
static partial class StyleSheetReader
{
    internal static List<StyleRule> Read(string text, Action<int, string> report)
    {
        var rules = new List<StyleRule>();
        // Replaces comments by spaces, so that line numbers stay correct.
        text = Comment().Replace(text, comment => new string([.. comment.Value.Select(letter => letter == '\n' ? '\n' : ' ')]));
        // The start of the next rule, just behind the last "}".
        var at = 0;
        while (true)
        {
            var open = text.IndexOf('{', at);
            if (open < 0)
                break;
            var close = text.IndexOf('}', open);
            if (close < 0)
            {
                // Without a "}" the end of the rule is unknown, so reading stops and the rules
                // found so far are returned.
                report(LineOf(text, open), "the rule has no '}'");
                return rules;
            }
            var declarations = ReadDeclarations(text, open + 1, close, report);
            // "a, b { }" gives two rules that share one array of declarations, with the orders 0
            // and 1 if they come first. An invalid selector loses only its own rule.
            foreach (var selector in text[at..open].Split(','))
                if (ReadSelector(selector.Trim()) is { } known)
                    rules.Add(new StyleRule(known, declarations, rules.Count));
                else
                    report(LineOf(text, open), $"'{selector.Trim()}' isn't a valid selector");
            at = close + 1;
        }
        if (text[at..].Trim().Length > 0)
            report(LineOf(text, text.Length - text[at..].TrimStart().Length), "a rule was expected here");
        return rules;
    }

    /// <summary>Parses a list of declarations, from a rule or from the style attribute of a document.</summary>
    internal static Declaration[] ReadDeclarations(string text, int start, int end, Action<int, string> report)
    {
        var declarations = new List<Declaration>();
        while (start < end)
        {
            // The search stops at the end of the block, so it can't run into the next rule. The
            // last declaration needs no ";".
            var next = text.IndexOf(';', start, end - start);
            if (next < 0)
                next = end;
            var line = text[start..next];
            if (line.Trim().Length > 0)
            {
                // Counts from the first letter that isn't blank, since the piece may begin with
                // line breaks.
                var number = LineOf(text, start + line.Length - line.TrimStart().Length);
                var colon = line.IndexOf(':');
                if (colon < 0)
                    report(number, $"'{line.Trim()}' has no ':'");
                else
                {
                    // Only the first colon separates, so a value may contain others. Line breaks
                    // and tabs become single spaces, which StyleReader.SplitWords relies on.
                    var declaration = new Declaration(line[..colon].Trim(), Spaces().Replace(line[(colon + 1)..].Trim(), " "), number);
                    if (declaration.FindFault() is { } fault)
                        report(number, fault);
                    else
                        declarations.Add(declaration);
                }
            }
            start = next + 1;
        }
        return [.. declarations];
    }

    static Selector? ReadSelector(string text)
    {
        var parts = new List<Selector.Part>();
        var isChild = false;
        // Spaces around ">" make "a>b" the same as "a > b".
        foreach (var word in text.Replace(">", " > ").Split(' ', '\n', '\t', '\r').Where(word => word.Length > 0))
        {
            if (word == ">")
            {
                isChild = true;
                continue;
            }
            // The whole word is checked first, because Piece would silently skip letters that it
            // doesn't know.
            if (!Word().IsMatch(word))
                return null;
            // "button.big:hover" gives the tag "button" and the classes "big" and ":hover". The
            // colon is kept, so the state differs from a class named "hover".
            string? tag = null, name = null;
            var classes = new List<string>();
            foreach (Match match in Piece().Matches(word))
                if (match.Value[0] == '#')
                    name = match.Value[1..];
                else if (match.Value[0] == '.')
                    classes.Add(match.Value[1..]);
                else if (match.Value[0] == ':')
                    classes.Add(match.Value);
                else if (match.Value != "*")
                    tag = match.Value;
            parts.Add(new Selector.Part(tag, name, [.. classes], isChild));
            isChild = false;
        }
        // Refuses an empty selector and one that ends with ">".
        return parts.Count == 0 || isChild ? null : new Selector([.. parts], text);
    }

    /// <summary>
    /// Lines count from 1.
    /// </summary>
    static int LineOf(string text, int at) => text.AsSpan(0, at).Count('\n') + 1;

    /// <summary>
    /// Takes the shortest match, so text between two comments survives; Singleline lets a comment
    /// span lines.
    /// </summary>
    [GeneratedRegex(@"/\*.*?\*/", RegexOptions.Singleline)]
    private static partial Regex Comment();

    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces();

    /// <summary>
    /// An optional "*" or tag, then any number of classes, names and the four known states.
    /// </summary>
    [GeneratedRegex(@"^(\*|[\w-]+)?([.#][\w-]+|:(hover|focus|disabled|root))*$")]
    private static partial Regex Word();

    [GeneratedRegex(@"\*|[.#:]?[\w-]+")]
    private static partial Regex Piece();
}

/*
 * Rewrites a declaration as the names and values that Declaration looks up in StyleProperties.
 * Expand chooses by name and number of words; a value that fits no case comes back unchanged, and
 * it is left to the caller to reject it.
 */
namespace Engine.Interface;

/// <summary>Expands shorthand properties, which set several properties at once.</summary>
static class Shorthands
{
    /// <summary>
    /// The order must match the values array in Expand, which is paired with it by index.
    /// </summary>
    static readonly string[] sides = ["left", "top", "right", "bottom"];

    /// <summary>Returns the individual properties with their values, or the property itself if it isn't a shorthand.</summary>
    internal static IEnumerable<(string Name, string Value)> Expand(string name, string value)
    {
        var words = StyleReader.SplitWords(value);
        switch (name)
        {
            case "margin" or "padding" or "border-width" or "border-color" when words.Count is >= 1 and <= 4:
                // The side goes inside border names: "border-width" splits into "border" and
                // "-width", which gives "border-left-width".
                var (first, last) = name.StartsWith("border", StringComparison.Ordinal) ? ("border", name[6..]) : (name, "");
                // Words come as top, right, bottom, left and are put into the order of sides. For
                // "1px 2px 3px", top is 1px, right 2px and bottom 3px; left first gets 3px and is
                // then replaced by the right value, 2px.
                string[] values = [words[^1], words[0], words[words.Count > 1 ? 1 : 0], words[words.Count > 2 ? 2 : 0]];
                if (words.Count < 4)
                    values[0] = values[2];
                return sides.Select((side, i) => ($"{first}-{side}{last}", values[i]));
            case "border" when words.Count == 2:
                return Expand("border-width", words[0]).Concat(Expand("border-color", words[1]));
            case "background" when words.Count == 1:
                return [("background-color", value)];
            case "flex" when words.Count == 1:
                // "1" becomes a grow of 1 with a basis of 0, whereas "0" keeps the basis at auto.
                return [("flex-grow", value), ("flex-basis", value == "0" ? "auto" : "0")];
            case "box-shadow" or "text-shadow" or "outline" when words.Count > 1:
                // The colour must be the last word: "2px 4px red" gives "2px 4px" and the colour
                // red.
                return [(name, string.Join(' ', words[..^1])), ($"{name}-color", words[^1])];
            case "box-shadow" or "text-shadow" or "outline" when value == "none":
                return [(name, "0"), ($"{name}-color", "transparent")];
            default:
                return [(name, value)];
        }
    }
}

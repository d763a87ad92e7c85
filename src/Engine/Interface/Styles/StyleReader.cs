/*
 * Converts the text of style values to StyleValue. StyleProperties registers most of these methods
 * as readers of properties, and they build on TryNumber, TryLength, TryColor and SplitWords. A
 * null result means invalid text, whereas a present but empty value is valid. Names, words and
 * units are compared exactly, including their case.
 */
using System.Collections.Frozen;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Engine.Interface;

/// <summary>Parses values of style sheets. The methods return null if the text is invalid.</summary>
static partial class StyleReader
{
    /// <summary>
    /// The prefix Core is needed because the method Color of this class hides the type in
    /// expressions.
    /// </summary>
    static readonly FrozenDictionary<string, Color> colorNames = new Dictionary<string, Color>
    {
        ["white"] = Core.Color.White, ["black"] = Core.Color.Black, ["transparent"] = Core.Color.Clear,
        ["red"] = new(1, 0, 0), ["green"] = new(0, 0.5f, 0), ["blue"] = new(0, 0, 1), ["yellow"] = new(1, 1, 0),
        ["gray"] = new(0.5f, 0.5f, 0.5f),
    }.ToFrozenDictionary();

    /// <summary>
    /// Puts a hyphen before each capital except a leading one: "FlexDirection" becomes
    /// "flex-direction". Both property names and enum words are built this way.
    /// </summary>
    internal static string ToHyphens(string name) => Capital().Replace(name, "-$0").ToLowerInvariant();

    internal static StyleValue? Number(string text) => TryNumber(text, out var number) ? new StyleValue(number) : null;

    /// <summary>
    /// The unit is optional: "20px" and "20" both give 20, while "20%" gives null.
    /// </summary>
    internal static StyleValue? Pixels(string text) => TryNumber(Without(text, "px"), out var number) ? new StyleValue(number) : null;

    internal static StyleValue? Degrees(string text) => TryNumber(Without(text, "deg"), out var number) ? new StyleValue(number) : null;

    internal static StyleValue? Length(string text) => TryLength(text, out var length) ? new StyleValue(length) : null;

    /// <summary>Parses one to four numbers in pixels.</summary>
    internal static StyleValue? ManyPixels(string text)
    {
        // Numbers that aren't written stay 0: "2px 4px" gives 2, 4, 0, 0.
        var numbers = Vector4.Zero;
        var words = SplitWords(text);
        if (words.Count is 0 or > 4)
            return null;
        for (var i = 0; i < words.Count; i++)
        {
            if (!TryNumber(Without(words[i], "px"), out var number))
                return null;
            numbers[i] = number;
        }
        return new StyleValue(numbers);
    }

    /// <summary>
    /// With a single word, words[^1] is that same word, so "50%" sets both directions to 50%.
    /// </summary>
    internal static StyleValue? Lengths(string text)
    {
        var words = SplitWords(text);
        if (words.Count is not (1 or 2) || !TryLength(words[0], out var x) || !TryLength(words[^1], out var y))
            return null;
        return new StyleValue(new Length2(x, y));
    }

    internal static StyleValue? Scale(string text)
    {
        var words = SplitWords(text);
        if (words.Count is not (1 or 2) || !TryNumber(words[0], out var x) || !TryNumber(words[^1], out var y))
            return null;
        return new StyleValue(new Vector4(x, y, 0, 0));
    }

    /// <summary>
    /// Stores the number of the matching member as a float, which the getters in Style cast back to
    /// the enum.
    /// </summary>
    internal static StyleValue? Word<T>(string text) where T : struct, Enum
    {
        foreach (var value in Enum.GetValues<T>())
            if (ToHyphens(value.ToString()) == text)
                return new StyleValue(Convert.ToSingle(value));
        return null;
    }

    internal static StyleValue? Color(string text) => TryColor(text, out var color) ? new StyleValue(color) : null;

    /// <summary>
    /// Parses a colour: a name, #RRGGBB with or without alpha, rgb(r, g, b), or rgba(r, g, b, a) with alpha from 0 to 1. In rgba(colour,
    /// alpha) the first part may be any colour.
    /// </summary>
    internal static bool TryColor(string text, out Color color)
    {
        if (colorNames.TryGetValue(text, out color))
            return true;
        if (text.StartsWith('#'))
            return Core.Color.TryParse(text, out color);
        // "is var open" is always true and only keeps the position of the parenthesis for the next
        // test and the slice below.
        if (!text.StartsWith("rgb", StringComparison.Ordinal) || !text.EndsWith(')') || text.IndexOf('(') is var open && open < 0)
            return false;
        var parts = text[(open + 1)..^1].Split(',');
        // Alpha starts at 1, so three parts give an opaque colour.
        var numbers = new Vector4(0, 0, 0, 1);
        if (parts.Length is not (2 or 3 or 4))
            return false;
        // For "rgba(black, 0.5)", black is read by a recursive call and then gets alpha 0.5. "is
        // var _" is always true; it lets the assignment stand in the condition, where it runs only
        // if both parts are valid.
        if (parts.Length == 2)
            return TryColor(parts[0].Trim(), out var opaque) && TryNumber(parts[1], out var alpha)
                && (color = opaque.WithAlpha(alpha)) is var _;
        for (var i = 0; i < parts.Length; i++)
        {
            if (!TryNumber(parts[i], out var number))
                return false;
            // The colour parts go from 0 to 255 and alpha is used as written: "rgba(255, 0, 0,
            // 0.5)" gives 1, 0, 0, 0.5.
            numbers[i] = i == 3 ? number : number / 255;
        }
        color = new Color(numbers.X, numbers.Y, numbers.Z, numbers.W);
        return true;
    }

    /// <summary>
    /// Parses a background: url("address"), sign("name"), linear-gradient(colour, colour) from top to bottom, or dashes(length gap).
    /// </summary>
    internal static StyleValue? Picture(string text)
    {
        // "none" is valid, so it must give a value without an object. A bare "default" would be
        // null here and would mean invalid text.
        if (text == "none")
            return default(StyleValue);
        // If the text isn't a call, the groups are empty and the switch below ends in null.
        var call = Call().Match(text);
        var value = call.Groups[2].Value.Trim('"', '\'');
        ElementPicture? picture = call.Groups[1].Value switch
        {
            "url" => AssetPicture.At(value),
            "sign" => new SignPicture(value),
            "dashes" => DashPicture.Read(value),
            "linear-gradient" => GradientPicture.Read(value),
            _ => null,
        };
        return picture == null ? null : new StyleValue(default, picture);
    }

    /// <summary>Parses a font: font-set("regular file", "bold file").</summary>
    internal static StyleValue? Font(string text)
    {
        var call = Call().Match(text);
        var files = call.Groups[2].Value.Split(',', StringSplitOptions.TrimEntries);
        // With one file, files[0] and files[^1] are the same, so it serves as regular and bold
        // font.
        return call.Groups[1].Value == "font-set" && files.Length is 1 or 2
            ? new StyleValue(default, Engine.Interface.Font.Load(files[0].Trim('"'), files[^1].Trim('"')))
            : null;
    }

    /// <summary>Splits a text at its spaces, except inside parentheses.</summary>
    internal static List<string> SplitWords(string text)
    {
        var words = new List<string>();
        var start = 0;
        var depth = 0;
        // Runs one step past the last letter, so that the last word is added as well.
        for (var i = 0; i <= text.Length; i++)
        {
            // Goes on unless this is the end or a space outside parentheses. The depth is updated
            // before the test, so "1px rgb(0, 0, 0)" gives two words.
            if (i < text.Length && (depth += text[i] == '(' ? 1 : text[i] == ')' ? -1 : 0) > 0 || i < text.Length && text[i] != ' ')
                continue;
            // False for repeated spaces, so no empty words arise.
            if (i > start)
                words.Add(text[start..i]);
            start = i + 1;
        }
        return words;
    }

    internal static bool TryLength(string text, out Length length)
    {
        // The default length stands for "auto".
        length = default;
        if (text == "auto")
            return true;
        var isPercent = text.EndsWith('%');
        if (!TryNumber(isPercent ? text[..^1] : Without(text, "px"), out var number))
            return false;
        length = new Length(number, isPercent ? LengthUnit.Percent : LengthUnit.Pixels);
        return true;
    }

    /// <summary>
    /// The invariant culture makes "1.5" mean the same on every system. Spaces around the number
    /// are allowed, which TryColor needs for parts such as " 0.5". "NaN" and infinity are refused.
    /// </summary>
    internal static bool TryNumber(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);

    static string Without(string text, string unit) => text.EndsWith(unit, StringComparison.Ordinal) ? text[..^unit.Length] : text;

    [GeneratedRegex("(?<!^)[A-Z]")]
    private static partial Regex Capital();

    /// <summary>
    /// The second group reaches to the last parenthesis, so inner calls such as rgb(0, 0, 0) stay
    /// whole.
    /// </summary>
    [GeneratedRegex(@"^([a-z-]+)\((.*)\)$")]
    private static partial Regex Call();
}

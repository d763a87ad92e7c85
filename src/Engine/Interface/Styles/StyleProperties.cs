/*
 * Fills the tables that describe each style property, once, in the static constructor. One call of
 * the local function Add writes the default, the effect and the reader of a property, so the three
 * tables agree. Defaults and Effects are indexed by the number of the property, and ByName leads
 * from the hyphenated name to the property and its reader. StyleResolver starts each element from
 * Defaults. A property without a call of Add would keep empty entries and couldn't be found by
 * name.
 */
using System.Collections.Frozen;
using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// <summary>Defines the name, default value, parser and effect of each style property.</summary>
static class StyleProperties
{
    /// <summary>
    /// Sizes the arrays from the last member of StyleProperty, which gives 66. A property placed
    /// behind OutlineColor would lie outside them unless this line is changed too.
    /// </summary>
    internal const int Count = (int)P.OutlineColor + 1;

    /// <summary>Number of inherited properties. They come first in <see cref="StyleProperty"/>.</summary>
    internal const int InheritedCount = (int)P.Display;

    /// <summary>
    /// Shared by all elements. StyleResolver copies it into a buffer and changes only the copy.
    /// </summary>
    internal static readonly StyleValue[] Defaults = new StyleValue[Count];

    internal static readonly StyleEffect[] Effects = new StyleEffect[Count];

    internal static readonly FrozenDictionary<string, (StyleProperty Property, Func<string, StyleValue?> Read)> ByName;

    static StyleProperties()
    {
        var byName = new Dictionary<string, (StyleProperty, Func<string, StyleValue?>)>();
        // Properties marked with text need both a new layout and new painting.
        const StyleEffect layout = StyleEffect.Layout, text = StyleEffect.Layout | StyleEffect.Paint;

        Add(P.Color, StyleReader.Color, new(Core.Color.White), StyleEffect.Paint);
        // A default StyleValue is four zeros and no object. It means no font here, 0 for numbers,
        // and the member with the number 0 for words.
        Add(P.Font, StyleReader.Font, default, text);
        Add(P.FontSize, StyleReader.Pixels, new(20), text);
        Add(P.FontWeight, StyleReader.Word<FontWeight>, default, text);
        Add(P.LineHeight, StyleReader.Number, new(1.35f), text);
        Add(P.LetterSpacing, StyleReader.Pixels, default, text);
        Add(P.TextAlign, StyleReader.Word<TextAlign>, default, StyleEffect.Paint);
        Add(P.VerticalAlign, StyleReader.Word<VerticalAlign>, default, StyleEffect.Paint);
        Add(P.WhiteSpace, StyleReader.Word<WhiteSpace>, default, text);
        Add(P.Visibility, StyleReader.Word<Visibility>, default);
        Add(P.TextShadow, StyleReader.ManyPixels, default, StyleEffect.Paint);
        Add(P.TextShadowColor, StyleReader.Color, new(Core.Color.Clear), StyleEffect.Paint);

        Add(P.Display, StyleReader.Word<Display>, default, layout);
        Add(P.Position, StyleReader.Word<Position>, default, layout);
        // Covers the ten properties from Left to MaxHeight by their order in StyleProperty. Their
        // default equals the length that "auto" is read as.
        for (var property = P.Left; property <= P.MaxHeight; property++)
            Add(property, StyleReader.Length, default, layout);
        // Covers the twelve margins, paddings and border widths. They need an explicit length of
        // 0, because a default StyleValue would be read as "auto".
        for (var property = P.MarginLeft; property <= P.BorderBottomWidth; property++)
            Add(property, StyleReader.Length, new(new Length(0)), layout);
        Add(P.FlexDirection, StyleReader.Word<FlexDirection>, default, layout);
        Add(P.FlexWrap, StyleReader.Word<FlexWrap>, default, layout);
        Add(P.FlexGrow, StyleReader.Number, default, layout);
        Add(P.FlexShrink, StyleReader.Number, new(1), layout);
        Add(P.FlexBasis, StyleReader.Length, default, layout);
        Add(P.Gap, StyleReader.Pixels, default, layout);
        Add(P.AlignItems, StyleReader.Word<Align>, new((float)Align.Stretch), layout);
        Add(P.AlignSelf, StyleReader.Word<Align>, default, layout);
        Add(P.JustifyContent, StyleReader.Word<Justify>, default, layout);
        Add(P.TextOverflow, StyleReader.Word<TextOverflow>, default, text);

        // From here on the calls leave out the effect, so these properties get None.
        Add(P.Overflow, StyleReader.Word<Overflow>, default);
        Add(P.Opacity, StyleReader.Number, new(1));
        Add(P.Translate, StyleReader.Lengths, default);
        Add(P.Rotate, StyleReader.Degrees, default);
        // Both factors must be 1 to keep the size; a default StyleValue would scale to zero.
        Add(P.Scale, StyleReader.Scale, new(new Vector4(1, 1, 0, 0)));
        // The middle of the element, at 50% of both directions.
        Add(P.TransformOrigin, StyleReader.Lengths, new(new Length2(Length.Percent(50), Length.Percent(50))));
        Add(P.BackgroundColor, StyleReader.Color, new(Core.Color.Clear));
        Add(P.BackgroundImage, StyleReader.Picture, default);
        Add(P.BackgroundTint, StyleReader.Color, new(Core.Color.White));
        Add(P.BackgroundSize, StyleReader.Word<BackgroundSize>, default);
        Add(P.BackgroundSlice, StyleReader.ManyPixels, default);
        Add(P.BorderRadius, StyleReader.Length, new(new Length(0)));
        for (var property = P.BorderLeftColor; property <= P.BorderBottomColor; property++)
            Add(property, StyleReader.Color, new(Core.Color.Clear));
        Add(P.BoxShadow, StyleReader.ManyPixels, default);
        Add(P.BoxShadowColor, StyleReader.Color, new(Core.Color.Clear));
        Add(P.Outline, StyleReader.ManyPixels, default);
        Add(P.OutlineColor, StyleReader.Color, new(Core.Color.Clear));
        // Must come after the last Add, since the frozen copy doesn't see later changes.
        ByName = byName.ToFrozenDictionary();

        // The key comes from the enum member, so BorderLeftWidth is found as "border-left-width".
        // Renaming a member therefore changes the name that style sheets must use.
        void Add(StyleProperty property, Func<string, StyleValue?> read, StyleValue value, StyleEffect effect = StyleEffect.None)
        {
            byName[StyleReader.ToHyphens(property.ToString())] = (property, read);
            Defaults[(int)property] = value;
            Effects[(int)property] = effect;
        }
    }
}

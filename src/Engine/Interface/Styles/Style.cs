/*
 * Holds the values that code sets on one element, in a short list with at most one entry per
 * property. The typed properties convert to and from StyleValue and pass through the public Get
 * and Set. Set first changes the list, then tells the element: a new or different value goes to
 * Change, and a removal calls MarkStyle. StyleResolver reads the list through Own and applies it
 * last. The getters see this list alone, so null means "not set in code", whatever value the
 * element really has.
 */
using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// <summary>Style values set in code. They override all style sheets; setting null restores the value of the style sheet.</summary>
public sealed class Style
{
    readonly Element element;
    /// <summary>
    /// Unsorted and searched from the front. Set looks for an existing entry before it adds one, so
    /// a property can't occur twice.
    /// </summary>
    readonly List<(StyleProperty Property, StyleValue Value)> own = [];

    internal Style(Element element) => this.element = element;

    /// <summary>
    /// Enums are stored as a float in the first number and cast back when read. The casts are
    /// between nullable types, so null passes through both ways and removes the entry.
    /// </summary>
    public Display? Display { get => (Display?)Number(P.Display); set => Set(P.Display, (float?)value); }
    public Visibility? Visibility { get => (Visibility?)Number(P.Visibility); set => Set(P.Visibility, (float?)value); }
    public Overflow? Overflow { get => (Overflow?)Number(P.Overflow); set => Set(P.Overflow, (float?)value); }
    public float? Opacity { get => Number(P.Opacity); set => Set(P.Opacity, value); }

    public Position? Position { get => (Position?)Number(P.Position); set => Set(P.Position, (float?)value); }
    /// <summary>
    /// Null removes the entry. That differs from default(Length), which is what StyleReader makes
    /// of "auto": as a value of its own, it does override the style sheets.
    /// </summary>
    public Length? Left { get => Length(P.Left); set => Set(P.Left, value); }
    public Length? Top { get => Length(P.Top); set => Set(P.Top, value); }
    public Length? Right { get => Length(P.Right); set => Set(P.Right, value); }
    public Length? Bottom { get => Length(P.Bottom); set => Set(P.Bottom, value); }
    public Length? Width { get => Length(P.Width); set => Set(P.Width, value); }
    public Length? Height { get => Length(P.Height); set => Set(P.Height, value); }
    public Length? MinWidth { get => Length(P.MinWidth); set => Set(P.MinWidth, value); }
    public Length? MinHeight { get => Length(P.MinHeight); set => Set(P.MinHeight, value); }
    public Length? MaxWidth { get => Length(P.MaxWidth); set => Set(P.MaxWidth, value); }
    public Length? MaxHeight { get => Length(P.MaxHeight); set => Set(P.MaxHeight, value); }

    public Length? MarginLeft { get => Length(P.MarginLeft); set => Set(P.MarginLeft, value); }
    public Length? MarginTop { get => Length(P.MarginTop); set => Set(P.MarginTop, value); }
    public Length? MarginRight { get => Length(P.MarginRight); set => Set(P.MarginRight, value); }
    public Length? MarginBottom { get => Length(P.MarginBottom); set => Set(P.MarginBottom, value); }
    public Length? PaddingLeft { get => Length(P.PaddingLeft); set => Set(P.PaddingLeft, value); }
    public Length? PaddingTop { get => Length(P.PaddingTop); set => Set(P.PaddingTop, value); }
    public Length? PaddingRight { get => Length(P.PaddingRight); set => Set(P.PaddingRight, value); }
    public Length? PaddingBottom { get => Length(P.PaddingBottom); set => Set(P.PaddingBottom, value); }

    public FlexDirection? FlexDirection { get => (FlexDirection?)Number(P.FlexDirection); set => Set(P.FlexDirection, (float?)value); }
    public FlexWrap? FlexWrap { get => (FlexWrap?)Number(P.FlexWrap); set => Set(P.FlexWrap, (float?)value); }
    public float? FlexGrow { get => Number(P.FlexGrow); set => Set(P.FlexGrow, value); }
    public float? FlexShrink { get => Number(P.FlexShrink); set => Set(P.FlexShrink, value); }
    public Align? AlignItems { get => (Align?)Number(P.AlignItems); set => Set(P.AlignItems, (float?)value); }
    public Align? AlignSelf { get => (Align?)Number(P.AlignSelf); set => Set(P.AlignSelf, (float?)value); }
    public Justify? JustifyContent { get => (Justify?)Number(P.JustifyContent); set => Set(P.JustifyContent, (float?)value); }

    public Length2? Translate { get => Get(P.Translate)?.Lengths; set => Set(P.Translate, value is { } to ? new StyleValue(to) : null); }

    /// <summary>Rotation in degrees, clockwise.</summary>
    public float? Rotate { get => Number(P.Rotate); set => Set(P.Rotate, value); }

    /// <summary>
    /// Only the first two of the four numbers are used. The zeros match what StyleReader.Scale
    /// stores, so equal scales compare as equal.
    /// </summary>
    public Vector2? Scale { get => Get(P.Scale)?.Vector; set =>
        Set(P.Scale, value is { } to ? new StyleValue(new Vector4(to, 0, 0)) : null); }
    public Length2? TransformOrigin { get => Get(P.TransformOrigin)?.Lengths; set =>
        Set(P.TransformOrigin, value is { } to ? new StyleValue(to) : null); }

    public Color? Color { get => Get(P.Color)?.Color; set => Set(P.Color, value); }
    /// <summary>
    /// Objects travel in the Object part with all numbers zero. Null must become a missing
    /// StyleValue here, because a StyleValue without an object would count as set and would hide
    /// the font of the style sheet.
    /// </summary>
    public Font? Font { get => (Font?)Get(P.Font)?.Object; set => Set(P.Font, value == null ? null : new StyleValue(default, value)); }
    public float? FontSize { get => Number(P.FontSize); set => Set(P.FontSize, value); }
    public float? LetterSpacing { get => Number(P.LetterSpacing); set => Set(P.LetterSpacing, value); }
    public WhiteSpace? WhiteSpace { get => (WhiteSpace?)Number(P.WhiteSpace); set => Set(P.WhiteSpace, (float?)value); }
    public TextAlign? TextAlign { get => (TextAlign?)Number(P.TextAlign); set => Set(P.TextAlign, (float?)value); }

    public Color? BackgroundColor { get => Get(P.BackgroundColor)?.Color; set => Set(P.BackgroundColor, value); }
    /// <summary>
    /// Null gives the picture back to the style sheets. It isn't the same as "none" in a sheet,
    /// which is a present value without an object.
    /// </summary>
    public ElementPicture? BackgroundImage { get => (ElementPicture?)Get(P.BackgroundImage)?.Object; set =>
        Set(P.BackgroundImage, value == null ? null : new StyleValue(default, value)); }
    public Color? BackgroundTint { get => Get(P.BackgroundTint)?.Color; set => Set(P.BackgroundTint, value); }
    public BackgroundSize? BackgroundSize { get => (BackgroundSize?)Number(P.BackgroundSize); set => Set(P.BackgroundSize, (float?)value); }

    /// <summary>Width of the border on all four sides.</summary>
    public Length? BorderWidth { get => Length(P.BorderLeftWidth); set =>
        SetSides(P.BorderLeftWidth, value is { } to ? new StyleValue(to) : null); }
    /// <summary>
    /// Writing sets four separate properties, but reading looks at the left side only. If the sides
    /// were set one by one through Set, the result says nothing about the other three.
    /// </summary>
    public Color? BorderColor { get => Get(P.BorderLeftColor)?.Color; set =>
        SetSides(P.BorderLeftColor, value is { } to ? new StyleValue(to) : null); }
    /// <summary>Space between the children, and between the lines if they wrap.</summary>
    public float? Gap { get => Number(P.Gap); set => Set(P.Gap, value); }

    public Length? BorderRadius { get => Length(P.BorderRadius); set => Set(P.BorderRadius, value); }

    /// <summary>
    /// A view into the memory of the list, not a copy. Read it at once and don't keep it, since
    /// adding or removing an entry makes it stale.
    /// </summary>
    internal ReadOnlySpan<(StyleProperty Property, StyleValue Value)> Own => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(own);

    /// <summary>
    /// Returns the value set in code, or null if there is none. Defaults, inherited values and
    /// style sheets aren't consulted.
    /// </summary>
    public StyleValue? Get(StyleProperty property)
    {
        foreach (var (known, value) in own)
            if (known == property)
                return value;
        return null;
    }

    /// <summary>
    /// Adds, replaces or removes the entry of a property. All typed setters end here, so this is
    /// the one place where the list changes.
    /// </summary>
    public void Set(StyleProperty property, StyleValue? value)
    {
        // After the loop, an index equal to own.Count means that the property has no entry yet.
        var at = 0;
        while (at < own.Count && own[at].Property != property)
            at++;
        if (value is not { } to)
        {
            // Nothing was set, so nothing changes and the element needs no new calculation.
            if (at == own.Count)
                return;
            // The value that applies now may come from a sheet, the parent or the defaults, and
            // isn't known here. The element is therefore marked instead of being given a value.
            own.RemoveAt(at);
            element.MarkStyle();
            return;
        }
        // Setting Opacity to 0.5 twice adds an entry the first time and returns early the second
        // time, without a call of Change. Setting 0.7 then replaces the entry in place.
        if (at == own.Count)
            own.Add((property, to));
        else if (own[at].Value == to)
            return;
        else
            own[at] = (property, to);
        element.Change(property, to);
    }

    float? Number(StyleProperty property) => Get(property)?.Number;

    Length? Length(StyleProperty property) => Get(property)?.Length;

    /// <summary>
    /// These overloads wrap a plain value. The StyleValue in the conditional fits only the public
    /// Set, so the call goes there and doesn't come back to this method.
    /// </summary>
    void Set(StyleProperty property, float? value) => Set(property, value is { } to ? new StyleValue(to) : null);

    void Set(StyleProperty property, Length? value) => Set(property, value is { } to ? new StyleValue(to) : null);

    void Set(StyleProperty property, Color? value) => Set(property, value is { } to ? new StyleValue(to) : null);

    /// <summary>
    /// Relies on the order left, top, right, bottom in StyleProperty: BorderLeftWidth + 1 is
    /// BorderTopWidth and + 3 is BorderBottomWidth. A null value clears all four sides.
    /// </summary>
    void SetSides(StyleProperty left, StyleValue? value)
    {
        for (var side = 0; side < 4; side++)
            Set(left + side, value);
    }
}

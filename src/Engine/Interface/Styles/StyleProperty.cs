/*
 * Numbers the style properties; the numbers serve as indexes into the tables of StyleProperties
 * and the values in StyleResolver, so the order matters.
 */
namespace Engine.Interface;

/// <summary>All style properties. Those before <see cref="Display"/> are inherited by the children.</summary>
public enum StyleProperty
{
    /// <summary>
    /// Numbers 0 to 11, which StyleResolver copies from the parent.
    /// </summary>
    Color, Font, FontSize, FontWeight, LineHeight, LetterSpacing, TextAlign, VerticalAlign, WhiteSpace, Visibility, TextShadow,
        TextShadowColor,

    Display, Position, Left, Top, Right, Bottom, Width, Height, MinWidth, MinHeight, MaxWidth, MaxHeight,
    MarginLeft, MarginTop, MarginRight, MarginBottom, PaddingLeft, PaddingTop, PaddingRight, PaddingBottom,
    /// <summary>
    /// Style.SetSides needs this order of sides, here and for the colours.
    /// </summary>
    BorderLeftWidth, BorderTopWidth, BorderRightWidth, BorderBottomWidth,
    FlexDirection, FlexWrap, FlexGrow, FlexShrink, FlexBasis, Gap, AlignItems, AlignSelf, JustifyContent, TextOverflow,

    Overflow, Opacity, Translate, Rotate, Scale, TransformOrigin,
    BackgroundColor, BackgroundImage, BackgroundTint, BackgroundSize, BackgroundSlice, BorderRadius,
    BorderLeftColor, BorderTopColor, BorderRightColor, BorderBottomColor,
    /// <summary>
    /// OutlineColor must stay last, because StyleProperties.Count is derived from it.
    /// </summary>
    BoxShadow, BoxShadowColor, Outline, OutlineColor,
}

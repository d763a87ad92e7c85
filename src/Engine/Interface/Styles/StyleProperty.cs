namespace Engine.Interface;

/// All that a style consists of. Those before Display pass on to children.
public enum StyleProperty
{
    Color, Font, FontSize, FontWeight, LineHeight, LetterSpacing, TextAlign, VerticalAlign, WhiteSpace, Visibility, TextShadow,
        TextShadowColor,

    Display, Position, Left, Top, Right, Bottom, Width, Height, MinWidth, MinHeight, MaxWidth, MaxHeight,
    MarginLeft, MarginTop, MarginRight, MarginBottom, PaddingLeft, PaddingTop, PaddingRight, PaddingBottom,
    BorderLeftWidth, BorderTopWidth, BorderRightWidth, BorderBottomWidth,
    FlexDirection, FlexWrap, FlexGrow, FlexShrink, FlexBasis, Gap, AlignItems, AlignSelf, JustifyContent, TextOverflow,

    Overflow, Opacity, Translate, Rotate, Scale, TransformOrigin,
    BackgroundColor, BackgroundImage, BackgroundTint, BackgroundSize, BackgroundSlice, BorderRadius,
    BorderLeftColor, BorderTopColor, BorderRightColor, BorderBottomColor,
    BoxShadow, BoxShadowColor, Outline, OutlineColor,
}

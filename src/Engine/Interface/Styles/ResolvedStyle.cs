/*
 * Gives typed access to the box and styles of one element. It stores only the reference, so each
 * property reads the element anew and a kept copy shows later changes. Enums are cast from the
 * style's number, so their order must match the numbers stored there.
 */
using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// <summary>The current style values of an element from all sources. Sizes are NaN before the first layout.</summary>
public readonly struct ResolvedStyle(Element element)
{
    public float Left => element.Box.X;
    public float Top => element.Box.Y;
    public float Width => element.Box.Width;
    public float Height => element.Box.Height;
    /// <summary>
    /// Distance to the parent's right edge: a Box.Right of 150 in a parent 200 wide gives 50.
    /// Without a parent it is NaN.
    /// </summary>
    public float Right => element.Parent == null ? float.NaN : element.Parent.Box.Width - element.Box.Right;
    public float Bottom => element.Parent == null ? float.NaN : element.Parent.Box.Height - element.Box.Bottom;
    public float PaddingLeft => Side(P.PaddingLeft);
    public float PaddingTop => Side(P.PaddingTop);
    public float PaddingRight => Side(P.PaddingRight);
    public float PaddingBottom => Side(P.PaddingBottom);
    public Display Display => (Display)element[P.Display].Number;
    public Visibility Visibility => (Visibility)element[P.Visibility].Number;
    public float Opacity => Math.Clamp(element[P.Opacity].Number, 0, 1);
    public Color Color => element[P.Color].Color;
    public Color BackgroundColor => element[P.BackgroundColor].Color;
    public ElementPicture? BackgroundImage => (ElementPicture?)element[P.BackgroundImage].Object;
    public float FontSize => element[P.FontSize].Number;
    public float LetterSpacing => element[P.LetterSpacing].Number;
    public WhiteSpace WhiteSpace => (WhiteSpace)element[P.WhiteSpace].Number;

    /// <summary>
    /// Percentages refer to the element's own width on all four sides, so 10% at a width of 200
    /// gives 20. Auto counts as 0.
    /// </summary>
    float Side(StyleProperty property) => float.IsNaN(Width) ? float.NaN : element[property].Length.OrZero(Width);
}

using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// A child while its line is laid out. Sizes that nothing has settled yet are not a number.
struct FlexItem
{
    internal readonly Element Element;
    internal readonly Vector2 MarginStart, MarginEnd, Min, Max;
    internal Vector2 Size;
    internal bool IsAtLimit;

    /// Its size across the line comes from what it holds.
    internal bool FitsAcross;

    /// Known is the parent's size as far as that is settled: shares of the rest mean nothing.
    internal FlexItem(Element element, float parentWidth, Vector2 known)
    {
        Element = element;
        MarginStart = new Vector2(element[P.MarginLeft].Length.OrZero(parentWidth), element[P.MarginTop].Length.OrZero(parentWidth));
        MarginEnd = new Vector2(element[P.MarginRight].Length.OrZero(parentWidth), element[P.MarginBottom].Length.OrZero(parentWidth));
        Min = new Vector2(element[P.MinWidth].Length.OrZero(known.X), element[P.MinHeight].Length.OrZero(known.Y));
        Max = Vector2.Max(Min,
            new Vector2(OrEndless(element[P.MaxWidth].Length.Of(known.X)), OrEndless(element[P.MaxHeight].Length.Of(known.Y))));
        // Clamp keeps what is not a number.
        Size = new Vector2(Math.Clamp(element[P.Width].Length.Of(known.X), Min.X, Max.X),
            Math.Clamp(element[P.Height].Length.Of(known.Y), Min.Y, Max.Y));
    }

    internal readonly Vector2 Margins => MarginStart + MarginEnd;

    internal readonly float Outer(int axis) => Size[axis] + MarginStart[axis] + MarginEnd[axis];

    /// Whether its margin there is "auto".
    internal readonly bool IsFree(int axis, bool atEnd) => Element[P.MarginLeft + axis + (atEnd ? 2 : 0)].Length.Unit == LengthUnit.Auto;

    internal readonly int CountFreeMargins(int axis) => (IsFree(axis, false) ? 1 : 0) + (IsFree(axis, true) ? 1 : 0);

    static float OrEndless(float value) => float.IsNaN(value) ? float.PositiveInfinity : value;
}

using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// <summary>A child of an element during the layout of its line. Sizes that aren't known yet are NaN.</summary>
struct FlexItem
{
    internal readonly Element Element;
    internal readonly Vector2 MarginStart, MarginEnd, Min, Max;
    internal Vector2 Size;
    internal bool IsAtLimit;

    /// <summary>True if the size across the line depends on the content.</summary>
    internal bool FitsAcross;

    /// <summary>
    /// Reads the sizes from the style. <paramref name="known"/> is the parent's size, with NaN where it isn't known yet, in which case
    /// percentages are ignored.
    /// </summary>
    internal FlexItem(Element element, float parentWidth, Vector2 known)
    {
        Element = element;
        MarginStart = new Vector2(element[P.MarginLeft].Length.OrZero(parentWidth), element[P.MarginTop].Length.OrZero(parentWidth));
        MarginEnd = new Vector2(element[P.MarginRight].Length.OrZero(parentWidth), element[P.MarginBottom].Length.OrZero(parentWidth));
        Min = new Vector2(element[P.MinWidth].Length.OrZero(known.X), element[P.MinHeight].Length.OrZero(known.Y));
        Max = Vector2.Max(Min,
            new Vector2(OrEndless(element[P.MaxWidth].Length.Of(known.X)), OrEndless(element[P.MaxHeight].Length.Of(known.Y))));
        // Sizes that aren't known yet are NaN, which Math.Clamp returns unchanged.
        Size = new Vector2(Math.Clamp(element[P.Width].Length.Of(known.X), Min.X, Max.X),
            Math.Clamp(element[P.Height].Length.Of(known.Y), Min.Y, Max.Y));
    }

    internal readonly Vector2 Margins => MarginStart + MarginEnd;

    internal readonly float Outer(int axis) => Size[axis] + MarginStart[axis] + MarginEnd[axis];

    /// <summary>Returns true if the margin on this side is "auto".</summary>
    internal readonly bool IsFree(int axis, bool atEnd) => Element[P.MarginLeft + axis + (atEnd ? 2 : 0)].Length.Unit == LengthUnit.Auto;

    internal readonly int CountFreeMargins(int axis) => (IsFree(axis, false) ? 1 : 0) + (IsFree(axis, true) ? 1 : 0);

    static float OrEndless(float value) => float.IsNaN(value) ? float.PositiveInfinity : value;
}

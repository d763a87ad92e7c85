/*
 * Computes the box of each shown element below a root in two kinds of passes that call each other.
 * Place stores a box and lets Arrange position the children, which calls Place again for each
 * child; Fit only measures, and calls Arrange without placing. Arrange collects the children as
 * items, splits them into lines, flexes each line along its direction and then measures it across.
 * Nested calls share one static array as a stack, so only one layout can run at a time. Results
 * stay in Element.Fits, and both passes trust them until they are forgotten.
 */
using P = Engine.Interface.StyleProperty;

namespace Engine.Interface;

/// <summary>
/// Implements flexbox layout. Axis 0 is X and axis 1 is Y. Available sizes may be infinite. The bits of "exact" tell on which axes an
/// element must fill the available size instead of only fitting into it.
/// </summary>
static class FlexLayout
{
    const int Both = 3;

    /// <summary>
    /// Each running Arrange owns the range from its first item up to its last, and nested calls
    /// push above it. Any call to Fit or Place may replace the array by a larger one, so no
    /// reference to an item may be held across them.
    /// </summary>
    static FlexItem[] items = new FlexItem[256];
    static int itemCount;

    internal static void Run(Element root, Vector2 size) => Place(root, Vector2.Zero, size);

    /// <summary>Returns the sums of padding and border: first left and top, then right and bottom.</summary>
    internal static (Vector2 Start, Vector2 End) Edges(Element element, float width)
    {
        // Sides count left, top, right, bottom, so the style properties must be declared in this
        // order. Percentages refer to the width even for top and bottom.
        return (new Vector2(Edge(0), Edge(1)), new Vector2(Edge(2), Edge(3)));

        float Edge(int side) => element[P.PaddingLeft + side].Length.OrZero(width) + element[P.BorderLeftWidth + side].Length.OrZero(width);
    }

    static void Place(Element element, Vector2 position, Vector2 size)
    {
        // The position is relative to the parent's box, so an element that only moved needs no new
        // layout of its children.
        element.Place(position, size);
        ref var fits = ref element.Fits;
        if (fits.IsPlaced && fits.Placed == size)
            return;
        // Must be set before Arrange, because Shift reads it to resolve the children's
        // percentages.
        fits.Placed = size;
        fits.IsPlaced = true;
        var (start, end) = Edges(element, size.X);
        Arrange(element, Vector2.Max(size - start - end, Vector2.Zero), Both, place: true, start);
        // Arrange skips absolute children, as they take no room in a line. They are placed here,
        // when the final size is known.
        foreach (var child in element.ChildList)
            if (child[P.Display].Number == 0 && child[P.Position].Number != 0)
                PlaceFree(element, child, size, start, end);
    }

    /// <summary>Returns the size that an element needs within the available space.</summary>
    static Vector2 Fit(Element element, Vector2 space, int exact)
    {
        if (element.Fits.TryFind(space, exact, out var fit))
            return fit;
        var (start, end) = Edges(element, space.X);
        var inner = Vector2.Max(space - start - end, Vector2.Zero);
        fit = start + end + (element.HasOwnSize ? element.MeasureOwn(inner.X) : Arrange(element, inner, exact, place: false, start));
        // Width is limited, because text can wrap. Height isn't.
        fit.X = (exact & 1) != 0 ? space.X : MathF.Min(fit.X, space.X);
        // The height may exceed the space; the caller then shrinks the item or lets it overflow.
        fit.Y = (exact & 2) != 0 ? space.Y : fit.Y;
        element.Fits.Keep(space, exact, fit);
        return fit;
    }

    /// <summary>Measures the children and returns the size that they need. With <paramref name="place"/>, it also positions them.</summary>
    static Vector2 Arrange(Element element, Vector2 inner, int exact, bool place, Vector2 start)
    {
        var direction = (FlexDirection)element[P.FlexDirection].Number;
        var main = direction is FlexDirection.Row or FlexDirection.RowReverse ? 0 : 1;
        var cross = 1 - main;
        var wraps = element[P.FlexWrap].Number != 0;
        var gap = element[P.Gap].Number;
        var isMainExact = (exact >> main & 1) != 0;
        var isCrossExact = (exact >> cross & 1) != 0;

        // Remembers the top of the stack. Measuring a child in Add pushes and removes its own
        // items before the child's item is added, so this element's items stay adjacent.
        var first = itemCount;
        foreach (var child in element.ChildList)
            if (child[P.Display].Number == 0 && child[P.Position].Number == 0)
                Add(element, child, inner, exact, main, isCrossExact && !wraps);
        var last = itemCount;

        var used = Vector2.Zero;
        var across = 0f;
        for (int lineStart = first, lineEnd; lineStart < last; lineStart = lineEnd)
        {
            (lineEnd, var length) = TakeLine(lineStart, last, main, wraps ? inner[main] : float.PositiveInfinity, gap);
            // If the size is open, items never grow, but shrink when they don't fit: a length of
            // 300 stays 300 in a space of 500, and loses 100 in a space of 200.
            var available = isMainExact ? inner[main] : MathF.Min(length, inner[main]);
            if (available != length)
                Flex(lineStart, lineEnd, main, available - length);

            var lineSize = 0f;
            for (var i = lineStart; i < lineEnd; i++)
            {
                // Measured only after flexing, because the height of wrapped text depends on its
                // final width.
                if (items[i].FitsAcross)
                {
                    var space = Vector2.Min(inner - items[i].Margins, items[i].Max);
                    space[main] = items[i].Size[main];
                    var size = Fit(items[i].Element, Vector2.Max(space, Vector2.Zero), 1 << main)[cross];
                    items[i].Size[cross] = Math.Clamp(size, items[i].Min[cross], items[i].Max[cross]);
                }
                lineSize = MathF.Max(lineSize, items[i].Outer(cross));
            }
            // A single line in a fixed size fills it, so that alignment uses the whole element and
            // not just the largest item.
            if (isCrossExact && !wraps)
                lineSize = inner[cross];
            if (place)
                PlaceLine(element, lineStart, lineEnd, main, inner[main], start, across, lineSize,
                    direction >= FlexDirection.ColumnReverse);
            // Counts the length before flexing, so the result tells what the content needs, not
            // what it was shrunk to.
            used[main] = MathF.Max(used[main], length);
            // Leaves out the gap after the last line: two lines of 30 with a gap of 10 give 70.
            used[cross] = across + lineSize;
            across += lineSize + gap;
        }
        // Gives the range back to the caller's stack; without this, the array would grow with each
        // measurement.
        itemCount = first;
        return used;
    }

    static void Add(Element parent, Element child, Vector2 inner, int exact, int main, bool canStretch)
    {
        var cross = 1 - main;
        // NaN on an open axis keeps percentages from referring to a size that itself depends on
        // the children.
        var known = new Vector2((exact & 1) != 0 ? inner.X : float.NaN, (exact & 2) != 0 ? inner.Y : float.NaN);
        var item = new FlexItem(child, inner.X, known);
        var isStretched = AlignOf(parent, child) == Align.Stretch;
        // Stretches at once only if the line's size is already known. Otherwise PlaceLine
        // stretches the item after all items of the line were measured.
        if (float.IsNaN(item.Size[cross]) && canStretch && isStretched)
            item.Size[cross] = Math.Clamp(inner[cross] - item.Margins[cross], item.Min[cross], item.Max[cross]);
        item.FitsAcross = float.IsNaN(item.Size[cross]);

        // The basis replaces the width or height along the line, but only if the parent's size
        // there is fixed.
        if ((exact >> main & 1) != 0 && child[P.FlexBasis].Length.Of(inner[main]) is var basis && !float.IsNaN(basis))
            item.Size[main] = basis;
        if (float.IsNaN(item.Size[main]))
        {
            // Space along the line is unlimited here, to find the natural length. Flex shrinks it
            // later if needed.
            var space = new Vector2(float.PositiveInfinity);
            space[cross] = item.FitsAcross ? Math.Clamp(inner[cross] - item.Margins[cross], 0, item.Max[cross]) : item.Size[cross];
            item.Size[main] = Math.Clamp(Fit(child, space, item.FitsAcross ? 0 : 1 << cross)[main], item.Min[main], item.Max[main]);
        }
        if (itemCount == items.Length)
            Array.Resize(ref items, itemCount * 2);
        items[itemCount++] = item;
    }

    /// <summary>
    /// Takes at least one item, even if it is too long, so Arrange always advances. With a limit of
    /// 100, a gap of 10 and three items of 40, it takes two with a length of 90, as a third would
    /// make 140.
    /// </summary>
    static (int End, float Length) TakeLine(int start, int last, int main, float limit, float gap)
    {
        var length = items[start].Outer(main);
        var end = start + 1;
        for (; end < last; end++)
        {
            var longer = length + gap + items[end].Outer(main);
            // The tolerance keeps rounding errors from wrapping an item that fits exactly.
            if (longer > limit + 0.01f)
                break;
            length = longer;
        }
        return (end, length);
    }

    /// <summary>Distributes free space among the items, or shrinks them. Items that reach a limit leave the rest to the others.</summary>
    static void Flex(int start, int end, int main, float free)
    {
        var property = free > 0 ? P.FlexGrow : P.FlexShrink;
        // Repeats because clamped items leave a rest. With 100 free and two empty items of equal
        // weight, one limited to 30, the first round gives 30 and 50, and the second adds the
        // remaining 20 to the other.
        for (var round = 0; round < 4 && MathF.Abs(free) > 0.01f; round++)
        {
            var total = 0f;
            for (var i = start; i < end; i++)
                total += WeightOf(items[i]);
            if (total <= 0)
                return;
            var left = free;
            for (var i = start; i < end; i++)
            {
                var weight = WeightOf(items[i]);
                // Skipping also keeps IsAtLimit set; computing it again with no share would clear
                // it and let the item back in.
                if (weight == 0)
                    continue;
                ref var item = ref items[i];
                var wanted = item.Size[main] + free * weight / total;
                var size = Math.Clamp(wanted, item.Min[main], item.Max[main]);
                item.IsAtLimit = size != wanted;
                left -= size - item.Size[main];
                item.Size[main] = size;
            }
            free = left;
        }

        // Shrinking is weighted by size, so large items lose more: with equal factors, 300 and 100
        // lose 30 and 10 of 40.
        float WeightOf(in FlexItem item) => item.IsAtLimit ? 0
            : item.Element[property].Number * (property == P.FlexShrink ? item.Size[main] : 1);
    }

    static void PlaceLine(Element parent, int start, int end, int main, float room, Vector2 origin, float across, float lineSize,
        bool isReversed)
    {
        var cross = 1 - main;
        var gap = parent[P.Gap].Number;
        // Negative if the items overflow. Centered items then stick out equally on both sides.
        var free = room - gap * (end - start - 1);
        for (var i = start; i < end; i++)
            free -= items[i].Outer(main);
        var (along, between) = Spread((Justify)parent[P.JustifyContent].Number, free, end - start);
        // Mirrors the start, since the items are walked from last to first: with 60 free and no
        // justification, the last item begins at 60.
        if (isReversed)
            along = free - along - between * (end - start - 1);
        // Margins set to "auto" take all free space.
        var freeMargins = 0;
        for (var i = start; i < end; i++)
            freeMargins += items[i].CountFreeMargins(main);
        // With 60 free and three such margins, each takes 20, and nothing is left for
        // justification.
        var pushed = freeMargins > 0 && free > 0 ? free / freeMargins : 0;
        if (pushed > 0)
        {
            along = 0;
            between = 0;
        }
        for (var i = 0; i < end - start; i++)
        {
            // Copies the item, because placing its children reuses the array.
            var item = items[isReversed ? end - 1 - i : start + i];
            var align = AlignOf(parent, item.Element);
            if (item.FitsAcross && align == Align.Stretch)
                item.Size[cross] = Math.Clamp(lineSize - item.Margins[cross], item.Min[cross], item.Max[cross]);
            if (item.IsFree(main, atEnd: false))
                along += pushed;
            var position = origin + item.MarginStart;
            position[main] += along;
            // In a line of 100, a centered item of 40 moves by 30.
            position[cross] += across + ShareBefore(align) * (lineSize - item.Outer(cross));
            // The shift isn't added to the running position, so a relative offset doesn't move the
            // siblings.
            Place(item.Element, position + Shift(item.Element, parent), item.Size);
            along += item.Outer(main) + gap + between + (item.IsFree(main, atEnd: true) ? pushed : 0);
        }
    }

    /// <summary>
    /// With 60 free and three items, SpaceBetween gives 0 and 30, SpaceAround 10 and 20,
    /// SpaceEvenly 15 and 15. Without free space, these start at 0.
    /// </summary>
    static (float Before, float Between) Spread(Justify justify, float free, int count) => justify switch
    {
        Justify.Center => (free / 2, 0),
        Justify.FlexEnd => (free, 0),
        Justify.SpaceBetween when count > 1 && free > 0 => (0, free / (count - 1)),
        Justify.SpaceAround when free > 0 => (free / count / 2, free / count),
        Justify.SpaceEvenly when free > 0 => (free / (count + 1), free / (count + 1)),
        _ => (0, 0),
    };

    /// <summary>Returns the offset of an element whose position is relative.</summary>
    static Vector2 Shift(Element child, Element parent)
    {
        var size = parent.Fits.Placed;
        return new Vector2(child[P.Left].Length.OrZero(size.X) - child[P.Right].Length.OrZero(size.X), child[P.Top].Length.OrZero(size.Y)
            - child[P.Bottom].Length.OrZero(size.Y));
    }

    /// <summary>Places a child with absolute position within the parent's box, inside its border.</summary>
    static void PlaceFree(Element parent, Element child, Vector2 size, Vector2 contentStart, Vector2 contentEnd)
    {
        var border = new Vector2(parent[P.BorderLeftWidth].Length.OrZero(size.X), parent[P.BorderTopWidth].Length.OrZero(size.X));
        var box = size - border
            - new Vector2(parent[P.BorderRightWidth].Length.OrZero(size.X), parent[P.BorderBottomWidth].Length.OrZero(size.X));
        var item = new FlexItem(child, box.X, box);
        var start = new Vector2(child[P.Left].Length.Of(box.X), child[P.Top].Length.Of(box.Y));
        var end = new Vector2(child[P.Right].Length.Of(box.X), child[P.Bottom].Length.Of(box.Y));
        var exact = 0;
        var space = Vector2.Clamp(box - item.Margins, Vector2.Zero, item.Max);
        for (var axis = 0; axis < 2; axis++)
        {
            // Opposite offsets define a missing size: in a box of 200, left 10 and right 30
            // without margins give 160.
            if (float.IsNaN(item.Size[axis]) && !float.IsNaN(start[axis]) && !float.IsNaN(end[axis]))
                item.Size[axis] = Math.Clamp(box[axis] - start[axis] - end[axis] - item.Margins[axis], item.Min[axis], item.Max[axis]);
            if (float.IsNaN(item.Size[axis]))
                continue;
            exact |= 1 << axis;
            space[axis] = item.Size[axis];
        }
        // Measures the content only if an axis is still open, and keeps the known axis fixed.
        if (exact != Both)
        {
            var fit = Fit(child, space, exact);
            for (var axis = 0; axis < 2; axis++)
                if ((exact >> axis & 1) == 0)
                    item.Size[axis] = Math.Clamp(fit[axis], item.Min[axis], item.Max[axis]);
        }
        // The numbers 1 and 3 must stay the two row directions that Arrange tests by name.
        var main = parent[P.FlexDirection].Number is 1 or 3 ? 0 : 1;
        var position = border + item.MarginStart;
        // If both offsets are set along with a size, left and top win.
        for (var axis = 0; axis < 2; axis++)
            if (!float.IsNaN(start[axis]))
                position[axis] += start[axis];
            else if (!float.IsNaN(end[axis]))
                position[axis] = border[axis] + box[axis] - end[axis] - item.MarginEnd[axis] - item.Size[axis];
            else
            {
                // Without an offset, the child is placed as if it were the only one.
                var free = size[axis] - contentStart[axis] - contentEnd[axis] - item.Outer(axis);
                position[axis] = contentStart[axis] + item.MarginStart[axis]
                    + (axis == main ? Spread((Justify)parent[P.JustifyContent].Number, free, 1).Before
                        : ShareBefore(AlignOf(parent, child)) * free);
            }
        Place(child, position, item.Size);
    }

    static Align AlignOf(Element parent, Element child) =>
        (Align)child[P.AlignSelf].Number is var own && own != Align.Auto ? own : (Align)parent[P.AlignItems].Number;

    /// <summary>
    /// Stretch also gives 0, so an item that a limit keeps from filling the line stays at its
    /// start.
    /// </summary>
    static float ShareBefore(Align align) => align == Align.Center ? 0.5f : align == Align.FlexEnd ? 1 : 0;
}

using Engine.Interface;

namespace Veyra.Play.Offers;

/// <summary>
/// Places the offers beside the object of the first one, with a dot on each object and a line to its keys. If the first object is outside
/// the picture, the offers are hidden.
/// </summary>
public sealed partial class InteractionHintPCPanel
{
    /// <summary>Distance between the dot and the keys, in canvas pixels.</summary>
    const float Reach = 72;

    /// <summary>Height of an offer, in canvas pixels.</summary>
    const float Row = 54;

    /// <summary>Smallest distance to the edge of the screen, in canvas pixels.</summary>
    const float Edge = 48;

    /// <summary>Distance to the card of a match, in canvas pixels.</summary>
    const float Gap = 24;

    /// <summary>Height at the bottom of the screen that stays free for other elements, in canvas pixels.</summary>
    const float Corner = 372;

    /// <summary>Distance in metres beyond which an object's offers are hidden, because the player was moved away from it.</summary>
    const float Gone = 25;

    /// <summary>Distance in metres below which two places belong to the same object.</summary>
    const float Same = 1;

    /// <summary>A line and a dot for each object, one after the other.</summary>
    IReadOnlyList<Element>? marks;

    void FollowThing()
    {
        marks ??= RootElement!.Find("gp-things")!.Children;
        var style = View.hintContainerGroup.Style;
        var size = MuiUtil.RootViewSize;
        var box = View.hintContainerGroup.WorldBox;
        var thing = interactionHintWidgetList.Count > 0 ? interactionHintWidgetList[0].Thing : null;
        if (thing?.Invoke() is not { } place)
        {
            style.Left = BesideCard(size.X * corner / 100, box.Y, box.Width);
            style.Top = HasItems ? View.itemtContainerGroup.WorldBox.Y - Row * rows : null;
            style.Visibility = Visibility.Visible;
            HideMarks(0);
            return;
        }
        var isSeen = MuiUtil.CalcWorldPosToUiPos(place, out var at) && PlayerManager.PlayerTransform is { } player
            && Vector3.Distance(player.Position, place) < Gone;
        style.Visibility = isSeen ? Visibility.Visible : Visibility.Hidden;
        if (!isSeen)
        {
            HideMarks(0);
            return;
        }
        var left = Math.Clamp(at.X + Reach, Edge, Math.Max(size.X - box.Width - Edge, Edge));
        var items = View.itemtContainerGroup.WorldBox;
        var floor = HasItems && left < items.Right && left + box.Width > items.X ? items.Y : size.Y - Corner;
        var top = Math.Clamp(at.Y - Row / 2, Edge, Math.Max(floor - Row * rows, Edge));
        left = BesideCard(left, top, box.Width);
        (style.Left, style.Top) = (left, top);
        MarkThings(place, left, top);
    }

    /// <summary>Returns the position at which offers of this width don't cover the card of a match.</summary>
    float BesideCard(float left, float top, float width)
    {
        var card = HudMissionEntryPanel.Plate;
        return top < card.Bottom && top + Row * rows > card.Y ? Math.Min(left, card.X - Gap - width) : left;
    }

    /// <summary>Marks the objects of all offers that have a key. Offers of the same object share a line.</summary>
    void MarkThings(Vector3 place, float left, float top)
    {
        var shown = 0;
        for (int row = 0, next; row < interactionHintWidgetList.Count && shown < marks!.Count; row = next)
        {
            Vector3? other = null;
            for (next = row + 1; next < interactionHintWidgetList.Count; next++)
                if ((other = interactionHintWidgetList[next].Thing?.Invoke()) is { } found && Vector3.Distance(found, place) > Same)
                    break;
            if (interactionHintWidgetList[row].IsShow && MuiUtil.CalcWorldPosToUiPos(place, out var at))
            {
                // The line leads to the nearer end of the row.
                var end = Math.Clamp(at.X, left, left + interactionHintWidgetList[row].RootElement!.Box.Width);
                Mark(marks[shown], marks[shown + 1], at,
                    new Vector2(end, Math.Clamp(at.Y, top + Row * (row + 0.5f), top + Row * (next - 0.5f))));
                shown += 2;
            }
            place = other ?? place;
        }
        HideMarks(shown);
    }

    /// <summary>Draws a dot on an object and a line to its keys, which slopes if they can't stand at the height of the object.</summary>
    static void Mark(Element line, Element dot, Vector2 at, Vector2 keys)
    {
        line.IsShown = dot.IsShown = true;
        (dot.Style.Left, dot.Style.Top) = (at.X, at.Y);
        var way = keys - at;
        (line.Style.Left, line.Style.Top, line.Style.Width) = (at.X, at.Y, way.X != 0 ? way.Length() : 0);
        line.Style.Rotate = MathF.Atan2(way.Y, way.X) * Angles.ToDegrees;
    }

    void HideMarks(int from)
    {
        for (var i = from; i < marks!.Count; i++)
            marks[i].IsShown = false;
    }
}

using Engine.Interface;

namespace Veyra.Play.Offers;

/// <summary>
/// Places the offers beside their object, with a dot on the object and a line to the keys. Offers for objects outside the picture are
/// hidden.
/// </summary>
public sealed partial class InteractionHintPCPanel
{
    /// <summary>Distance between the dot and the keys, in canvas pixels.</summary>
    const float Reach = 72;

    /// <summary>Width of an offer, in canvas pixels.</summary>
    const float Width = 380;

    /// <summary>Height of an offer, in canvas pixels.</summary>
    const float Row = 54;

    /// <summary>Smallest distance to the edge of the screen, in canvas pixels.</summary>
    const float Edge = 48;

    /// <summary>Height at the bottom of the screen that stays free for other elements, in canvas pixels.</summary>
    const float Corner = 304;

    /// <summary>Distance in metres beyond which an object's offers are hidden, because the player was moved away from it.</summary>
    const float Gone = 25;

    Element? dot, line;

    void FollowThing()
    {
        dot ??= RootElement!.Find("img-thing");
        line ??= RootElement!.Find("img-toThing");
        var style = View.hintContainerGroup.Style;
        var thing = interactionHintWidgetList.Count > 0 ? interactionHintWidgetList[0].Thing : null;
        if (thing?.Invoke() is not { } place)
        {
            (style.Left, style.Top) = (Length.Percent(corner), null);
            style.Visibility = Visibility.Visible;
            Show(false);
            return;
        }
        var isSeen = MuiUtil.CalcWorldPosToUiPos(place, out var at) && PlayerManager.PlayerTransform is { } player
            && Vector3.Distance(player.Position, place) < Gone;
        style.Visibility = isSeen ? Visibility.Visible : Visibility.Hidden;
        Show(isSeen);
        if (!isSeen)
            return;
        var size = MuiUtil.RootViewSize;
        var left = Math.Clamp(at.X + Reach, Edge, size.X - Width - Edge);
        var height = Row * interactionHintWidgetList.Count;
        var top = Math.Clamp(at.Y - Row / 2, Edge, size.Y - height - Corner);
        (style.Left, style.Top) = (left, top);
        (dot!.Style.Left, dot.Style.Top) = (at.X, at.Y);
        // The line slopes if the offers can't stand at the height of their object.
        var way = new Vector2(left, Math.Clamp(at.Y, top + Row / 2, top + height - Row / 2)) - at;
        (line!.Style.Left, line.Style.Top, line.Style.Width) = (at.X, at.Y, way.X > 0 ? way.Length() : 0);
        line.Style.Rotate = MathF.Atan2(way.Y, way.X) * Angles.ToDegrees;
    }

    void Show(bool isShown) => dot!.IsShown = line!.IsShown = isShown;
}

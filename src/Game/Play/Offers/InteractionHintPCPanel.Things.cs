using Engine.Interface;

namespace Veyra.Play.Offers;

/// The offers hang beside their thing: a dot on it, a thin line, and the keys. What is not in the picture is not offered.
public sealed partial class InteractionHintPCPanel
{
    /// From the dot to the keys, and how much room those take, in units of the interface.
    const float Reach = 72, Width = 380, Row = 54, Edge = 48;

    /// What stands in the lower corner stays free, in units of the interface.
    const float Corner = 304;

    /// Metres to a thing that can't be offered any more: the player was taken away from it.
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
        style.Left = left;
        style.Top = Math.Clamp(at.Y - Row / 2, Edge, size.Y - Row * interactionHintWidgetList.Count - Corner);
        (dot!.Style.Left, dot.Style.Top) = (at.X, at.Y);
        (line!.Style.Left, line.Style.Top, line.Style.Width) = (at.X, at.Y, Math.Max(left - at.X, 0));
    }

    void Show(bool isShown) => dot!.Style.Display = line!.Style.Display = isShown ? Display.Flex : Display.None;
}

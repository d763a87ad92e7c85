using Engine.Interface;

namespace Veyra.Play.Matches;

/// <summary>Describes a reward or a piece of loot beside its element, until the player clicks somewhere else.</summary>
static class PrizeTip
{
    /// <summary>Size of the tip and its distance from the element, in canvas pixels.</summary>
    const float Width = 440, Height = 110, Apart = 8;

    static ItemTipWidget? shown;
    static Action? ended;

    /// <summary>Shows the tip. <paramref name="hidden"/> is called when it disappears.</summary>
    internal static async Task Show(Element prize, int item, Action? hidden = null)
    {
        Hide();
        if (await UIManager.CreateWidget<ItemTipWidget>() is not { RootElement: { } root } tip)
            return;
        Hide();
        (shown, ended) = (tip, hidden);
        tip.SetItemData(item);
        var place = MuiUtil.CalcPopProperPosWithElement(prize, Width, Height, Apart);
        (root.Style.Position, root.Style.Width, root.Style.Left, root.Style.Top) = (Position.Absolute, Width, place.X, place.Y);
        MuiUtil.DisableAllPickingEvent(root, false);
        UIManager.RootView.Add(root);
        UIManager.RootView.On<PointerDownEvent>(Hide, onWayDown: true);
    }

    internal static void Hide()
    {
        UIManager.RootView.Off<PointerDownEvent>(Hide, onWayDown: true);
        if (shown?.RootElement is { } root)
            UIManager.RootView.TryRemove(root);
        shown?.Clear();
        shown = null;
        var told = ended;
        ended = null;
        told?.Invoke();
    }

    static void Hide(PointerDownEvent down) => Hide();
}

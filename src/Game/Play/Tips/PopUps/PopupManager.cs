namespace Veyra.Play.Tips;

/// <summary>Shows one popup at a time; others wait in a queue. A popup's callbacks close it with <see cref="Hide"/>.</summary>
public sealed class PopupManager : BaseManager<PopupManager>
{
    Queue<PopupInfoBase> waitingShowPopups = [];
    PopupInfoBase? shown;
    PopUpPanel? panel;

    public static bool IsAnyPopupShowing => p_instance?.shown != null;

    public static void Show(PopupInfoBase info)
    {
        var manager = p_instance ?? throw new InvalidOperationException("Popups can't be shown before the game has started.");
        // Popups also wait while the panel is still opening.
        if (manager.shown != null || manager.panel == null)
            manager.waitingShowPopups.Enqueue(info);
        else
            manager.ShowImpl(info);
    }

    public static void Hide()
    {
        if (IsAnyPopupShowing)
            p_instance!.HideImpl().Forget();
    }

    /// <summary>Removes a popup whose question has become pointless, whether it is visible or still waiting.</summary>
    public static void Withdraw(PopupInfoBase info)
    {
        if (p_instance is not { } manager)
            return;
        if (manager.shown == info)
            Hide();
        else
            manager.waitingShowPopups = new(manager.waitingShowPopups.Where(other => other != info));
    }

    /// <summary>Presses the popup's button that changes nothing. Returns false if there is no popup.</summary>
    public static bool Decline()
    {
        if (!IsAnyPopupShowing)
            return false;
        p_instance!.panel!.Decline();
        return true;
    }

    protected override async Task OnInit()
    {
        panel = await UIManager.Open<PopUpPanel>()
            ?? throw new InvalidOperationException("The panel for popups is missing: build the content.");
        await panel.Hide();
        ShowNext();
    }

    void ShowNext()
    {
        if (waitingShowPopups.TryDequeue(out var next))
            ShowImpl(next);
    }

    void ShowImpl(PopupInfoBase info)
    {
        shown = info;
        panel!.ShowNewPopUp(info);
        panel.SetAsLastSibling();
        CursorManager.ShowCursor();
        EventManager.SendEvent(TipEvents.ShowPopup, true);
    }

    async Task HideImpl()
    {
        try
        {
            await UIManager.Hide(PanelEnum.PopUps);
        }
        finally
        {
            // Two calls in the same frame hide only one popup.
            if (shown != null)
                HideCurrent();
        }
    }

    void HideCurrent()
    {
        try
        {
            panel!.HideCurrentPopUp();
        }
        finally
        {
            shown = null;
            // The next popup opens before the cursor is released, so that the cursor doesn't flicker.
            ShowNext();
            CursorManager.HideCursor();
            EventManager.SendEvent(TipEvents.ShowPopup, shown != null);
        }
    }
}

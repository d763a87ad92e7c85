namespace Veyra.Play.Tips;

/// Shows one popup at a time, whoever asks; the others wait in a row. A popup's own callbacks end it with `Hide`.
public sealed class PopupManager : BaseManager<PopupManager>
{
    Queue<PopupInfoBase> waitingShowPopups = [];
    PopupInfoBase? shown;
    PopUpPanel? panel;

    public static bool IsAnyPopupShowing => p_instance?.shown != null;

    public static void Show(PopupInfoBase info)
    {
        var manager = p_instance ?? throw new InvalidOperationException("Popups can be shown when the game has started.");
        // Before the panel is there, they wait as behind another popup.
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

    /// What it asks or tells has settled itself. Another one that is shown stays.
    public static void Withdraw(PopupInfoBase info)
    {
        if (p_instance is not { } manager)
            return;
        if (manager.shown == info)
            Hide();
        else
            manager.waitingShowPopups = new(manager.waitingShowPopups.Where(other => other != info));
    }

    /// As if the player had pressed the button that changes nothing. False when nothing is shown.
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
            ?? throw new InvalidOperationException("There is no panel for popups: build the content.");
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
            // Two calls in the same frame are one.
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
            // Before the cursor is given back, so that it doesn't blink between two popups.
            ShowNext();
            CursorManager.HideCursor();
            EventManager.SendEvent(TipEvents.ShowPopup, shown != null);
        }
    }
}

using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Shows one popup at a time, whoever asks; the others wait in a row. A popup's own callbacks end it with `Hide`.
public sealed class PopupManager : BaseManager<PopupManager>
{
    Queue<PopupInfoBase> _waitingShowPopups = [];
    PopupInfoBase? _shown;
    PopUpPanel? _panel;

    public static bool IsAnyPopupShowing => p_instance?._shown != null;

    public static void Show(PopupInfoBase info)
    {
        var manager = p_instance ?? throw new InvalidOperationException("Popups can be shown when the game has started.");
        // Before the panel is there, they wait as behind another popup.
        if (manager._shown != null || manager._panel == null)
            manager._waitingShowPopups.Enqueue(info);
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
        if (manager._shown == info)
            Hide();
        else
            manager._waitingShowPopups = new(manager._waitingShowPopups.Where(other => other != info));
    }

    /// As if the player had pressed the button that changes nothing.
    public static void Decline() => p_instance?._panel?.Decline();

    protected override async Task OnInit()
    {
        _panel = await UIManager.Open<PopUpPanel>() ?? throw new InvalidOperationException("There is no panel for popups: build the content.");
        await _panel.Hide();
        ShowNext();
    }

    void ShowNext()
    {
        if (_waitingShowPopups.TryDequeue(out var next))
            ShowImpl(next);
    }

    void ShowImpl(PopupInfoBase info)
    {
        _shown = info;
        _panel!.ShowNewPopUp(info);
        _panel.SetAsLastSibling();
        CursorManager.ShowCursor();
        EventManager.SendEvent(EventId.ShowPopup, true);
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
            if (_shown != null)
                HideCurrent();
        }
    }

    void HideCurrent()
    {
        try
        {
            _panel!.HideCurrentPopUp();
        }
        finally
        {
            _shown = null;
            // Before the cursor is given back, so that it doesn't blink between two popups.
            ShowNext();
            CursorManager.HideCursor();
            EventManager.SendEvent(EventId.ShowPopup, _shown != null);
        }
    }
}

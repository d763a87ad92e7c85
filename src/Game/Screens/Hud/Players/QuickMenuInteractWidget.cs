/*
 * Wraps one button, for which the owner sets the text, a style class and what a click does.
 * OnCreate hooks OnButtonClick to the view, and that calls the callback stored at the time of the
 * click, so it may be set after creation. OnClear undoes both.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// One thing that can be done from a player's menu.
public sealed class QuickMenuInteractWidget : UIWidget
{
    Action? _onClickCallback;

    public override WidgetEnum Name => WidgetEnum.QuickMenuInteractWidget;

    public override Type ViewType => typeof(QuickMenuInteractWidgetView);

    QuickMenuInteractWidgetView View => (QuickMenuInteractWidgetView)_baseView!;

    public void SetButtonText(string text) => View.interactLabelPro.value = text;

    /// <summary>
    /// Replaces an earlier callback; there is just one.
    /// </summary>
    public void SetClickCallback(Action callback) => _onClickCallback = callback;

    public void SetButtonClassList(string className, bool enable) => View.interactButton.SetClass(className, enable);

    protected override Task OnCreate()
    {
        View.interactButton.onClick += OnButtonClick;
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.interactButton.onClick -= OnButtonClick;
        _onClickCallback = null;
    }

    void OnButtonClick() => _onClickCallback?.Invoke();
}

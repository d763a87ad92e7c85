/*
 * Shows a title and a back button whose action the caller hands over through SetInfo, once the
 * view exists. A click uses the action up, so a further click does nothing until SetInfo is called
 * again.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The name of a screen and the way back from it.
public sealed class BackTitlePanel : UIPanel
{
    Action? _backAction;
    bool isEnable = true;

    public override PanelEnum Name => PanelEnum.BackTitle;

    public override Type ViewType => typeof(BackTitleView);

    BackTitleView View => (BackTitleView)_baseView!;

    /// The action runs once.
    public void SetInfo(string title, Action? backAction)
    {
        View.pageTitleLabelPro.value = title;
        _backAction = backAction;
    }

    /// <summary>
    /// Clicks are dropped meanwhile, but the action is kept for later.
    /// </summary>
    public void DisableBackButton() => isEnable = false;

    public void EnableBackButton() => isEnable = true;

    protected override Task OnOpen()
    {
        View.backButton.onClick = OnClickBack;
        return Task.CompletedTask;
    }

    protected override void OnClear() => _backAction = null;

    void OnClickBack()
    {
        if (!isEnable)
            return;
        var action = _backAction;
        // Cleared before the call, since the action may set a new one through SetInfo.
        _backAction = null;
        action?.Invoke();
    }
}

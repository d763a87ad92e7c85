namespace Veyra.Play.Hud;

/// One thing that can be done from a player's menu.
public sealed class QuickMenuInteractWidget : UIWidget<QuickMenuInteractWidgetView>
{
    Action? onClickCallback;

    public void SetButtonText(string text) => View.interactLabelPro.value = text;

    public void SetClickCallback(Action callback) => onClickCallback = callback;

    public void SetButtonClassList(string className, bool enable) => View.interactButton.SetClass(className, enable);

    protected override Task OnCreate()
    {
        View.interactButton.onClick += OnButtonClick;
        return Task.CompletedTask;
    }

    protected override void OnClear() => onClickCallback = null;

    void OnButtonClick() => onClickCallback?.Invoke();
}

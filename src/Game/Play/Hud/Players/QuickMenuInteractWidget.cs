/*
 * Passes clicks on its button to a single callback that the menu supplies.
 */
namespace Veyra.Play.Hud;

/// <summary>An entry in the menu for another player.</summary>
public sealed class QuickMenuInteractWidget : UIWidget<QuickMenuInteractWidgetView>
{
    Action? onClickCallback;

    public void SetButtonText(string text) => View.interactLabelPro.value = text;

    public void SetClickCallback(Action callback) => onClickCallback = callback;

    public void SetButtonClassList(string className, bool enable) => View.interactButton.SetClass(className, enable);

    protected override Task OnCreate()
    {
        // The handler is attached once and reads the field at each click, so SetClickCallback
        // replaces the action instead of adding another. After OnClear a click does nothing.
        View.interactButton.onClick += OnButtonClick;
        return Task.CompletedTask;
    }

    protected override void OnClear() => onClickCallback = null;

    void OnButtonClick() => onClickCallback?.Invoke();
}

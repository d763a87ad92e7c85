/*
 * Forwards clicks on its button to the callback that EnterInteract has stored, until ExitInteract
 * or OnClear drops it. The button itself stays subscribed from OnCreate to OnClear.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class InteractiveOptionWidget : UIWidget
{
    Action? _actionCallBack;

    public override WidgetEnum Name => WidgetEnum.InteractiveOptionWidget;

    public override Type ViewType => typeof(InteractiveOptionWidgetView);

    InteractiveOptionWidgetView View => (InteractiveOptionWidgetView)_baseView!;

    public void EnterInteract(Action actionCallBack) => _actionCallBack = actionCallBack;

    public void ExitInteract() => _actionCallBack = null;

    /// <summary>
    /// Reads the callback at the time of the click, so a replaced one takes effect without touching
    /// the button. Without one the click does nothing.
    /// </summary>
    public void OnClickInteract() => _actionCallBack?.Invoke();

    protected override Task OnCreate()
    {
        View.interactiveOptionButton.onClick += OnClickInteract;
        View.driveLabel.text = "#互动";
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.interactiveOptionButton.onClick -= OnClickInteract;
        _actionCallBack = null;
    }
}

/*
 * Keeps at most one callback for the interaction button: entering replaces it, exiting or clearing
 * drops it, and a click without one does nothing, so the click handler is attached just once, on
 * creation.
 */
namespace Veyra.Play.Offers;

public sealed class InteractiveOptionWidget : UIWidget<InteractiveOptionWidgetView>
{
    Action? actionCallBack;

    public void EnterInteract(Action actionCallBack) => this.actionCallBack = actionCallBack;

    public void ExitInteract() => actionCallBack = null;

    public void OnClickInteract() => actionCallBack?.Invoke();

    protected override Task OnCreate()
    {
        View.interactiveOptionButton.onClick += OnClickInteract;
        View.driveLabel.text = "#互动";
        return Task.CompletedTask;
    }

    protected override void OnClear() => actionCallBack = null;
}

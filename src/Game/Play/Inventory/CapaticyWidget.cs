namespace Veyra.Play.Inventory;

/// <summary>
/// Shows how much of the building limit is used. The button shows or hides a list of details, which the owner of this widget provides.
/// </summary>
public sealed class CapaticyWidget : UIWidget<CapaticyWidgetView>
{
    Action<bool>? onToggled;
    bool isOpen = true;

    public void SetData(string text) => View.capacityNumberLabelPro.value = text;

    public void SetCallBack(Action<bool> onToggled) => this.onToggled = onToggled;

    public void ForcePackUp() => Toggle(false);

    public void ForceShow() => Toggle(true);

    protected override Task OnCreate()
    {
        View.capacityInfomationButton.onClick = () => Toggle(!isOpen);
        Turn();
        return Task.CompletedTask;
    }

    void Toggle(bool isOpen)
    {
        this.isOpen = isOpen;
        onToggled?.Invoke(isOpen);
        Turn();
    }

    void Turn() => View.capacityInfomationVector.Style.Rotate = isOpen ? 0 : 180;
}

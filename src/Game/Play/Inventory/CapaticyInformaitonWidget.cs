namespace Veyra.Play.Inventory;

/// <summary>Lists how many objects of each kind the player has built, which together count towards the building limit.</summary>
public sealed class CapaticyInformaitonWidget : UIWidget<CapaticyInformaitonWidgetView>
{
    public void SetData(string text) => View.heavyCountNumberLabel.text = text;

    public void AddElement(UIWidget line) => View.componentInformationGroup.Add(line.RootElement!);

    protected override Task OnCreate()
    {
        View.heavyCountTitleLabel.text = "#BUILDMODE_BuildLimit";
        return Task.CompletedTask;
    }
}

namespace Veyra.Play.Inventory;

/// <summary>Lists what uses up the limit for building, one line for each kind of object.</summary>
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

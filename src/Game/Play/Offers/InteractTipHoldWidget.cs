using Engine.Interface;

namespace Veyra.Play.Offers;

/// A key that must be held until its bar is full. Who holds it says how far it is.
public sealed class InteractTipHoldWidget : UIWidget<InteractTipHoldWidgetView>
{
    public void SetInteractInfo(string info, string buttonInfo, string? extraInfo, float opacity)
    {
        View.interactLabelPro.value = info;
        View.buttonLabel.Text = buttonInfo;
        View.itemNameLabelPro.value = extraInfo ?? "";
        View.itemNameLabelPro.Style.Display = string.IsNullOrEmpty(extraInfo) ? Display.None : Display.Flex;
        RootElement!.Style.Opacity = opacity;
    }

    /// From 0 to 1.
    public void SetProgress(float value) => View.buttonProgressBar.SetValue(value);
}

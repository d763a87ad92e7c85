namespace Veyra.Play.Offers;

/// <summary>Shows a key that must be held until its bar is full. The code that handles the key sets the progress.</summary>
public sealed class InteractTipHoldWidget : UIWidget<InteractTipHoldWidgetView>
{
    public void SetInteractInfo(string info, string buttonInfo, string? extraInfo, float opacity)
    {
        View.interactLabelPro.value = info;
        View.buttonLabel.Text = buttonInfo;
        View.itemNameLabelPro.value = extraInfo ?? "";
        View.itemNameLabelPro.IsShown = !string.IsNullOrEmpty(extraInfo);
        RootElement!.Style.Opacity = opacity;
    }

    /// <summary>Sets the progress from 0 to 1.</summary>
    public void SetProgress(float value) => View.buttonProgressBar.SetValue(value);
}

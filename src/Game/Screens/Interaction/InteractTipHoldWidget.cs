using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A key that must be held until its bar is full. Who holds it says how far it is.
public sealed class InteractTipHoldWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.InteractTipHoldWidget;

    public override Type ViewType => typeof(InteractTipHoldWidgetView);

    InteractTipHoldWidgetView View => (InteractTipHoldWidgetView)_baseView!;

    public void SetInteractInfo(string info, string buttonInfo, string? extraInfo, float opacity)
    {
        (View.interactLabelPro.value, View.buttonLabel.Text, View.itemNameLabelPro.value) = (info, buttonInfo, extraInfo ?? "");
        View.itemNameLabelPro.Style.Display = string.IsNullOrEmpty(extraInfo) ? Display.None : Display.Flex;
        RootElement!.Style.Opacity = opacity;
    }

    /// From 0 to 1.
    public void SetProgress(float value) => View.buttonProgressBar.SetValue(value);
}

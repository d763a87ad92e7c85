/*
 * Sets up the slider for the speed of the third-person view, in whole numbers from 1 to 100, and
 * keeps the value in the player preferences. The controls for the first person and for inverted
 * views are hidden when the page opens.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// How fast the view turns. There is no first person yet, so that its half stays away.
[Engine.StandIn("the first person, and inverted views")]
public sealed class SettingControlPanel : UIPanel
{
    public override PanelEnum Name => PanelEnum.SettingControl;

    public override Type ViewType => typeof(SettingControlView);

    protected override Task OnOpen()
    {
        var view = (SettingControlView)_baseView!;
        // The parent is hidden, not the control alone, so that whatever shares its row goes with
        // it.
        foreach (var hidden in new Element[] { view.FPCameraSensitivitySlider.Parent!, view.TPCameraRevertYDropdown.Parent!, view.FPCameraRevertYDropdown.Parent! })
            hidden.Style.Display = Display.None;
        var slider = view.TPCameraSensitivitySlider;
        (slider.IsInteger, slider.MinValue, slider.MaxValue) = (true, 1, 100);
        // The range is in place before the value is set; 50 serves when nothing has been stored.
        slider.Value = PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.ThirdCameraNormalSense, 50);
        view.TPCameraSensitivityLabelPro.value = $"{slider.Value}";
        slider.onDragging = value =>
        {
            view.TPCameraSensitivityLabelPro.value = $"{value}";
            // Stored while the slider is dragged; there is no separate step to confirm.
            PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.ThirdCameraNormalSense, (int)value);
        };
        return Task.CompletedTask;
    }
}

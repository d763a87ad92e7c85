using Engine.Interface;

namespace Veyra.Play.Settings;

/// <summary>
/// The settings page for the camera's sensitivity. Hides the rows for a first-person camera, which this game doesn't have.
/// </summary>
public sealed class SettingControlPanel : UIPanel<SettingControlView>
{
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        foreach (var hidden in new Element[]
            { View.FPCameraSensitivitySlider.Parent!, View.TPCameraRevertYDropdown.Parent!, View.FPCameraRevertYDropdown.Parent! })
            hidden.IsShown = false;
        var slider = View.TPCameraSensitivitySlider;
        slider.IsInteger = true;
        slider.MinValue = 1;
        slider.MaxValue = 100;
        slider.Value = PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.ThirdCameraNormalSense, 50);
        View.TPCameraSensitivityLabelPro.value = $"{slider.Value}";
        slider.onDragging = value =>
        {
            View.TPCameraSensitivityLabelPro.value = $"{value}";
            PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.ThirdCameraNormalSense, (int)value);
        };
        return Task.CompletedTask;
    }
}

using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The toolbar of the layout editor: size, tab, save, reset and quit.</summary>
public sealed class AdjustControlPopupWidget : UIWidget<AdjustControlPopupWidgetView>
{
    /// <summary>Smallest size of a button, in percent.</summary>
    const int Least = 20;

    /// <summary>Largest size of a button, in percent.</summary>
    const int Most = 200;

    /// <summary>The size shown now, in percent. <see cref="ScaleChanged"/> is only called when the slider moves to another size.</summary>
    float shown;

    /// <summary>Called with the new size in percent.</summary>
    public Action<float>? ScaleChanged { get; set; }

    public Action<int>? TabChanged { get; set; }

    public Action? Reset { get; set; }

    public Action? Quit { get; set; }

    public void ShowSaveable(bool isChanged) => View.saveButton.SetClass("disable", !isChanged);

    /// <summary>Shows a size without calling <see cref="ScaleChanged"/>.</summary>
    public void ShowScale(float percent, bool canChange)
    {
        View.btnSizeSlider.IsEnabled = canChange;
        shown = percent;
        View.btnSizeSlider.Value = percent;
        View.btnSizeValueLabelPro.value = $"{percent:0}%";
    }

    protected override Task OnCreate()
    {
        View.btnSizeSlider.onDragging = Change;
        View.btnSizeSlider.MinValue = 0;
        View.btnSizeSlider.MaxValue = Most;
        ShowScale(100, canChange: true);
        ShowSaveable(false);
        View.switchModeDropdown.SetOptionList(["#局外模式", "#局内模式"], 0, "#切换模式");
        View.switchModeDropdown.onChange += index => TabChanged?.Invoke(index);
        View.saveButton.onClick = static () =>
        {
            CustomizeKeysUtil.SaveData();
            UIManager.Close(PanelEnum.AdjustControl).Forget();
        };
        View.resetButton.onClick = () => Reset?.Invoke();
        View.quitButton.onClick = () => Quit?.Invoke();
        return Task.CompletedTask;
    }

    void Change(float percent)
    {
        if (percent < Least)
            View.btnSizeSlider.Value = percent = Least;
        if (percent == shown)
            return;
        shown = percent;
        View.btnSizeValueLabelPro.value = $"{percent:0}%";
        ScaleChanged?.Invoke(percent);
    }
}

namespace Veyra.Play.Settings;

/// <summary>A row of the settings with a slider for a whole number.</summary>
public sealed class SettingsSilderWidget : UIWidget<SettingsSilderWidgetView>
{
    int shown;

    /// <summary>Called at every step of a drag.</summary>
    public Action<int>? OnValueChanged { get; private set; }
    /// <summary>Called when a drag ends.</summary>
    public Action<int>? OnValueChangedEnd { get; private set; }

    public void SetInitValue(float value, string description, Action<int> valueChanged, Action<int> valueChangedEnd, int minValue,
        int maxValue)
    {
        var slider = View.sectionSlider;
        slider.MinValue = minValue;
        slider.MaxValue = maxValue;
        slider.Value = value;
        View.sectionLabel.Text = description;
        View.valueLabelPro.value = $"{shown = (int)value}";
        OnValueChanged = valueChanged;
        OnValueChangedEnd = valueChangedEnd;
    }

    protected override Task OnCreate()
    {
        var slider = View.sectionSlider;
        slider.IsInteger = true;
        slider.onDragging = OnDragging;
        slider.onDraggingEnd = value => OnValueChangedEnd?.Invoke((int)value);
        return Task.CompletedTask;
    }

    protected override void OnClear() => View.sectionSlider.Dispose();

    void OnDragging(float value)
    {
        // The slider also reports the value that was set by code.
        if (shown == (int)value)
            return;
        View.valueLabelPro.value = $"{shown = (int)value}";
        OnValueChanged?.Invoke(shown);
    }
}

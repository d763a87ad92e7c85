namespace Veyra.Play.Settings;

/// A setting that is a whole number.
public sealed class SettingsSilderWidget : UIWidget<SettingsSilderWidgetView>
{
    int shown;

    /// At every step of a drag, and at its end.
    public Action<int>? OnValueChanged { get; private set; }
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
        // The slider also tells of the value that it was given.
        if (shown == (int)value)
            return;
        View.valueLabelPro.value = $"{shown = (int)value}";
        OnValueChanged?.Invoke(shown);
    }
}

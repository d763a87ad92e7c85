/*
 * Joins a slider, its label and a number that follows it. OnCreate hooks up the slider once, and
 * SetInitValue later supplies the range, the start value and the two callbacks.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A setting that is a whole number.
public sealed class SettingsSilderWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.SettingsSilderWidget;

    public override Type ViewType => typeof(SettingsSilderWidgetView);

    /// At every step of a drag, and at its end.
    public Action<int>? OnValueChanged { get; private set; }
    public Action<int>? OnValueChangedEnd { get; private set; }

    SettingsSilderWidgetView View => (SettingsSilderWidgetView)_baseView!;

    public void SetInitValue(float value, string description, Action<int> valueChanged, Action<int> valueChangedEnd, int minValue, int maxValue)
    {
        // The range goes in before the value, so that the value meets its own limits and not the
        // earlier ones.
        var slider = View.sectionSlider;
        (slider.MinValue, slider.MaxValue) = (minValue, maxValue);
        slider.Value = value;
        View.sectionLabel.Text = description;
        View.valueLabelPro.value = $"{value}";
        (OnValueChanged, OnValueChangedEnd) = (valueChanged, valueChangedEnd);
    }

    protected override Task OnCreate()
    {
        var slider = View.sectionSlider;
        slider.IsInteger = true;
        // The callback is read at each drag, not now, so one given later by SetInitValue is still
        // found.
        slider.onDragging = value => Show(value, OnValueChanged);
        slider.onDraggingEnd = value => Show(value, OnValueChangedEnd);
        return Task.CompletedTask;
    }

    protected override void OnClear() => View.sectionSlider.Dispose();

    /// <summary>
    /// The cast cuts off fractions, so 49.9 is shown and told as 49; without a callback only the
    /// number changes.
    /// </summary>
    void Show(float value, Action<int>? tell)
    {
        View.valueLabelPro.value = $"{(int)value}";
        tell?.Invoke((int)value);
    }
}

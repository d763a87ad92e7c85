namespace Veyra.Play.Driving;

/// <summary>Shows one property of a vehicle as a small bar.</summary>
public sealed class CarAttributeWidget : UIWidget<CarAttributeWidgetView>
{
    /// <summary>Sets the name and the value, from 0 to 1.</summary>
    public void SetInfo(string name, float value)
    {
        View.attributeLabel.text = name;
        View.attributeProgressBar.SetValue(value);
    }
}

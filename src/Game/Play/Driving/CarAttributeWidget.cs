namespace Veyra.Play.Driving;

/// How good a vehicle is in one way, where there is little room.
public sealed class CarAttributeWidget : UIWidget<CarAttributeWidgetView>
{
    /// From 0 to 1.
    public void SetInfo(string name, float value)
    {
        View.attributeLabel.text = name;
        View.attributeProgressBar.SetValue(value);
    }
}

namespace Veyra.Play.Shops;

/// <summary>Shows one property of a good as a bar.</summary>
public sealed class WeaponStoreAttributeWidget : UIWidget<WeaponStoreAttributeWidgetView>
{
    /// <summary>Sets the name and the value, from 0 to 1.</summary>
    public void Show(string name, float value)
    {
        View.attributeLabel.text = name;
        View.attributeProgressBar.SetValue(value);
    }
}

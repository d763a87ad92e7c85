namespace Veyra.Play.Shops;

/// How good something is in one way.
public sealed class WeaponStoreAttributeWidget : UIWidget<WeaponStoreAttributeWidgetView>
{
    /// From 0 to 1.
    public void Show(string name, float value)
    {
        View.attributeLabel.text = name;
        View.attributeProgressBar.SetValue(value);
    }
}

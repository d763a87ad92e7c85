namespace Veyra.Play.Settings;

/// Shows what a key does.
public sealed class SettingsKeySwitchWidget : UIWidget<SettingsKeySwitchWidgetView>
{
    public void Init(string section, string value)
    {
        View.sectionLabel.Text = section;
        View.keyLabelPro.value = KeyCaps.Of(value);
        RootElement!.SetClass("for-keys", !KeyCaps.IsOnPads(value));
    }
}

namespace Veyra.Play.Settings;

/// <summary>Shows a key and its action.</summary>
public sealed class SettingsKeySwitchWidget : UIWidget<SettingsKeySwitchWidgetView>
{
    public void Init(string section, string value)
    {
        View.sectionLabel.Text = section;
        View.keyLabelPro.value = KeyCaps.Of(value);
        RootElement!.SetClass("for-keys", !KeyCaps.IsOnPads(value));
    }
}

namespace Veyra.Play.Settings;

/// <summary>A row of the settings that shows what a key does.</summary>
public sealed class SettingsKeySwitchWidget : UIWidget<SettingsKeySwitchWidgetView>
{
    public void Init(string section, string value)
    {
        View.sectionLabel.Text = section;
        View.keyLabelPro.value = KeyCaps.Of(value);
        RootElement!.SetClass("for-keys", !KeyCaps.IsOnPads(value));
    }
}

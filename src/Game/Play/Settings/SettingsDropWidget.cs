namespace Veyra.Play.Settings;

/// A setting that is one of several.
public sealed class SettingsDropWidget : UIWidget<SettingsDropWidgetView>
{
    Action<int>? onChange;

    public void SetInitValue(string description, Action<int> onChange)
    {
        View.sectionLabel.Text = description;
        UnregisterDropdownChange();
        this.onChange = onChange;
        View.sectionDropdown.onChange += onChange;
    }

    protected override void OnClear()
    {
        UnregisterDropdownChange();
        View.sectionDropdown.Dispose();
    }

    void UnregisterDropdownChange() => View.sectionDropdown.onChange -= onChange;
}

/*
 * Shows a label with a dropdown and remembers the handler it registered, so that it can be removed
 * later.
 */
namespace Veyra.Play.Settings;

/// <summary>A row of the settings with a dropdown list.</summary>
public sealed class SettingsDropWidget : UIWidget<SettingsDropWidgetView>
{
    Action<int>? onChange;

    public void SetInitValue(string description, Action<int> onChange)
    {
        View.sectionLabel.Text = description;
        // Must run before the field is overwritten; otherwise the old handler would stay
        // registered beside the new one.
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

/*
 * Pairs a label with a dropdown and keeps the one handler it has registered there, so that it can
 * take it off again.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A setting that is one of several.
public sealed class SettingsDropWidget : UIWidget
{
    Action<int>? _onChange;

    public override WidgetEnum Name => WidgetEnum.SettingsDropWidget;

    public override Type ViewType => typeof(SettingsDropWidgetView);

    public SettingsDropWidgetView View => (SettingsDropWidgetView)_baseView!;

    public void SetInitValue(string description, Action<int> onChange)
    {
        View.sectionLabel.Text = description;
        // Must run before the field is overwritten: -= only finds the handler still held in
        // _onChange, and the old one would go on being called.
        UnregisterDropdownChange();
        _onChange = onChange;
        View.sectionDropdown.onChange += onChange;
    }

    protected override void OnClear()
    {
        UnregisterDropdownChange();
        View.sectionDropdown.Dispose();
    }

    void UnregisterDropdownChange() => View.sectionDropdown.onChange -= _onChange;
}

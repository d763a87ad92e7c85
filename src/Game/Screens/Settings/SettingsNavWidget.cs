/*
 * A labelled button that hands its click to the owner and shows whether it is selected.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A tab of the settings.
public sealed class SettingsNavWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.SettingsNavWidget;

    public override Type ViewType => typeof(SettingsNavWidgetView);

    SettingsNavWidgetView View => (SettingsNavWidgetView)_baseView!;

    public void Init(string text, Action onClick)
    {
        View.navLabel.Text = text;
        // Assigned, not added: a second Init replaces the handler, and OnClear drops it with
        // whatever it captured.
        View.settingsNavButton.onClick = onClick;
    }

    public void SetSelected(bool selected) => View.settingsNavButton.SetSelectedClass(selected);

    protected override void OnClear() => View.settingsNavButton.onClick = null;
}

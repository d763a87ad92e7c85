/*
 * Writes the name of an action and its key into two labels; it reacts to no input and keeps no
 * state of its own.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Shows what a key does.
public sealed class SettingsKeySwitchWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.SettingsKeySwitchWidget;

    public override Type ViewType => typeof(SettingsKeySwitchWidgetView);

    public void Init(string section, string value)
    {
        var view = (SettingsKeySwitchWidgetView)_baseView!;
        view.sectionLabel.Text = section;
        view.keyLabelPro.value = value;
    }
}

using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// What features say to the player without knowing the panel. Panels that are not open hear nothing.
public static partial class MuiUtil
{
    /// One line at the top of the screen, for two seconds or until it is hidden.
    public static void ShowNotification(string tips, bool autoHide)
    {
        if (UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel))
            panel!.SetNotification(tips, autoHide);
    }

    public static void HideNotification()
    {
        if (UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel))
            panel!.HideNotification();
    }
}

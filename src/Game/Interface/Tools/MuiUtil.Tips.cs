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

    /// The title of a screen with the way back from it, which is gone once.
    public static void ShowBackButton(string title, Action? backAction)
    {
        Open().Forget();

        async Task Open()
        {
            if (await UIManager.Open<BackTitlePanel>() is { } panel)
                panel.SetInfo(title, backAction);
        }
    }

    public static void HideBackButton() => UIManager.Close(PanelEnum.BackTitle).Forget();

    public static void DisableBackButton()
    {
        if (UIManager.TryGetPanel<BackTitlePanel>(PanelEnum.BackTitle, out var panel))
            panel!.DisableBackButton();
    }

    public static void EnableBackButton()
    {
        if (UIManager.TryGetPanel<BackTitlePanel>(PanelEnum.BackTitle, out var panel))
            panel!.EnableBackButton();
    }

    public static void ShowCommonBackButton() => UIManager.Open<BackFunctionPanel>().Forget();

    public static void HideCommonBackButton() => UIManager.Close(PanelEnum.BackFunction).Forget();
}

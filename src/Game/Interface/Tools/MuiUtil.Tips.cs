using Engine;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Framework.Manager;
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

    public static void ShowTeamInvitation(LittlePopInfo info)
    {
        if (UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel))
            panel!.SetTeamInvitation(info);
    }

    /// Shown again under the same id, it takes the place of the first.
    public static void ShowCommonTips(CommonTipBase tipInfo) => EventManager.SendEvent(EventId.ShowCommonTip, tipInfo);

    public static void HideCommonTips(string tipId) => EventManager.SendEvent(EventId.HideCommonTip, tipId);

    /// Gives its id; -1 when nothing is shown.
    public static int ShowNewSubtitles(SubtitlesInfo info) =>
        UIManager.TryGetPanel<SubtitlesPanel>(PanelEnum.Subtitles, out var panel) ? panel!.ShowNewSubtitles(info) : -1;

    public static void RemoveSubtitles(int subtitlesId)
    {
        if (UIManager.TryGetPanel<SubtitlesPanel>(PanelEnum.Subtitles, out var panel))
            panel!.RemoveSubtitles(subtitlesId);
    }

    public static void ShowLittlePopConfirm(LittlePopInfo popInfo)
    {
        if (UIManager.TryGetPanel<LittlePopPanel>(PanelEnum.LittlePop, out var panel))
            panel!.ShowConfirm(popInfo);
    }

    public static void HideLittlePop()
    {
        if (UIManager.TryGetPanel<LittlePopPanel>(PanelEnum.LittlePop, out var panel))
            panel!.ClearCurLittlePop();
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

    /// Fills an element with a picture when that has come, or with a sign. False when there is none.
    public static async Task<bool> ShowPicture(Element element, string? path)
    {
        if (path != null && path.EndsWith(".sign", StringComparison.Ordinal))
        {
            element.Style.BackgroundImage = new SignPicture(Path.GetFileNameWithoutExtension(path));
            return true;
        }
        var picture = string.IsNullOrEmpty(path) ? null : await LoaderManager.LoadAssetAsync<Texture>(path);
        element.Style.BackgroundImage = picture == null ? null : new TexturePicture(picture);
        return picture != null;
    }
}

using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// What features say to the player without knowing the panel. Panels that are not open hear nothing.
public static class MuiTips
{
    extension(MuiUtil)
    {
        /// One line at the top of the screen, for two seconds or until it is hidden.
        public static void ShowNotification(string tips, bool autoHide)
        {
            if (UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel))
                panel!.SetNotification(tips, autoHide);
        }

        /// What he wanted can't be done: he hears it, and reads why.
        public static void Refuse(string why)
        {
            AudioManager.PlayAlertSound();
            ShowNotification(why, true);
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
        public static void ShowCommonTips(CommonTipBase tipInfo) => EventManager.SendEvent(TipEvents.ShowCommonTip, tipInfo);

        public static void HideCommonTips(string tipId) => EventManager.SendEvent(TipEvents.HideCommonTip, tipId);

        /// Gives its id; -1 when nothing is shown.
        public static int ShowNewSubtitles(SubtitlesInfo info) =>
            UIManager.TryGetPanel<SubtitlesPanel>(PanelEnum.Subtitles, out var panel) ? panel!.ShowNewSubtitles(info) : -1;

        /// Moves the view through a picture, for so many seconds.
        public static void PlayVideo(Texture picture, float seconds, Vector2 position, Vector2 size)
        {
            if (UIManager.TryGetPanel<Offers.VideoClipPanel>(PanelEnum.VideoClip, out var panel))
                panel!.ShowVideoClip(picture, seconds, position, size);
        }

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

        /// By the contact's number.
        public static void ShowLittlePopPhoneIncoming(int contactId)
        {
            if (UIManager.TryGetPanel<LittlePopPanel>(PanelEnum.LittlePop, out var panel))
                panel!.ShowIncoming(contactId);
        }

        public static void ShowLittlePopPhoneCalling(int contactId)
        {
            if (UIManager.TryGetPanel<LittlePopPanel>(PanelEnum.LittlePop, out var panel))
                panel!.ShowCalling(contactId);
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
    }

    /// What the server has to say to the player, by the kind that the table gives it.
    public static void ShowClientTip(TipNtf message)
    {
        if (!ConfigLoader.TipMap.TryGetValue(message.CfgId, out var tip))
            return;
        if (tip.tipType == ConfigEnum.TipType.TopBanner)
            MuiUtil.ShowNotification(Phrase.Of(tip.text, [.. message.ParamList]), true);
        else if (tip.tipType != ConfigEnum.TipType.None && int.TryParse(message.ParamList.FirstOrDefault(), out var id))
            EventManager.SendEvent(tip.tipType == ConfigEnum.TipType.Contact ? HudEvents.ShowDynamicContactMessage
                : HudEvents.ShowDynamicMessageWithId, id);
    }
}

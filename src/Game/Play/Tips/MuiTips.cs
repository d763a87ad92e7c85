using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// <summary>Lets features show messages without knowing the panels. Calls have no effect while the panel is closed.</summary>
public static class MuiTips
{
    extension(MuiUtil)
    {
        /// <summary>Shows a line at the top of the screen, for a short time or until it is hidden.</summary>
        public static void ShowNotification(string tips, bool autoHide)
        {
            if (UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel))
                panel!.SetNotification(tips, autoHide);
        }

        /// <summary>Plays a warning sound and shows why the player's action isn't possible.</summary>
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

        public static bool IsTeamInvitationShown =>
            UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel) && panel!.IsTeamInvitationShown;

        public static void ShowTeamInvitation(LittlePopInfo info)
        {
            if (UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var panel))
                panel!.SetTeamInvitation(info);
        }

        /// <summary>Shows a tip. It replaces a tip with the same id.</summary>
        public static void ShowCommonTips(CommonTipBase tipInfo) => EventManager.SendEvent(TipEvents.ShowCommonTip, tipInfo);

        public static void HideCommonTips(string tipId) => EventManager.SendEvent(TipEvents.HideCommonTip, tipId);

        /// <summary>Shows a subtitle. Returns its id, or -1 if subtitles can't be shown.</summary>
        public static int ShowNewSubtitles(SubtitlesInfo info)
        {
            if (TimelinePreview.IsNeeded)
                TimelinePreview.Instance.Label.value = info.content;
            return UIManager.TryGetPanel<SubtitlesPanel>(PanelEnum.Subtitles, out var panel) ? panel!.ShowNewSubtitles(info) : -1;
        }

        /// <summary>Shows a picture that moves slowly, for the given number of seconds.</summary>
        public static void PlayVideo(Texture picture, float seconds, Vector2 position, Vector2 size)
        {
            if (UIManager.TryGetPanel<Offers.VideoClipPanel>(PanelEnum.VideoClip, out var panel))
                panel!.ShowVideoClip(picture, seconds, position, size);
            else if (TimelinePreview.IsNeeded)
                TimelinePreview.Instance.Play(picture, seconds, position, size).Forget();
        }

        public static void RemoveSubtitles(int subtitlesId)
        {
            if (UIManager.TryGetPanel<SubtitlesPanel>(PanelEnum.Subtitles, out var panel))
                panel!.RemoveSubtitles(subtitlesId);
            else if (TimelinePreview.IsNeeded)
                TimelinePreview.Instance.Label.value = "";
        }

        public static void ShowLittlePopConfirm(LittlePopInfo popInfo)
        {
            if (UIManager.TryGetPanel<LittlePopPanel>(PanelEnum.LittlePop, out var panel))
                panel!.ShowConfirm(popInfo);
        }

        /// <summary>Shows a call from the contact with this id, and its keys if the player is asked to answer it.</summary>
        public static void ShowLittlePopPhoneIncoming(int contactId, bool isAsked = false)
        {
            if (UIManager.TryGetPanel<LittlePopPanel>(PanelEnum.LittlePop, out var panel))
                panel!.ShowIncoming(contactId, isAsked);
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

        /// <summary>Shows a screen's title with a back button. Its action runs only once.</summary>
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

    /// <summary>Shows a message from the server in the way that the table Tip prescribes.</summary>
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

using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.UI;
using Timer = Veyra.Framework.Lib.Timer;

namespace PicturesTests;

/// What the game says in passing: tips, an offer that runs out, a line of a talk, news.
public class Notes : GamePicture
{
    protected override async Task Open()
    {
        await UIManager.Open<LittlePopPanel>();
        MuiUtil.ShowCommonTips(new TextTipInfo { tip = "背包满了，先放下点什么 Your bag is full" });
        MuiUtil.ShowCommonTips(new KeyTipInfo { tip1 = "按 Press", tip2 = "离开 to leave", keyList = [new(KeyGuideType.Letter, "Esc"), new(KeyGuideType.MouseRight)] });
        MuiUtil.ShowCommonTips(new IconTipInfo { tip = "油快用完了 Low on fuel", icon = "fuel", iconType = ImageType.SVG });
        MuiUtil.ShowCommonTips(new CountdownTipInfo { tip = "比赛开始 The race begins in", cd = 1000.9f, startStamp = Timer.GetTimeStampMilliSecond() });
        MuiUtil.ShowCommonTips(new MessageTipInfo { senderName = "Leo 4315", message = "在海港咖啡馆等你 Waiting at the Harbour Café" });
        MuiUtil.ShowNewSubtitles(new SubtitlesInfo(3, "把包裹送到海港", 0));
        MuiUtil.ShowNewSubtitles(new SubtitlesInfo(2, "<color=#FFB224>阿海：</color>别迟到，咖啡会凉的。Don't be late, the coffee gets cold.", 0));
        MuiUtil.ShowLittlePopConfirm(new LittlePopInfo { title = "Mia 208", content = "邀请你加入队伍 Join my team?", tip = "按 Y 接受 Press Y", validTimeStamp = long.MaxValue / 2 });
        EventManager.SendEvent(EventId.MarqueePushSystemMessageType, "服务器将在十分钟后维护 Maintenance in ten minutes");
        MuiUtil.ShowTeamInvitation(new LittlePopInfo { title = "Leo 4315", content = "正邀请你加入队伍。Join my team?", validTimeStamp = 25 });
        UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var notes);
        notes!.SetInfo("等待队友 Waiting for the team", "00:42", static () => { });
        notes.SetImage("UI/Signs/people.sign", "");
        MuiUtil.ShowNotification("收到货款 Payment received", autoHide: false);
    }
}

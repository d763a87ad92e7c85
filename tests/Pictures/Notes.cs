/*
 * Raises many kinds of short message at once, so that one picture shows how they share the screen.
 * Most go through MuiUtil; the news goes out as an event, and the floating note is set on its
 * panel directly.
 */
namespace PicturesTests;

/// <summary>Short messages of the game: tips, an offer that expires, a line of dialogue, and news.</summary>
public class Notes : GamePicture
{
    protected override async Task Open()
    {
        // Awaited first, so that the panel is open before the offers below ask for it.
        await UIManager.Open<LittlePopPanel>();
        MuiUtil.ShowCommonTips(new TextTipInfo { tip = "Your bag is full" });
        MuiUtil.ShowCommonTips(new KeyTipInfo
            { tip1 = "Press", tip2 = "to leave", keyList = [new(KeyGuideType.Letter, "Esc"), new(KeyGuideType.MouseRight)] });
        MuiUtil.ShowCommonTips(new IconTipInfo { tip = "Low on fuel", icon = "fuel", iconType = ImageType.SVG });
        MuiUtil.ShowCommonTips(new CountdownTipInfo
            { tip = "The race begins in", cd = 1000.9f, startStamp = Timer.GetTimeStampMilliSecond() });
        MuiUtil.ShowCommonTips(new MessageTipInfo { senderName = "Leo 4315", message = "Waiting at the Harbour Café" });
        MuiUtil.ShowNewSubtitles(new SubtitlesInfo(3, "Take the parcel to the harbour", 0));
        MuiUtil.ShowNewSubtitles(new SubtitlesInfo(2, "<color=#FFB224>Hai:</color> Don't be late, the coffee gets cold.", 0));
        // An end so far off that the offer can't expire before the picture; half of the largest
        // value leaves room to add to it without overflow.
        MuiUtil.ShowLittlePopConfirm(new LittlePopInfo
            { title = "Mia 208", content = "Join my team?", tip = "Press Y to accept", validTimeStamp = long.MaxValue / 2 });
        EventManager.SendEvent(TipEvents.MarqueePushSystemMessageType, "Maintenance in ten minutes");
        MuiUtil.ShowTeamInvitation(new LittlePopInfo { title = "Leo 4315", content = "Join my team?", validTimeStamp = 25 });
        // Nothing here opens this panel by name, so it must already exist by now; without it, the
        // next line would fail on null.
        UIManager.TryGetPanel<TipsFloatPanel>(PanelEnum.TipsFloat, out var notes);
        notes!.SetInfo("Waiting for the team", "00:42", static () => { });
        notes.SetImage("UI/Signs/people.sign", "");
        // Kept from hiding itself, so that it is still there when the picture is taken.
        MuiUtil.ShowNotification("Payment received", autoHide: false);
    }
}

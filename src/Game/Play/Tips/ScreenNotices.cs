/*
 * Turns a server message into tips on the screen, its countdown first and then its text. A
 * countdown's id is kept in tipIds while its tip is up, so a later message with that id can update
 * or remove it. The list and the visible tips must therefore change together.
 */
using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// <summary>Shows texts and countdowns that the server sends.</summary>
sealed class ScreenNotices
{
    const int MaxCountdownTipNum = 5;

    /// <summary>Ids of the visible countdowns, the oldest first.</summary>
    readonly List<ulong> tipIds = [];

    internal void Show(ScreenDisplayNtf message)
    {
        if (message.TimerWindow is { } timer)
            Show(timer);
        if (message.Message is { Mode: MessageDisplayMode.TipWindow } text)
            MuiUtil.ShowCommonTips(new TextTipInfo { tip = text.Message, ShowTime = text.DurationMili / 1000 });
    }

    void Show(TimerWindowDisplayInfo timer)
    {
        if (timer.IsDisappear)
        {
            if (tipIds.Remove(timer.Id))
                MuiUtil.HideCommonTips(TipOf(timer.Id));
            return;
        }
        // A known id keeps its place, so an update hides nothing and doesn't make the countdown
        // newer.
        if (!tipIds.Contains(timer.Id))
        {
            if (tipIds.Count == MaxCountdownTipNum)
            {
                // With five countdowns shown, a sixth first hides the one at index 0, the earliest
                // added.
                MuiUtil.HideCommonTips(TipOf(tipIds[0]));
                tipIds.RemoveAt(0);
            }
            tipIds.Add(timer.Id);
        }
        MuiUtil.ShowCommonTips(new CountdownTipInfo
        {
            TipId = TipOf(timer.Id), tip = timer.Title, cd = timer.DurationMili / 1000, loop = timer.Mode == TimerMode.Always,
            startStamp = timer.StartTimestampMili,
        });
    }

    static string TipOf(ulong timer) => $"Timer{timer}";
}

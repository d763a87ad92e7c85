/*
 * Follows the alarm in two ways. Refresh runs on creation and on each TreasureHuntEnemyInfoUpdate
 * event; it draws the bars and raises warnings when the level crosses a limit. OnUpdate runs in
 * each frame, because the time until the alarm continues passes without an event.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows the alarm level of a loot run in five bars and, while the alarm is stopped, the time until it continues.</summary>
public sealed class HudReinforceProgressWidget : UIWidget<HudReinforceProgressWidgetView>
{
    /// <summary>Alarm level, from 0 to 1, from which the bars are red and the player is warned.</summary>
    const float Near = 0.8f;

    MProgressBar[] bars = [];
    /// <summary>
    /// Share at the last refresh; -1 before the first one, so that an alarm that is already high on
    /// creation raises no warning.
    /// </summary>
    float last = -1;

    protected override Task OnCreate()
    {
        bars = [View.rank1ProgressBar, View.rank2ProgressBar, View.rank3ProgressBar, View.rank4ProgressBar, View.rank5ProgressBar];
        Listen(MatchEvents.TreasureHuntEnemyInfoUpdate, Refresh);
        Refresh();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var stop = TouchGoldManager.CurData.EmemyInfo?.StopInfo;
        // The end is converted from seconds to milliseconds. With 15000 left and a TotalTime of
        // 60, the arc shows 0.25.
        var left = stop == null ? 0 : stop.EndStamp * 1000 - DayTimeManager.GetServerTimeStamp();
        View.stopGroup.IsShown = left > 0;
        if (left > 0 && stop!.TotalTime > 0)
            View.stopArcProgress.value = Math.Clamp(left / 1000f / stop.TotalTime, 0, 1);
    }

    void Refresh()
    {
        if (TouchGoldManager.CurData.EmemyInfo is not { MaxNum: > 0 } alarm)
            return;
        var share = (float)alarm.NowNum / alarm.MaxNum;
        // Reacts to the crossing, not to the level. A jump from 0.7 to 1 shows this notification
        // as well, but leaves the talking to the block below.
        if (last >= 0 && last < Near && share >= Near)
        {
            MuiUtil.ShowNotification("#敌人增援部队即将来袭！", true);
            if (share < 1)
                RunTalk.Say(ConfigEnum.DungeonPhase.EnemyApproaching).Forget();
        }
        if (last is >= 0 and < 1 && share >= 1)
        {
            MuiUtil.Refuse("#警报响了，电梯停运。去拉下电闸！");
            AudioManager.PlayAlertSound();
            RunTalk.Say(ConfigEnum.DungeonPhase.EnemyArrived).Forget();
        }
        last = share;
        for (var i = 0; i < bars.Length; i++)
        {
            // A share of 0.5 is 2.5 bars: two full ones, a half one and two empty ones.
            bars[i].SetValue(Math.Clamp(share * bars.Length - i, 0, 1));
            bars[i].SetClass("red", share >= Near);
        }
        View.titleLabel.SetClass("red", share >= Near);
    }
}

/*
 * Counts down on its own after SetMissionGoalTimer has worked out the remaining seconds from the
 * server clock. OnUpdate then subtracts frame time, and RefreshTimeUI writes the labels when the
 * whole second changes.
 */
using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Countdown of a goal. It runs once or repeatedly.</summary>
public sealed class HudMissionTimerWidget : UIWidget<HudMissionTimerWidgetView>
{
    float left, length;
    bool isRunning, isLoop;
    int shown = -1;

    public void SetMissionGoalTimer(TimerWindowDisplayInfo timer)
    {
        View.descriptionLabelPro.value = timer.Title ?? "";
        isRunning = true;
        isLoop = timer.Mode == TimerMode.Always;
        length = timer.DurationMili / 1000f;
        // With a duration of 90000 and a start 30000 ms ago, left is 60 seconds.
        left = length - (DayTimeManager.GetServerTimeStamp() - timer.StartTimestampMili) / 1000f;
        RefreshTimeUI();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!isRunning)
            return;
        left -= deltaTime;
        // Adding the length keeps the overshoot: -0.02 with a length of 30 continues at 29.98.
        if (left <= 0 && isLoop && length > 0)
            left += length;
        isRunning = left > 0;
        RefreshTimeUI();
    }

    /// <summary>Updates the text. Seconds are rounded up, so 0 only appears at the end.</summary>
    void RefreshTimeUI()
    {
        var seconds = (int)MathF.Ceiling(MathF.Max(left, 0));
        if (seconds == shown)
            return;
        shown = seconds;
        View.minuteLabelPro.value = $"{seconds / 60:D2}";
        View.secondLabelPro.value = $"{seconds % 60:D2}";
    }
}

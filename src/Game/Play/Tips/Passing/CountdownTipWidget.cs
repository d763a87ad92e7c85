/*
 * Shows a countdown whose remaining time comes from the start stamp, so a tip shown late begins
 * partway through. Fill computes that time, OnUpdate then subtracts frame time and restarts a
 * looping countdown, and both end in ShowTime, which writes the label.
 */
namespace Veyra.Play.Tips;

public sealed class CountdownTipWidget : CommonTipWidget<CountdownTipInfo, CountdownTipWidgetView>
{
    float curCd, cd;
    int shown;
    bool loop, update;

    protected override void Fill(CountdownTipInfo info)
    {
        View.infoLabelPro.value = info.tip ?? "";
        update = true;
        // A loop needs a positive duration, because OnUpdate divides by cd.
        loop = info.loop && info.cd > 0;
        cd = info.cd;
        // With cd 60 and a start 20 seconds ago, 40 seconds remain.
        curCd = info.cd - (Timer.GetTimeStampMilliSecond() - info.startStamp) / 1000f;
        ShowTime();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!update)
            return;
        curCd -= deltaTime;
        // Adds as many whole rounds as have passed: with cd 60 and curCd -130, three rounds add
        // 180 and leave 50.
        if (curCd <= 0 && loop)
            curCd += MathF.Ceiling(-curCd / cd) * cd;
        update = curCd > 0;
        ShowTime();
    }

    void ShowTime()
    {
        var seconds = (int)MathF.Floor(MathF.Max(curCd, 0));
        // The label is rewritten only when the whole second changes; the length check lets the
        // first text through even if it is for 0, the initial value of shown.
        if (seconds == shown && View.CDLabelPro.value.Length > 0)
            return;
        shown = seconds;
        View.CDLabelPro.value = Timer.GetTimeStringMMSS(seconds);
    }
}

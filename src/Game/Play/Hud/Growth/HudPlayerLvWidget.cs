/*
 * Spreads the experience of one level over ten bars and animates it with a tween. Show sets the
 * labels and the starting value, then each tween update redraws the bars and the number through
 * SetBarValue. One tween is kept at a time, and OnClear stops it.
 */
namespace Veyra.Play.Hud;

/// <summary>Shows the progress to the next level in ten bars.</summary>
public sealed class HudPlayerLvWidget : UIWidget<HudPlayerLvWidgetView>
{
    MProgressBar[] mProgressBars = [];
    Tweener? curExpTweener;

    public void Show(int curLevel, int targetLevel, ulong curExp, ulong targetExp, float showTime, ulong maxValue)
    {
        View.curRankLabel.text = $"{curLevel}";
        View.nextRankLabel.text = $"{curLevel + 1}";
        // An earlier tween would go on writing its own values to the same bars.
        StopTween();
        SetBarValue(curExp, maxValue);
        View.curExpLabelPro.value = $"{curExp}";
        View.totalExpLabelPro.value = $"{maxValue}";
        curExpTweener = Tween.CreateAndPlay(curExp, targetExp, showTime).OnUpdate(value =>
        {
            SetBarValue((ulong)value.Value, maxValue);
            View.curExpLabelPro.value = $"{(int)value.Value}";
        });
    }

    public void SetBarValue(ulong curValue, ulong maxValue)
    {
        // Experience per bar, at least 1 to avoid dividing by zero. With 50 of 200 it is 20, so
        // the bars get 2.5, 1.5, 0.5, -0.5 and so on.
        var size = mProgressBars.Length == 0 ? 1 : Math.Max(maxValue / 10f, 1);
        for (var i = 0; i < mProgressBars.Length; i++)
            mProgressBars[i].SetValue(curValue / size - i);
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(View.hudPlayerLvWidget, false);
        mProgressBars =
        [
            View.rank1ProgressBar, View.rank2ProgressBar, View.rank3ProgressBar, View.rank4ProgressBar, View.rank5ProgressBar,
            View.rank6ProgressBar, View.rank7ProgressBar, View.rank8ProgressBar, View.rank9ProgressBar, View.rank10ProgressBar,
        ];
        return Task.CompletedTask;
    }

    protected override void OnClear() => StopTween();

    void StopTween()
    {
        curExpTweener?.Stop();
        curExpTweener = null;
    }
}

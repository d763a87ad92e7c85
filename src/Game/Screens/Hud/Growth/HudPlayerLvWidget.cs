/*
 * Spreads the experience within a level over ten bars and counts it up with a tween. Show draws
 * the starting amount and begins the tween, whose callback redraws the bars and the number.
 * StopTween ends it before the next one and when the widget is cleared.
 */
using Veyra.Framework.Lib;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The way to the next level, in ten pieces.
public sealed class HudPlayerLvWidget : UIWidget
{
    MProgressBar[] _mProgressBars = [];
    Tweener? _curExpTweener;

    public override WidgetEnum Name => WidgetEnum.HudPlayerLvWidget;

    public override Type ViewType => typeof(HudPlayerLvWidgetView);

    HudPlayerLvWidgetView View => (HudPlayerLvWidgetView)_baseView!;

    public void Show(int curLevel, int targetLevel, ulong curExp, ulong targetExp, float showTime, ulong maxValue)
    {
        (View.curRankLabel.text, View.nextRankLabel.text) = ($"{curLevel}", $"{curLevel + 1}");
        // A tween still running would go on writing its own amounts into the same bars and label.
        StopTween();
        SetBarValue(curExp, maxValue);
        (View.curExpLabelPro.value, View.totalExpLabelPro.value) = ($"{curExp}", $"{maxValue}");
        _curExpTweener = Tween.CreateAndPlay(curExp, targetExp, showTime).OnUpdate(value =>
        {
            SetBarValue((ulong)value.Value, maxValue);
            View.curExpLabelPro.value = $"{(int)value.Value}";
        });
    }

    public void SetBarValue(ulong curValue, ulong maxValue)
    {
        // What one bar holds, at least 1 so that a maximum of 0 can't divide by zero. 250 of 1000
        // gives a size of 100, and the bars get 2.5, 1.5, 0.5, -0.5 and so on: the third stands at
        // half.
        var size = _mProgressBars.Length == 0 ? 1 : Math.Max(maxValue / 10f, 1);
        for (var i = 0; i < _mProgressBars.Length; i++)
            _mProgressBars[i].SetValue(curValue / size - i);
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(View.hudPlayerLvWidget, false);
        _mProgressBars =
        [
            View.rank1ProgressBar, View.rank2ProgressBar, View.rank3ProgressBar, View.rank4ProgressBar, View.rank5ProgressBar,
            View.rank6ProgressBar, View.rank7ProgressBar, View.rank8ProgressBar, View.rank9ProgressBar, View.rank10ProgressBar,
        ];
        return Task.CompletedTask;
    }

    /// <summary>
    /// The tween's callback writes to the view, so it must not outlive the widget.
    /// </summary>
    protected override void OnClear() => StopTween();

    void StopTween()
    {
        _curExpTweener?.Stop();
        _curExpTweener = null;
    }
}

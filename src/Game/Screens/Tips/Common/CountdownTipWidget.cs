/*
 * Shows a text with a running countdown in minutes and seconds. Fill works out the time left from
 * the start stamp, and OnUpdate counts it down, starting over if the tip loops.
 */
using Veyra.Framework.UI;
using Timer = Veyra.Framework.Lib.Timer;

namespace Veyra.Gameplay.Modules.UI;

public sealed class CountdownTipWidget : CommonTipWidget<CountdownTipInfo>
{
    float _curCd, _cd;
    int shown;
    bool _loop, _update;

    public override WidgetEnum Name => WidgetEnum.CountdownTipWidget;

    public override Type ViewType => typeof(CountdownTipWidgetView);

    CountdownTipWidgetView View => (CountdownTipWidgetView)_baseView!;

    protected override void Fill(CountdownTipInfo info)
    {
        View.infoLabelPro.value = info.tip ?? "";
        (_update, _loop, _cd) = (true, info.loop && info.cd > 0, info.cd);
        // The stamps are in milliseconds: a cd of 10 that began 4000 ms ago leaves 6.
        _curCd = info.cd - (Timer.GetTimeStampMilliSecond() - info.startStamp) / 1000f;
        ShowTime();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!_update)
            return;
        _curCd -= deltaTime;
        if (_curCd <= 0 && _loop)
            _curCd += MathF.Ceiling(-_curCd / _cd) * _cd;
        _update = _curCd > 0;
        ShowTime();
    }

    void ShowTime()
    {
        var seconds = (int)MathF.Floor(MathF.Max(_curCd, 0));
        // Writes the label only when the second changes; the length check lets a first 0 through,
        // which equals the initial value of shown.
        if (seconds == shown && View.CDLabelPro.value.Length > 0)
            return;
        shown = seconds;
        View.CDLabelPro.value = Timer.GetTimeStringMMSS(seconds);
    }
}

/*
 * Moves a bar from an old share to a new one, through one change of level if there is one.
 * SetNewLevelAndExp starts the run and OnUpdate carries it on. A second after the bar has arrived,
 * OnUpdate closes the banner's panel.
 */
using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Fills the bar of one level and goes on in the next, then ends the banner.
public sealed class ExpBoostBannerWidget : UIWidget
{
    /// Whole bars a second.
    const float Speed = 2;

    /// <summary>
    /// True at first, with no end time set, so nothing moves or closes before the first run.
    /// </summary>
    bool _isEnd = true;
    float _endTime;
    int _curLv;
    int _targetLv;
    float _curVal;
    float _maxVal;

    public override WidgetEnum Name => WidgetEnum.ExpBoostBannerWidget;

    public override Type ViewType => typeof(ExpBoostBannerWidgetView);

    ExpBoostBannerWidgetView View => (ExpBoostBannerWidgetView)_baseView!;

    public void SetNewLevelAndExp(int oldLv, int newLv, float oldVal, float newVal)
    {
        (_targetLv, _curVal, _maxVal, _isEnd) = (newLv, oldVal, newVal, false);
        ShowLevel(oldLv);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (_isEnd)
        {
            if (_endTime > 0 && (_endTime -= deltaTime) <= 0)
                UIManager.Close(PanelEnum.ExpBoostBanner).Forget();
            return;
        }
        _curVal += deltaTime * Speed;
        // From level 3 at 0.8 to level 4 at 0.3, the bar is full after 0.1 seconds and stops after
        // 0.25.
        if (_curLv != _targetLv && _curVal >= 1)
        {
            // Takes off one whole bar instead of starting at zero, so what ran over counts in the
            // next level.
            _curVal--;
            ShowLevel(_targetLv);
        }
        else if (_curLv == _targetLv && _curVal >= _maxVal)
            (_curVal, _isEnd, _endTime) = (_maxVal, true, 1);
        View.PlayerLevelExpProgressBar.SetValue(_curVal);
    }

    void ShowLevel(int level)
    {
        _curLv = level;
        (View.levelDefaultLabelPro.value, View.levelNextLabelPro.value) = ($"{level}", $"{level + 1}");
    }
}

/*
 * Shows the level-up label for a given number of seconds and then plays its hiding motion. Show
 * starts the clock and OnUpdate runs it out. Hide takes the widget away at once, without the
 * motion.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class HudPlayerUpgradeWidget : UIWidget
{
    float _time;
    float _maxShowTime;
    bool _isShow;

    public override WidgetEnum Name => WidgetEnum.HudPlayerUpgradeWidget;

    public override Type ViewType => typeof(HudPlayerUpgradeWidgetView);

    HudPlayerUpgradeWidgetView View => (HudPlayerUpgradeWidgetView)_baseView!;

    public void Show(float time)
    {
        (_time, _maxShowTime, _isShow) = (0, time, true);
        RootElement!.Style.Display = Display.Flex;
        // Set back to full, so that a new showing doesn't depend on what the last motion left.
        View.bgImage.Style.Opacity = View.upgradeLabelPro.Style.Opacity = 1;
    }

    public void Hide()
    {
        _isShow = false;
        RootElement!.Style.Display = Display.None;
    }

    protected override Task OnCreate()
    {
        View.upgradeLabelPro.value = "#等级提升";
        MuiUtil.DisableAllPickingEvent(View.hudPlayerUpgradeWidget, false);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The first test keeps the clock still while nothing is shown. The flag is lowered below,
        // so the motion starts once for each Show.
        if (!_isShow || (_time += deltaTime) < _maxShowTime)
            return;
        (_time, _isShow) = (0, false);
        InitMotionState("HideHudPlayerUpgrade");
        TryPlay("HideHudPlayerUpgrade");
    }
}

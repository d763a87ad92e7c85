/*
 * Shows the words about a new level with a sound, and starts the closing motion in OnUpdate once
 * the given time has passed.
 */
namespace Veyra.Play.Hud;

public sealed class HudPlayerUpgradeWidget : UIWidget<HudPlayerUpgradeWidgetView>
{
    float time;
    float maxShowTime;
    bool isShow;

    public void Show(float time)
    {
        maxShowTime = time;
        // The field counts the seconds shown, so calling Show again starts the full time anew.
        this.time = 0;
        isShow = true;
        AudioManager.Play2DAudio("UI_Success");
        RootElement!.IsShown = true;
        View.bgImage.Style.Opacity = View.upgradeLabelPro.Style.Opacity = 1;
    }

    public void Hide()
    {
        isShow = false;
        RootElement!.IsShown = false;
    }

    protected override Task OnCreate()
    {
        View.upgradeLabelPro.value = "#等级提升";
        MuiUtil.DisableAllPickingEvent(View.hudPlayerUpgradeWidget, false);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (!isShow || (time += deltaTime) < maxShowTime)
            return;
        time = 0;
        // Lets the motion start just once. The root element stays shown until Hide is called.
        isShow = false;
        InitMotionState("HideHudPlayerUpgrade");
        TryPlay("HideHudPlayerUpgrade");
    }
}

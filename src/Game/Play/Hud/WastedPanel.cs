namespace Veyra.Play.Hud;

/// The word for a player who has died or was arrested. It comes in red and turns white.
public sealed class WastedPanel : UIPanel<WastedView>
{
    const string Motion = "ShowWasted";

    readonly Color defaultColor = new(0.6784314f, 0.16470589f, 0.16470589f);
    Tweener? tween;

    public override bool GoBack() => false;

    protected override Task OnShow()
    {
        var word = View.wastedLabelPro;
        StopFade();
        TryPlay(Motion);
        AudioManager.Play2DAudio("UI_DeathMenu_spawn");
        word.value = "#失败";
        word.SetTextColor(defaultColor);
        tween = Tween.CreateAndPlay(defaultColor, Color.White, 1).OnUpdate(value => word.SetTextColor(value.Color));
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        StopFade();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
    }

    void StopFade()
    {
        tween?.Stop();
        tween = null;
    }
}

namespace Veyra.Play.Hud;

/// <summary>Shows a word in large letters after the player has died or was arrested. The word fades from its colour to white.</summary>
public sealed class WastedPanel : UIPanel<WastedView>
{
    const string Motion = "ShowWasted";

    readonly Color defaultColor = new(0.6784314f, 0.16470589f, 0.16470589f);
    Tweener? tween;

    public override bool GoBack() => false;

    /// <summary>Replaces the word on the screen and its colour.</summary>
    public void SetInfoText(string info, Color color)
    {
        var word = View.wastedLabelPro;
        StopFade();
        word.value = info;
        word.SetTextColor(color);
        tween = Tween.CreateAndPlay(color, Color.White, 1).OnUpdate(value => word.SetTextColor(value.Color));
    }

    protected override Task OnShow()
    {
        TryPlay(Motion);
        AudioManager.Play2DAudio("UI_DeathMenu_spawn");
        SetInfoText("#失败", defaultColor);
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

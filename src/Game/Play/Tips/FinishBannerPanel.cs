using Engine.Interface;

namespace Veyra.Play.Tips;

/// A race or a delivery is over: a moment to breathe before the ranking.
public sealed class FinishBannerPanel : UIPanel<FinishBannerView>
{
    const float WaitingTime = 3, RotateSpeed = 360;

    float waited;
    bool isWaiting;

    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        isWaiting = true;
        AudioManager.Play2DAudio("UI_Success");
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        waited += deltaTime;
        View.fillArc.Style.Rotate = waited * RotateSpeed % 360;
        if (isWaiting && waited >= WaitingTime && !CutSceneManager.IsPlaying)
            ShowTeamSettlePanel().Forget();
    }

    async Task ShowTeamSettlePanel()
    {
        isWaiting = false;
        await UIManager.Open<AchieveRankingPanel>();
        UIManager.Close(PanelEnum.GameplayHud).Forget();
        await UIManager.Close(this);
    }
}

/*
 * Waits at the end of a mission, then leads the player on. OnOpen picks the texts or the sound,
 * OnUpdate turns the arc and counts the time, and ShowTeamSettlePanel opens the ranking or
 * requests the city before it closes the HUD and this panel.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Tips;

/// <summary>
/// Shows for a few seconds that a race or a delivery is over. The ranking follows; players who have given up return to the city.
/// </summary>
public sealed class FinishBannerPanel : UIPanel<FinishBannerView>
{
    const float WaitingTime = 3, RotateSpeed = 360;

    /// <summary>
    /// False as well when the settlement has no entry for the player; the ranking then follows.
    /// </summary>
    static bool HasGivenUp => MissionManager.gameSettle.Own is { HasGivenUp: true };

    float waited;
    bool isWaiting;

    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        isWaiting = true;
        TakeInput<FinishMode>(showsCursor: false);
        if (HasGivenUp)
        {
            View.finishConLabelPro.value = "#已放弃";
            View.waitingForSettlementLabel.text = "#返回城市";
            return Task.CompletedTask;
        }
        AudioManager.Play2DAudio("UI_Success");
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        waited += deltaTime;
        // One turn per second: after 1.25 seconds the arc stands at 90 degrees.
        View.fillArc.Style.Rotate = waited * RotateSpeed % 360;
        // A cut scene that outlasts the waiting time delays the next step until it ends.
        if (isWaiting && waited >= WaitingTime && !CutSceneManager.IsPlaying)
            ShowTeamSettlePanel().Forget();
    }

    async Task ShowTeamSettlePanel()
    {
        // Must come before the first await, because OnUpdate would otherwise start this again in
        // the next frame.
        isWaiting = false;
        if (HasGivenUp)
            NetCmd.StartEnterCity(new EnterCityReq());
        else
            await UIManager.Open<AchieveRankingPanel>();
        UIManager.Close(PanelEnum.GameplayHud).Forget();
        await UIManager.Close(this);
    }
}

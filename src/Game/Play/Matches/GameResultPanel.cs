using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Shows in large letters whether the player has escaped from the loot run.</summary>
public sealed class GameResultPanel : UIPanel<GameResultView>
{
    public override bool GoBack() => false;

    public void ShowResult()
    {
        var isWin = TouchGoldManager.SettleData.IsWin;
        View.resultLabelPro.value = isWin ? "#成功撤离" : "#行动失败";
        View.resultLabelPro.SetTextColor(ColorEx.FromHex(isWin ? "#58C98B" : "#FF5C4D"));
        View.modeLabelPro.value = ConfigLoader.DungeonMap.GetValueOrDefault(SceneManager.DungeonId)?.title ?? "";
        View.gameResultGroup.Style.Visibility = Visibility.Visible;
        EventManager.SendEvent(MatchEvents.ShowGameResult, isWin);
    }

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        // The run is over, so the screen is no longer red because of low health.
        MuiTool.EffectTool?.ToggleLowHealthEffect(false);
        View.checkoutButton.SetClickInterval(1);
        View.checkoutButton.onClick = () => GoOn().Forget();
        ShowResult();
        return Task.CompletedTask;
    }

    static async Task GoOn()
    {
        if (TouchGoldManager.SettleData.IsWin)
            await UIManager.Open<GameResultSuccessPanel>();
        else
            await UIManager.Open<GameResultDefeatPanel>();
        await UIManager.Close(PanelEnum.GameResult);
    }
}

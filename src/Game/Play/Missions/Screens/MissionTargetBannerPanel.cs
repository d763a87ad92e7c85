using Veyra.Config;

namespace Veyra.Play.Missions;

/// <summary>Shows the goals of a match in three lines, for some seconds.</summary>
public sealed class MissionTargetBannerPanel : UIPanel<MissionTargetBannerView>
{
    const float Seconds = 8;

    float left = Seconds;

    protected override Task OnOpen()
    {
        View.closeButton.onClick = () => UIManager.Close(this).Forget();
        return Task.CompletedTask;
    }

    public void Show(Dungeon game, TreasureHuntPlay rules)
    {
        View.missionTitleLabelPro.value = game.title;
        View.missionTargetLabelPro.value = Phrase.Of("每人带出价值{0}的宝物", MuiUtil.GetMoneyIntString(rules.goalPriceValue));
        View.target1LabelPro.value = "#打开柜子，贵重的锁进储物柜";
        View.target2LabelPro.value = "#柜子里有电梯钥匙";
        View.target3LabelPro.value = "#直升机在屋顶等你";
    }

    protected override void OnUpdate(float deltaTime)
    {
        left -= deltaTime;
        if (left < 0 && left + deltaTime >= 0)
            UIManager.Close(this).Forget();
    }
}

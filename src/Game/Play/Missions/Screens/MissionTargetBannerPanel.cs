/*
 * Fills in the title, the money goal and up to three steps, then closes by button or when the
 * countdown in OnUpdate runs out.
 */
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

    public async Task Show(Dungeon game, TreasureHuntPlay rules)
    {
        View.missionTitleLabelPro.value = game.title;
        View.missionTargetLabelPro.value = Phrase.Of("每人带出价值{0}的宝物", MuiUtil.GetMoneyIntString(rules.goalPriceValue));
        var steps = await TaskGuide.Of(game.id);
        if (!HasView)
            return;
        // A missing step leaves its line empty.
        View.target1LabelPro.value = steps.ElementAtOrDefault(0) ?? "";
        View.target2LabelPro.value = steps.ElementAtOrDefault(1) ?? "";
        View.target3LabelPro.value = steps.ElementAtOrDefault(2) ?? "";
    }

    protected override void OnUpdate(float deltaTime)
    {
        left -= deltaTime;
        // True just in the frame that crosses zero, so the timer closes the panel once: 0.01 left
        // minus 0.03 gives -0.02, and adding 0.03 back gives 0.01; a frame later, -0.05 + 0.03 is
        // negative.
        if (left < 0 && left + deltaTime >= 0)
            UIManager.Close(this).Forget();
    }
}

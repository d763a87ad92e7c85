using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Shows the experience that the player has just gained, as a bar that fills.</summary>
public sealed class ExpBoostBannerPanel : UIPanel<ExpBoostBannerView>
{
    ExpBoostBannerWidget? widget;

    /// <summary>
    /// Animates the bar from the old to the new amount of experience. The levels before and after the change come from the player's
    /// statistics.
    /// </summary>
    public void ShowExpUpdate(ulong oldExp, ulong newExp)
    {
        if (DataManager.Player?.StatisticsInfo is { } statistics)
            widget?.SetNewLevelAndExp(statistics.RoleLastLevel, statistics.RoleLevel, Share(oldExp, statistics.RoleLastLevel),
                Share(newExp, statistics.RoleLevel));

        static float Share(ulong exp, int level) =>
            ConfigLoader.RoleLvMap.TryGetValue(level, out var row) && row.nextNeedExp > 0 ? (float)exp / row.nextNeedExp : 1;
    }

    protected override async Task OnOpen()
    {
        widget = await UIManager.CreateWidget<ExpBoostBannerWidget>();
        if (widget?.RootElement is { } root)
            View.expBoostBannerGroup.Add(root);
    }

    protected override Task OnShow()
    {
        TryPlay("ShowExpBoostBanner");
        return Task.CompletedTask;
    }

    protected override Task OnHide() => FullPlay("HideExpBoostBanner");

    protected override void OnUpdate(float deltaTime) => widget?.Update(deltaTime);

    protected override void OnClear() => widget?.Clear();
}

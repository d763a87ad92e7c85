/*
 * Turns two amounts of experience into shares of a level and lets the hosted widget run its bar
 * between them. The levels come from the player's statistics and the needed amounts from the level
 * table. OnOpen has to have made the widget before ShowExpUpdate has any effect.
 */
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// How the last minutes brought the player forward.
public sealed class ExpBoostBannerPanel : UIPanel
{
    ExpBoostBannerWidget? _widget;

    public override PanelEnum Name => PanelEnum.ExpBoostBanner;

    public override Type ViewType => typeof(ExpBoostBannerView);

    /// From one amount of experience to another, between the levels of the latest change.
    public void ShowExpUpdate(ulong oldExp, ulong newExp)
    {
        // Each amount is measured against its own level, the old one against the last level and
        // the new one against the present.
        if (DataManager.Player?.StatisticsInfo is { } statistics)
            _widget?.SetNewLevelAndExp(statistics.RoleLastLevel, statistics.RoleLevel, Share(oldExp, statistics.RoleLastLevel), Share(newExp, statistics.RoleLevel));

        // 150 of 600 gives 0.25. A level that is missing from the table or needs nothing more
        // gives 1, a full bar, which also avoids dividing by zero.
        static float Share(ulong exp, int level) => ConfigLoader.RoleLvMap.TryGetValue(level, out var row) && row.nextNeedExp > 0 ? (float)exp / row.nextNeedExp : 1;
    }

    protected override async Task OnOpen()
    {
        _widget = await UIManager.CreateWidget<ExpBoostBannerWidget>();
        if (_widget?.RootElement is { } root)
            ((ExpBoostBannerView)_baseView!).expBoostBannerGroup.Add(root);
    }

    protected override Task OnShow()
    {
        TryPlay("ShowExpBoostBanner");
        return Task.CompletedTask;
    }

    protected override Task OnHide() => FullPlay("HideExpBoostBanner");

    protected override void OnUpdate(float deltaTime) => _widget?.Update(deltaTime);

    protected override void OnClear() => _widget?.Clear();
}

/*
 * Hosts the experience banner. Opening creates one ExpBoostBannerWidget and hangs its root in the
 * view's group; after that the panel only passes levels, bar values and frame time on to it.
 * Showing and hiding each play a motion of their own.
 */
using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// How the last minutes brought the player forward.
[StandIn("the player's experience")]
public sealed class ExpBoostBannerPanel : UIPanel
{
    /// <summary>
    /// Null until OnOpen has made it, and still null if nothing could be made; values sent
    /// meanwhile are dropped.
    /// </summary>
    ExpBoostBannerWidget? _widget;

    public override PanelEnum Name => PanelEnum.ExpBoostBanner;

    public override Type ViewType => typeof(ExpBoostBannerView);

    public void SetNewLevelAndExp(int oldLv, int newLv, float oldVal, float newVal) => _widget?.SetNewLevelAndExp(oldLv, newLv, oldVal, newVal);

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

    /// <summary>
    /// Gives back the motion's own task, while OnShow starts its motion and is done at once.
    /// </summary>
    protected override Task OnHide() => FullPlay("HideExpBoostBanner");

    protected override void OnUpdate(float deltaTime) => _widget?.Update(deltaTime);

    protected override void OnClear() => _widget?.Clear();
}

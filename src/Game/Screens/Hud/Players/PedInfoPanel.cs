/*
 * Decides for each living ped in PedManager.PedList which mark hangs over him: a name, the time he
 * has left while dying, or a sign that he is being helped. OnOpen preloads the widgets and then
 * builds one set of marks for each kind on the same canvas. OnLateUpdate lets the sets release
 * what is gone before it goes through the peds, and tests sight only when the refresh interval has
 * passed.
 */
using Engine;
using Engine.Drawing;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// What hangs over other players: names of those who are too far away for a name plate, and who of them is dying.
public sealed class PedInfoPanel : UIPanel
{
    const float MaxDistance = 75, MinScale = 0.3f, MaxScale = 0.6f;

    PedMarks<PedInfoWidget>? _pedInfoWidgets;
    PedMarks<PedNearDeathCDWidget>? _pedNearDeathCdWidgets;
    PedMarks<PedReviveCDWidget>? _pedReviveCdWidgets;
    float _refreshTime;

    public override PanelEnum Name => PanelEnum.PedInfo;

    public override Type ViewType => typeof(PedInfoView);

    protected override async Task OnOpen()
    {
        await Task.WhenAll(new[] { WidgetEnum.PedInfoWidget, WidgetEnum.PedNearDeathCDWidget, WidgetEnum.PedReviveCDWidget }.Select(UIManager.PreloadWidget));
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        var canvas = ((PedInfoView)_baseView!).PedInfoCanvas;
        (_pedInfoWidgets, _pedNearDeathCdWidgets, _pedReviveCdWidgets) = (new(canvas), new(canvas), new(canvas));
    }

    protected override void OnClear()
    {
        _pedInfoWidgets?.Clear();
        _pedNearDeathCdWidgets?.Clear();
        _pedReviveCdWidgets?.Clear();
    }

    protected override void OnLateUpdate()
    {
        // OnOpen assigns the three sets together after its await, so this one test covers them
        // all.
        if (_pedReviveCdWidgets == null || PlayerManager.PlayerTransform is not { } player || Camera.Main is not { } eye)
            return;
        _pedInfoWidgets!.ReleaseGone();
        _pedNearDeathCdWidgets!.ReleaseGone();
        _pedReviveCdWidgets.ReleaseGone();
        _refreshTime += Time.Delta;
        var isRefresh = _refreshTime >= HudSharedPanel._refreshRoleNameInterval;
        foreach (var ped in PedManager.PedList.Values)
            if (ped.Alive() != null)
                UpdatePedInfoWidgets(ped, Vector3.Distance(ped.Transform.Position, player.Position), eye.Transform.Position, isRefresh);
        if (isRefresh)
            _refreshTime = 0;
    }

    void UpdatePedInfoWidgets(PedController ped, float distance, Vector3 eye, bool isRefresh)
    {
        var revival = ped.Data?.RevivalData;
        // Without revival data both are false, so such a ped can only get a name.
        var (isDying, isHelped) = (revival is { DeadStamp: not 0 }, revival?.State == RevivalStateProto.RevivalByOther);
        _pedNearDeathCdWidgets!.Set(ped, isDying && !isHelped)?.SetTimeLeft(revival!);
        _pedReviveCdWidgets!.Set(ped, isDying && isHelped);
        // Between refreshes a ped who has a name keeps it without a new sight test, and one
        // without it waits. Dying or leaving the range takes the name away at once.
        var isNamed = !isDying && distance < MaxDistance && distance * distance > HudSharedPanel.MAX_DISTANCE_SQR
            && (isRefresh ? HudSharedPanel.IsSeen(eye, ped.Transform.Position) : _pedInfoWidgets!.Of(ped) != null);
        // Distance 30 gives 0.6, 45 gives 0.4, and 60 would give 0.2 but is raised to 0.3.
        _pedInfoWidgets!.Set(ped, isNamed)?.SetScale(Math.Clamp(1 - distance / MaxDistance, MinScale, MaxScale));
    }
}

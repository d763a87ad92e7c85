/*
 * Keeps three pools of marks on one canvas and decides in each late update which player in
 * PedManager's list has which mark. OnOpen builds the pools. OnLateUpdate first releases the marks
 * of players who are gone, then UpdatePedInfoWidgets passes a yes or no for each kind to
 * PedMarks.Set, which takes, moves or releases the mark. A dying player can have the mark for near
 * death or for revival, but not a name.
 */
using Engine.Drawing;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>
/// Shows marks above other players: the names of players who are too far away for <see cref="HudSharedPanel"/>, and signs for players who
/// are dying or being revived.
/// </summary>
public sealed class PedInfoPanel : UIPanel<PedInfoView>
{
    const float MaxDistance = 75, MinScale = 0.3f, MaxScale = 0.6f;

    PedMarks<PedInfoWidget>? pedInfoWidgets;
    PedMarks<PedNearDeathCDWidget>? pedNearDeathCdWidgets;
    PedMarks<PedReviveCDWidget>? pedReviveCdWidgets;
    float refreshTime;

    protected override async Task OnOpen()
    {
        // The pools create widgets synchronously in the middle of a frame, so their kinds are
        // loaded beforehand.
        await Task.WhenAll(new[]
            { WidgetEnum.PedInfoWidget, WidgetEnum.PedNearDeathCDWidget, WidgetEnum.PedReviveCDWidget }.Select(UIManager.PreloadWidget));
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        var canvas = View.PedInfoCanvas;
        pedInfoWidgets = new(canvas);
        pedNearDeathCdWidgets = new(canvas);
        pedReviveCdWidgets = new(canvas);
    }

    protected override void OnClear()
    {
        pedInfoWidgets?.Clear();
        pedNearDeathCdWidgets?.Clear();
        pedReviveCdWidgets?.Clear();
    }

    protected override void OnLateUpdate()
    {
        // Updates can come before OnOpen has finished its preloading. The pool tested here is
        // assigned last, so the other two exist as well.
        if (pedReviveCdWidgets == null || PlayerManager.PlayerTransform is not { } player || Camera.Main is not { } eye)
            return;
        pedInfoWidgets!.ReleaseGone();
        pedNearDeathCdWidgets!.ReleaseGone();
        pedReviveCdWidgets.ReleaseGone();
        refreshTime += Time.Delta;
        var isRefresh = refreshTime >= HudSharedPanel.refreshRoleNameInterval;
        foreach (var ped in PedManager.PedList.Values)
            if (ped.Alive() != null)
                UpdatePedInfoWidgets(ped, Vector3.Distance(ped.Transform.Position, player.Position), eye.Transform.Position, isRefresh);
        if (isRefresh)
            refreshTime = 0;
    }

    void UpdatePedInfoWidgets(PedController ped, float distance, Vector3 eye, bool isRefresh)
    {
        var revival = ped.Data?.RevivalData;
        var isDying = revival is { DeadStamp: not 0 };
        var isHelped = revival?.State == RevivalStateProto.RevivalByOther;
        // The other floors of a store are elsewhere in the scene, so an arrow to them would mislead.
        var needsHelp = isDying && !isHelped && TouchGoldManager.IsOnOwnFloor(ped.Data?.BaseInfo?.RoleId ?? 0);
        // Set returns null unless the mark is wanted, and it is wanted only if there is revival
        // data, so the argument can't be null when it is used.
        pedNearDeathCdWidgets!.Set(ped, needsHelp)?.SetTimeLeft(revival!);
        pedReviveCdWidgets!.Set(ped, isDying && isHelped);
        // The test of sight runs only at the refresh interval. In the frames between, a player
        // keeps a name that is already shown but can't gain one.
        var isNamed = ped.IsShown && !isDying && distance < MaxDistance && distance * distance > HudSharedPanel.MAX_DISTANCE_SQR
            && (isRefresh ? HudSharedPanel.IsSeen(eye, ped.Transform.Position) : pedInfoWidgets!.Of(ped) != null);
        // At 45 m the scale is 1 - 45 / 75 = 0.4. It stays at 0.6 up to 30 m and at 0.3 from 52.5
        // m.
        pedInfoWidgets!.Set(ped, isNamed)?.SetScale(Math.Clamp(1 - distance / MaxDistance, MinScale, MaxScale));
    }
}

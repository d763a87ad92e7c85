using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>
/// Offers the actions at the places of a loot run: taking a lift, opening the locker, reviving team members and waiting at the exit.
/// </summary>
public sealed class LootRunOffers : BaseManager<LootRunOffers>
{
    /// <summary>
    /// Seconds after which an unanswered request to leave is repeated, and the player is told that the server doesn't answer.
    /// </summary>
    const double Patience = 5;

    /// <summary>Greatest distance in metres to a team member who can be revived.</summary>
    const float Reach = 2.6f;

    ElevatorTrigger? lift;
    LevelExitPoint? exit;

    /// <summary>True once the player, who is still at the lift, has been told why it stands still.</summary>
    bool isToldOfAlarm;

    /// <summary>True while the player walks up to the lift to choose a floor.</summary>
    bool isBoarding;
    long inRingSince;
    double? askedAt;
    readonly LastingOffer riding = new();
    Action ride = null!;
    int helpTip = -1;

    /// <summary>Time at which the player was last reviving somebody.</summary>
    double helpedAt = double.MinValue;
    PedController? fallen;

    protected override Task OnInit()
    {
        ride = Ride;
        Listen(AreaEvents.EnterArea, area =>
        {
            lift = area as ElevatorTrigger ?? lift;
            exit = area as LevelExitPoint ?? exit;
        });
        Listen(AreaEvents.LeaveArea, area =>
        {
            if (area == lift)
                (lift, isBoarding) = (null, false);
            if (area == exit)
                exit = null;
        });
        // A hit stops the player on the way to the lift, and closes the list of floors.
        Listen(SceneEvents.Hit, hit =>
        {
            if (hit.TargetEntity != DataManager.PlayerEntityId || !isBoarding && !UIManager.IsOpen(PanelEnum.InteractionHintLift))
                return;
            isBoarding = false;
            MuiUtil.Refuse("#先摆脱警卫！");
        });
        Listen(InteractionEvents.Done, static offer =>
        {
            if (offer.Command?.id == LootRunRules.HandIn)
                LootLockerPanel.Open(offer.Thing).Forget();
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        OfferLift();
        OfferHelp();
        WaitInRing();
    }

    void OfferLift()
    {
        var isAtLift = lift.Alive() is { } here && here.IsPlayerFacingTarget();
        var isStopped = TouchGoldManager.IsAlarmFull;
        if (isAtLift && isStopped && !isToldOfAlarm)
            MuiUtil.Refuse("#警报响了，电梯停运。去拉下电闸！");
        isToldOfAlarm = isStopped && (isAtLift || isToldOfAlarm && lift.Alive() != null);
        var isRunning = TouchGoldManager.IsInRun && !isStopped;
        var isOffered = isAtLift && isRunning && PlayerManager.Controller.Alive()?.FsmComp?.CurrentState is MoveState
            && !UIManager.TryGetPanel<InteractionHintLiftPanel>(PanelEnum.InteractionHintLift, out _);
        riding.Set(isOffered, "乘坐电梯", "UI/Signs/up.sign", ride);
    }

    /// <summary>Offers to revive the nearest team member who is down and whom nobody else is reviving.</summary>
    void OfferHelp()
    {
        PedController? found = null;
        if (DataManager.Player?.RevivalData is { State: RevivalStateProto.RevivalOther })
            helpedAt = Time.Now;
        if (TouchGoldManager.CurData.PlayCfgId != 0 && Time.Now - helpedAt > LootRunRules.RestAfterHelp
            && PlayerManager.Controller.Alive() is { FsmComp.CurrentState: MoveState } player)
        {
            var least = Reach;
            foreach (var (_, ped) in PedManager.PedList)
                if (ped.Data?.RevivalData is { DeadStamp: not 0, State: RevivalStateProto.None }
                    && Vector3.Distance(ped.Transform.Position, player.Transform.Position) is var distance && distance < least)
                    (found, least) = (ped, distance);
        }
        if (found == fallen)
            return;
        MuiUtil.ClearClientInteractTip(helpTip);
        fallen = found;
        helpTip = found == null ? -1
            : MuiUtil.AddInteractTip(Phrase.Of("扶起{0}", found.Data!.BaseInfo!.Name), "UI/Signs/up.sign", Help, static () => -1);
    }

    void Help()
    {
        if (fallen.Alive() is not { } mate)
            return;
        PlayerManager.Controller.Alive()?.GlobalDataComp.SetRevivalNetId(mate.NetId);
        NetCmd.TryRecicvalOther(new RevivalReq { Entity = mate.NetId });
    }

    void Ride()
    {
        if (lift.Alive() is not { } here || here.PlayerTarget.Alive() is not { } place
            || PlayerManager.Controller.Alive() is not { } player)
            return;
        isBoarding = true;
        player.PlayerNewInteractComp.Approach(place, () =>
        {
            isBoarding = false;
            InteractionHintLiftPanel.Open(here).Forget();
        });
    }

    /// <summary>
    /// Shows the time that the player must still wait at the exit, and then asks the server to let him out. It uses the server's clock,
    /// because the server checks the time as well.
    /// </summary>
    void WaitInRing()
    {
        if (!UIManager.TryGetPanel<HudInGamePanel>(PanelEnum.HudInGame, out var hud))
            return;
        if (exit.Alive() == null || TouchGoldManager.SelfTreasurePlayer is not { SettleResult: PlaySettleResult.None }
            || DataManager.Player?.BaseStatus is { IsDead: true } || DataManager.Player?.RevivalData is { DeadStamp: not 0 })
        {
            (inRingSince, askedAt) = (0, null);
            hud!.ShowEscape(null);
            return;
        }
        if (inRingSince == 0)
            inRingSince = DayTimeManager.GetServerTimeStamp();
        var whole = TouchGoldManager.CurData.EvacuationPointList is [{ TimeInMs: > 0 and var time }, ..]
            ? (float)time : LootRunRules.TimeInRing;
        var left = Math.Max(whole - (DayTimeManager.GetServerTimeStamp() - inRingSince), 0);
        hud!.ShowEscape((left, whole));
        if (left > 0 || Time.UnscaledNow - askedAt < Patience)
            return;
        if (askedAt != null)
            MuiUtil.Refuse("#服务器没有回应");
        askedAt = Time.UnscaledNow;
        NetCmd.TreasureEvacuate(new TreasureEvacuateReq());
        Trace.PostEvent("SendLeave", $"{DayTimeManager.GetServerTimeSeconds()}");
    }
}

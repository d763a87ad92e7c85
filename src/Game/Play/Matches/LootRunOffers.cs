using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// What the player can do at the places of a loot run: ride a lift, lock his loot away, and wait in the ring of the way out.
public sealed class LootRunOffers : BaseManager<LootRunOffers>
{
    /// Seconds after which he asks again to be let out.
    const double Patience = 3;

    const int HandIn = 6010103;

    ElevatorTrigger? lift;
    LevelExitPoint? exit;
    long inRingSince;
    double askedAt;
    int tip = -1;

    protected override Task OnInit()
    {
        Listen(AreaEvents.EnterArea, area =>
        {
            lift = area as ElevatorTrigger ?? lift;
            exit = area as LevelExitPoint ?? exit;
        });
        Listen(AreaEvents.LeaveArea, area =>
        {
            if (area == lift)
                lift = null;
            if (area == exit)
                exit = null;
        });
        Listen(InteractionEvents.Done, static offer =>
        {
            if (offer.Command?.id == HandIn)
                LootLockerPanel.Open(offer.Thing).Forget();
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        OfferLift();
        WaitInRing();
    }

    void OfferLift()
    {
        var isOffered = lift.Alive() is { } here && here.IsPlayerFacingTarget() && !TouchGoldManager.IsAlarmFull && TouchGoldManager.CurData.PlayCfgId != 0
            && PlayerManager.Controller.Alive()?.FsmComp?.CurrentState is MoveState && !UIManager.TryGetPanel<InteractionHintLiftPanel>(PanelEnum.InteractionHintLift, out _);
        if (isOffered == tip > 0)
            return;
        if (!isOffered)
            MuiUtil.ClearClientInteractTip(tip);
        tip = isOffered ? MuiUtil.AddInteractTip(Phrase.Of("乘坐电梯"), "UI/Signs/up.sign", Ride) : -1;
    }

    void Ride()
    {
        if (lift.Alive() is { } here)
            InteractionHintLiftPanel.Open(here).Forget();
    }

    /// By the server's clock, which counts in the end.
    void WaitInRing()
    {
        if (!UIManager.TryGetPanel<HudInGamePanel>(PanelEnum.HudInGame, out var hud))
            return;
        if (exit.Alive() == null || TouchGoldManager.SelfTreasurePlayer is not { SettleResult: PlaySettleResult.None }
            || DataManager.Player?.BaseStatus is { IsDead: true } || DataManager.Player?.RevivalData is { DeadStamp: not 0 })
        {
            inRingSince = 0;
            hud!.ShowEscape(null);
            return;
        }
        if (inRingSince == 0)
            inRingSince = DayTimeManager.GetServerTimeStamp();
        var whole = TouchGoldManager.CurData.EvacuationPointList is [{ TimeInMs: > 0 and var time }, ..] ? (float)time : 6000;
        var left = Math.Max(whole - (DayTimeManager.GetServerTimeStamp() - inRingSince), 0);
        hud!.ShowEscape((left, whole));
        if (left > 0 || Time.UnscaledNow - askedAt < Patience)
            return;
        askedAt = Time.UnscaledNow;
        NetCmd.TreasureEvacuate(new TreasureEvacuateReq());
    }
}

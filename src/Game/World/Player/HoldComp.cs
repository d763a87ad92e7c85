/*
 * Key presses become wishes in UseHoldItem, which the base class reads through WantsToUse and
 * WantsToGoOn. Its hooks then switch input modes and send requests to the server. OnTakeOut and
 * OnPutAway form a pair, as do OnStartUse and OnStopUse: what the first enters, the second must
 * leave.
 */
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>The item in the local player's hand. Handles the keys for using and dropping it, and informs the server.</summary>
public sealed class HoldComp : BaseHoldComp
{
    /// <summary>Minimum number of seconds between two uses.</summary>
    const double Pause = 0.5;

    readonly EventListener listener = new();
    /// <summary>
    /// standsStill keeps the choice made in OnStartUse, so that OnStopUse leaves the same input
    /// mode even if Current has changed.
    /// </summary>
    bool wantsToUse, wantsToEnd, standsStill;
    double useAgainAt;

    public bool IsUsing => CurrentSubState == SubState.Use;

    protected override AnimationComp Animation => Player.AnimationComp;

    /// <summary>True if the player can hold an item, which isn't possible in water.</summary>
    protected override bool HasHandFree => Player.FsmComp is { CanOccupyHandsState: true, CurrentState: not SwimmingState };

    protected override bool IsMoving => Player.InputComp.IsMoving;

    protected override bool WantsToUse => wantsToUse;

    protected override bool WantsToGoOn => !wantsToEnd;

    PlayerController Player => (PlayerController)Character;

    /// <summary>Starts using the item, or ends a looping use.</summary>
    public void UseHoldItem(bool isTrue)
    {
        // Releasing the key withdraws a wish that hasn't started a use yet. After a use that stops
        // at 10.0, a press at 10.3 is ignored and one at 10.5 counts.
        wantsToUse = isTrue && CurrentSubState == SubState.Normal && Time.Now >= useAgainAt;
        // Releasing the key doesn't take back the wish to end; it lasts until the next OnStartUse.
        wantsToEnd |= isTrue && IsUsing;
    }

    /// <summary>Offers the item to the person in front of the player.</summary>
    public void HoldOut()
    {
        NetCmd.StartUseHandhold(new StartUseHandholdReq { Anim = Giving });
        Give(() =>
        {
            NetCmd.StartUseHandhold(new StartUseHandholdReq());
            TakeOutAgain();
        });
    }

    public void DestroyHold()
    {
        if (Current is not { } held)
            return;
        held.IsUpdating = true;
        NetCmd.DestroyHandhold(new DestroyHandholdReq { HandholdCellIndex = held.SlotIndex });
    }

    public void ChangeHold(int index)
    {
        // With an empty hand the comparison is with null, so any index is sent.
        if (index != Current?.SlotIndex)
            NetCmd.ChangeNowHandhold(new ChangeNowHandholdReq { HandholdCellIndex = index });
    }

    void TakeOutAgain()
    {
        // The hand can be empty by the time the giving ends.
        if (Current != null)
            Fire(SubState.Idle);
    }

    protected override void OnTakeOut()
    {
        // Drops a press left over from before, which would otherwise use the new item at once.
        wantsToUse = false;
        InputManager.EnterMode<HoldMode>();
        listener.ListenInput<bool>(InputEventId.UseHoldItem, UseHoldItem);
        EventManager.SendEvent(PlayerEvents.HandFilled, true);
    }

    protected override void OnPutAway()
    {
        InputManager.ExitMode<HoldMode>();
        listener.StopListening();
        EventManager.SendEvent(PlayerEvents.HandFilled, false);
    }

    protected override void OnStartUse()
    {
        // Both wishes are cleared, or an old wish to end would stop this use early.
        wantsToUse = wantsToEnd = false;
        standsStill = Current?.HoldItemData is { BaseInfo.CanMove: false };
        if (standsStill)
            InputManager.EnterMode<UseHoldModeNoMove>();
        else
            InputManager.EnterMode<UseHoldMode>();
        NetCmd.StartUseHandhold(new StartUseHandholdReq { Anim = 1 });
    }

    protected override void OnStopUse()
    {
        // The pause counts from the end of a use, not from its start.
        useAgainAt = Time.Now + Pause;
        if (standsStill)
            InputManager.ExitMode<UseHoldModeNoMove>();
        else
            InputManager.ExitMode<UseHoldMode>();
        NetCmd.StartUseHandhold(new StartUseHandholdReq());
    }

    protected override void OnUsedUp() => DestroyHold();

    protected override void OnBehaved(int behavior) => EventManager.SendEvent(PlayerEvents.PlayerBehaviorStateChanged, behavior);
}

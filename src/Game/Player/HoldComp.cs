/*
 * Connects the item in the local player's hand with the input, its panel and the server. OnTakeOut
 * enters the input mode, subscribes to the use key and opens the panel, and OnPutAway undoes all
 * three. A press only sets a wish, which the base class gets through WantsToUse; OnStartUse and
 * OnStopUse report to the server.
 */
using Engine;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld.PlayerFsm;
using Veyra.Gameplay.Modules.UI;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the local player holds in his hand. The mouse uses it, a key throws it away, and the server hears of both.
[StandIn("gifts, and things that are thrown")]
public sealed class HoldComp : BaseHoldComp
{
    bool wantsToUse;

    public bool IsUsing => CurrentSubState == SubState.Use;

    protected override AnimationComp Animation => Player.AnimationComp;

    protected override bool HasHandFree => Player.FsmComp.CurrentState is not (SwimmingState or RagdollState or NearDeadState or DeadState or RevivalState);

    protected override bool WantsToUse => wantsToUse;

    PlayerController Player => (PlayerController)Character;

    /// <summary>
    /// A press counts only in the Normal state, so one made during a use isn't kept for later. A
    /// release withdraws the wish.
    /// </summary>
    public void UseHoldItem(bool isTrue) => wantsToUse = isTrue && CurrentSubState == SubState.Normal;

    /// <summary>
    /// Only asks the server: Current isn't changed here.
    /// </summary>
    public void DestroyHold()
    {
        if (Current is not { } held)
            return;
        held.IsUpdating = true;
        NetCmd.DestroyHandhold(new DestroyHandholdReq { HandholdCellIndex = held.SlotIndex });
    }

    public void ChangeHold(int index)
    {
        // With empty hands the right side is null, which differs from every index, so the request
        // goes out.
        if (index != Current?.SlotIndex)
            NetCmd.ChangeNowHandhold(new ChangeNowHandholdReq { HandholdCellIndex = index });
    }

    protected override void OnTakeOut()
    {
        wantsToUse = false;
        InputManager.EnterMode<HoldMode>();
        InputManager.InputEvent.Subscribe<bool>(InputEventId.UseHoldItem, UseHoldItem);
        UIManager.Open<HeldItemPanel>().Forget();
    }

    protected override void OnPutAway()
    {
        InputManager.ExitMode<HoldMode>();
        InputManager.InputEvent.Unsubscribe<bool>(InputEventId.UseHoldItem, UseHoldItem);
        UIManager.Close(PanelEnum.HeldItem).Forget();
    }

    protected override void OnStartUse()
    {
        // Starting uses up the wish.
        wantsToUse = false;
        NetCmd.StartUseHandhold(new StartUseHandholdReq { Anim = 1 });
    }

    /// <summary>
    /// The same message as at the start, but with Anim left at its default.
    /// </summary>
    protected override void OnStopUse() => NetCmd.StartUseHandhold(new StartUseHandholdReq());

    protected override void OnUsedUp() => DestroyHold();
}

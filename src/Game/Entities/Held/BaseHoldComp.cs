/*
 * Runs a state machine from empty hands through taking out to holding and using, driven by
 * OnUpdate. The equipment record says what should be in the hand (InHand), while Current is what
 * the character really has; when they differ, CheckHand goes to Idle, which puts the thing away
 * and then looks for the next. Animation events and ends move it on from FishOut and Use. Derived
 * classes supply the animation and the wishes of the character, and add their own steps in the On
 * methods.
 */
using Engine;
using Veyra.Framework.Lib;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Takes out, holds, uses and puts away what his equipment record puts into somebody's hand.
public abstract class BaseHoldComp : Comp, IUpdate
{
    const string Exchange = "Animation/Transitions/Player/Interact/anim_chr_hold_exchange.asset";
    const string HoldIdle = "Animation/Transitions/Player/Interact/anim_chr_hold_idle.asset";

    /// <summary>
    /// States serve as triggers too: Fire names the state to go to.
    /// </summary>
    readonly FastFsm<SubState, SubState> _subFsm = new();
    readonly List<Hold> holds = [];
    EquipmentCompData? record;

    /// The movement with which he uses it. The thing itself may be gone before it ends.
    string useAnimation = "";

    protected BaseHoldComp()
    {
        _subFsm.Configure(SubState.Idle).OnEnter(PutAway).OnUpdate(_ => LookForItem()).Permit(SubState.FishOut, SubState.FishOut);
        // OnExit runs whichever way he leaves, so a movement that was cut short cannot show the
        // thing or change the state later.
        _subFsm.Configure(SubState.FishOut).OnEnter(TakeOut).OnUpdate(_ => CheckHand()).OnExit(() => Forget(Exchange, "HoldExChangeEvent", ShowItem))
            .Permit(SubState.Normal, SubState.Normal).Permit(SubState.Idle, SubState.Idle);
        _subFsm.Configure(SubState.Normal).OnEnter(HoldItem).OnUpdate(_ => UpdateHolding())
            .Permit(SubState.Use, SubState.Use).Permit(SubState.Idle, SubState.Idle);
        _subFsm.Configure(SubState.Use).OnEnter(Use).OnUpdate(_ => CheckHand()).OnExit(StopUse).Permit(SubState.Normal, SubState.Normal).Permit(SubState.Idle, SubState.Idle);
    }

    public enum SubState { Idle, FishOut, Normal, Use }

    public SubState CurrentSubState => _subFsm.CurrentState;

    /// What he has in his hand, or is about to have. Null for empty hands.
    public Hold? Current { get; private set; }

    protected Controller Character { get; private set; } = null!;

    protected abstract AnimationComp Animation { get; }

    /// Who swims lets everything go.
    protected abstract bool HasHandFree { get; }

    protected abstract bool WantsToUse { get; }

    /// <summary>
    /// The cast covers both bounds at once: -1 becomes 4294967295 and fails the comparison. An
    /// empty place, or one that waits for the server, counts as an empty hand.
    /// </summary>
    Hold? InHand => record is { HandItemIndex: var index } && (uint)index < (uint)holds.Count && holds[index] is { PropId: > 0, IsUpdating: false } hold ? hold : null;

    public void OnUpdate(float deltaTime)
    {
        // The record may come later than this comp, so each update asks again until it is there.
        if (record == null)
        {
            if (Character.AliveData?.EquipProto is not { } found)
                return;
            record = found;
            record.Listen<int>(DataSignalType.HoldItemListModified, OnListModified);
            // Called by hand for what the list already contains; the signal only tells of later
            // changes.
            OnListModified(0);
            _subFsm.Start(SubState.Idle);
        }
        _subFsm.Update(deltaTime);
    }

    protected void Fire(SubState next) => _subFsm.Fire(next);

    protected virtual void OnTakeOut() { }

    protected virtual void OnPutAway() { }

    protected virtual void OnStartUse() { }

    protected virtual void OnStopUse() { }

    protected virtual void OnUsedUp() { }

    protected override void OnAdd(ICompOwner owner) => Character = (Controller)owner;

    protected override void OnClear()
    {
        record?.UnListen<int>(DataSignalType.HoldItemListModified, OnListModified);
        // Current is still set when OnPutAway is called from here, but already null when PutAway
        // calls it.
        if (Current != null)
            OnPutAway();
        foreach (var hold in holds)
            hold.Dispose();
        holds.Clear();
        (record, Current) = (null, null);
    }

    void OnListModified(int _)
    {
        for (var i = 0; i < record!.HandItemList.Count; i++)
        {
            if (i == holds.Count)
                holds.Add(new Hold(Character, i));
            holds[i].Update(record.HandItemList[i]);
        }
        // Places are kept when the list shrinks, only emptied: if it goes from three to one,
        // places 1 and 2 get null.
        for (var i = record.HandItemList.Count; i < holds.Count; i++)
            holds[i].Update(null);
    }

    void LookForItem()
    {
        // HoldItemData is null until the model has loaded, so nothing is taken out before it can
        // be seen.
        if (!HasHandFree || InHand is not { HoldItemData: not null } hold)
            return;
        Current = hold;
        Fire(SubState.FishOut);
    }

    void CheckHand()
    {
        // Compares places, not things. If item 5 gives way to item 7 in the same place, the state
        // stays and the Hold changes its model by itself.
        if (!HasHandFree || InHand != Current)
            Fire(SubState.Idle);
    }

    void PutAway()
    {
        // Idle is also where the machine starts, with nothing to put away.
        if (Current == null)
            return;
        Current.Hide();
        Current = null;
        Animation.SetLayerWeight(AnimLayers.RightArm, 0);
        OnPutAway();
    }

    void TakeOut()
    {
        OnTakeOut();
        Animation.SetLayerWeight(AnimLayers.RightArm, 1);
        if (Animation.Play(Exchange, AnimLayers.RightArm) is not { } taking)
            return;
        taking.NormalizedTime = 0;
        Animation.AddTransitionEventCallback(Exchange, "HoldExChangeEvent", ShowItem);
        Animation.SetTransitionEndEvent(Exchange, () => Fire(SubState.Normal));
    }

    void ShowItem() => Current?.Show();

    void HoldItem()
    {
        // Shows it even if the event of the exchange movement never came.
        ShowItem();
        Animation.Play(HoldIdle, AnimLayers.RightArm);
    }

    void UpdateHolding()
    {
        CheckHand();
        // CheckHand may just have gone to Idle, so the state is looked at again. A thing without a
        // start animation can be held but not used.
        if (CurrentSubState == SubState.Normal && WantsToUse && Current?.HoldItemData is { AnimationInfo.StartAnimation.Name: not "" })
            Fire(SubState.Use);
    }

    void Use()
    {
        // Current and its data are present here, because UpdateHolding checks both right before it
        // fires Use.
        useAnimation = Current!.HoldItemData!.AnimationInfo.StartAnimation.Name;
        OnStartUse();
        if (Animation.Play(useAnimation, AnimLayers.RightArm) is not { } movement)
            return;
        movement.NormalizedTime = 0;
        Animation.AddTransitionEventCallback(useAnimation, "PlayStartUseHoldSoundEvent", PlayStartUseHoldSound);
        Animation.SetTransitionEndEvent(useAnimation, UseEnd);
    }

    void StopUse()
    {
        Forget(useAnimation, "PlayStartUseHoldSoundEvent", PlayStartUseHoldSound);
        OnStopUse();
    }

    void UseEnd()
    {
        // Comes before Fire, so OnUsedUp runs while he is still in Use and Current is still the
        // used thing.
        if (Current is { HoldItemData.BaseInfo.IsDisappear: true })
            OnUsedUp();
        Fire(SubState.Normal);
    }

    void PlayStartUseHoldSound() => AudioManager.Play3DAudioAt(Current?.HoldItemData?.AudioInfo.StartEventName, Character.Object);

    void Forget(string transition, string happening, Action callback)
    {
        Animation.RemoveTransitionEventCallback(transition, happening, callback);
        Animation.SetTransitionEndEvent(transition, null);
    }
}

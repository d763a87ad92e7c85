using Veyra.Base.Authored;

namespace Veyra.World.Held;

/// <summary>Shows how a character takes out, holds, uses and puts away the item that its equipment record puts into the hand.</summary>
public abstract class BaseHoldComp : Comp, IUpdate
{
    const string Exchange = "Animation/Transitions/Player/Interact/anim_chr_hold_exchange.asset";

    /// <summary>Value of the equipment record's hand state while the character gives the item to another player.</summary>
    protected const int Giving = 2;

    const string HoldIdle = "Animation/Transitions/Player/Interact/anim_chr_hold_idle.asset";

    readonly FastFsm<SubState, SubState> subFsm = new();
    readonly List<Hold> holds = [];

    /// <summary>Callbacks for the events in the animations that use an item.</summary>
    readonly Dictionary<string, Action> happenings;
    EquipmentCompData? record;

    /// <summary>Animation of the current use. Kept here because the item may be gone before the animation ends.</summary>
    AnimationInfo use = new();
    AnimLayers useLayer;
    bool isMoveMissing;

    /// <summary>True while the server has been told that the item is in use.</summary>
    bool isUseTold;

    protected BaseHoldComp()
    {
        happenings = new()
        {
            ["HoldHideEvent"] = () =>
                Current?.Hide(), ["PlayStartUseHoldSoundEvent"] = () => PlaySound(Current?.HoldItemData?.AudioInfo.StartEventName),
            ["PlayEndUseHoldSoundEvent"] = () => PlaySound(Current?.HoldItemData?.AudioInfo.EndEventName),
            ["PlayUseHoldEffectEvent"] = () => PlayEffect(Current?.HoldItemData?.EffectInfo.UseEffectPath),
        };
        subFsm.Configure(SubState.Idle).OnEnter(PutAway).OnUpdate(_ => LookForItem()).Permit(SubState.FishOut, SubState.FishOut);
        subFsm.Configure(SubState.FishOut).OnEnter(TakeOut).OnUpdate(_ => CheckHand())
            .OnExit(EndTakeOut)
            .Permit(SubState.Normal, SubState.Normal).Permit(SubState.Idle, SubState.Idle);
        subFsm.Configure(SubState.Normal).OnEnter(HoldItem).OnUpdate(_ => UpdateHolding())
            .Permit(SubState.Use, SubState.Use).Permit(SubState.Idle, SubState.Idle);
        subFsm.Configure(SubState.Use).OnEnter(Use).OnUpdate(_ => UpdateUse()).OnExit(StopUse).Permit(SubState.Normal, SubState.Normal)
            .Permit(SubState.Idle, SubState.Idle);
    }

    public enum SubState { Idle, FishOut, Normal, Use }

    public SubState CurrentSubState => subFsm.CurrentState;

    /// <summary>The item that the character holds or is about to hold; null for empty hands.</summary>
    public Hold? Current { get; private set; }

    protected Controller Character { get; private set; } = null!;

    protected abstract AnimationComp Animation { get; }

    /// <summary>True if the character can hold an item. False while swimming, for example.</summary>
    protected abstract bool HasHandFree { get; }

    /// <summary>True unless the character stands still. Always true for NPCs.</summary>
    protected abstract bool IsMoving { get; }

    protected abstract bool WantsToUse { get; }

    /// <summary>True while the character wants to continue using an item with a looping animation. False ends the use.</summary>
    protected abstract bool WantsToGoOn { get; }

    Hold? InHand => record is { HandItemIndex: var index } && (uint)index < (uint)holds.Count
        && holds[index] is { PropId: > 0, IsUpdating: false } hold ? hold : null;

    public void OnUpdate(float deltaTime)
    {
        if (record == null)
        {
            if (Character.AliveData?.EquipProto is not { } found)
                return;
            record = found;
            record.Listen<int>(DataSignalType.HoldItemModified, OnOtherInHand);
            record.Listen<int>(DataSignalType.HoldItemListModified, OnListModified);
            OnListModified(0);
            subFsm.Start(SubState.Idle);
        }
        subFsm.Update(deltaTime);
    }

    /// <summary>Hides an item that was thrown. Takes out the next item after the arm has swung.</summary>
    internal async Task LetGo()
    {
        const double swing = 0.45;
        var gone = Current;
        gone?.Hide();
        await Frame.Delay(swing);
        if (!IsDisposed && Current == gone && CurrentSubState == SubState.Normal)
            Fire(SubState.Idle);
    }

    /// <summary>Ends a raised arm, for example after a throw that was broken off.</summary>
    internal void LowerArm()
    {
        if (CurrentSubState == SubState.Normal)
            Animation.Play(HoldIdle, AnimLayers.RightArm);
    }

    protected void Fire(SubState next) => subFsm.Fire(next);

    protected virtual void OnTakeOut() { }

    protected virtual void OnPutAway() { }

    protected virtual void OnStartUse() { }

    protected virtual void OnStopUse() { }

    protected virtual void OnUsedUp() { }

    /// <summary>Called when the use of an item has triggered a behaviour of the table.</summary>
    protected virtual void OnBehaved(int behavior) { }

    protected override void OnAdd(ICompOwner owner) => Character = (Controller)owner;

    protected override void OnClear()
    {
        record?.UnListen<int>(DataSignalType.HoldItemModified, OnOtherInHand);
        record?.UnListen<int>(DataSignalType.HoldItemListModified, OnListModified);
        if (Current != null)
            OnPutAway();
        foreach (var hold in holds)
            hold.Dispose();
        holds.Clear();
        record = null;
        Current = null;
    }

    static void OnOtherInHand(int _) => EventManager.SendEvent(EntityEvents.HandheldItemModified);

    void OnListModified(int _)
    {
        for (var i = 0; i < record!.HandItemList.Count; i++)
        {
            if (i == holds.Count)
                holds.Add(new Hold(Character, i));
            holds[i].Update(record.HandItemList[i]);
        }
        for (var i = record.HandItemList.Count; i < holds.Count; i++)
            holds[i].Update(null);
        EventManager.SendEvent(EntityEvents.HandheldItemListModified);
    }

    void LookForItem()
    {
        if (!HasHandFree || InHand is not { HoldItemData: not null } hold)
            return;
        Current = hold;
        Fire(SubState.FishOut);
    }

    void CheckHand()
    {
        if (!HasHandFree || InHand != Current)
            Fire(SubState.Idle);
    }

    void PutAway()
    {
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
        var data = Current!.HoldItemData!;
        PlayEffect(data.EffectInfo.ChangeEffectPath);
        PlaySound(data.AudioInfo.ChangeEventName);
        Animation.SetLayerWeight(AnimLayers.RightArm, 1);
        if (Animation.Play(Exchange, AnimLayers.RightArm) is not { } taking)
            return;
        taking.NormalizedTime = 0;
        Animation.AddTransitionEventCallback(Exchange, "PlayHoldExChangeSoundEvent", PlayExchange);
        Animation.AddTransitionEventCallback(Exchange, "HoldExChangeEvent", ShowItem);
        Animation.SetTransitionEndEvent(Exchange, () => Fire(SubState.Normal));
    }

    void EndTakeOut()
    {
        Animation.RemoveTransitionEventCallback(Exchange, "PlayHoldExChangeSoundEvent", PlayExchange);
        Animation.RemoveTransitionEventCallback(Exchange, "HoldExChangeEvent", ShowItem);
        Animation.SetTransitionEndEvent(Exchange, null);
    }

    void PlayExchange() => PlaySound("Interaction_Item_Change");

    void ShowItem() => Current?.Show();

    void HoldItem()
    {
        ShowItem();
        Animation.Play(HoldIdle, AnimLayers.RightArm);
    }

    /// <summary>Plays the gesture that gives the item to another player, then calls <paramref name="then"/>.</summary>
    protected void Give(Action then)
    {
        const string give = "Animation/Transitions/Player/Interact/anim_chr_handheld_give.asset";
        if (Animation.Play(give, AnimLayers.RightArm) is { } giving)
            giving.NormalizedTime = 0;
        Animation.SetTransitionEndEvent(give, () =>
        {
            Animation.SetTransitionEndEvent(give, null);
            then();
        });
    }

    /// <summary>Called each frame while the item is in the hand and not in use.</summary>
    protected virtual void OnHolding() { }

    void UpdateHolding()
    {
        OnHolding();
        CheckHand();
        if (CurrentSubState == SubState.Normal && WantsToUse && Current?.StartAnimation is { Name: not "" })
            Fire(SubState.Use);
    }

    void Use()
    {
        var moves = Current!.HoldItemData!.AnimationInfo;
        isUseTold = true;
        OnStartUse();
        Move(Current.StartAnimation!, moves.ObjectStartAnimation, moves.IsLoopAnimation ? GoOn : UseEnd);
    }

    /// <summary>Repeats the looping animation, and chooses the layer again, because the character may have started to walk.</summary>
    void GoOn()
    {
        if (Current?.HoldItemData?.AnimationInfo is { } moves)
            Move(moves.LoopAnimation, moves.ObjectLoopAnimation, GoOn);
    }

    void UpdateUse()
    {
        CheckHand();
        if (isMoveMissing && CurrentSubState == SubState.Use)
            UseEnd();
        if (CurrentSubState != SubState.Use || !isUseTold || WantsToGoOn
            || Current?.HoldItemData?.AnimationInfo is not { IsLoopAnimation: true } moves)
            return;
        TellEnd();
        Move(moves.EndAnimation, moves.ObjectEndAnimation, UseEnd);
    }

    void StopUse()
    {
        EndMove(keepsLayer: false);
        TellEnd();
    }

    void TellEnd()
    {
        if (isUseTold)
            OnStopUse();
        isUseTold = false;
    }

    /// <summary>Replaces the current animation. Never plays on the base layer, so that the legs aren't affected.</summary>
    void Move(AnimationInfo info, string ownMove, Action atEnd)
    {
        var layer = IsMoving && Current!.HoldItemData!.BaseInfo.CanMove ? info.MoveLayer : info.Layer;
        if (layer == AnimLayers.Base)
            layer = AnimLayers.RightArm;
        EndMove(keepsLayer: layer == useLayer);
        (use, useLayer) = (info, layer);
        var movement = Animation.Play(info.Name, layer);
        isMoveMissing = movement == null;
        if (movement == null)
            return;
        movement.NormalizedTime = 0;
        Animation.SetLayerWeight(layer, 1);
        foreach (var name in info.Events)
            if (happenings.TryGetValue(name, out var happening))
                Animation.AddTransitionEventCallback(info.Name, name, happening);
        Animation.SetTransitionEndEvent(info.Name, atEnd);
        Current?.Play(ownMove);
    }

    void EndMove(bool keepsLayer)
    {
        if (use.Name == "")
            return;
        foreach (var name in use.Events)
            if (happenings.TryGetValue(name, out var happening))
                Animation.RemoveTransitionEventCallback(use.Name, name, happening);
        Animation.SetTransitionEndEvent(use.Name, null);
        // The right arm keeps its weight, because it still holds the item.
        if (!keepsLayer && useLayer != AnimLayers.RightArm)
            Animation.SetLayerWeight(useLayer, 0);
        use = new();
    }

    void UseEnd()
    {
        var data = Current?.HoldItemData;
        PlaySound(data?.AudioInfo.EndFinishEventName);
        PlayEffect(data?.EffectInfo.EndEffectPath);
        if (data is { BehaviorId: > 0 })
            OnBehaved(data.BehaviorId);
        if (data is not { BaseInfo.IsDisappear: true })
        {
            Fire(SubState.Normal);
            return;
        }
        Current!.IsUpdating = true;
        OnUsedUp();
        Fire(SubState.Idle);
    }

    void PlaySound(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            AudioManager.Play3DAudioAt(name, Character.Object);
    }

    void PlayEffect(string? path)
    {
        if (!string.IsNullOrEmpty(path))
            EffectManager.PlayWithAutoFree(path, Character.Transform).Forget();
    }
}

/*
 * Listens to the ped's data for a reported throw and answers with the arm animation, an empty hand
 * and a flying item. OnAdd and OnClear must name the same signal and handler, or the subscription
 * would outlive the component.
 */
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Peds;

/// <summary>Shows the items that another player throws.</summary>
public sealed class PedThrownComp : Comp
{
    const string Forward = "Animation/Transitions/Player/Throw/anim_chr_throw_forward.asset";

    PedController owner = null!;

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (PedController)owner;
        this.owner.Data?.Listen<ThrowItemSyncData>(DataSignalType.FireHoldThrown, OnThrow);
    }

    protected override void OnClear() => owner.Data?.UnListen<ThrowItemSyncData>(DataSignalType.FireHoldThrown, OnThrow);

    void OnThrow(ThrowItemSyncData told)
    {
        // A report without a direction or a throwable item shows nothing.
        if (told.HandholdSyncData is not { ThrowDirection: { } way } thrown || !Thrown.IsThrowable(thrown.ThrowItem))
            return;
        owner.AnimationComp.PlayFromStart(Forward, AnimLayers.RightArm);
        owner.GetComp<PedHoldComp>()?.LetGo().Forget();
        // Starts 1.65 m above the body's origin and 0.25 m to its right.
        var from = owner.Transform.Position + Vector3.UnitY * 1.65f + owner.Transform.Right * 0.25f;
        Thrown.Throw(owner, thrown.ThrowItem, from, way.ToVec3()).Forget();
    }
}

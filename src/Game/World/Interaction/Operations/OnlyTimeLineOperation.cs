using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>An interaction without a key game, which ends with its timeline. The player places an explosive charge at the object.</summary>
public sealed class OnlyTimeLineOperation() : OperationBase(ConfigEnum.InteractType.PlayTimeline)
{
    /// <summary>Seconds until the charge moves from the hand to the object.</summary>
    const float InHand = 1.4f;

    /// <summary>Seconds until the charge disappears.</summary>
    const float Burns = 3;

    static readonly Vector3 atThing = new(0.25f, 1.05f, 0.38f);

    public override bool IsFinish() => false;

    protected override void Reset() { }

    protected override void OnBegin(NetObject thing) => PlaceCharge(thing).Forget();

    async Task PlaceCharge(NetObject thing)
    {
        if (PlayerManager.Controller.Alive() is not { } player)
            return;
        var charge = await EffectManager.PlayWithFreeTime("Effects/Charge.prefab", Burns, player.Transform.FindDeep("weapon_holder"));
        player.FsmComp.GetState<NewInteractState>()!.AddEffect(charge);
        await Frame.Delay(InHand);
        if (thing.Alive() == null || charge.Control is not { } shown)
            return;
        shown.Transform.SetParent(thing.Transform, keepWorldPose: false);
        shown.Transform.SetLocalPose(atThing, System.Numerics.Quaternion.Identity);
    }
}

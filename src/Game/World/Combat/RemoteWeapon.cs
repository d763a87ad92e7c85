/*
 * Ties a gun's firing logic to its loaded model: taking it in hand prepares the gun and subscribes
 * its bullet diffusion to the owner's events, and carrying it on the back or disposing of it
 * reverses this through PutAway.
 */
namespace Veyra.World.Combat;

/// <summary>A gun with its model and accessories.</summary>
public sealed class RemoteWeapon : ModelWeapon
{
    /// <summary>
    /// The base constructor already starts loading the model, so OnLoaded may run before Gun is set
    /// and must not use it.
    /// </summary>
    public RemoteWeapon(Controller owner, int slotIndex, WeaponData data) : base(owner, slotIndex, data) => Gun = new GunComp(this);

    public GunComp Gun { get; }

    /// <summary>The parts of the model; empty until the model has loaded.</summary>
    public WeaponAccessoryComp WeaponAccessory { get; } = new();

    public override void OnHoldInHand()
    {
        base.OnHoldInHand();
        Gun.Prepare();
        Owner.GetComp<EventComp>()?.Subscribe(EntityEventId.ChangeGunDiffusionState, Gun.BulletDiffusionComp.ChangeDiffusionState);
    }

    public override void OnCarryOnBack()
    {
        base.OnCarryOnBack();
        PutAway();
    }

    public override void Tick(float deltaTime)
    {
        WeaponAccessory.Update(NetData!);
        Gun.Tick(deltaTime);
    }

    public override void Dispose()
    {
        // Also runs when the gun is already on the back, so PutAway has to cope with repeated
        // calls.
        PutAway();
        WeaponAccessory.Dispose();
        base.Dispose();
    }

    void PutAway()
    {
        Gun.LetGo();
        Owner.GetComp<EventComp>()?.Unsubscribe(EntityEventId.ChangeGunDiffusionState, Gun.BulletDiffusionComp.ChangeDiffusionState);
    }

    protected override void OnLoaded(Transform model)
    {
        WeaponAccessory.Parent = model;
        WeaponAccessory.Update(NetData!);
    }
}

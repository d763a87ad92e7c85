namespace Veyra.World.Combat;

/// A gun: its parts are what one sees of it, and its GunComp fires.
public sealed class RemoteWeapon : ModelWeapon
{
    public RemoteWeapon(Controller owner, int slotIndex, WeaponData data) : base(owner, slotIndex, data) => Gun = new GunComp(this);

    public GunComp Gun { get; }

    /// Empty until the model is there.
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

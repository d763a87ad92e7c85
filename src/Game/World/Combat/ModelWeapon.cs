namespace Veyra.World.Combat;

/// A weapon that one sees: in the right hand, or on the back when it is long. Its model may come late, or not at all.
public abstract class ModelWeapon : Weapon
{
    /// Each is told of once.
    static readonly HashSet<int> unseen = [];

    SceneObject? model;
    bool isDisposed, isHeld;

    protected ModelWeapon(Controller owner, int slotIndex, WeaponData data) : base(owner, slotIndex, data) => Load().Forget();

    public Transform? Model => model.Alive()?.Transform;

    /// Out of sight while his hands are busy with something else, and on his back while he sits in a vehicle. A short one is in a pocket.
    internal void ShowOrHide()
    {
        if (model.Alive() is { Transform.Parent: not null } alive)
            alive.IsActive = isHeld ? Owner switch
            {
                PlayerController player => player.FsmComp.CanOccupyHandsState,
                PedController ped => ped.FsmComp.CanOccupyHandsState,
                _ => true,
            } : CfgInfo.bothHands && Owner is not BasePlayerController { Data.PersonStatus.IsDriving: true };
    }

    public override void Dispose()
    {
        base.Dispose();
        isDisposed = true;
        model.Alive()?.Destroy();
    }

    protected virtual void OnLoaded(Transform model) { }

    async Task Load()
    {
        if (string.IsNullOrEmpty(CfgInfo.prefab) || await LoaderManager.InstantiateAsync(CfgInfo.prefab) is not { } loaded)
        {
            if (unseen.Add(CfgId))
                MLog.Error?.Log(LogModule.Weapon + "Weapon " + CfgId + " has no model and is fought with unseen");
            return;
        }
        if (isDisposed || Owner.Alive() == null)
        {
            loaded.Destroy();
            return;
        }
        model = loaded;
        OnLoaded(loaded.Transform);
        Hang();
    }

    /// <summary>Puts the model where the weapon is now. Which shoulder carries it, the place in the belt says. What is short is in a pocket.</summary>
    internal void Hang()
    {
        isHeld = IsInHand;
        if (model.Alive() is not { } alive)
            return;
        var place = Owner.Transform.FindDeep(IsInHand ? "weapon_holder" : SlotIndex % 2 == 0 ? "weapon_back_l" : "weapon_back_r");
        alive.IsActive = place != null && (IsInHand || CfgInfo.bothHands);
        alive.Transform.SetParent(place, keepWorldPose: false);
        alive.Transform.SetLocalPose(Vector3.Zero, System.Numerics.Quaternion.Identity);
    }
}

namespace Veyra.World.Combat;

/// <summary>A weapon with a model, shown in the right hand, or on the back if it is long. The model may load late or be missing.</summary>
public abstract class ModelWeapon : Weapon
{
    /// <summary>Weapons whose missing model has been logged already.</summary>
    static readonly HashSet<int> unseen = [];

    SceneObject? model;
    bool isDisposed, isHeld;

    protected ModelWeapon(Controller owner, int slotIndex, WeaponData data) : base(owner, slotIndex, data) => Load().Forget();

    public Transform? Model => model.Alive()?.Transform;

    /// <summary>
    /// Hides the weapon in the hand while the hands are busy, and the weapon on the back while its owner sits in a vehicle. Short weapons
    /// are only visible in the hand.
    /// </summary>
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
                MLog.Error?.Log(LogModule.Weapon + "Weapon " + CfgId + " has no model and stays invisible");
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

    /// <summary>Attaches the model to the hand or to the back. The slot decides the shoulder.</summary>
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

using Veyra.Config;

namespace Veyra.World.Combat;

/// The rounds in a gun. The server counts; until it has answered, the player's own shots are taken off here, and a new magazine
/// is full at once. Others' guns never run dry here.
public sealed class TraditionalMagazineComp(RemoteWeapon gun)
{
    bool isFilled, hasClicked;
    int seen, unanswered;

    RemoteWeaponPropertyData? Record => gun.NetData?.GunProperty;

    bool IsOwn => gun.Owner.EntityType == EntityType.Player;

    public int Capacity => Record?.MaxBulletNum ?? 0;

    public int CurrentCount => Math.Max((isFilled ? Capacity : seen) - unanswered, 0);

    public int BulletId => Record?.BulletId ?? 0;

    /// No bag can run out of them.
    public bool IsEndless => (ConfigEnum.BulletType)(Record?.BulletType ?? 1) is ConfigEnum.BulletType.NormalBullet or ConfigEnum.BulletType.InstantaneousBullet;

    /// Seconds for a new one. The number of a gun begins with its kind.
    public float ReloadTime => ((gun.CfgId / 10000) switch { 1 => 1.5f, 3 => 2.5f, 4 => 2.8f, 5 => 1.8f, _ => 2 })
        / Math.Max(1 + (gun.Attribute.TryGetAttrib(ConfigEnum.WeaponPropertyType.ReloadTime, out var attrib) ? attrib.Percent / 100 : 0), 0.1f);

    public bool CheckCanFire() => !IsOwn || CurrentCount > 0;

    public bool CheckCanReload() => !IsOwn || CurrentCount < Capacity && (IsEndless || Spare() > 0);

    public bool CheckNeedToReload() => IsOwn && Capacity > 0 && CurrentCount == 0;

    /// How many rounds of its kind the player has in his bag, as whoever keeps the bag tells.
    public static Func<int, int>? CountInBag { get; set; }

    public void FireOnce()
    {
        unanswered++;
        PlayerManager.CollectLocalPlayerShotData(new ShotInfo(gun.Owner.NetId, gun.SlotIndex, 1));
    }

    /// Once for each pull of the trigger.
    public void OnCannotFireWhenAttack()
    {
        if (!hasClicked && gun.Model is { } model)
            AudioManager.PlayDryFireSound(gun.CfgId, model.Object);
        hasClicked = true;
    }

    public void OnReleaseTrigger() => hasClicked = false;

    public void OnReload()
    {
        isFilled = true;
        unanswered = 0;
    }

    /// The server has refused it.
    public void TakeBack() => isFilled = false;

    internal void Update()
    {
        if (Record is not { } record || record.NowBulletNum == seen)
            return;
        if (record.NowBulletNum < seen)
            unanswered = Math.Max(unanswered - (seen - record.NowBulletNum), 0);
        else
            isFilled = false;
        seen = record.NowBulletNum;
    }

    int Spare() => CountInBag?.Invoke(BulletId) ?? 0;
}

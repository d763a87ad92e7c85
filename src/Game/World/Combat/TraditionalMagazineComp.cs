using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Combat;

/// The rounds in a gun. The server counts; until it has answered, the player's own shots are taken off here, and a new magazine
/// is full at once. Others' guns never run dry here.
public sealed class TraditionalMagazineComp(RemoteWeapon gun)
{
    bool isFilled, hasClicked;
    int seen, unanswered, asked;

    RemoteWeaponPropertyData? Record => gun.NetData?.GunProperty;

    bool IsOwn => gun.Owner.EntityType == EntityType.Player;

    public int Capacity => Record?.MaxBulletNum ?? 0;

    public int CurrentCount => Math.Max((isFilled ? Capacity : seen) - unanswered, 0);

    public int BulletId => Record?.BulletId ?? 0;

    /// No bag can run out of them.
    public bool IsEndless => IsEndlessKind(Record?.BulletType ?? 1);

    /// Seconds for a new one.
    public float ReloadTime => GunRules.ReloadTime(gun.CfgId,
        gun.Attribute.TryGetAttrib(ConfigEnum.WeaponPropertyType.ReloadTime, out var attrib) ? attrib.Percent : 0);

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

    /// Those that lie in the bag the server counts.
    public void OnReload()
    {
        isFilled = IsEndless;
        unanswered = 0;
    }

    /// The server has refused it.
    public void TakeBack() => isFilled = false;

    internal void Update()
    {
        if (Record is not { } record)
            return;
        if (asked != 0 && record.BulletId != asked)
            asked = 0;
        if (record.NowBulletNum == seen)
            return;
        if (record.NowBulletNum < seen)
            unanswered = Math.Max(unanswered - (seen - record.NowBulletNum), 0);
        else
        {
            isFilled = false;
            if (IsOwn)
                EventManager.SendEvent(CombatEvents.Reloaded);
        }
        seen = record.NowBulletNum;
    }

    public static bool IsEndlessKind(int type) => GunRules.IsEndless((ConfigEnum.BulletType)type);

    /// The magazine comes out, and is loaded with the others.
    public static void AskForRounds(int item) => NetCmd.AddItemCollectToCommonWheel(new AddItemCollectToCommonWheelReq
        { WheelCfgId = WeaponWheel.Rounds, SlotCfgId = WeaponWheel.RoundsSlot, ItemId = item }).Forget();

    /// When the last of its rounds is fired, others do. Asks once for each kind that runs out.
    internal void AskForOthers()
    {
        if (asked == BulletId || Record == null)
            return;
        asked = BulletId;
        EventManager.SendEvent(CombatEvents.BulletExhausted);
        var kinds = gun.Gun.CfgInfo.bulletId;
        for (var i = kinds.Count - 1; i >= 0; i--)
            if (kinds[i] != BulletId && (i == 0 && IsEndlessKind((int)gun.Gun.CfgInfo.bulletType) || CountInBag?.Invoke(kinds[i]) > 0))
            {
                AskForRounds(kinds[i]);
                return;
            }
    }

    int Spare() => CountInBag?.Invoke(BulletId) ?? 0;
}

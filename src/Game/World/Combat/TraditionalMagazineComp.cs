using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Combat;

/// <summary>
/// The rounds in a gun. The server counts them; until it confirms the local player's shots, they are subtracted here. Guns of other
/// characters never run out.
/// </summary>
public sealed class TraditionalMagazineComp(RemoteWeapon gun)
{
    bool isFilled, hasClicked;
    int seen, unanswered, asked;

    RemoteWeaponPropertyData? Record => gun.NetData?.GunProperty;

    bool IsOwn => gun.Owner.EntityType == EntityType.Player;

    public int Capacity => Record?.MaxBulletNum ?? 0;

    public int CurrentCount => Math.Max((isFilled ? Capacity : seen) - unanswered, 0);

    public int BulletId => Record?.BulletId ?? 0;

    /// <summary>True for rounds that never run out.</summary>
    public bool IsEndless => IsEndlessKind(Record?.BulletType ?? 1);

    /// <summary>Seconds for reloading.</summary>
    public float ReloadTime => GunRules.ReloadTime(gun.CfgId,
        gun.Attribute.TryGetAttrib(ConfigEnum.WeaponPropertyType.ReloadTime, out var attrib) ? attrib.Percent : 0);

    public bool CheckCanFire() => !IsOwn || CurrentCount > 0;

    public bool CheckCanReload() => !IsOwn || CurrentCount < Capacity && (IsEndless || Spare() > 0);

    public bool CheckNeedToReload() => IsOwn && Capacity > 0 && CurrentCount == 0;

    /// <summary>Returns how many rounds of an item id are in the player's bag. Set by the code that manages the bag.</summary>
    public static Func<int, int>? CountInBag { get; set; }

    public void FireOnce()
    {
        unanswered++;
        PlayerManager.CollectLocalPlayerShotData(new ShotInfo(gun.Owner.NetId, gun.SlotIndex, 1));
    }

    /// <summary>Plays the click of an empty gun, once per pull of the trigger.</summary>
    public void OnCannotFireWhenAttack()
    {
        if (!hasClicked && gun.Model is { } model)
            AudioManager.PlayDryFireSound(gun.CfgId, model.Object);
        hasClicked = true;
    }

    public void OnReleaseTrigger() => hasClicked = false;

    /// <summary>Fills the magazine at once if the rounds are endless. Otherwise the server's count is awaited.</summary>
    public void OnReload()
    {
        isFilled = IsEndless && seen < Capacity;
        unanswered = 0;
    }

    /// <summary>Reverts <see cref="OnReload"/> after the server has refused it.</summary>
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

    /// <summary>Asks the server to load the gun with this type of round.</summary>
    public static void AskForRounds(int item) => NetCmd.AddItemCollectToCommonWheel(new AddItemCollectToCommonWheelReq
        { WheelCfgId = WeaponWheel.Rounds, SlotCfgId = WeaponWheel.RoundsSlot, ItemId = item }).Forget();

    /// <summary>Switches to another available type of round when the current one has run out. Asks once per type.</summary>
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

/*
 * Drives the local player's gun once per frame. OnUpdate first decides whether a gun can be in the
 * hand at all, then lets Fight turn the input flags into aiming, firing and reloading, derives the
 * sub-state from the result and finally has Tell report changes. ReloadShare and readyUntil carry
 * the progress from frame to frame, and both are reset when the gun changes. PrepareDataForUpload
 * sends the sub-state reached this way.
 */
using CitySim.Core;
using Veyra.Mirrors;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Aims, fires and reloads the local player's gun.</summary>
public sealed class PlayerGunFightComp : GunFightComp
{
    /// <summary>Seconds for which the gun stays raised after the last shot.</summary>
    const float StaysReady = 0.6f;

    /// <summary>Share of the reloading time after which the server is informed.</summary>
    const float Reloaded = 0.75f;

    readonly EventListener listener = new();
    readonly ScopeSway sway = new();
    /// <summary>
    /// Compared with Time.Now; zero means that the gun needn't stay raised.
    /// </summary>
    double readyUntil;
    /// <summary>
    /// These flags hold what was last reported, so that a lasting condition is reported once and
    /// not each frame.
    /// </summary>
    bool isToldOfWear, isToldOfReload, wasDownSights, isShown, wasAiming;

    /// <summary>The gun in the player's hand; null while the hands are busy.</summary>
    public RemoteWeapon? HeldGun => Gun;

    public bool Aiming => Gun?.Gun.IsAiming == true;

    public bool Firing => Gun?.Gun.TriggerHold == true;

    /// <summary>
    /// ReloadShare runs from 0 to 1 during a reload and is -1 otherwise, so a reload that has just
    /// begun at 0 already counts.
    /// </summary>
    public bool Reloading => ReloadShare >= 0;

    PlayerController Player => (PlayerController)Character;

    public override void OnUpdate(float dt)
    {
        // Swimming is excluded separately, so it puts the gun away even if the state leaves the
        // hands free.
        var hasHandsFree = Player.FsmComp is { CanOccupyHandsState: true, CurrentState: not SwimmingState };
        // Missing player data counts as alive; only a reported death takes the gun away.
        var gun = hasHandsFree && Player.Data?.BaseStatus is not { IsDead: true }
            && !Weapons.IsChanging ? Weapons.Gun : null;
        // The old gun must be let go before Gun is overwritten. Resetting the share drops an
        // unfinished reload, so it doesn't continue on the next gun.
        if (gun != Gun)
        {
            Gun?.Gun.LetGo();
            ReloadShare = -1;
            readyUntil = 0;
            Gun = gun;
            if (gun?.Model is { } model)
                AudioManager.PlayEquipSound(gun.CfgId, model.Object);
        }
        if (gun != null)
            Fight(gun, Player.InputComp, dt);
        sway.Update(gun?.Gun.IsInAdsMode == true, Player.InputComp.IsSprintHeld, dt);
        // A reload outranks firing, and firing outranks aiming. After a last shot at 10.0 s the
        // state is Fire until 10.6 s, then Aim if the gun is still aimed, else Idle.
        CurrentSubState = gun == null ? SubState.Idle : Reloading ? Aiming || Time.Now < readyUntil ? SubState.Reload : SubState.IdleReload
            : Time.Now < readyUntil ? SubState.Fire : Aiming ? SubState.Aim : SubState.Idle;
        Player.AnimationComp.OccupiedHands = CurrentSubState != SubState.Idle;
        Tell();
    }

    /// <summary>Writes the state of the gun and the aimed point into the upload.</summary>
    public void PrepareDataForUpload(CustomActionClient custom)
    {
        custom.SetUpperBodyStateId((int)CurrentSubState);
        // While idle the aim point is left out, and the upload keeps what it held.
        if (CurrentSubState != SubState.Idle)
            custom.IkTargetPosition.CopyFrom(CrossHairTarget.AimPoint);
    }

    protected override Vector3 FindAimPoint()
    {
        if (Gun != null)
            CrossHairTarget.Refresh(Player);
        return CrossHairTarget.AimPoint;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        listener.ListenInput(InputEventId.SwitchFireMode, () =>
        {
            // Aiming is true only with a gun, which makes the access to Gun below valid.
            if (Aiming)
                Gun!.Gun.SwitchFireMode();
        });
    }

    protected override void OnClear()
    {
        listener.StopListening();
        base.OnClear();
        Tell();
    }

    void Fight(RemoteWeapon weapon, PlayerInputComp input, float dt)
    {
        var gun = weapon.Gun;
        var isTumbling = Player.FsmComp.CurrentState is RollState { IsTumbling: true };
        // A tumble lowers the gun at once, and the checks below also end aiming and release the
        // trigger.
        if (isTumbling)
            readyUntil = 0;
        if (input.IsAim && !Reloading && !isTumbling)
            gun.Aim();
        else
            gun.ExitAim();
        var canFire = !Reloading && !weapon.IsBroken && !isTumbling;
        if (input.IsAttack && canFire)
        {
            // The trigger is pressed once per pull, but readyUntil is renewed in each frame of
            // holding, so the time counts from the last of them.
            if (!gun.TriggerHold)
                gun.PressTrigger();
            readyUntil = Time.Now + StaysReady;
        }
        else if (gun.TriggerHold)
            gun.ReleaseTrigger();
        if (input.IsAttack && weapon.IsBroken && !isToldOfWear)
            EventManager.SendEvent(CombatEvents.WeaponBroken);
        // Releasing the attack key clears the flag, so the next pull on a broken weapon sends the
        // event again.
        isToldOfWear = input.IsAttack && weapon.IsBroken;
        if (Reloading)
            Reload(weapon, dt);
        else if ((input.IsReload || gun.Magazine.CheckNeedToReload() && !gun.TriggerHold) && gun.Magazine.CheckCanReload())
        {
            // The reload key starts a reload even with the trigger held; an automatic one waits
            // for its release. A trigger still held is released in the next frame, when Reloading
            // blocks firing.
            ReloadShare = 0;
            isToldOfReload = false;
            if (weapon.Model is { } model)
                AudioManager.PlayReloadSound(weapon.CfgId, model.Object);
        }
        else if (gun.Magazine.CheckNeedToReload() && !gun.TriggerHold)
            gun.Magazine.AskForOthers();
    }

    void Reload(RemoteWeapon weapon, float dt)
    {
        // With a ReloadTime of 2 s, a frame of 0.02 s adds 0.01. The server is asked at 1.5 s and
        // the reload ends at 2 s.
        ReloadShare += dt / weapon.Gun.Magazine.ReloadTime;
        if (ReloadShare >= Reloaded && !isToldOfReload)
        {
            isToldOfReload = true;
            // The magazine is changed before the server answers; Ask takes this back if the answer
            // isn't OK.
            weapon.Gun.Magazine.OnReload();
            Ask(weapon).Forget();
        }
        if (ReloadShare >= 1)
            ReloadShare = -1;

        // The weapon is passed in, so a late answer reaches the gun that was reloaded even if
        // another is now in the hand.
        static async Task Ask(RemoteWeapon weapon)
        {
            var answer = await NetCmd.ChangeBulletClip(new ChangeBulletClipReq { WeaponCellIndex = weapon.SlotIndex });
            if (!answer.IsOk())
                weapon.Gun.Magazine.TakeBack();
        }
    }

    /// <summary>Informs the cameras and the city simulation about the gun.</summary>
    void Tell()
    {
        // While aiming a throw the camera looks over the shoulder, as with a gun.
        var aimsThrow = Player.ThrownComp.IsCharging;
        FilmedPlayer.Weapon = Gun == null ? new FilmedWeapon { IsInUse = aimsThrow, IsAiming = aimsThrow } : new FilmedWeapon
        {
            IsRanged = true, IsInUse = IsFighting, IsAiming = Aiming, IsDownSights = Gun.Gun.IsInAdsMode, AdsId = Gun.Gun.AdsId,
        };
        // The assignment inside the call flips the flag and sends its new value, which keeps flag
        // and listeners in step. The two checks below work likewise.
        if (wasDownSights != (Gun?.Gun.IsInAdsMode == true))
            EventManager.SendEvent(CameraEvents.ToggleAdsMode, wasDownSights = !wasDownSights);
        if (wasAiming != Aiming)
            EventManager.SendEvent(CameraEvents.ToggleBaseAim, wasAiming = !wasAiming);
        if (isShown != (Gun != null))
            MetrovaEvent.SendEvent(CityEvents.WeaponVisibility, isShown = !isShown);
    }
}

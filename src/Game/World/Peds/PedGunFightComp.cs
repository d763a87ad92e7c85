/*
 * Derives the gun, sub-state and reload progress each frame from the other player's reported
 * action and hand state.
 */
namespace Veyra.World.Peds;

/// <summary>Another player's gun. It aims at the point that the other client reports, and fires when the server reports a shot.</summary>
public sealed class PedGunFightComp : GunFightComp
{
    PedController Ped => (PedController)Character;

    public override void OnUpdate(float dt)
    {
        Gun = Ped.FsmComp.CanOccupyHandsState && !Weapons.IsChanging ? Weapons.Gun : null;
        // Without a gun, or with a step outside Aim to IdleReload, this falls back to Idle, so a
        // reload below implies a gun.
        var told = Gun != null && Ped.Data?.Action
            is { UpperBodyStateId: >= (int)SubState.Aim and <= (int)SubState.IdleReload and var step }
            ? (SubState)step : SubState.Idle;
        var isReloading = told is SubState.Reload or SubState.IdleReload;
        // A negative share means no reload is running, so the sound starts once. With a ReloadTime
        // of 2, a dt of 0.5 then adds 0.25, up to 1.
        if (isReloading && ReloadShare < 0)
        {
            ReloadShare = 0;
            if (Gun?.Model is { } model)
                AudioManager.PlayReloadSound(Gun.CfgId, model.Object);
        }
        else if (isReloading)
            ReloadShare = Math.Min(ReloadShare + dt / Gun!.Gun.Magazine.ReloadTime, 1);
        else
            ReloadShare = -1;
        CurrentSubState = told;
        if (Gun == null)
            return;
        if (told is SubState.Aim)
            Gun.Gun.Aim();
        else
            Gun.Gun.ExitAim();
    }

    /// <summary>
    /// A default target counts as unreported; the aim then falls 20 ahead.
    /// </summary>
    protected override Vector3 FindAimPoint() => IsFighting && Ped.Data?.Action is { IKTargetPosition: var target } && target != default
        ? target
        : Ped.Transform.Position + Ped.Transform.Forward * 20 + Vector3.UnitY * 1.4f;
}

/*
 * Gives the names of entity events as string constants, each equal to its own identifier. A sender
 * and a subscriber meet only if both use the same string, so take the constant and do not type the
 * text again.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

/// Names of the events that entities send to themselves.
public static class EntityEventId
{
    /// <summary>
    /// Constants are copied into the assemblies that use them, so after a change those have to be
    /// built again.
    /// </summary>
    public const string PlayerJumpInput = "PlayerJumpInput";
    public const string PlayerAimInput = "PlayerAimInput";
    public const string PlayerInteractInput = "PlayerInteractInput";
    public const string PlayerInteractRequest = "PlayerInteractRequest";
    public const string PlayerGetOnCarInput = "PlayerGetOnCarInput";
    public const string PlayerGetOnCarRideInput = "PlayerGetOnCarRideInput";
    public const string PlayerGetOffCarInput = "PlayerGetOffCarInput";
    public const string PlayerSurfVehicleOnInput = "PlayerSurfVehicleOnInput";
    public const string PlayerSurfVehicleOffInput = "PlayerSurfVehicleOffInput";
    public const string PlayerEnterVehicle = "PlayerEnterVehicle";
    public const string PlayerHandsControlled = "PlayerHandsControlled";
    public const string PlayerAnimationPlay = "PlayerAnimationPlay";
    public const string ChangeGunDiffusionState = "ChangeGunDiffusionState";
    public const string OnDead = "OnDead";
    public const string CheckPlayerSprint = "CheckPlayerSprint";
}

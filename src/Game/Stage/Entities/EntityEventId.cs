/*
 * Declares the keys of events that stay within one entity. The type argument is the payload that a
 * handler receives, and a plain Event carries none. EventComp passes only the key's name on when
 * it sends, so the names here have to stay distinct. The keys are static and shared, while the
 * subscriptions belong to the EventComp of each entity.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Events within an entity. They are sent through its <see cref="EventComp"/>.</summary>
public static class EntityEventId
{
    public static readonly Event PlayerJumpInput = new("PlayerJumpInput");
    public static readonly Event PlayerAimInput = new("PlayerAimInput");
    public static readonly Event PlayerInteractInput = new("PlayerInteractInput");
    public static readonly Event PlayerInteractRequest = new("PlayerInteractRequest");
    public static readonly Event PlayerGetOffCarInput = new("PlayerGetOffCarInput");
    public static readonly Event PlayerExitVehicle = new("PlayerExitVehicle");
    public static readonly Event PlayerFellOffMotorcycle = new("PlayerFellOffMotorcycle");
    public static readonly Event<float> MotorcycleCollisionEvent = new("MotorcycleCollisionEvent");
    public static readonly Event PlayerSurfVehicleOnInput = new("PlayerSurfVehicleOnInput");
    public static readonly Event PlayerSurfVehicleOffInput = new("PlayerSurfVehicleOffInput");
    public static readonly Event<bool> PlayerHandsControlled = new("PlayerHandsControlled");
    public static readonly Event<int> PlayerAnimationPlay = new("PlayerAnimationPlay");
    public static readonly Event<bool> CanControlRagdoll = new("CanControlRagdoll");
    /// <summary>
    /// NetEntityManager sends this on SceneEvents.Kill if it finds the dead entity and its
    /// EventComp. The payload is the kill's FinalHitData, and handlers must accept null.
    /// </summary>
    public static readonly Event<HitData?> OnDead = new("OnDead");
    /// <summary>The player attacks or prepares the next attack of a combination.</summary>
    public static readonly Event OnSkillInput = new("OnSkillInput");
    public static readonly Event<bool> CheckPlayerSprint = new("CheckPlayerSprint");
}

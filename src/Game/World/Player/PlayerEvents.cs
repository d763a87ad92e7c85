/*
 * Declares the event keys through which code that deals with the local player informs the rest of
 * the game. The type argument is the payload that a listener receives; a key without one only
 * signals. PlayerFsmComp sends PlayerStateChanged, while PlayerInputComp listens for
 * PlayerCanInput and HyperOpenEvent and sends AimState.
 */
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Events about the local player.</summary>
public static class PlayerEvents
{
    public static readonly Event PlayerSpawned = new("PlayerSpawned");
    public static readonly Event PlayerDespawn = new("PlayerDespawn");
    public static readonly Event<TeleportToPointNtf> PlayerReborn = new("PlayerReborn");
    /// <summary>
    /// Sent by PlayerFsmComp.ChangeState after the state machine was told to change, so the payload
    /// is the state current by then, not the one left.
    /// </summary>
    public static readonly Event<FsmState<PlayerController>?> PlayerStateChanged = new("PlayerStateChanged");
    /// <summary>
    /// False blocks input and clears the held keys; true lets new input through again.
    /// </summary>
    public static readonly Event<bool> PlayerCanInput = new("PlayerCanInput");
    public static readonly Event<bool> HyperOpenEvent = new("HyperOpenEvent");
    /// <summary>
    /// PlayerInputComp.ResetInput sends false here.
    /// </summary>
    public static readonly Event<bool> AimState = new("AimState");
    public static readonly Event<bool> CrouchState = new("CrouchState");
    public static readonly Event<bool> HandFilled = new("HandFilled");
    public static readonly Event<int> PlayerBehaviorStateChanged = new("PlayerBehaviorStateChanged");
    public static readonly Event<float> StartPose = new("StartPose");
    public static readonly Event ChangePose = new("ChangePose");
    public static readonly Event EndPose = new("EndPose");
    public static readonly Event HighHeelTipPoseEnd = new("HighHeelTipPoseEnd");
    public static readonly Event PlayerEnterRagdoll = new("PlayerEnterRagdoll");
    public static readonly Event<ArrestStep> PlayerArrested = new("PlayerArrested");

    public static readonly Event<PoliceNews> PoliceNewsChanged = new("PoliceNewsChanged");
    public static readonly Event ForceExitVehicle = new("ForceExitVehicle");
    public static readonly Event RefuseDamageInPeace = new("RefuseDamageInPeace");
    public static readonly Event RefuseDamageToPeaceful = new("RefuseDamageToPeaceful");
    public static readonly Event RefuseDamageInTruce = new("RefuseDamageInTruce");
    public static readonly Event<float> StaminaChanged = new("StaminaChanged");
    public static readonly Event<bool> StaminaExhausted = new("StaminaExhausted");
}

/*
 * Declares player states that add nothing to their base class, so all they do is inherited. What
 * sets them apart is their type: states are entered by type, as in ChangeState<MoveState>, and the
 * previous one is recognised by type, as DeadState does with NearDeadState. Being sealed, none of
 * them can serve as the base of another.
 */
using Engine;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

// They have their numbers already, since the server and other players go by them.

[StandIn("weapons")] public sealed class GunFightState : PlayerStateBase;
[StandIn("weapons")] public sealed class ThrownState : PlayerStateBase;
[StandIn("vehicles")] public sealed class GetOnCarState : PlayerStateBase;
[StandIn("vehicles")] public sealed class PassengerGetOffCarState : PlayerStateBase;
/// <summary>
/// Driver and passenger get out through separate types, so code that tests the state can tell them
/// apart without a further field.
/// </summary>
[StandIn("vehicles")] public sealed class DriverGetOffCarState : PlayerStateBase;
[StandIn("vehicles")] public sealed class DrivingCarState : PlayerStateBase;
[StandIn("vehicles")] public sealed class PassengerCarState : PlayerStateBase;
[StandIn("vehicles")] public sealed class JumpOutOfCarState : PlayerStateBase;
[StandIn("vehicles")] public sealed class CrashState : PlayerStateBase;
[StandIn("vehicles")] public sealed class SurfCarState : PlayerStateBase;
[StandIn("vehicles")] public sealed class FallOffSurfCarState : PlayerStateBase;
[StandIn("hits")] public sealed class PlayerShovedState : PlayerStateBase;
/// <summary>
/// The three Rigidize states take their behaviour from PlayerPassiveStateBase, unlike the others
/// here, which build on PlayerStateBase directly.
/// </summary>
[StandIn("hits")] public sealed class Rigidize1State : PlayerPassiveStateBase;
[StandIn("hits")] public sealed class Rigidize2State : PlayerPassiveStateBase;
[StandIn("hits")] public sealed class Rigidize3State : PlayerPassiveStateBase;
[StandIn("interaction")] public sealed class InteractState : PlayerStateBase;
[StandIn("interaction")] public sealed class NewInteractState : PlayerStateBase;
[StandIn("interaction")] public sealed class AnimationSynchInteractState : PlayerStateBase;
[StandIn("interaction")] public sealed class HideState : PlayerStateBase;
[StandIn("interaction")] public sealed class HoldUpState : PlayerStateBase;
[StandIn("interaction")] public sealed class HairStoreState : PlayerStateBase;
[StandIn("poses")] public sealed class PoseState : PlayerStateBase;
[StandIn("items in hand")] public sealed class ShowItemState : PlayerStateBase;

namespace Veyra.World.Player;

// They have their numbers already, since the server and other players go by them.

[StandIn("weapons")] public sealed class ThrownState : PlayerStateBase;
[StandIn("standing on the roofs of vehicles")] public sealed class SurfCarState : PlayerStateBase;
[StandIn("standing on the roofs of vehicles")] public sealed class FallOffSurfCarState : PlayerStateBase;
[StandIn("hits")] public sealed class PlayerShovedState : PlayerStateBase;
[StandIn("hits")] public sealed class Rigidize1State : PlayerPassiveStateBase;
[StandIn("hits")] public sealed class Rigidize2State : PlayerPassiveStateBase;
[StandIn("hits")] public sealed class Rigidize3State : PlayerPassiveStateBase;
[StandIn("interaction")] public sealed class InteractState : PlayerStateBase;

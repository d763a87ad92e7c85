namespace Veyra.World.Player;

// They have their numbers already, since the server and other players go by them.

[StandIn("weapons")] public sealed class ThrownState : PlayerStateBase;
public sealed class Rigidize1State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize1);
public sealed class Rigidize2State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize2);
public sealed class Rigidize3State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize3);
[StandIn("interaction")] public sealed class InteractState : PlayerStateBase;

namespace Veyra.World.Player;

// The player never enters ThrownState, because throwing doesn't interrupt other states. It stays in the list, since the server and other
// clients use a state's index.

public sealed class ThrownState : PlayerStateBase;
public sealed class Rigidize1State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize1);
public sealed class Rigidize2State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize2);
public sealed class Rigidize3State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize3);

namespace Veyra.World.Player;

// Nobody is ever in the first: one throws while one does something else. It keeps its number, since the server and other players go by the
// places in the list.

public sealed class ThrownState : PlayerStateBase;
public sealed class Rigidize1State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize1);
public sealed class Rigidize2State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize2);
public sealed class Rigidize3State() : StaggerStateBase(Config.ConfigEnum.TransitionKey.Rigidize3);

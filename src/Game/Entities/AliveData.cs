using Engine;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the server says about somebody alive.
[StandIn("the action and equipment records")]
public abstract class AliveData : BaseData;

using Engine;
using Veyra.Framework.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the server says about an entity.
[StandIn("the ability and movement records")]
public abstract class BaseData : IData
{
    public ulong EntityId { get; protected set; }

    protected override void OnDispose() => EntityId = 0;
}

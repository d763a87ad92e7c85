using Veyra.Protocol;

namespace Veyra.World.Entities;

public sealed record GASTargetData(GASTargetType TargetType, ulong EntityId, Vector3 Position);

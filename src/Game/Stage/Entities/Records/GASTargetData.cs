/*
 * Describes a target by type, entity ID and position, and compares by value.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

public sealed record GASTargetData(GASTargetType TargetType, ulong EntityId, Vector3 Position);

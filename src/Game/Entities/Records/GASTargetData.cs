/*
 * Carries a target's type, entity and position, compared by content.
 */
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

public sealed record GASTargetData(GASTargetType TargetType, ulong EntityId, Vector3 Position);

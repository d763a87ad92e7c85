using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// One running ability, effect or behaviour: who does it to whom.
public sealed record GASContextData(
    GASInstanceType GASInstanceType, int CfgId, ulong CasterEntity, ulong HostEntity, GASTargetData Target, ulong FromId, List<ulong> ToIds,
    ulong SelfId);

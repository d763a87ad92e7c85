using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>A running ability, effect or behaviour, with its source and its targets.</summary>
public sealed record GASContextData(
    GASInstanceType GASInstanceType, int CfgId, ulong CasterEntity, ulong HostEntity, GASTargetData Target, ulong FromId, List<ulong> ToIds,
    ulong SelfId);

/*
 * Snapshot of the counters of a ReferenceCollection, which doesn't follow later changes;
 * AcquireReferenceCount holds its GetReferenceCount.
 */
namespace Core;

public readonly record struct ReferencePoolInfo(
    Type Type,
    int UnusedReferenceCount,
    int UsingReferenceCount,
    int AcquireReferenceCount,
    int ReleaseReferenceCount,
    int AddReferenceCount,
    int RemoveReferenceCount);

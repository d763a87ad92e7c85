namespace Core.Memory;

/// <summary>A set of up to 64 flags for things that have changed.</summary>
public struct DirtyFlag
{
    ulong data;

    public void Set(int pos) => data |= 1UL << pos;

    public readonly bool Has(int pos) => (data & 1UL << pos) != 0;
}

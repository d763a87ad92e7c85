namespace Core.Memory;

/// Which of 64 things have changed.
public struct DirtyFlag
{
    ulong data;

    public void Set(int pos) => data |= 1UL << pos;

    public readonly bool Has(int pos) => (data & 1UL << pos) != 0;
}

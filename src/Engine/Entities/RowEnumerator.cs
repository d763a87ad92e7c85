namespace Engine.Entities;

/// <summary>Enumerates the set bits of a chunk in runs of neighbouring rows, so that a full chunk is as fast as a plain loop.</summary>
public struct RowEnumerator
{
    UInt128 rest;
    int end;

    internal RowEnumerator(UInt128 rows)
    {
        rest = rows;
        Current = -1;
    }

    public int Current { get; private set; }

    public bool MoveNext() => ++Current < end || NextRun();

    bool NextRun()
    {
        if (rest == 0)
            return false;
        Current = (int)UInt128.TrailingZeroCount(rest);
        end = Current + (int)UInt128.TrailingZeroCount(~(rest >> Current));
        rest = end >= Chunk.Capacity ? 0 : rest >> end << end;
        return true;
    }
}

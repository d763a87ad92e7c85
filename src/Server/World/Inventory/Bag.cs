using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>What somebody carries, or keeps in the trunk. A change makes another bag, which shares all other cells with it.</summary>
/// <param name="Size">How many cells it has, numbered from 0.</param>
/// <param name="Cells">Those that have been used, in the order of their first use. Some may be empty again.</param>
sealed record Bag(int Size, ImmutableArray<Cell> Cells)
{
    internal Bag(int size) : this(size, []) { }

    internal int Room
    {
        get
        {
            var room = Size;
            foreach (var cell in Cells)
                if (!cell.IsEmpty)
                    room--;
            return room;
        }
    }

    /// <summary>Returns null if no heap lies in that cell.</summary>
    internal Heap? HeapIn(int cell) => Find(cell)?.Heap;

    internal Cell? Find(int number)
    {
        foreach (var cell in Cells)
            if (cell.Number == number)
                return cell;
        return null;
    }

    /// <summary>Returns the first cell in which such things lie, or null.</summary>
    internal Cell? FindItem(int item)
    {
        foreach (var cell in Cells)
            if (cell.Heap?.Item == item)
                return cell;
        return null;
    }

    internal int CountOf(int item)
    {
        var count = 0;
        foreach (var cell in Cells)
            if (cell.Heap is { } heap && heap.Item == item)
                count += heap.Count;
        return count;
    }

    internal bool IsFree(int number) => number >= 0 && number < Size && Find(number) is not { IsEmpty: false };

    /// <summary>Returns the first free cell. Throws if there is none.</summary>
    internal int FindFree()
    {
        for (var number = 0; number < Size; number++)
            if (IsFree(number))
                return number;
        throw new RefusedException("The bag is full.", Refusal.BagFull);
    }

    /// <summary>Exchanges a cell.</summary>
    internal Bag With(Cell cell)
    {
        for (var i = 0; i < Cells.Length; i++)
            if (Cells[i].Number == cell.Number)
                return this with { Cells = Cells.SetItem(i, cell) };
        return this with { Cells = Cells.Add(cell) };
    }

    /// <summary>Lays things to those of their kind, or into a cell of their own. Throws if there is none.</summary>
    internal Bag Add(Heap heap, bool isAlone) => !isAlone && FindItem(heap.Item) is { Heap: { } own } cell
        ? With(cell with { Heap = own with { Count = own.Count + heap.Count } }) : With(new Cell(FindFree(), heap));

    /// <summary>Takes things out of a cell. Throws if there are fewer.</summary>
    internal Bag Take(int number, int count, out Heap taken)
    {
        if (Find(number) is not { Heap: { } heap } cell || count < 1 || heap.Count < count)
            throw new RefusedException("There are fewer in that cell.", Refusal.TooFewThings);
        taken = heap with { Count = count };
        return With(cell with { Heap = heap.Count == count ? null : heap with { Count = heap.Count - count } });
    }
}

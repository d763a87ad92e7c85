using System.Collections.Immutable;

namespace Veyra.Server.World;

/// <summary>The contents of a player's bag or trunk. Immutable: a change returns a new bag, which shares all other cells.</summary>
/// <param name="Size">Number of cells. They are numbered from 0.</param>
/// <param name="Cells">Cells that have ever been used, in the order of their first use. Some may be empty.</param>
sealed record Bag(int Size, ImmutableArray<Cell> Cells)
{
    internal Bag(int size) : this(size, []) { }

    /// <summary>Number of free cells.</summary>
    internal int Room => Size - Cells.Count(static cell => !cell.IsEmpty);

    /// <summary>Returns null if the cell is empty or holds a weapon.</summary>
    internal Heap? HeapIn(int cell) => Find(cell)?.Heap;

    /// <summary>Returns null if the cell has never been used.</summary>
    internal Cell? Find(int number) => Cells.FirstOrDefault(cell => cell.Number == number);

    /// <summary>Returns the first cell with this item, or null.</summary>
    internal Cell? FindItem(int item) => Cells.FirstOrDefault(cell => cell.Heap?.Item == item);

    internal int CountOf(int item) => Cells.Sum(cell => cell.Heap is { } heap && heap.Item == item ? heap.Count : 0);

    internal bool IsFree(int number) => number >= 0 && number < Size && Find(number) is not { IsEmpty: false };

    /// <summary>Returns the number of the first free cell. Throws if there is none.</summary>
    internal int FindFree()
    {
        for (var number = 0; number < Size; number++)
            if (IsFree(number))
                return number;
        throw new RefusedException("The bag is full.", Refusal.BagFull);
    }

    /// <summary>Returns a bag in which this cell replaces the one with the same number.</summary>
    internal Bag With(Cell cell)
    {
        for (var i = 0; i < Cells.Length; i++)
            if (Cells[i].Number == cell.Number)
                return this with { Cells = Cells.SetItem(i, cell) };
        return this with { Cells = Cells.Add(cell) };
    }

    /// <summary>
    /// Adds things to the heap of their kind, or puts them into a free cell. Throws if there is no free cell, or if the heap would get too
    /// large.
    /// </summary>
    internal Bag Add(Heap heap, bool isAlone)
    {
        if (isAlone || FindItem(heap.Item) is not { Heap: { } own } cell)
            return With(new Cell(FindFree(), heap));
        if (own.Count > int.MaxValue - heap.Count)
            throw new RefusedException("A heap can't hold so many things.", Refusal.BagFull);
        return With(cell with { Heap = own with { Count = own.Count + heap.Count } });
    }

    /// <summary>Takes things out of a cell. Throws if it holds fewer.</summary>
    internal Bag Take(int number, int count, out Heap taken)
    {
        if (Find(number) is not { Heap: { } heap } cell || count < 1 || heap.Count < count)
            throw new RefusedException("The cell doesn't contain enough items.", Refusal.TooFewThings);
        taken = heap with { Count = count };
        return With(cell with { Heap = heap.Count == count ? null : heap with { Count = heap.Count - count } });
    }
}

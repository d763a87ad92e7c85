/*
 * Does the same work once with a native container and once with its .NET counterpart, and prints
 * both results side by side. Run passes each pair of actions to Compare, which has Measure repeat
 * them. The bytes are those allocated on the managed heap by this thread, so native memory doesn't
 * show up in them. Containers that several runs read are filled outside the measured actions and
 * disposed after their comparison.
 */
using System.Diagnostics;
using Core.Memory;

/// <summary>
/// Compares lists, arrays and maps in native memory with those of .NET: their speed, and the memory that the garbage collector has to
/// manage.
/// </summary>
static class NativeContainers
{
    const int Count = 200_000, Rounds = 60;

    /// <summary>
    /// Takes up every result, so that the compiler can't drop the measured loops as useless.
    /// </summary>
    static long sum;

    internal static void Run()
    {
        // The keys ascend from 0 to 599,997 in steps of 3. The shuffle works on a copy, because
        // the maps are filled in ascending order.
        var keys = Enumerable.Range(0, Count).Select(static i => i * 3).ToArray();
        var mixed = (int[])keys.Clone();
        new Random(1).Shuffle(mixed);

        Compare("A list grows", () =>
        {
            // Both lists start without room for the numbers, so the cost of growing is part of the
            // result.
            var list = new MemList<int>(0);
            for (var i = 0; i < Count; i++)
                list.Push(i);
            sum += list.Count;
            // Native memory isn't collected, so each run has to free its own list, and the time
            // includes that.
            list.Dispose();
        }, () =>
        {
            var list = new List<int>();
            for (var i = 0; i < Count; i++)
                list.Add(i);
            sum += list.Count;
        });

        var (ownList, numbers) = (new MemList<int>(Count), new List<int>(Count));
        foreach (var key in keys)
        {
            ownList.Push(key);
            numbers.Add(key);
        }
        Compare("A list is read", () =>
        {
            // Copies the captured variable to a local one, so that the loop doesn't fetch it from
            // the closure at each step. The .NET side does the same.
            var (list, total) = (ownList, 0L);
            for (var i = 0; i < list.Count; i++)
                total += list[i];
            sum += total;
        }, () =>
        {
            var (list, total) = (numbers, 0L);
            for (var i = 0; i < list.Count; i++)
                total += list[i];
            sum += total;
        });
        ownList.Dispose();

        // The conversion makes a native array from keys, while the .NET side reads keys itself.
        MemArray<int> ownArray = keys;
        Compare("An array is read", () =>
        {
            var (array, total) = (ownArray, 0L);
            for (var i = 0; i < array.Length; i++)
                total += array[i];
            sum += total;
        }, () =>
        {
            var (array, total) = (keys, 0L);
            for (var i = 0; i < array.Length; i++)
                total += array[i];
            sum += total;
        });
        ownArray.Dispose();

        // The map keeps its pairs sorted, like the sorted list of .NET.
        Compare("A map grows in the order of its keys", () =>
        {
            var map = new MemMap<int, int>(0);
            // In ascending order each pair goes to the end. Any other order would make the sorted
            // list shift its later pairs at each insertion.
            foreach (var key in keys)
                map.Add(key, key);
            sum += map.Count;
            map.Dispose();
        }, () =>
        {
            var map = new SortedList<int, int>();
            foreach (var key in keys)
                map.Add(key, key);
            sum += map.Count;
        });
        var (ownMap, sorted) = (new MemMap<int, int>(Count), new SortedList<int, int>(Count));
        foreach (var key in keys)
        {
            ownMap.Add(key, key);
            sorted.Add(key, key);
        }
        Compare("A map is read in any order", () =>
        {
            var value = 0;
            // The shuffled keys are the same ones that were added, so every search succeeds.
            foreach (var key in mixed)
                if (ownMap.TryGetValue(key, ref value))
                    sum += value;
        }, () =>
        {
            foreach (var key in mixed)
                if (sorted.TryGetValue(key, out var value))
                    sum += value;
        });
        ownMap.Dispose();
    }

    static void Compare(string what, Action own, Action others)
    {
        var (time, bytes) = Measure(own);
        var (timeOfOthers, bytesOfOthers) = Measure(others);
        Console.WriteLine($"{what}: {time:0.000} ms and {bytes} bytes; .NET {timeOfOthers:0.000} ms and {bytesOfOthers} bytes");
    }

    /// <summary>Returns the shortest of many times, since other programs only make them longer.</summary>
    static (double Time, long Bytes) Measure(Action act)
    {
        var (best, bytes) = (double.MaxValue, 0L);
        // The pause comes after run 21 of 60, which leaves 39 runs that can use the optimised
        // code.
        for (var i = 0; i < Rounds; i++)
        {
            var (before, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            act();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            // Overwritten in each run, so the result is what the last run allocated, without the
            // one-time costs of the first.
            bytes = GC.GetAllocatedBytesForCurrentThread() - before;
            // Gives the compiler time to optimise the code.
            if (i == Rounds / 3)
                Thread.Sleep(200);
        }
        return (best, bytes);
    }
}

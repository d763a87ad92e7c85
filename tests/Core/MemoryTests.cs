/*
 * Tests containers, shared values, heaps and record readers that work on native memory. The
 * constructor hooks into NativeMemFFI and notes each block that is taken or freed, and Dispose
 * checks after each test that no block is left. The tests themselves compare the containers with
 * managed ones, or feed the reader with cut and hostile input. So a test can also fail through a
 * hook, while a container frees its memory.
 */
using System.Numerics;
using System.Text;
using Core.Memory;

namespace CoreTests;

public sealed unsafe class MemoryTests : IDisposable
{
    const byte Untouched = 0xC5;

    readonly Dictionary<nint, int> blocks = [];

    /// <summary>Checks in all tests that each block stays within its bounds, is freed once, and that none is left over.</summary>
    public MemoryTests()
    {
        // Fills the bytes right behind the block with a known pattern, so a write beyond the end
        // leaves a trace. The block must therefore have Fence spare bytes after its size. The
        // hooks are static and may be called from several threads, hence the lock.
        NativeMemFFI.Taken = (block, size) =>
        {
            NativeMemFFI.Fill(block + size, Untouched, NativeMemFFI.Fence);
            lock (blocks)
                blocks.Add(block, size);
        };
        NativeMemFFI.Freed = block =>
        {
            lock (blocks)
            {
                // Remove fails for a block that was freed before or was not noted as taken. The
                // size it returns shows where the pattern begins.
                Assert.True(blocks.Remove(block, out var size), "A block was freed twice.");
                Assert.Equal(-1, new ReadOnlySpan<byte>((void*)(block + size), NativeMemFFI.Fence).IndexOfAnyExcept(Untouched));
            }
        };
    }

    public void Dispose()
    {
        // The hooks are taken off before the check, so that they don't stay in place when it
        // fails.
        NativeMemFFI.Taken = null;
        NativeMemFFI.Freed = null;
        Assert.Empty(blocks);
    }

    [Fact]
    public void Native_containers_behave_like_managed_ones()
    {
        // The fixed seed repeats the same steps in each run, so a failure can be reproduced.
        var random = new Random(7);
        using var list = new Disposing<MemList<int>>(new(0));
        using var map = new Disposing<MemMap<int, long>>(new(0));
        using var text = new Disposing<MemString>(default);
        var (items, pairs, bytes) = (new List<int>(), new SortedDictionary<int, long>(), new List<byte>());
        for (var step = 0; step < 20_000; step++)
        {
            var (number, at) = (random.Next(-500, 500), items.Count == 0 ? 0 : random.Next(items.Count));
            // Up to 300 items, four of eleven numbers lead to the default branch, which adds.
            // Above that only 0 to 6 are drawn, so the list can't grow further. With an empty
            // list, cases 0 to 2 also fall through to adding.
            switch (random.Next(items.Count > 300 ? 7 : 11))
            {
                case 0 when items.Count > 0:
                    list.Value.RemoveAt(at);
                    items.RemoveAt(at);
                    break;
                case 1 when items.Count > 0:
                    list.Value.SwapRemoveAt(at);
                    // The managed counterpart of SwapRemoveAt: the last item takes the free place,
                    // so the order changes in the same way in both lists.
                    items[at] = items[^1];
                    items.RemoveAt(items.Count - 1);
                    break;
                case 2 when items.Count > 0:
                    Assert.Equal(items[^1], list.Value.Pop());
                    items.RemoveAt(items.Count - 1);
                    break;
                case 3:
                    list.Value.RemoveBy(item => item % 17 == number % 17);
                    items.RemoveAll(item => item % 17 == number % 17);
                    break;
                case 4:
                    // Both sides must remove the first match only. Removing another equal item
                    // would show in the order compared at the end.
                    Assert.Equal(items.Contains(number), list.Value.RemoveOneBy(item => item == number));
                    items.Remove(number);
                    break;
                case 5:
                    Assert.Equal(pairs.Remove(number), map.Value.Remove(number));
                    break;
                case 6:
                    // "é" takes two bytes in UTF-8, so a length counted in characters would be
                    // wrong. Above 2000 bytes an empty text is appended, which must change
                    // nothing.
                    text.Value.Append(bytes.Count > 2000 ? "" : $"é{number}");
                    bytes.AddRange(bytes.Count > 2000 ? [] : Encoding.UTF8.GetBytes($"é{number}"));
                    break;
                default:
                    list.Value.Push(number);
                    items.Add(number);
                    // Numbers repeat, so this both adds new keys and overwrites old ones.
                    map.Value[number] = pairs[number] = step;
                    break;
            }
            Assert.Equal(items.Count, list.Value.Count);
            Assert.Equal(pairs.TryGetValue(number, out var value), map.Value.ContainsKey(number));
            if (map.Value.ContainsKey(number))
                Assert.Equal(value, map.Value[number]);
        }
        Assert.Equal(items, Enumerable.Range(0, list.Value.Count).Select(i => list.Value[i]));
        // Also proves the order: the map must list its pairs by rising key, as SortedDictionary
        // does.
        Assert.Equal(pairs, map.Value);
        Assert.Equal(Encoding.UTF8.GetString([.. bytes]), text.Value.ToString());
        // Keys are drawn from -500 to 499, so 1000 can't be there.
        Assert.Throws<KeyNotFoundException>(() => map.Value[1000]);
        Assert.Throws<IndexOutOfRangeException>(() => list.Value[items.Count]);
    }

    /// <summary>The search in sorted keys begins at an estimated position. In some of these lists the estimate is far off.</summary>
    [Fact]
    public void Keys_of_all_types_are_found()
    {
        // The last argument is the index at which the missing key would be inserted: 51 keys from
        // 0 to 500 are smaller than 505.
        Check([.. Enumerable.Range(0, 100).Select(static i => i * 10)], 505, 51);
        // The distance between the first and the last key doesn't fit into an int, so an estimate
        // calculated in 32 bits would overflow.
        Check([.. Enumerable.Range(0, 60).Select(static i => i < 30 ? int.MinValue + i : int.MaxValue - 60 + i)], 0, 30);
        Check([.. Enumerable.Range(0, 60).Select(static i => 1L << i)], 9, 4);
        // With an infinite last key, an estimate from the distance of the keys has no finite
        // basis. 21 keys, from -20 to 0, lie below 0.5.
        Check([.. Enumerable.Range(0, 50).Select(static i => i - 20f).Append(float.PositiveInfinity)], 0.5f, 21);
        Check([.. Enumerable.Range(0, 50).Select(static i => (byte)(i * 2))], 7, 4);

        static void Check<T>(T[] keys, T missing, int place) where T : unmanaged, IComparable<T>
        {
            var map = new MemMap<T, int>(0);
            // 101 is a prime and larger than any index here, so the remainders all differ. This
            // gives a fixed mixed order, and the map has to insert in the middle.
            foreach (var i in Enumerable.Range(0, keys.Length).OrderBy(static i => i * 37 % 101))
                map.Add(keys[i], i);
            Assert.Equal(Enumerable.Range(0, keys.Length), keys.Select(key => map[key]));
            Assert.Equal(keys, map.GetKeys());
            Assert.Equal(place, map.BinarySearch(missing));
            map.Dispose();
        }
    }

    [Fact]
    public void The_last_owner_frees_a_value_and_a_heap_frees_all_its_blocks()
    {
        var heap = new MemAllocator();
        // The enlarged block is not freed here; the heap has to do it when it is disposed.
        heap.Realloc(heap.Alloc(10), 1000);
        var first = new Rc<long>(heap) { Data = 5 };
        var text = new MemString(heap.Zalloc(3), 3);
        heap.Free(heap.Alloc(1));
        var second = new Rc<long>(first);
        heap.Dispose();
        heap.Dispose();
        first.Dispose();
        // A second Dispose of the same owner must not count again, or it would take away the share
        // of the other owner.
        first.Dispose();
        // The second owner keeps the value alive, although the heap and the first owner are disposed.
        Assert.Equal(5, second.Data);
        // ToMem gives a handle that outlives the owner it came from: 5 is raised to 6 after second
        // is disposed.
        var value = second.ToMem();
        second.Dispose();
        value.Value++;
        Assert.Equal((6, 3), (value.Value, text.Length));
        value.Dispose();
        // Enlarges a block while its alignment also rises from 256 to 4096; the hooks check the
        // bounds of both blocks.
        NativeMemFFI.Free(NativeMemFFI.ReallocAligned(NativeMemFFI.MallocAligned(5, 256), 9000, 4096));
        // The size is 1073741823 * 8 bytes. In 32 bits that would wrap to -8, so it must be
        // refused before it is used.
        Assert.Throws<OutOfMemoryException>(() => new MemArray<long>(int.MaxValue / 2));
    }

    [Fact]
    public void Records_are_read_back_and_never_beyond_their_end()
    {
        // The texts that are read are allocated here. Reads that stop with an exception therefore
        // leave nothing behind for the test to free.
        using var heap = new MemAllocator();
        var writer = new ProtoWriter(200);
        writer.WriteVarInt(300);
        // 300 is written in groups of 7 bits, lowest first: 44 with the top bit set for "more
        // follows" is 0xAC, then 300 / 128 = 2.
        Assert.Equal([0xAC, 0x02], new ReadOnlySpan<byte>((void*)writer.Ptr, writer.Length).ToArray());
        writer.Write(-1);
        writer.WriteSInt(-70);
        var place = new Vector3(1, 2, 3);
        place.ProtoMarshal(writer);
        using var name = new Disposing<MemString>(new("Zoë"));
        name.Value.ProtoMarshal(writer);
        // A record with a list of two others, one of which has a text of digits.
        byte[] nested = [1 << 3 | (int)WireType.List, 2 << 3 | (int)WireType.Message, 7, 2 << 3 | (int)WireType.Varint, 9, 7, 7, 77];
        foreach (var part in nested)
            writer.Write(part);
        // One reader serves all attempts. Reset starts it again at the first byte and sets a new
        // end.
        var reader = new ProtoReader(writer.Ptr, 200);

        ReadAll(writer.Length);
        Assert.True(reader.IsEnd);
        // Cuts the record at each possible length. The bytes behind the cut are still in the same
        // block, so the pattern behind the block would not notice a read beyond the end; only the
        // exception shows that the reader stops.
        for (var length = 0; length < writer.Length; length++)
            Assert.Throws<OutOfMemoryException>(() => ReadAll(length));

        // These inputs claim two billion bytes, an endless list of nothing, and endlessly nested records.
        foreach (var hostile in new (WireType Type, byte[] Bytes)[]
        {
            (WireType.List, [0xF8, 0xFF, 0xFF, 0xFF, 0x7F]), (WireType.List, [0xFF, 0x01]),
            (WireType.Message, [.. Enumerable.Repeat((byte)5, 150)]),
        })
        {
            // Only the beginning of the buffer is overwritten, and the rest still holds the old
            // record. The reader must rely on the given length alone.
            hostile.Bytes.CopyTo(new Span<byte>((void*)writer.Ptr, 200));
            reader.Reset(hostile.Bytes.Length);
            Assert.Throws<OutOfMemoryException>(() => reader.SkipField(hostile.Type));
            // The failed attempt has moved the reader, so it has to start again before the same
            // bytes are read as a text.
            reader.Reset(hostile.Bytes.Length);
            if (hostile.Type == WireType.List)
                Assert.Throws<OutOfMemoryException>(() => reader.ReadString());
        }
        NativeMemFFI.Free(writer.Ptr);

        // Of 4 bytes only 3 can be used: the float of 4 bytes is refused, and so is the fourth
        // bool. The refused float must not take up space, or the three bools would not fit.
        var small = new ProtoWriter(4);
        Assert.Throws<OutOfMemoryException>(() => small.Write(1f));
        for (var i = 0; i < 3; i++)
            small.Write(true);
        Assert.Throws<OutOfMemoryException>(() => small.Write(true));
        // The writer doesn't free its buffer itself, so the test must do it for both writers.
        NativeMemFFI.Free(small.Ptr);

        void ReadAll(int length)
        {
            reader.Reset(length);
            // Values carry no description here, so they must be read in the order and with the
            // types in which they were written.
            Assert.Equal((300ul, -1, -70), (reader.ReadVarULong(), reader.ReadInt(), reader.ReadSInt()));
            var (where, who) = (Vector3.Zero, default(MemString));
            where.ProtoUnmarshal(reader, heap);
            who.ProtoUnmarshal(reader, heap);
            Assert.Equal((new Vector3(1, 2, 3), "Zoë"), (where, who.ToString()));
            reader.SkipField(WireType.Message);
            // 77 lies directly behind the nested record. Reading it proves that SkipField stopped
            // exactly at the end of the record.
            Assert.Equal(77, reader.ReadByte());
        }
    }

    /// <summary>Holds a struct that is changed in place, and frees it at the end.</summary>
    sealed class Disposing<T>(T value) : IDisposable where T : struct, IDisposable
    {
        /// <summary>
        /// A field of its own, since the methods of the struct change it and it must keep these
        /// changes.
        /// </summary>
        T value = value;

        /// <summary>
        /// Returned by reference, because a copy would take the changes with it, and Dispose would
        /// then free an outdated pointer.
        /// </summary>
        internal ref T Value => ref value;

        public void Dispose() => value.Dispose();
    }
}

/*
 * Checks that a message that was filled before can be cleared, read and written again without new
 * memory. A frame with 20 entities is marshalled once, and a second message goes through these
 * steps three times.
 */
using Veyra.Protocol;

namespace ProtocolTests;

public class SteadyTests
{
    /// <summary>The message has no texts and no byte fields, because only these need new memory each time.</summary>
    [Fact]
    public unsafe void Warm_messages_allocate_nothing()
    {
        var frame = new FrameDataUpdate { Frame = 7 };
        for (var i = 0; i < 20; i++)
        {
            var npc = new NpcDataUpdate { EntityId = (ulong)i, Transform = new TransformSnapShot { Position = new Vector3 { X = i } } };
            npc.MonsterInfo = new MonsterData { FovChecklist = [1, 2] };
            frame.Npcs.Add(npc);
            frame.RemoveEntity.Add((ulong)i << 40);
        }
        var bytes = frame.Marshal();
        var received = new FrameDataUpdate();
        var code = 0;
        var before = 0L;
        var after = 0L;
        // The first rounds create the nested objects and lists; before and after keep only the
        // values of the last one. An error in any round stays in code.
        for (var round = 0; round < 3; round++)
        {
            before = GC.GetAllocatedBytesForCurrentThread();
            received.Clear();
            fixed (byte* data = bytes)
                code |= received.Unmarshal(data, bytes.Length);
            // Writes into the array that the next round reads.
            received.MarshalTo(bytes, 0);
            after = GC.GetAllocatedBytesForCurrentThread();
        }
        Assert.Equal((0, 0L), (code, after - before));
    }
}

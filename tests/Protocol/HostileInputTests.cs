using Veyra.NetModule;

namespace ProtocolTests;

public unsafe class HostileInputTests
{
    /// A body is cut at every place, has bytes changed, and is read as every other message.
    [Fact]
    public void Bad_bytes_give_a_code_and_never_more_than_their_share_of_memory()
    {
        var random = new Random(7);
        var refused = 0;
        foreach (var type in MessageTypes.All.Where(type => type != typeof(ErrorData)))
        {
            var good = new Filler(refused).Fill(type).Marshal();
            var reader = MessageTypes.New(MessageTypes.All[random.Next(MessageTypes.All.Length)].Name);
            for (var i = 0; i < 8; i++)
            {
                var bad = good[..random.Next(good.Length + 1)];
                for (var changes = random.Next(4); changes > 0 && bad.Length > 0; changes--)
                    bad[random.Next(bad.Length)] = (byte)random.Next(256);
                foreach (var target in new[] { reader, MessageTypes.New(type.Name) })
                {
                    var before = GC.GetAllocatedBytesForCurrentThread();
                    target.Clear();
                    int code;
                    fixed (byte* data = bad)
                        code = target.Unmarshal(data, bad.Length);
                    Assert.InRange(code, -5, 0);
                    Assert.Equal(Math.Sign(code), Math.Sign(target.Unmarshal(bad, 0, bad.Length)));
                    Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10_000 + 200L * bad.Length);
                    refused += code < 0 ? 1 : 0;
                }
            }
        }
        Assert.InRange(refused, 1000, 12000);
    }
}

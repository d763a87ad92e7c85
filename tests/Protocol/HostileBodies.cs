using Veyra.Protocol;

namespace ProtocolTests;

/// <summary>Makes valid bodies that are cut off, changed, or sent as another message.</summary>
static unsafe class HostileBodies
{
    /// <summary>Bytes of memory that one byte of a body may cost. An empty element of a list is the most expensive.</summary>
    const int DearestByte = 120;

    /// <summary>Reads a round of hostile bodies into every message, and returns how many were refused.</summary>
    public static int Read(int seed)
    {
        var random = new Random(seed);
        var refused = 0;
        foreach (var type in MessageTypes.All)
        {
            var body = new Filler(random.Next()).Fill(type).Marshal();
            Array.Resize(ref body, random.Next(body.Length + 1));
            for (var changes = random.Next(4); changes > 0 && body.Length > 0; changes--)
                body[random.Next(body.Length)] = (byte)random.Next(256);
            var other = MessageTypes.All[random.Next(MessageTypes.All.Length)];
            refused += Read(type, body, seed) + Read(other, body, seed);
        }
        return refused;
    }

    static int Read(Type type, byte[] body, int seed)
    {
        var message = MessageTypes.New(type);
        var (code, cost) = Measure(message, body);
        // The runtime itself may have allocated memory meanwhile, so a high cost is measured a second time.
        if (cost > 10_000 + DearestByte * body.Length)
            (code, cost) = Measure(message = MessageTypes.New(type), body);
        message.Clear();
        int nativeCode;
        fixed (byte* data = body)
            nativeCode = message.Unmarshal(data, body.Length);
        if (code is < -5 or > 0 || code < 0 != nativeCode < 0 || cost > 10_000 + DearestByte * body.Length)
            throw new InvalidOperationException(
                $"Seed {seed}: {type.Name} returned {code} and {nativeCode} and allocated {cost} bytes for {Convert.ToHexString(body)}.");
        return code < 0 ? 1 : 0;
    }

    static (int Code, long Cost) Measure(PbObj message, byte[] body)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        return (message.Unmarshal(body, 0, body.Length), GC.GetAllocatedBytesForCurrentThread() - before);
    }
}

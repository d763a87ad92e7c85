/*
 * Measures a round trip over the loopback address. One object owns both ends: Ask sends a request
 * from the client, Received answers it at the other end, and the reply wakes Ask.
 */
using System.Net;
using BenchmarkDotNet.Attributes;
using Veyra.Protocol;

/// <summary>Times a request and its reply between two connections on this machine.</summary>
[MemoryDiagnoser, ShortRunJob]
public class ConnectionBenchmarks : IConnectionOwner
{
    readonly ManualResetEventSlim answered = new();
    Connection client = null!;

    [GlobalSetup]
    public void Connect()
    {
        var listener = new Listener(new IPEndPoint(IPAddress.Loopback, 0), null,
            (stream, remote) => new Connection(stream, remote, this).Start());
        client = Dialer.Connect($"127.0.0.1:{listener.Port}", new KnownServers("known"), this).GetAwaiter().GetResult();
        client.Start();
    }

    [Benchmark]
    public void Ask()
    {
        // Resetting after sending could wipe out the signal of a quick reply, and Wait would then
        // block.
        answered.Reset();
        client.Send(MessageKind.Request, 5, 2, 1, []);
        answered.Wait();
    }

    void IConnectionOwner.Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        // Only the dialling end is kept in the field, so any other connection is the answering
        // one.
        if (connection == client)
            answered.Set();
        else
            connection.Send(MessageKind.Reply, 0, 0, header.CallbackId, [1, 2, 3]);
    }

    void IConnectionOwner.Closed(Connection connection, string reason) { }
}

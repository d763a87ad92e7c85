/*
 * Gives the network tests a server on a local port whose answers are set in advance. The Listener
 * hands over an accepted stream, a Connection is started on it, and Received records the message
 * and then looks up an answer by module and command. Commands without an answer are only recorded,
 * which lets tests provoke timeouts.
 */
using System.Collections.Concurrent;
using System.Net;
using ServerTests;
using Veyra.Protocol;

namespace GameTests.Network;

/// <summary>A local server that records all requests and sends prepared answers.</summary>
sealed class TestServer : IConnectionOwner, IDisposable
{
    /// <summary>
    /// Concurrent, because tests change the answers while messages are being received.
    /// </summary>
    readonly ConcurrentDictionary<(byte Module, ushort Command), (MessageKind Kind, byte[] Body)> answers = [];
    readonly int port = Ports.Next();
    Listener listener;

    public TestServer() => listener = Listen(port);

    public ConcurrentQueue<string> Asked { get; } = [];

    public int Answered;

    /// <summary>The connection that was opened last.</summary>
    public Connection? Connection { get; private set; }

    public string Address => $"127.0.0.1:{port}";

    public void Answer(ModuleCmd module, ushort command, PbObj reply) =>
        answers[((byte)module, command)] = (MessageKind.Reply, reply.Marshal());

    public void Refuse(ModuleCmd module, ushort command, byte code, string reason) =>
        answers[((byte)module, command)] =
        (MessageKind.Error, [2, code, 3, (byte)reason.Length, .. System.Text.Encoding.UTF8.GetBytes(reason)]);

    /// <summary>Stops answering this command.</summary>
    public void Forget(ModuleCmd module, ushort command) => answers.TryRemove(((byte)module, command), out _);

    public void Stop()
    {
        // Listening ends first, so a client that reconnects at once is not accepted again.
        listener.Dispose();
        Connection?.Close("the server stops");
    }

    /// <summary>
    /// The port stays the same, so the client can reconnect to the address it knows.
    /// </summary>
    public void StartAgain() => listener = Listen(port);

    public void Dispose() => Stop();

    Listener Listen(int port) => new(new IPEndPoint(IPAddress.Loopback, port), null, (stream, remote) =>
    {
        Connection = new Connection(stream, remote, this);
        Connection.Start();
    });

    void IConnectionOwner.Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        Asked.Enqueue($"{header.Kind} {header.Module}/{header.Command}");
        if (answers.TryGetValue((header.Module, header.Command), out var answer))
        {
            // Module and command are zero here; CallbackId is what ties the answer to its request.
            connection.Send(answer.Kind, 0, 0, header.CallbackId, answer.Body);
            Answered++;
        }
    }

    void IConnectionOwner.Closed(Connection connection, string reason) { }
}

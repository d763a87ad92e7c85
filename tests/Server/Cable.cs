using System.Net.Sockets;
using System.Net;

namespace ServerTests;

/// <summary>A TCP proxy between a client and the server that can drop all data without closing the connections, and delay it.</summary>
sealed class Cable : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly string server;
    readonly MemoryStream sent = new();
    volatile bool isPulled;

    public Cable(string server)
    {
        this.server = server;
        listener.Start();
        _ = Accept();
    }

    public string Address => listener.LocalEndpoint.ToString()!;

    /// <summary>Delay in each direction.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>All bytes that clients have sent.</summary>
    public byte[] Sent
    {
        get
        {
            lock (sent)
                return sent.ToArray();
        }
    }

    /// <summary>Drops all data from now on. Open connections stay silent for good; new ones work after <see cref="PlugIn"/>.</summary>
    public void Pull() => isPulled = true;

    public void PlugIn() => isPulled = false;

    public void Dispose() => listener.Dispose();

    async Task Accept()
    {
        try
        {
            while (true)
            {
                var client = await listener.AcceptTcpClientAsync();
                if (isPulled)
                    continue;
                _ = Connect(client);
            }
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException or InvalidOperationException)
        {
        }
    }

    async Task Connect(TcpClient client)
    {
        var far = new TcpClient { NoDelay = true };
        client.NoDelay = true;
        try
        {
            await far.ConnectAsync(IPEndPoint.Parse(server));
            await Task.WhenAny(Carry(client, far, sent), Carry(far, client, null));
        }
        catch (SocketException)
        {
        }
        client.Dispose();
        far.Dispose();
    }

    /// <summary>Forwards data until one side closes. While the cable is pulled, neither side is told.</summary>
    async Task Carry(TcpClient from, TcpClient to, MemoryStream? record)
    {
        var source = from.GetStream();
        var target = to.GetStream();
        var onTheWay = Task.CompletedTask;
        var buffer = new byte[64 << 10];
        try
        {
            while (await source.ReadAsync(buffer) is > 0 and var count)
            {
                if (isPulled)
                    await Task.Delay(Timeout.Infinite);
                if (record != null)
                    lock (record)
                        record.Write(buffer, 0, count);
                onTheWay = Deliver(onTheWay, Task.Delay(Delay), target, buffer[..count]);
            }
            await onTheWay;
        }
        catch (IOException)
        {
        }
    }

    static async Task Deliver(Task before, Task way, NetworkStream target, byte[] bytes)
    {
        await before;
        await way;
        await target.WriteAsync(bytes);
    }
}

using System.Net.Sockets;
using System.Net;

namespace ServerTests;

/// Lies between a client and the server. It can be pulled, so that neither side hears of it, and it can be long.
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

    /// Each way.
    public TimeSpan Delay { get; set; }

    /// What all clients have sent.
    public byte[] Sent
    {
        get
        {
            lock (sent)
                return sent.ToArray();
        }
    }

    /// What is on the way is lost, and what stood open stays silent for ever. New connections work again once it is plugged in.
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

    /// Ends when one side has closed. A pulled cable tells nobody.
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

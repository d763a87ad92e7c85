using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Engine;

namespace Veyra.NetModule;

/// Takes connections in. `accepted` gets the stream of each, on any thread, and makes a Connection of it.
public sealed class Listener : IDisposable
{
    /// For the first words of the encryption. Who needs longer is turned away.
    static readonly TimeSpan LongestGreeting = TimeSpan.FromSeconds(10);

    readonly TcpListener _listener;
    readonly X509Certificate2? _certificate;
    readonly Action<Stream, EndPoint?> _accepted;
    readonly TimeProvider _clock;

    /// Without a certificate, only this machine is let in.
    public Listener(IPEndPoint endPoint, X509Certificate2? certificate, Action<Stream, EndPoint?> accepted, TimeProvider? clock = null)
    {
        _clock = clock ?? TimeProvider.System;
        _certificate = certificate;
        _accepted = accepted;
        _listener = new TcpListener(endPoint);
        _listener.Start(backlog: 4096);
        Accept().Forget();
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    public void Dispose() => _listener.Dispose();

    async Task Accept()
    {
        while (true)
        {
            try
            {
                var socket = await _listener.AcceptSocketAsync().ConfigureAwait(false);
                Welcome(socket).Forget();
            }
            catch (Exception exception) when (exception is InvalidOperationException or SocketException { SocketErrorCode: SocketError.OperationAborted })
            {
                return;
            }
            catch (SocketException exception)
            {
                // One that left before it was taken in, or no more room: the others go on.
                Log.Warning($"A connection was not accepted: {exception.Message}");
                await Task.Delay(TimeSpan.FromMilliseconds(100), _clock).ConfigureAwait(false);
            }
        }
    }

    async Task Welcome(Socket socket)
    {
        var remote = socket.RemoteEndPoint;
        socket.NoDelay = true;
        Stream stream = new NetworkStream(socket, ownsSocket: true);
        try
        {
            if (!Dialer.IsThisMachine(remote))
                stream = await Encrypt(stream).ConfigureAwait(false);
            _accepted(stream, remote);
        }
        catch (Exception exception)
        {
            Log.Warning($"{remote} was turned away: {exception.Message}");
            stream.Dispose();
        }
    }

    async Task<Stream> Encrypt(Stream stream)
    {
        var encrypted = new SslStream(stream);
        using var limit = new CancellationTokenSource(LongestGreeting, _clock);
        await encrypted.AuthenticateAsServerAsync(new SslServerAuthenticationOptions
        {
            ServerCertificate = _certificate ?? throw new IOException("Without a certificate, only this machine is let in."),
        }, limit.Token).ConfigureAwait(false);
        return encrypted;
    }
}

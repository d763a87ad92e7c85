/*
 * Accepts clients from construction until disposal and hands each admitted one to the callback as
 * a stream that is ready to use. Accept starts a separate Welcome for each socket, so a slow
 * handshake doesn't hold up the next client. Welcome asks Visitors for a place, wraps the socket
 * in a VisitorStream that gives the place back when disposed, and encrypts it unless the client is
 * on this machine.
 */
using System.Net.Security;
using System.Net.Sockets;
using System.Net;
using System.Security.Cryptography.X509Certificates;

namespace Veyra.Protocol;

/// <summary>Accepts connections. The callback <c>accepted</c> gets the stream of each one on any thread.</summary>
public sealed class Listener : IDisposable
{
    /// <summary>Longest duration of the encryption handshake.</summary>
    static readonly TimeSpan longestGreeting = TimeSpan.FromSeconds(10);

    readonly TcpListener listener;
    readonly X509Certificate2? certificate;
    readonly Action<Stream, EndPoint?> accepted;
    readonly TimeProvider clock;
    readonly Visitors visitors;

    /// <summary>Starts to listen. Without a certificate, only connections from the same computer are accepted.</summary>
    public Listener(IPEndPoint endPoint, X509Certificate2? certificate, Action<Stream, EndPoint?> accepted, TimeProvider? clock = null,
        Visitors? visitors = null)
    {
        this.clock = clock ?? TimeProvider.System;
        this.visitors = visitors ?? new Visitors();
        this.certificate = certificate;
        this.accepted = accepted;
        listener = new TcpListener(endPoint);
        listener.Start(backlog: 4096);
        // Accept runs on this thread up to its first wait, so the fields must be set and the
        // listener started before.
        Accept().Forget();
    }

    /// <summary>
    /// Read from the bound socket, so an endpoint with port 0 gives the port that the system chose.
    /// </summary>
    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    /// <summary>
    /// Makes the pending accept fail, which ends the loop in Accept. Connections already accepted
    /// stay open.
    /// </summary>
    public void Dispose() => listener.Dispose();

    async Task Accept()
    {
        while (true)
        {
            try
            {
                var socket = await listener.AcceptSocketAsync().ConfigureAwait(false);
                Welcome(socket).Forget();
            }
            catch (Exception exception) when (exception is InvalidOperationException
                or SocketException { SocketErrorCode: SocketError.OperationAborted })
            {
                return;
            }
            catch (SocketException exception)
            {
                // The client may have disconnected already, or there are too many open files. Other connections aren't affected.
                Log.Warning($"A connection was not accepted: {exception.Message}");
                // Without the pause, an error that persists would make the loop spin.
                await Task.Delay(TimeSpan.FromMilliseconds(100), clock).ConfigureAwait(false);
            }
        }
    }

    async Task Welcome(Socket socket)
    {
        // Visitors keeps socket.Dispose, so a later arrival can push this client out even during
        // its handshake.
        if (socket.RemoteEndPoint is not IPEndPoint remote || visitors.Admit(remote, socket.Dispose) is not { } visitor)
        {
            socket.Dispose();
            return;
        }
        Stream stream = new VisitorStream(socket, visitors, visitor);
        try
        {
            socket.NoDelay = true;
            if (!Dialer.IsThisMachine(remote))
                stream = await Encrypt(stream).ConfigureAwait(false);
            accepted(stream, remote);
        }
        catch (Exception exception)
        {
            Log.Warning($"The connection from {remote} was refused: {exception.Message}");
            // If Encrypt fails, this is still the VisitorStream, so the socket is closed and the
            // place is freed.
            stream.Dispose();
        }
    }

    async Task<Stream> Encrypt(Stream stream)
    {
        var shown = certificate ?? throw new IOException("Without a certificate, only connections from this computer are accepted.");
        var encrypted = new SslStream(stream);
        // After ten seconds the handshake is cancelled, and Welcome catches the exception.
        using var limit = new CancellationTokenSource(longestGreeting, clock);
        await encrypted.AuthenticateAsServerAsync(new SslServerAuthenticationOptions
        {
            ServerCertificate = shown,
        }, limit.Token).ConfigureAwait(false);
        return encrypted;
    }
}

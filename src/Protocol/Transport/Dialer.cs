using System.Globalization;
using System.Net.Security;
using System.Net.Sockets;
using System.Net;

namespace Veyra.Protocol;

/// <summary>Opens connections to a server. They are encrypted, unless the server runs on the same computer.</summary>
public static class Dialer
{
    /// <summary>Connects to an address of the form host:port. Throws an <see cref="IOException"/> with the reason if that fails.</summary>
    public static async Task<Connection> Connect(string address, KnownServers known, IConnectionOwner owner,
        CancellationToken cancel = default)
    {
        var colon = address.LastIndexOf(':');
        if (colon < 1 || !ushort.TryParse(address.AsSpan(colon + 1), NumberStyles.None, CultureInfo.InvariantCulture, out var port))
            throw new IOException($"'{address}' isn't a valid address. Use host and port, such as localhost:7000.");
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(address[..colon].Trim('[', ']'), port, cancel).ConfigureAwait(false);
            Stream stream = new NetworkStream(socket, ownsSocket: true);
            if (!IsThisMachine(socket.RemoteEndPoint))
                stream = await Encrypt(stream, address, known, cancel).ConfigureAwait(false);
            return new Connection(stream, socket.RemoteEndPoint, owner);
        }
        catch (SocketException exception)
        {
            socket.Dispose();
            throw new IOException($"{address}: {exception.Message}", exception);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>
    /// Returns whether the other side is on the same computer. Client and server both use this to decide about encryption.
    /// </summary>
    internal static bool IsThisMachine(EndPoint? remote) => remote is IPEndPoint { Address: var address }
        && IPAddress.IsLoopback(address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address);

    static async Task<Stream> Encrypt(Stream stream, string address, KnownServers known, CancellationToken cancel)
    {
        var encrypted = new SslStream(stream);
        try
        {
            await encrypted.AuthenticateAsClientAsync(new SslClientAuthenticationOptions
            {
                TargetHost = address[..address.LastIndexOf(':')],
                RemoteCertificateValidationCallback = (_, certificate, _, _) => known.Trusts(address, certificate),
            }, cancel).ConfigureAwait(false);
            return encrypted;
        }
        catch (System.Security.Authentication.AuthenticationException exception)
        {
            throw new IOException($"{address}: {exception.Message}", exception);
        }
    }
}

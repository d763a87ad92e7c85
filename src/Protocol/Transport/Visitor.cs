using System.Net;
using System.Net.Sockets;

namespace Veyra.Protocol;

/// <summary>A connection that was admitted.</summary>
public sealed class Visitor(IPEndPoint from, System.Action leave)
{
    internal IPEndPoint From => from;

    internal IPAddress House { get; } = HouseOf(from.Address);

    internal bool IsStranger { get; set; } = true;

    /// <summary>Returns the address that all devices of one internet connection share. For IPv6, this is the network part.</summary>
    public static IPAddress HouseOf(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            return address.MapToIPv4();
        if (address.AddressFamily != AddressFamily.InterNetworkV6)
            return address;
        var bytes = address.GetAddressBytes();
        bytes.AsSpan(8).Clear();
        return new IPAddress(bytes);
    }

    internal void Leave() => leave();
}

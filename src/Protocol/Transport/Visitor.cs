using System.Net;
using System.Net.Sockets;

namespace Veyra.Protocol;

/// A connection that has been let in.
public sealed class Visitor(IPEndPoint from, System.Action leave)
{
    internal IPEndPoint From => from;

    internal IPAddress House { get; } = HouseOf(from.Address);

    internal bool IsStranger { get; set; } = true;

    /// The address that all who share a line have in common: one of the sixth version has more of its own than anybody can count.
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

using System.Net.NetworkInformation;

namespace Veyra.Play.Start.Update;

/// On which kind of network this machine is.
static class Reachability
{
    /// True when all ways out of it lead through a phone network, which may cost by the byte.
    internal static bool IsMobileData
    {
        get
        {
            var ways = NetworkInterface.GetAllNetworkInterfaces().Where(static way => way.OperationalStatus == OperationalStatus.Up
                && way.GetIPProperties().GatewayAddresses.Count > 0).ToArray();
            return ways.Length > 0 && ways.All(static way => IsModem(way.NetworkInterfaceType, way.Name));
        }
    }

    /// Not every system tells the kind; their names for modems begin alike.
    static bool IsModem(NetworkInterfaceType type, string name) =>
        type is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2 || name.StartsWith("ww", StringComparison.Ordinal);
}

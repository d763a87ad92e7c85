using System.Net.NetworkInformation;

namespace Veyra.Play.Start.Update;

/// <summary>Determines the kind of network that this computer uses.</summary>
static class Reachability
{
    /// <summary>Whether all connections use a mobile network, where data may be charged.</summary>
    internal static bool IsMobileData
    {
        get
        {
            var ways = NetworkInterface.GetAllNetworkInterfaces().Where(static way => way.OperationalStatus == OperationalStatus.Up
                && way.GetIPProperties().GatewayAddresses.Count > 0).ToArray();
            return ways.Length > 0 && ways.All(static way => IsModem(way.NetworkInterfaceType, way.Name));
        }
    }

    /// <summary>
    /// Whether the network adapter is a modem. Some systems don't report its type, but their names for modems begin with "ww".
    /// </summary>
    static bool IsModem(NetworkInterfaceType type, string name) =>
        type is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2 || name.StartsWith("ww", StringComparison.Ordinal);
}

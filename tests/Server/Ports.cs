using System.Net.Sockets;
using System.Net;

namespace ServerTests;

/// <summary>
/// Gives out ports that belong to one test, even while its server restarts. Ports chosen by the system are higher, and another program
/// could get them meanwhile.
/// </summary>
static class Ports
{
    static int last = 10_000 + Environment.ProcessId % 1000 * 20;

    internal static int Next()
    {
        while (true)
        {
            var port = Interlocked.Increment(ref last);
            try
            {
                using var probe = new TcpListener(IPAddress.Any, port);
                probe.Start();
                return port;
            }
            catch (SocketException)
            {
            }
        }
    }
}

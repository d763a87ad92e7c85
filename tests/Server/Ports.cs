using System.Net.Sockets;
using System.Net;

namespace ServerTests;

/// Stay this test's own while nobody listens there. Those that the system gives out lie higher, and may be somebody else's
/// by the time a server comes back.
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

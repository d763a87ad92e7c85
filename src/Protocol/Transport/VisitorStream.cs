using System.Net.Sockets;

namespace Veyra.Protocol;

/// Keeps its visitor's place until it is closed.
sealed class VisitorStream(Socket socket, Visitors visitors, Visitor visitor) : NetworkStream(socket, ownsSocket: true)
{
    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        visitors.Forget(visitor);
    }
}

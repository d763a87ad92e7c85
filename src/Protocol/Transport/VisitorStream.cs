using System.Net.Sockets;

namespace Veyra.Protocol;

/// <summary>A network stream that frees its visitor's place when it is closed.</summary>
sealed class VisitorStream(Socket socket, Visitors visitors, Visitor visitor) : NetworkStream(socket, ownsSocket: true)
{
    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        visitors.Forget(visitor);
    }
}

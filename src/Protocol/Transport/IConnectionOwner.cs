namespace Veyra.Protocol;

/// Who takes what a connection brings.
public interface IConnectionOwner
{
    /// On the connection's own thread. The body is valid only until the call returns. A fault closes the connection.
    void Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body);

    /// Once, on any thread.
    void Closed(Connection connection, string reason);
}

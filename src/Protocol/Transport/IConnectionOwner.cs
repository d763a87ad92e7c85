namespace Veyra.Protocol;

/// <summary>Receives the messages of a connection.</summary>
public interface IConnectionOwner
{
    /// <summary>
    /// Called on the connection's thread for each message. The body is only valid during the call. An exception closes the connection.
    /// </summary>
    void Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body);

    /// <summary>Called once on any thread when the connection is closed.</summary>
    void Closed(Connection connection, string reason);
}

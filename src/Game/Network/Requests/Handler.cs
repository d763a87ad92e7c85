namespace Veyra.NetModule;

/// Takes what one service of the server sends unasked.
public interface Handler
{
    byte Module();

    /// On the transport's thread: reads the body of a command it knows. False only when the queue is full.
    bool OnPush(ushort cmd, nint data, int length);

    /// On the transport's thread. The client answers no call of the server.
    nint OnCall(ushort cmd, nint data, int length, ref uint resLen, ref bool ok);

    /// On the main thread.
    void DispatchMessage(ushort cmd, PbObj message);
}

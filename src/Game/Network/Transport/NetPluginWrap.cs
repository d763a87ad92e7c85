/*
 * Turns spans into pointers for NetPlugin and makes its blocking connect awaitable. ConnectTo runs
 * the dial on a pool thread and looks once a frame whether it is done or its time is up.
 * Registration and closing are passed straight on.
 */
using Engine;

namespace NetLibrary.Runtime;

/// NetPlugin for the channel, with a connection attempt that ends in time.
public static class NetPluginWrap
{
    public delegate bool OnPushCallback(byte module, ushort cmd, nint data, uint len);

    public delegate nint OnCallCallback(byte module, ushort cmd, nint data, uint len, out uint outLen, out bool ok);

    public delegate bool OnReplyCallback(ulong callbackId, nint data, int len, bool isError);

    public delegate void OnCloseCallback(int clientId);

    public static void RegisterPush(OnPushCallback onPush) => NetPlugin.register_push(onPush);

    public static void RegisterCall(OnCallCallback onCall, OnReplyCallback onReply) => NetPlugin.register_call(onCall, onReply);

    public static void RegisterClose(OnCloseCallback onClose) => NetPlugin.register_close(onClose);

    /// False when there is no connection to send it over.
    public static unsafe bool Call(byte module, ushort cmd, ReadOnlySpan<byte> body, ulong callbackId)
    {
        // An empty span is pinned as a null pointer, which goes along with length 0.
        fixed (byte* data = body)
            return NetPlugin.call(module, cmd, data, (uint)body.Length, callbackId) >= 0;
    }

    public static unsafe void Push(byte module, ushort cmd, ReadOnlySpan<byte> body)
    {
        fixed (byte* data = body)
            NetPlugin.push(module, cmd, data, (uint)body.Length);
    }

    /// `timeout` in seconds of game time, so a paused game waits.
    public static async Task<(bool TimedOut, int ConnectId)> ConnectTo(string addr, float timeout)
    {
        var attempt = Task.Run(() => ThreadToConnect(addr));
        // Time is compared only between frames, so an attempt can last up to a frame beyond its
        // timeout.
        for (var end = Time.Now + timeout; !attempt.IsCompleted; await Frame.Next())
            if (Time.Now >= end)
            {
                // Cancels the dial and raises the id, so that a late success isn't adopted. The 0
                // returned here is no sign of success, as a first connection has id 0 too:
                // TimedOut must be read first.
                NetPlugin.close_connect();
                return (true, 0);
            }
        // The id is negative when the attempt failed before its time was up.
        return (false, await attempt);
    }

    public static bool CloseConnect() => NetPlugin.close_connect();

    public static int ThreadToConnect(object addr) => NetPlugin.connect_to((string)addr);
}

/*
 * Checks the pool that keeps received messages until a handler takes them. DeserializeAndCache
 * reads a body into a pooled entry; ProcessInUseInstances hands the waiting messages to the
 * handler and frees their entries for the next bodies. The pool holds at most three entries, so a
 * test can fill it quickly.
 */
using Veyra.Protocol;

namespace ProtocolTests;

public class PoolTests
{
    readonly PbObjPool pool = new(maxLen: 3, initialCapacity: 1);

    /// <summary>The bytes of an IVector3 with X = 1, and the same bytes without the last one.</summary>
    static readonly byte[] good = [0x81, 0x82, 0x04, 1], cut = [0x81, 0x82, 0x04];

    PoolEntry? Receive(byte[] body, ulong callbackId = 0) => pool.DeserializeAndCache<IVector3>(2, 7, callbackId, body);

    [Fact]
    public void Messages_arrive_in_order_despite_a_fault_and_are_reused()
    {
        var first = new[] { Receive(good), Receive(good), Receive(good) };
        // The three entries still wait for a handler, so a fourth body is turned away with null.
        Assert.Null(Receive(good));

        var seen = new List<Message>();
        // Without a handler the messages stay in the pool for the next call.
        pool.ProcessInUseInstances(null);
        pool.ProcessInUseInstances(message =>
        {
            seen.Add(message);
            if (seen.Count == 2)
                throw new InvalidOperationException("a handler's fault");
        });
        Assert.Equal(first.Select(entry => entry!.Message), seen);
        Assert.Equal(first, [Receive(good), Receive(good), Receive(good)]);
    }

    [Fact]
    public void Steady_traffic_allocates_nothing()
    {
        var seen = 0;
        // The delegate is made outside the loop because creating it takes memory. Only the last of
        // the five frames counts, as each one overwrites the value of before; the earlier ones
        // warm up the pool.
        Action<Message> dispatch = _ => seen++;
        var before = 0L;
        for (var frame = 0; frame < 5; frame++)
        {
            before = GC.GetAllocatedBytesForCurrentThread();
            Receive(good);
            Receive(good);
            pool.ProcessInUseInstances(dispatch);
        }
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Equal(10, seen);
    }

    [Fact]
    public void An_unreadable_reply_is_an_error_and_an_unreadable_push_is_skipped()
    {
        // Only the body with a callback number turns into an ErrorData. The push still reaches the
        // handler, as an ordinary IVector3 without an error.
        Receive(cut, callbackId: 9);
        Receive(cut);
        var seen = new List<string>();
        pool.ProcessInUseInstances(message => seen.Add(
            $"{message.Type} {message.CallbackId} {message.IsError} "
            + (message.Data is ErrorData error ? $"{error.msg} {error.replyCode}" : message.Data.GetType().Name)));
        Assert.Equal(["Reply 9 True Data unmarshal error LogicError", "Push 0 False IVector3"], seen);
    }

    [Fact]
    public void An_error_has_its_code_and_text()
    {
        // The bytes 4, 1, 9 must not disturb the text behind them, which 3 and the length 2
        // introduce.
        pool.DeserializeAndCacheForError(4, [1, 5, 2, 7, 4, 1, 9, 3, 2, (byte)'n', (byte)'o']);
        ErrorData? error = null;
        pool.ProcessInUseInstances(message => error = (ErrorData)message.Data);
        Assert.Equal((5, 7, "no"), (error!.eType, error.code, error.msg));

        // A Result made from an error throws when its Data is read.
        var result = new Result<IVector3>(error);
        Assert.Equal("code: 7 msg: noparams: ", Assert.Throws<ReqException>(() => result.Data).ToString());
    }
}

/*
 * Tests channels that call their listeners by key and type of argument, and that can be attached
 * to a parent. While attached, a channel passes messages on and leaves its own listeners out.
 * Changes made by a listener during a message count from the next one on.
 */
namespace CoreTests;

public class TransmitTests
{
    [Fact]
    public void An_attached_channel_only_calls_its_parents_listeners()
    {
        var calls = new List<string>();
        var (child, parent) = (Transmit.Create<int>(), Transmit.Create<int>());
        Action<int> count = n => calls.Add($"{n}");
        child.Register(1, count);
        child.Register(1, (bool isSo) => calls.Add($"{isSo}"));
        child.Register(1, () => calls.Add("nothing"));
        parent.Register(1, (int n) =>
        {
            calls.Add($"parent {n}");
            parent.Register(1, (int m) => calls.Add($"late {m}"));
        });
        // Only the listener for int is called; those for bool and without an argument don't match.
        child.Fire(1, 7);
        child.Attach(parent);
        child.Fire(1, 8);
        child.Detach();
        child.Register(1, count);
        // The same action is now registered twice, and this takes away one registration, so 9 is
        // heard once.
        child.Unregister(1, count);
        child.Fire(1, 9);
        parent.Fire(1, 10);
        Assert.Equal(["7", "parent 8", "9", "parent 10", "late 10"], calls);
    }

    [Fact]
    public void An_exception_of_a_listener_reaches_the_sender_and_the_channel_still_works()
    {
        var channel = Transmit.Create<int>();
        var calls = 0;
        Action fails = () => throw new InvalidOperationException();
        channel.Register(1, fails);
        // Unlike EventCenter, the channel lets the exception through to the sender, and must not
        // stay locked by it.
        Assert.Throws<InvalidOperationException>(() => channel.Fire(1));
        channel.Unregister(1, fails);
        channel.Register(1, () =>
        {
            // Clear is delayed too: the second listener still runs and makes 1. The next message
            // reaches only the new listener, which makes 11.
            channel.Clear();
            channel.Register(1, () => calls += 10);
        });
        channel.Register(1, () => calls++);
        channel.Fire(1);
        Assert.Equal(1, calls);
        channel.Fire(1);
        Assert.Equal(11, calls);
    }
}

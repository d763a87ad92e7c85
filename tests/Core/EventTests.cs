/*
 * Tests two ways of sending messages: EventCenter, which finds listeners by a text, and Signal,
 * which uses enumeration keys and can pass messages to a parent. Listeners write what they receive
 * into a list, whose order the tests compare. In both, a listener may change the subscriptions
 * while a message is being sent, and the running send must not be disturbed by it.
 */
using Core.Logging;

namespace CoreTests;

public class EventTests
{
    readonly EventCenter center = new();
    readonly List<string> calls = [];

    [Fact]
    public void A_listener_that_throws_or_changes_the_list_does_not_affect_others()
    {
        Action<int> late = n => calls.Add($"late {n}");
        center.Subscribe("hit", (int n) => calls.Add($"a {n}"));
        // This exception must neither reach the sender nor keep the listeners behind it from being
        // called.
        center.Subscribe("hit", (int _) => throw new InvalidOperationException());
        // Changes made here count from the next send on. "late" is removed during the first send
        // but still hears 1. The second send adds another "new" listener, yet only the one from
        // the first send hears 2.
        center.Subscribe("hit", (int n) =>
        {
            calls.Add($"b {n}");
            center.Unsubscribe("hit", late);
            center.Subscribe("hit", (int m) => calls.Add($"new {m}"));
        });
        center.Subscribe("hit", late);

        center.SendEvent("hit", 1);
        Assert.Equal(["a 1", "b 1", "late 1"], calls);
        calls.Clear();
        center.SendEvent("hit", 2);
        Assert.Equal(["a 2", "b 2", "new 2"], calls);
    }

    [Fact]
    public void The_first_subscription_fixes_the_types()
    {
        Core.DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        MLog.Init(true, Core.Logging.LogLevel.Info);
        Action<int> listener = n => calls.Add($"{n}");
        center.Subscribe("shop", listener);
        // The event stays known with its type int although no listener is left, which is why the
        // subscription with a string below is refused.
        center.Unsubscribe("shop", listener);
        center.Subscribe("shop", (string _) => calls.Add("wrong"));
        center.SendEvent("shop", "text");
        center.SendEvent("shop");
        center.SendEvent("nobody", 1);
        Assert.Empty(calls);
        Assert.True(center.HasEvent("shop"));
        // True with null means that the event exists and its type fits, but nobody listens.
        Assert.True(center.TryGetAction("shop", 1, out Action<int>? actions) && actions == null);

        // The log is read only after Destroy. It must contain exactly three lines, so sending to
        // the unknown "nobody" is not logged.
        MLog.Destroy();
        var log = File.ReadAllLines(Directory.GetFiles(Path.Combine(Core.DataFolder.Path, "Log")).Single());
        Assert.Collection(log,
            line => Assert.Contains(
                "] EventCenter Subscribe<T>(string,System.Action<T>): AddListener Failed, EventId: shop, expect type<System.String>, "
                + "find type<Core.EventInfo`1", line),
            line => Assert.EndsWith("EventCenter SendEvent: SendEvent failed: shop, Type \"<String>\" mismatch", line),
            line => Assert.EndsWith("EventCenter SendEvent: SendEvent failed: shop, Type mismatch", line));
        Assert.Matches(@"^E\d\d:\d\d:\d\d:\d\d\d \[Event\] ", log[0]);
    }

    [Fact]
    public void Sending_allocates_nothing()
    {
        for (var i = 0; i < 10; i++)
            center.Subscribe("tick", (int _) => { });
        // One send before measuring keeps the one-time costs of the first call out of the count.
        center.SendEvent("tick", 1);
        // Counts only this thread, so tests that run in parallel don't spoil the result.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1000; i++)
            center.SendEvent("tick", i);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Signals_notify_the_parent_first_and_delay_changes_of_their_listeners()
    {
        var parent = Signal.Create<Key>();
        var child = Signal.Create<Key>();
        child.Attach(parent);
        parent.Listen(Key.Money, (int n) => calls.Add($"parent {n}"));
        Action<int> brief = n => calls.Add($"brief {n}");
        child.Listen(Key.Money, (bool _) => calls.Add("other type"));
        // For 1, the parent is called first, then this listener, which sends 2 from inside; that
        // message runs through parent and child at once. "brief" is added and removed while the
        // child is still sending, so it hears none of the messages. The listener for bool is not
        // called for an int.
        child.Listen(Key.Money, (int n) =>
        {
            calls.Add($"child {n}");
            child.Listen(Key.Money, brief);
            if (n == 1)
                child.Notify(Key.Money, 2);
            child.UnListen(Key.Money, brief);
        });
        child.Notify(Key.Money, 1);
        child.Notify(Key.Money, 3);
        Assert.Equal(["parent 1", "child 1", "parent 2", "child 2", "parent 3", "child 3"], calls);
        // The nested sends must release the lock as often as they took it, or later changes would
        // stay delayed.
        Assert.False(child.IsLocked);
    }

    enum Key { Money }
}

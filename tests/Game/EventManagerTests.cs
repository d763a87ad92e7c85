using Engine;
using Veyra.Framework.Manager;

namespace GameTests;

public class EventManagerTests
{
    [Fact]
    public async Task A_later_send_reaches_in_this_frame_who_listened_then()
    {
        Log.Written += (_, _, _) => { };
        var (clock, calls) = (new ManualClock(), new List<string>());
        var loop = new GameLoop(clock);
        await EventManager.CreateInstance();
        Action<int> early = n => calls.Add($"early {n}");
        EventManager.Subscribe(EventId.EnterDungeonScene, early);
        EventManager.Subscribe(EventId.EnterDungeonScene, (int n) =>
        {
            if (n < 2)
                EventManager.SendEventLater(EventId.EnterDungeonScene, n + 1);
            throw new InvalidOperationException();
        });
        EventManager.SendEventLater(EventId.EnterDungeonScene, 1);
        EventManager.SendEventLater("nobody", 1);
        EventManager.Subscribe(EventId.EnterDungeonScene, (int n) => calls.Add($"late {n}"));
        EventManager.Unsubscribe(EventId.EnterDungeonScene, early);
        Assert.Empty(calls);
        loop.Step();
        Assert.Equal(["early 1", "late 2"], calls);
    }
}

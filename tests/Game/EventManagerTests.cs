namespace GameTests;

public class EventManagerTests
{
    [Fact]
    public async Task A_later_send_reaches_in_this_frame_who_listened_then()
    {
        Log.Written += (_, _, _) => { };
        var clock = new ManualClock();
        var calls = new List<string>();
        var loop = new GameLoop(clock);
        await EventManager.CreateInstance();
        Action<int> early = n => calls.Add($"early {n}");
        EventManager.Subscribe(StartEvents.EnterDungeonScene, early);
        EventManager.Subscribe(StartEvents.EnterDungeonScene, (int n) =>
        {
            if (n < 2)
                EventManager.SendEventLater(StartEvents.EnterDungeonScene, n + 1);
            throw new InvalidOperationException();
        });
        EventManager.SendEventLater(StartEvents.EnterDungeonScene, 1);
        EventManager.SendEventLater(new Event<int>("nobody"), 1);
        EventManager.Subscribe(StartEvents.EnterDungeonScene, (int n) => calls.Add($"late {n}"));
        EventManager.Unsubscribe(StartEvents.EnterDungeonScene, early);
        Assert.Empty(calls);
        loop.Step();
        Assert.Equal(["early 1", "late 2"], calls);
    }
}

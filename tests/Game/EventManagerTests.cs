/*
 * Checks two rules of the static EventManager. A delayed event goes to the listeners present when
 * it was sent, even if one has since unsubscribed or another throws. Event names are unique, which
 * is checked by reading the static event fields of the game's assemblies.
 */
using System.Reflection;

namespace GameTests;

public class EventManagerTests
{
    [Fact]
    public async Task A_delayed_event_reaches_those_who_listened_when_it_was_sent()
    {
        Log.Written += (_, _, _) => { };
        var clock = new ManualClock();
        var calls = new List<string>();
        var loop = new GameLoop(clock);
        await EventManager.CreateInstance();
        // Kept in a variable, because Unsubscribe needs the same delegate.
        Action<int> early = n => calls.Add($"early {n}");
        EventManager.Subscribe(StartEvents.EnterDungeonScene, early);
        EventManager.Subscribe(StartEvents.EnterDungeonScene, (int n) =>
        {
            // Event 1 sends event 2 during delivery; the condition ends the chain there.
            if (n < 2)
                EventManager.SendEventLater(StartEvents.EnterDungeonScene, n + 1);
            throw new InvalidOperationException();
        });
        EventManager.SendEventLater(StartEvents.EnterDungeonScene, 1);
        // An event without listeners must cause no error.
        EventManager.SendEventLater(new Event<int>("nobody"), 1);
        EventManager.Subscribe(StartEvents.EnterDungeonScene, (int n) => calls.Add($"late {n}"));
        EventManager.Unsubscribe(StartEvents.EnterDungeonScene, early);
        Assert.Empty(calls);
        loop.Step();
        // Early left after event 1 was sent, so it still gets 1 but not 2. Late came after 1 and
        // gets only 2, in the same step and despite the exception thrown before it.
        Assert.Equal(["early 1", "late 2"], calls);
    }

    /// <summary>If two events had the same name, a listener of one would be refused, or called by the other.</summary>
    [Fact]
    public void Every_event_has_a_unique_name()
    {
        // The four types only stand for their assemblies. Open generic types are skipped, because
        // their static fields can't be read.
        var names = new[] { typeof(EventManager), typeof(EntityEvents), typeof(PlayerEvents), typeof(MissionEvents) }
            .Select(type => type.Assembly).Distinct().SelectMany(assembly => assembly.GetTypes())
            .Where(type => !type.ContainsGenericParameters)
            .SelectMany(type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            .Where(field => field.FieldType.Name.StartsWith("Event", StringComparison.Ordinal) && field.FieldType.Namespace == "Core")
            .Select(field => field.GetValue(null)!.ToString()!).ToList();
        // Guards against a search that finds nothing and so no duplicates.
        Assert.True(names.Count > 100);
        Assert.Empty(names.GroupBy(name => name).Where(group => group.Count() > 1).Select(group => group.Key));
    }
}

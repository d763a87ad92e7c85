using System.Diagnostics;
using CitySim.Core;
using CitySim.Crowd;
using Engine.Entities;

namespace PicturesTests;

/// <summary>
/// Measures the cost of the people in a street: ./test --time PeopleInView. The same view is timed with and without them in turns, so that
/// other work on the machine slows both.
/// </summary>
sealed class PeopleInView : BusyCrossing
{
    const int Turns = 12, FramesInTurn = 40;

    /// <summary>Frames that aren't measured after a change, while the picture settles.</summary>
    const int Unmeasured = 4;

    readonly List<GameSystem> systems = [];

    protected override (Vector3, Vector3) View => (new Vector3(-172, 3.4f, -232), new Vector3(-176, 1, -205));

    internal void Compare()
    {
        Graphics.Quality = Quality.Low;
        Stage.Open();
        BuildScene();
        var world = DefaultWorldUtils.DefaultWorld!;
        world.SetConfig(new PedestrianSpawnerConfig { MinPedestrianCount = 450, MaxDistance = 90 });
        Stage.Run(20);
        foreach (var group in (ReadOnlySpan<SystemGroup>)[world.System<FrameStartGroup>(), world.System<FixedStepGroup>(),
            world.System<FrameEndGroup>(), world.System<PresentationGroup>()])
            Find(group);
        List<double> with = [], without = [];
        var seen = 0;
        for (var turn = 0; turn < Turns * 2; turn++)
        {
            var hasPeople = turn % 2 == 0;
            foreach (var system in systems)
                system.Enabled = hasPeople;
            for (var frame = 0; frame < FramesInTurn; frame++)
            {
                var start = Stopwatch.GetTimestamp();
                Stage.Step();
                Stage.WaitForPicture();
                if (frame >= Unmeasured)
                    (hasPeople ? with : without).Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            seen += hasPeople ? CountSeen(world) : 0;
        }
        with.Sort();
        without.Sort();
        Console.WriteLine($"{seen / Turns} people in view: median {with[with.Count / 2]:0.0} ms, best {with[0]:0.0} ms; "
            + $"without {without[without.Count / 2]:0.0} and {without[0]:0.0} ms (< 4 ms less)");
    }

    /// <summary>Finds all systems that move, draw and sound the people.</summary>
    void Find(SystemGroup group)
    {
        foreach (var member in group.Members)
            if (member is SystemGroup inner)
                Find(inner);
            else if (member.GetType().Namespace!.StartsWith("CitySim.Crowd", StringComparison.Ordinal))
                systems.Add(member);
    }

    static int CountSeen(EntityWorld world)
    {
        var count = 0;
        foreach (var rows in world.Query().All<StateComponent, LocalTransform>())
            foreach (var i in rows)
                count += Graphics.Sees(Bounds.Around(rows.Read<LocalTransform>()[i].Position + Vector3.UnitY, new Vector3(0.3f, 1, 0.3f)))
                    ? 1 : 0;
        return count;
    }
}

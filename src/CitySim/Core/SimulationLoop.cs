using CitySim.Traffic;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using CitySim.Transit;

namespace CitySim.Core;

/// Runs a world's groups at their places in the frame, until it is disposed. Made and disposed at the start of a frame.
public sealed class SimulationLoop : IDisposable
{
    readonly EntityWorld world;
    readonly GameLoop loop = GameLoop.Current;
    readonly LoopPhase start, end, pictures;
    readonly SceneObject steps = new("City steps");

    public SimulationLoop(EntityWorld world)
    {
        this.world = world;
        start = new LoopPhase("CityStart", world.Update<FrameStartGroup>);
        end = new LoopPhase("CityEnd", world.Update<FrameEndGroup>);
        pictures = new LoopPhase("CityPictures", world.Update<PresentationGroup>);
        InsertAfter(LoopPhase.Input, start);
        InsertAfter(LoopPhase.Update, end);
        InsertAfter(LoopPhase.AfterLate, pictures);
        steps.Add<FixedHook>().World = world;
    }

    /// Off: cars stand where they are, and none comes. People go on.
    public void SetTrafficActive(bool isActive)
    {
        foreach (var system in (ReadOnlySpan<GameSystem>)[world.System<TrafficSpawnerSystem>(), world.System<ParkedCarSpawnerSystem>(),
            world.System<TrafficPublicSpawnerSystem>(), world.System<TrafficProcessNodeGroup>(), world.System<TrafficFixedUpdateGroup>(),
            world.System<TrafficBodySystem>(), world.System<VehicleInputSystem>(), world.System<TrafficSimulationGroup>(),
            world.System<TrafficLateSimulationGroup>()])
            system.Enabled = isActive;
    }

    /// The player is elsewhere: nobody moves, and nothing of the city is seen, heard or in anybody's way, until it goes on.
    public void SetResting(bool isResting)
    {
        Set<FrameStartGroup>();
        Set<FixedStepGroup>();
        Set<FrameEndGroup>();
        Set<PresentationGroup>();

        void Set<TGroup>() where TGroup : SystemGroup
        {
            world.System<TGroup>().Enabled = !isResting;
            // It stops now, not in the next frame.
            if (isResting)
                world.Update<TGroup>();
        }
    }

    public void Dispose()
    {
        loop.Phases.Remove(start);
        loop.Phases.Remove(end);
        loop.Phases.Remove(pictures);
        steps.Alive()?.DestroyNow();
    }

    void InsertAfter(string name, LoopPhase phase) =>
        loop.Phases.Insert(loop.Phases.FindLastIndex(other => other.Name == name) + 1, phase);

    /// Last of the fixed hooks: cars follow what all others have decided.
    [RunOrder(int.MaxValue)]
    sealed class FixedHook : Behaviour
    {
        internal EntityWorld World { get; set; } = null!;

        protected override void FixedUpdate() => World.Update<FixedStepGroup>();
    }
}

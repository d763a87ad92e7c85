using CitySim.Traffic;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using CitySim.Transit;

namespace CitySim.Core;

/// <summary>
/// Runs the system groups of a city's world at their places in the frame until it is disposed. Create and dispose it only at the start of a
/// frame.
/// </summary>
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

    /// <summary>Starts or stops the traffic. While it is stopped, cars stand still and no new ones appear; people walk on.</summary>
    public void SetTrafficActive(bool isActive)
    {
        foreach (var system in (ReadOnlySpan<GameSystem>)[world.System<TrafficSpawnerSystem>(), world.System<ParkedCarSpawnerSystem>(),
            world.System<TrafficPublicSpawnerSystem>(), world.System<TrafficProcessNodeGroup>(), world.System<TrafficFixedUpdateGroup>(),
            world.System<TrafficBodySystem>(), world.System<VehicleInputSystem>(), world.System<TrafficSimulationGroup>(),
            world.System<TrafficLateSimulationGroup>()])
            system.Enabled = isActive;
    }

    /// <summary>Pauses or resumes the whole city. While it is paused, nothing in it moves, is drawn, is heard or is solid.</summary>
    public void SetResting(bool isResting)
    {
        Set<FrameStartGroup>();
        Set<FixedStepGroup>();
        Set<FrameEndGroup>();
        Set<PresentationGroup>();

        void Set<TGroup>() where TGroup : SystemGroup
        {
            world.System<TGroup>().Enabled = !isResting;
            // One more update lets the systems stop now instead of in the next frame.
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

    /// <summary>Updates the physics step of the city after all other fixed updates, so that cars react to the current step.</summary>
    [RunOrder(int.MaxValue)]
    sealed class FixedHook : Behaviour
    {
        internal EntityWorld World { get; set; } = null!;

        protected override void FixedUpdate() => World.Update<FixedStepGroup>();
    }
}

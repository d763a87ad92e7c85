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

    /// Off: everything stands still, and nothing of it is shown.
    public void SetActive(bool isActive)
    {
        foreach (var group in (ReadOnlySpan<SystemGroup>)[world.System<FrameStartGroup>(), world.System<FixedStepGroup>(),
            world.System<FrameEndGroup>(), world.System<PresentationGroup>()])
            group.Enabled = isActive;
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

namespace CitySim.Core;

// The system groups of a city's world in the order of a frame. SimulationLoop runs the four outer groups at their places in the frame.

/// <summary>Runs after input is read: creates and removes entities and chooses their routes.</summary>
public sealed class FrameStartGroup : SystemGroup;

[UpdateIn<FrameStartGroup>(Place.First)]
public sealed class InitializationGroup : SystemGroup;

[UpdateIn<InitializationGroup>(Place.First)]
public sealed class DestroyGroup : SystemGroup;

[UpdateIn<InitializationGroup>(Place.First), After<DestroyGroup>]
public sealed class BeginInitializationCommands : CommandPoint;

[UpdateIn<InitializationGroup>]
public sealed class MainThreadInitGroup : SystemGroup;

[UpdateIn<InitializationGroup>, After<MainThreadInitGroup>]
public sealed class SpawnerGroup : SystemGroup;

[UpdateIn<InitializationGroup>(Place.Last)]
public sealed class EndInitializationCommands : CommandPoint;

[UpdateIn<FrameStartGroup>]
public sealed class TrafficProcessNodeGroup : SystemGroup;

[UpdateIn<FrameStartGroup>(Place.Last)]
public sealed class CullSimulationGroup : SystemGroup;

/// <summary>Runs before each physics step.</summary>
public sealed class FixedStepGroup : SystemGroup;

[UpdateIn<FixedStepGroup>]
public sealed class TrafficFixedUpdateGroup : SystemGroup;

[UpdateIn<FixedStepGroup>(Place.Last)]
public sealed class PhysicsSimGroup : SystemGroup;

/// <summary>Runs after the updates of the scene: traffic and people look around and decide what to do next.</summary>
public sealed class FrameEndGroup : SystemGroup;

[UpdateIn<FrameEndGroup>]
public sealed class TrafficSimulationGroup : SystemGroup;

[UpdateIn<FrameEndGroup>(Place.Last)]
public sealed class TrafficLateSimulationGroup : SystemGroup;

/// <summary>Runs before the frame is drawn.</summary>
public sealed class PresentationGroup : SystemGroup;

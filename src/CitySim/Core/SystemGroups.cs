namespace CitySim.Core;

// The frame of a city's world, from top to bottom. Four groups belong to no other one: SimulationLoop runs them at their places
// in the frame.

/// After the devices are read: who comes and goes, and which way each chooses.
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

/// Before the bodies of each physics step move.
public sealed class FixedStepGroup : SystemGroup;

[UpdateIn<FixedStepGroup>]
public sealed class TrafficFixedUpdateGroup : SystemGroup;

[UpdateIn<FixedStepGroup>(Place.Last)]
public sealed class PhysicsSimGroup : SystemGroup;

/// After the updates of the scene: what each sees and decides.
public sealed class FrameEndGroup : SystemGroup;

[UpdateIn<FrameEndGroup>]
public sealed class TrafficSimulationGroup : SystemGroup;

[UpdateIn<FrameEndGroup>(Place.Last)]
public sealed class TrafficLateSimulationGroup : SystemGroup;

/// Before the picture is drawn.
public sealed class PresentationGroup : SystemGroup;

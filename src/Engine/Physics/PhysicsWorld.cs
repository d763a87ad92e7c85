using Jitter2.Collision.Shapes;
using Jitter2.Collision;
using Jitter2;

namespace Engine.Physics;

/// <summary>The simulation of all rigid bodies and colliders in the loaded scenes. Main thread only, except for some queries.</summary>
public static partial class PhysicsWorld
{
    /// <summary>Largest coordinate in metres that is accepted. Larger values are treated as errors.</summary>
    const float Edge = 100_000;

    /// <summary>
    /// Smallest number of bodies for which several threads are used. For fewer, distributing the work costs more than it saves.
    /// </summary>
    const int WorthThreads = 150;

    internal static readonly World World = new() { Gravity = new(0, -9.81f, 0), SubstepCount = 2 };
    internal static readonly List<RigidBody> Moving = [];

    static PhysicsWorld() => World.DynamicTree.Filter = MayMeet;

    public static Vector3 Gravity
    {
        get => World.Gravity.ToNumerics();
        set => World.Gravity = value.ToJitter();
    }

    /// <summary>Connects the simulation to a game loop.</summary>
    public static void RunIn(GameLoop loop)
    {
        loop.PhysicsStep += Step;
        loop.StepsDone += Show;
    }

    /// <summary>Runs one physics step. The loops go by index, because collision handlers may remove bodies.</summary>
    public static void Step(float length)
    {
        for (var i = 0; i < Moving.Count; i++)
            Moving[i].BeforeStep(length);
        World.Step(length, multiThread: Moving.Count > WorthThreads);
        for (var i = 0; i < Moving.Count; i++)
            Moving[i].AfterStep();
        Triggers.Report();
        Touches.Report(Moving, length);
    }

    internal static bool IsSound(Vector3 vector) => Math.Abs(vector.X) + Math.Abs(vector.Y) + Math.Abs(vector.Z) < Edge;

    internal static bool IsSound(Vector3 position, Quaternion rotation) =>
        IsSound(position) && rotation.LengthSquared() is > 0.9f and < 1.1f;

    internal static Collider OwnerOf(IDynamicTreeProxy proxy) =>
        proxy is PartShape part ? part.Owner : (Collider)((RigidBodyShape)proxy).RigidBody.Tag!;

    static void Show(float share)
    {
        for (var i = 0; i < Moving.Count; i++)
            Moving[i].Show(share);
    }

    /// <summary>Decides whether two colliders whose bounds overlap can collide. Called in parallel by several threads.</summary>
    static bool MayMeet(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        var first = OwnerOf(a);
        var second = OwnerOf(b);
        if (!Meet(first, second))
            return false;
        if (!first.IsTrigger && !second.IsTrigger)
            return World.DefaultDynamicTreeFilter(a, b);
        Triggers.Notice(first, second);
        return false;
    }

    static bool Meet(Collider a, Collider b)
    {
        if (a.Body is { } body && b.Body is { } other
            && (ReferenceEquals(body, other) || ReferenceEquals(body.HangsOn, other) || ReferenceEquals(other.HangsOn, body)))
            return false;
        var layerA = a.Object.Layer;
        var layerB = b.Object.Layer;
        return Layers.Collide(layerA, layerB)
            && ((a.Body?.ExcludedLayers ?? 0) & 1 << layerB) == 0
            && ((b.Body?.ExcludedLayers ?? 0) & 1 << layerA) == 0;
    }
}

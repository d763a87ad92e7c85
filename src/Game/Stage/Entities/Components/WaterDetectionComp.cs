using Engine.Physics;

namespace Veyra.Stage.Entities;

/// <summary>Detects whether a character is in water that is deep enough to swim.</summary>
public sealed class WaterDetectionComp : Comp, IUpdate
{
    const float CheckTimeout = 0.05f;

    /// <summary>Depth of the water in metres from which a character swims.</summary>
    internal const float ChestHeight = 1.25f;

    /// <summary>Depth in metres below which a swimming character stands again.</summary>
    internal const float HipHeight = 1.0f;

    Controller owner = null!;
    float checkTimer;

    public bool IsInWater { get; private set; }

    public float WaterSurfaceHeight { get; private set; }

    public float InWaterDepth { get; private set; }

    public void OnUpdate(float dt)
    {
        checkTimer += dt;
        if (checkTimer < CheckTimeout)
            return;
        Check();
    }

    /// <summary>Checks the depth at once instead of waiting for the next interval.</summary>
    public void Check()
    {
        checkTimer = 0;
        InWaterDepth = DepthAt(owner.Transform.Position);
        if (InWaterDepth > 0)
            WaterSurfaceHeight = owner.Transform.Position.Y + InWaterDepth;
        IsInWater = InWaterDepth > (IsInWater ? HipHeight : ChestHeight);
    }

    /// <summary>Returns the depth of a position below the surface in metres, or 0 if there is no water above it.</summary>
    public static float DepthAt(Vector3 place)
    {
        const float highest = 50;
        return PhysicsWorld.Ray(place + Vector3.UnitY * highest, -Vector3.UnitY, out var surface, highest, Layers.Mask("Water"))
            ? surface.Point.Y - place.Y : 0;
    }

    protected override void OnAdd(ICompOwner owner) => this.owner = (Controller)owner;

    protected override void OnClear()
    {
        IsInWater = false;
        InWaterDepth = 0;
        WaterSurfaceHeight = 0;
        checkTimer = 0;
    }
}

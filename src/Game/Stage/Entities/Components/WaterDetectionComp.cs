using Engine.Physics;

namespace Veyra.Stage.Entities;

/// Whether somebody is so deep in water that he swims.
public sealed class WaterDetectionComp : Comp, IUpdate
{
    const float CheckTimeout = 0.05f;

    /// Where the surface is when one begins to swim, and up to where it must sink before one stands again.
    internal const float ChestHeight = 1.25f, HipHeight = 1.0f;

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

    /// Now, for who can't wait.
    public void Check()
    {
        checkTimer = 0;
        InWaterDepth = DepthAt(owner.Transform.Position);
        if (InWaterDepth > 0)
            WaterSurfaceHeight = owner.Transform.Position.Y + InWaterDepth;
        IsInWater = InWaterDepth > (IsInWater ? HipHeight : ChestHeight);
    }

    /// Metres from there up to the surface; 0 where no water lies above.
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

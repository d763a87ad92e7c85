using Engine;
using Engine.Physics;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Whether somebody is so deep in water that he swims.
public sealed class WaterDetectionComp : Comp, IUpdate
{
    const float CheckTimeout = 0.05f;

    /// Where the surface is when one begins to swim, and up to where it must sink before one stands again.
    const float ChestHeight = 1.25f, HipHeight = 1.0f;

    Controller _owner = null!;
    int _waterLayerMask;
    float _checkTimer;

    public bool IsInWater { get; private set; }

    public float WaterSurfaceHeight { get; private set; }

    public float InWaterDepth { get; private set; }

    public void OnUpdate(float dt)
    {
        _checkTimer += dt;
        if (_checkTimer < CheckTimeout)
            return;
        _checkTimer = 0;
        var feet = _owner.Transform.Position;
        var above = feet + Vector3.UnitY * 50;
        if (!PhysicsWorld.Ray(above, -Vector3.UnitY, out var surface, 50, _waterLayerMask))
        {
            (IsInWater, InWaterDepth) = (false, 0);
            return;
        }
        WaterSurfaceHeight = surface.Point.Y;
        InWaterDepth = surface.Point.Y - feet.Y;
        IsInWater = InWaterDepth > (IsInWater ? HipHeight : ChestHeight);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        _owner = (Controller)owner;
        _waterLayerMask = Layers.Mask("Water");
    }

    protected override void OnClear() => (IsInWater, InWaterDepth, WaterSurfaceHeight, _checkTimer) = (false, 0, 0, 0);
}

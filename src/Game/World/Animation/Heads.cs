using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Finds the heads of people, whether they stand, sit or lie.</summary>
public static class Heads
{
    /// <summary>Distance in metres from the joint of the neck up to the middle of the head.</summary>
    const float AboveNeck = 0.14f;

    /// <summary>Returns the middle of the head, or null for a body without one.</summary>
    public static Vector3? FindHead(this LayerPlayer body) =>
        body.Bone("Head") is { } neck ? neck.Position + Vector3.UnitY * AboveNeck : null;
}

using Engine.Drawing;

namespace CitySim.Core;

/// <summary>
/// Moves the point from which culling distances are measured to the player's camera, but never far above street level, so that the streets
/// below a flying player are alive.
/// </summary>
[UpdateIn<MainThreadInitGroup>(Place.First)]
public sealed class CullPointSystem : GameSystem
{
    /// <summary>Greatest height of the point in metres above the sea, just above the highest street.</summary>
    const float Highest = 12;

    protected override void OnCreate() => Require<CullPointTag>();

    protected override void OnUpdate()
    {
        if (Camera.Main is { Transform.Position: var eye })
            World.CullPoint = eye with { Y = MathF.Min(eye.Y, Highest) };
    }
}

using Engine.Drawing;

namespace CitySim.Core;

/// The place from which distances are measured follows the player's camera, at the height of the streets: whoever flies over them has life
/// below him.
[UpdateIn<MainThreadInitGroup>(Place.First)]
public sealed class CullPointSystem : GameSystem
{
    /// Metres above the sea, over the highest street.
    const float Highest = 12;

    protected override void OnCreate() => Require<CullPointTag>();

    protected override void OnUpdate()
    {
        if (Camera.Main is { Transform.Position: var eye })
            World.Write<LocalTransform>(World.EntityOf<CullPointTag>()).Position = eye with { Y = MathF.Min(eye.Y, Highest) };
    }
}

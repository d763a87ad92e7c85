using Engine.Drawing;

namespace CitySim.Core;

/// The place from which distances are measured follows the player's camera.
[UpdateIn<MainThreadInitGroup>(Place.First)]
public sealed class CullPointSystem : GameSystem
{
    protected override void OnCreate() => Require<CullPointTag>();

    protected override void OnUpdate()
    {
        if (Camera.Main is { } camera)
            World.Write<LocalTransform>(World.EntityOf<CullPointTag>()).Position = camera.Transform.Position;
    }
}

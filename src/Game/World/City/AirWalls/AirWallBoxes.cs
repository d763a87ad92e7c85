using Engine.Assets;

namespace Veyra.World.City;

/// Where players may not go in a scene. Lies in `AirWalls/`.
public sealed class AirWallBoxes : DataAsset
{
    public AirWall[] Walls { get; private set; } = [];
}

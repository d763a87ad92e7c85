using Engine.Assets;

namespace Veyra.World.City;

/// <summary>The air walls of a scene, loaded from the folder <c>AirWalls</c>.</summary>
public sealed class AirWallBoxes : DataAsset
{
    public AirWall[] Walls { get; private set; } = [];
}

/*
 * Describes the light map of one entity; TileFile stores it only where it is set.
 */
using System.Numerics;

namespace Veyra.Stage.Streaming;

public sealed class LightMapInfo
{
    public bool enableCustomLightMap;
    public string texturePath = "";
    public string dirTexturePath = "";
    public Vector2 tiling;
    public Vector2 offset;
    public int index = -1;
}

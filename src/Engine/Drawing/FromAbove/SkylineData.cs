using Engine.Assets;

namespace Engine.Drawing;

/// From what the map from above is made.
public sealed class SkylineData : DataAsset
{
    public Vector2 Corner { get; private set; }

    public int Size { get; private set; }

    /// For each house: the middle's x and z, width, depth, turn in degrees and height.
    public float[] Houses { get; private set; } = [];

    /// X and z of each.
    public float[] Lamps { get; private set; } = [];

    public float[] ShopLights { get; private set; } = [];

    internal MapFromAbove MakeMap()
    {
        var map = new MapFromAbove(Corner, Size);
        foreach (var house in Houses.Chunk(6))
            map.AddHouse(new Vector2(house[0], house[1]), new Vector2(house[2], house[3]), house[4], house[5]);
        foreach (var lamp in Lamps.Chunk(2))
            map.AddLamp(new Vector2(lamp[0], lamp[1]));
        foreach (var light in ShopLights.Chunk(2))
            map.AddShopLight(new Vector2(light[0], light[1]));
        map.Finish();
        return map;
    }
}

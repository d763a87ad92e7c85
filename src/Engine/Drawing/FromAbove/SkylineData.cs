using Engine.Assets;

namespace Engine.Drawing;

/// <summary>The houses, lamps and lanes from which a MapFromAbove is made.</summary>
public sealed class SkylineData : DataAsset
{
    public Vector2 Corner { get; private set; }

    public int Size { get; private set; }

    /// <summary>Six numbers per house: x and z of its middle, width, depth, turn in degrees, height.</summary>
    public float[] Houses { get; private set; } = [];

    /// <summary>
    /// Six numbers per room that is open to the street: x and z of the middle of its front, width, depth, turn in degrees, height of its
    /// opening.
    /// </summary>
    public float[] Rooms { get; private set; } = [];

    /// <summary>X and z of each street lamp.</summary>
    public float[] Lamps { get; private set; } = [];

    /// <summary>X and z of each light of a shop window.</summary>
    public float[] ShopLights { get; private set; } = [];

    /// <summary>Four numbers per stretch of a lane: x and z of both ends.</summary>
    public float[] Lanes { get; private set; } = [];

    /// <summary>
    /// Makes the map of a part of the city. Workers limits the threads, with 0 for all cores. Lamps at the dark positions are left out.
    /// </summary>
    internal MapFromAbove MakeMap(Vector2 corner, int size, int workers, Vector3 sun = default, params Vector2[] dark)
    {
        // Distance in metres beyond which houses and lamps have no effect on the map.
        const float reach = 60;
        var least = corner - new Vector2(reach);
        var most = corner + new Vector2(size + reach);
        var map = new MapFromAbove(corner, size) { Workers = workers };
        for (var i = 0; i < Houses.Length; i += 6)
            if (IsNear(Houses, i))
                map.AddHouse(new Vector2(Houses[i], Houses[i + 1]), new Vector2(Houses[i + 2], Houses[i + 3]), Houses[i + 4],
                    Houses[i + 5]);
        for (var i = 0; i < Rooms.Length; i += 6)
            if (IsNear(Rooms, i))
                map.AddRoom(new Vector2(Rooms[i], Rooms[i + 1]), new Vector2(Rooms[i + 2], Rooms[i + 3]), Rooms[i + 4], Rooms[i + 5]);
        for (var i = 0; i < Lamps.Length; i += 2)
            if (IsNear(Lamps, i) && new Vector2(Lamps[i], Lamps[i + 1]) is var lamp
                && !Array.Exists(dark, place => Vector2.Distance(place, lamp) < 0.5f))
                map.AddLamp(lamp);
        for (var i = 0; i < ShopLights.Length; i += 2)
            if (IsNear(ShopLights, i))
                map.AddShopLight(new Vector2(ShopLights[i], ShopLights[i + 1]));
        for (var i = 0; i < Lanes.Length; i += 4)
            if (IsNear(Lanes, i) || IsNear(Lanes, i + 2))
                map.AddLane(new Vector2(Lanes[i], Lanes[i + 1]), new Vector2(Lanes[i + 2], Lanes[i + 3]));
        map.Finish(sun);
        return map;

        bool IsNear(float[] places, int at) => places[at] > least.X && places[at] < most.X && places[at + 1] > least.Y
            && places[at + 1] < most.Y;
    }
}

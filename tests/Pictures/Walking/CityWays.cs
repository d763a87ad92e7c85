/*
 * Supplies the walking tests with the city's plan, its way mesh joined from stored tiles, and
 * start and end points in front of its houses.
 */
using City;
using Core.Ways;
using Engine.Assets;

namespace PicturesTests.Walking;

/// <summary>Random routes between doors of the sample city, the same in every run.</summary>
static class CityWays
{
    const int Size = 1024, Columns = Size / WayGround.Size;

    internal static CityPlan Plan { get; } = CityPlan.Make(Size);

    internal static WayMesh Load(AssetStore content)
    {
        var map = new WayMap();
        // Counts x fastest: index i is the tile in column i % Columns and row i / Columns, so
        // index Columns is tile 0_1.
        var tiles = Enumerable.Range(0, Columns * Columns)
            .Select(i => content.LoadNow($"Scene/City/Navmesh/Tiles/{i % Columns}_{i / Columns}.bytes").Get<TextAsset>()!);
        Task.WaitAll(tiles.Select(tile => map.Add(WayGround.Read(tile.Bytes))));
        return map.Mesh;
    }

    /// <summary>Returns pairs of doorsteps at walking distance from each other.</summary>
    internal static IEnumerable<(Vector3 From, Vector3 To)> Pairs(int count)
    {
        // The fixed seed makes a shorter request a prefix of a longer one: Pairs(1) yields the
        // first pair of Pairs(50).
        var random = new Random(5);
        while (count > 0)
        {
            var from = Doorstep();
            var to = Doorstep();
            // Pairs under 60 m or over 260 m are dropped without lowering count, so the caller
            // still gets the full number.
            if (Vector3.Distance(from, to) is < 60 or > 260)
                continue;
            yield return (from, to);
            count--;
        }

        Vector3 Doorstep()
        {
            var house = Plan.Houses[random.Next(Plan.Houses.Count)];
            var place = house.Door;
            return new Vector3(place.X, 0.15f, place.Y);
        }
    }
}

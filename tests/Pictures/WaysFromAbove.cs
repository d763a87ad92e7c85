/*
 * Draws the city plan from straight above and checks the routes on the way. The ground of each
 * block is shown on its own, while houses, routes and doors are gathered in one Shaper and shown
 * as a single mesh at the end. A route that can't be completed fails the test before that mesh is
 * shown.
 */
using City.MeshKit;
using City.Streets;
using Core.Ways;
using Engine.Assets;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>Fifty walking routes (coral) from door (white) to door, round the houses (blue).</summary>
public class WaysFromAbove : PictureTest
{
    protected override void Build()
    {
        var mesh = CityWays.Load(AssetStore.Open("city", new ContentFolder(BuildContent())));
        var plan = CityWays.Plan;
        foreach (var block in plan.Streets.Blocks)
            Show(Ground.MakeBlock(block, Detail.Far), new Vector3(block.Middle.X, 0, block.Middle.Y));
        var map = new Shaper().With(0x6E8FA6);
        foreach (var house in plan.Houses)
        {
            // The facing turned by a quarter and scaled to half the width. A house of 10 by 8 that
            // faces (0, 1) gets (5, 0), so its strip runs from 5 left of the middle to 5 right of
            // it.
            var right = new Vector2(house.Facing.Y, -house.Facing.X) * (house.Size.X / 2);
            Ground.Strip(map, house.Middle - right, house.Middle + right, house.Size.Y / 2, 1);
        }
        foreach (var (from, to) in CityWays.Pairs(50))
        {
            var way = mesh.Find(from, to);
            Assert.True(way.IsComplete, $"There is no route from {from} to {to}.");
            map.With(Paints.Coral);
            // Equal neighbours are skipped, because a strip between them would have no length and
            // no direction.
            for (var i = 1; i < way.Corners.Length; i++)
                if (way.Corners[i] != way.Corners[i - 1])
                    Ground.Strip(map, Flat(way.Corners[i - 1]), Flat(way.Corners[i]), 0.9f, 2);
            foreach (var door in (ReadOnlySpan<Vector3>)[from, to])
                map.With(0xFFFFFF).Lathe(door with { Y = 3 }, 10, (2.2f, 0), (0, 0.1f));
        }
        Show(map.ToMesh());

        Graphics.Daylight = Daylight.Noon with { HazeDensity = 0, Sun = default, Above = new Vector3(.9f) };
        Camera.Background = Color32.Rgb(0xB9BCC6);
        Camera.Clear = ClearFlags.Color;
        Camera.FlatHeight = 840;
        Camera.Transform.Position = new Vector3(0, 200, 56);
        Camera.Transform.Rotation = Angles.ToRotation(new Vector3(90, 0, 0));
    }

    /// <summary>
    /// The plan's second axis is the world's Z, so the height is dropped: (3, 7, 5) becomes (3, 5).
    /// </summary>
    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}

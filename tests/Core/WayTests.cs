/*
 * Tests the search for routes over square tiles of ground, and the byte format of such a tile. Lay
 * makes a tile in row 0 from a function of the cell and adds it to the map; the tests then ask the
 * map or its mesh for a way and compare corners and completeness. Changes of the map take time, so
 * a test awaits Lay or Settle before it looks at the mesh. xUnit makes a new object for each case,
 * so the map starts empty.
 */
using System.Numerics;
using Core.Ways;

namespace CoreTests;

/// <summary>Two tiles side by side, free except for the walls that each test adds.</summary>
public class WayTests
{
    readonly WayMap map = new();

    [Theory]
    [InlineData("nothing", 2, true, true)]
    [InlineData("a wall with an end", 4, true, false)]
    [InlineData("a wall right across", 2, false, false)]
    [InlineData("a kerb", 2, true, true)]
    [InlineData("a quay", 2, false, false)]
    public async Task Routes_lead_round_obstacles(string between, int corners, bool isComplete, bool isFree)
    {
        // A cell is 0.25 wide: the wall at cell 160 is met at x = 40, and its end at cell 200 lies
        // at z = 50. A step of 15 can be walked, one of 60 cannot.
        await Lay(0, (x, z) => between switch
        {
            "a wall with an end" when x is 160 or 161 && z < 200 => WayGround.Closed,
            "a wall right across" when x == 160 => WayGround.Closed,
            "a kerb" when x >= 160 => 15,
            "a quay" when x >= 160 => 60,
            _ => 0,
        });
        // The second tile continues at the raised height, so the step at cell 160 stays the only
        // one.
        await Lay(1, (_, _) => (short)(between == "a kerb" ? 15 : between == "a quay" ? 60 : 0));
        var from = new Vector3(10, 0, 10);
        var to = new Vector3(100, 0, 12);
        var way = await map.Find(from, to);
        Assert.Equal(isComplete, way.IsComplete);
        Assert.Equal(corners, way.Corners.Length);
        Assert.Equal(isFree, map.Mesh.IsFree(from, to));
        Assert.Equal(from.X, way.Corners[0].X);
        // An incomplete route ends at the wall or at the quay, as near to the goal as possible.
        Assert.Equal(isComplete ? to.X : 40, way.Corners[^1].X, 0.01);
        // The route turns at both corners of the wall's end, which is two cells, or 0.5, thick.
        if (between == "a wall with an end")
            Assert.Equal([new Vector3(40, 0, 50), new Vector3(40.5f, 0, 50)], way.Corners[1..3]);
    }

    [Fact]
    public async Task Routes_avoid_a_parked_car_until_it_is_removed()
    {
        await Task.WhenAll(Lay(0, (_, _) => 0), Lay(1, (_, _) => 0));
        var from = new Vector3(50, 0, 30);
        var to = new Vector3(80, 0, 30);
        var car = new Outline([new(62, 29), new(66, 29), new(66, 31), new(62, 31)]);
        var number = map.Block(car);
        await Settle();
        var way = map.Mesh.Find(from, to);
        Assert.True(way.IsComplete && way.Corners.Length > 2 && !map.Mesh.IsFree(from, to));
        // Corners alone could keep their distance while a leg between them cuts through the car,
        // so points along each leg are checked.
        for (var share = 0f; share <= 1; share += 0.01f)
            for (var i = 1; i < way.Corners.Length; i++)
                if (Vector3.Lerp(way.Corners[i - 1], way.Corners[i], share) is var place)
                    Assert.True(car.DistanceTo(new Vector2(place.X, place.Z)) >= WayGround.BodyRadius);
        map.Free(number);
        await Settle();
        Assert.Equal([from, to], map.Mesh.Find(from, to).Corners);
    }

    [Fact]
    public async Task Tiles_can_be_loaded_and_unloaded()
    {
        var from = new Vector3(10, 0, 10);
        var to = new Vector3(100, 0, 10);
        Assert.Empty((await map.Find(from, to)).Corners);
        await Lay(0, (_, _) => 0);
        Assert.False((await map.Find(from, to)).IsComplete);
        await Lay(1, (_, _) => 0);
        Assert.True((await map.Find(from, to)).IsComplete);
        // The goal still has its tile, but without ground under the start there are no corners at
        // all.
        await map.Remove(0, 0);
        Assert.Empty((await map.Find(from, to)).Corners);
    }

    [Fact]
    public void Damaged_files_are_refused()
    {
        // Seven cells in a row share a height, so cell 7000 holds 7000 / 7 = 1000.
        var bytes = new WayGround(2, -3,
            [.. Enumerable.Range(0, WayGround.Cells * WayGround.Cells).Select(static i => (short)(i / 7))]).Write();
        var read = WayGround.Read(bytes);
        Assert.Equal((2, -3, 1000), (read.Column, read.Row, read.Heights[7000]));
        Assert.Throws<InvalidDataException>(() => WayGround.Read(bytes[..^5]));
        Assert.Throws<InvalidDataException>(() => WayGround.Read([1, .. bytes]));
        Assert.Throws<InvalidDataException>(() => WayGround.Read([.. bytes[..12], 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, .. bytes]));
    }

    /// <summary>
    /// Cells are stored row by row: i = z * Cells + x, so the remainder is x and the quotient z.
    /// </summary>
    Task Lay(int column, Func<int, int, short> heightAt) =>
        map.Add(new WayGround(column, 0,
            [.. Enumerable.Range(0, WayGround.Cells * WayGround.Cells).Select(i => heightAt(i % WayGround.Cells, i / WayGround.Cells))]));

    /// <summary>
    /// Adds the same tiles again and waits for them. Changes of the ground are made in order, so all earlier ones are done as well.
    /// </summary>
    Task Settle() => Task.WhenAll(Lay(0, (_, _) => 0), Lay(1, (_, _) => 0));
}

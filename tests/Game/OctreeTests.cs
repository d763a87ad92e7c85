/*
 * Tests three octrees by doing the same work with a plain dictionary or list and comparing the
 * results. PointOctree and BoundsOctree go through random additions and removals, and SparseOctree
 * is also checked for stopping a search early. Place supplies the random positions, and Same
 * compares ids regardless of their order.
 */
using System.Numerics;
using Engine.Drawing;

namespace GameTests;

/// <summary>Compares both octrees with a search through all elements, over many random changes.</summary>
public class OctreeTests
{
    /// <summary>
    /// The fixed seed gives the same sequence on every run, so a failure can be repeated.
    /// </summary>
    readonly Random random = new(7);

    [Fact]
    public void Points_are_found_by_their_place()
    {
        var tree = new PointOctree<int>(100, Vector3.Zero, 1);
        var places = new Dictionary<int, Vector3>();
        var found = new List<int>();
        for (var step = 0; step < 4000; step++)
        {
            var id = random.Next(400);
            // Coordinates reach up to 300 from zero in the first half and up to 30 in the second,
            // so points spread widely and then crowd together.
            var place = Place(step < 2000 ? 300 : 30);
            // An unknown id is added. A known one is removed in one case out of three and
            // otherwise moved, and the dictionary changes along with the tree.
            if (!places.ContainsKey(id))
                tree.Add(id, places[id] = place);
            else if (random.Next(3) == 0)
                Assert.Equal(places.Remove(id), tree.Remove(id));
            else
                tree.Move(id, places[id] = place, 0);
            if (step % 50 != 0)
                continue;
            var center = Place(100);
            var radius = (float)random.NextDouble() * 80;
            // The same list serves all three searches, so each must replace the earlier contents.
            tree.GetNearbyNonAlloc(center, radius, found);
            Same(places.Where(entry => Vector3.Distance(entry.Value, center) <= radius), found);
            var box = Bounds.Around(center, new Vector3(radius));
            tree.GetByBoundsNonAlloc(box, found);
            Same(places.Where(entry => box.Contains(entry.Value)), found);
            var ray = new Ray(center, Vector3.Normalize(Place(1)));
            tree.GetNearbyNonAlloc(ray, radius / 4, found);
            // With a direction of unit length, the cross product's length is the distance from the
            // ray. For radius 40, a point 50 along the ray and 6 beside it is expected, since 50 >
            // 40 and 6 <= 10. Points no farther along than the radius are left out on both sides
            // of the comparison.
            Same(places.Where(entry => Vector3.Dot(entry.Value - center, ray.Direction) > radius
                && Vector3.Cross(ray.Direction, entry.Value - center).Length() <= radius / 4),
                found.FindAll(id => Vector3.Dot(places[id] - center, ray.Direction) > radius));
        }
        Assert.Equal(places.Count, tree.Count);
        Same(places, tree.GetAll());
    }

    [Fact]
    public void Boxes_are_found_by_shapes_that_touch_them()
    {
        var tree = new BoundsOctree<int>(50, Vector3.Zero, 1, 1.25f);
        var boxes = new Dictionary<int, Bounds>();
        for (var id = 0; id < 500; id++)
            tree.Add(id, boxes[id] = Bounds.Around(Place(200), new Vector3(random.Next(1, 20))));
        // Every third box is taken out again, 167 of the 500. Remove is given the same box the id
        // was added with.
        for (var id = 0; id < 500; id += 3)
            Assert.True(boxes.Remove(id, out var box) && tree.Remove(id, box));
        for (var i = 0; i < 100; i++)
        {
            // The size can be 0, so a search with a mere point is covered too.
            var wanted = Bounds.Around(Place(200), new Vector3(random.Next(60)));
            var found = new List<int>();
            tree.GetColliding(found, wanted);
            Same(boxes.Where(entry => entry.Value.Touches(wanted)), found);
            Assert.Equal(found.Count > 0, tree.IsColliding(wanted));
        }
    }

    [Fact]
    public void A_search_ends_when_the_callback_returns_false()
    {
        var tree = new SparseOctree(16);
        var things = Enumerable.Range(0, 300).Select(_ => new Thing { Place = Place(100) }).ToList();
        things.ForEach(tree.AddItem);
        // The tree cannot notice that a thing has moved; UpdatePosition has to be called after the
        // change.
        foreach (var thing in things)
            thing.Place = Place(100);
        things.ForEach(tree.UpdatePosition);
        Assert.Equal(things.Count(thing => thing.Place.Length() <= 60), tree.QueryAll(Vector3.Zero, 60).Count);
        var calls = 0;
        // The callback returns true four times and false on the fifth call. The box covers all 300
        // things, so a search that ignored the result would call it 300 times.
        tree.IterRange(Bounds.Around(Vector3.Zero, new Vector3(500)), _ => ++calls < 5);
        Assert.Equal(5, calls);
        things.ForEach(tree.RemoveItem);
        Assert.Empty(tree.QueryAll(Vector3.Zero, 1000));
    }

    /// <summary>
    /// Each coordinate lies between -range and range: with range 100, a random 0.75 gives 50.
    /// </summary>
    Vector3 Place(float range) => new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 2
        * range;

    static void Same<T>(IEnumerable<KeyValuePair<int, T>> expected, IEnumerable<int> found) =>
        Assert.Equal(expected.Select(entry => entry.Key).Order(), found.Order());

    sealed class Thing : IOctreeItem
    {
        public Vector3 Place;

        public Vector3 GetPosition() => Place;
    }
}

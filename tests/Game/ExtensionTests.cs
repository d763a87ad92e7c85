/*
 * Tests extension methods for vectors, colours, bounds, scene objects and physics queries. Pure
 * calculations are rows of Values, each with a result and what is expected, which one theory
 * compares after rounding. The tests of scene objects build small trees below root, which is new
 * for each test.
 */
using System.Numerics;
using Core;
using Engine;
using Engine.Drawing;
using Engine.Physics;
using EngineTests;

namespace GameTests;

/// <summary>Operations that only content and tools call, each with the cases in which it is easily wrong.</summary>
public sealed class ExtensionTests
{
    /// <summary>
    /// With the origin they span a triangle on the ground with two sides of 4. The point (3, 9, 3)
    /// is outside it, as 3 + 3 is more than 4, but inside the square; its height of 9 doesn't
    /// count.
    /// </summary>
    static readonly Vector3 corner = new(4, 0, 0), far = new(0, 0, 4);

    readonly SceneObject root = new("A");

    /// <summary>
    /// Angles take the short way: halfway from 350 to 10 is 360, not 180. Vector3X.Lerp limits its
    /// factors to 0 and 1, so 2, -1 and 0.5 give 2, 0 and 1, but Vector4X.Lerp goes beyond the end.
    /// Grid rounds halves to the even number: 2.5 to 2 and 3.5 to 4. DistanceLabel ignores height,
    /// rounds 0.75 to 1 and stops at 127. Inflate changes the whole size, so -1 makes 2 into 1.
    /// </summary>
    public static TheoryData<object?, object?> Values => new()
    {
        { Vector3X.LerpAngle(new Vector3(350, 10, 0), new Vector3(10, 350, 90), 0.5f), new Vector3(360, 0, 45) },
        { Vector3X.Lerp(default, new Vector3(2), [2, -1, 0.5f]), new Vector3(2, 0, 1) },
        { Vector4X.Lerp(default, Vector4.One, [2, 2, 2, 2]), new Vector4(2) },
        { ColorX.Lerp(Color.Black, Color.White, [2, 0.5f, -1, 1]).GetHexFromRGBA(), "#FF8000FF" },
        { Vector3.One.Grid(new Vector3(2.5f, 3.5f, -0.5f)), new Vector3(2, 4, 0) },
        { new Vector3(1, 2, 3).Div(0.0000005f), default(Vector3) },
        { default(Vector3).DistanceLabel(new Vector3(3, 100, 4)), 5 },
        { default(Vector3).DistanceLabel(new Vector3(0.75f, 0, 0)), 1 },
        { default(Vector3).DistanceLabel(new Vector3(200, 0, 0)), 127 },
        { corner.PointInTriangle(default, corner, far), true },
        { new Vector3(3, 9, 3).PointInTriangle(default, corner, far), false },
        { new Vector3(3, 9, 3).PointInQuad(default, corner, corner + far, far), true },
        { Bounds.Around(Vector3.One, new Vector3(2, 4, 6)).Rotate(Angles.ToRotation(new Vector3(0, 0, 180))),
            Bounds.Around(Vector3.One, new Vector3(2, 4, 6)) },
        { Bounds.Around(Vector3.One, new Vector3(2, 4, 6)).Inflate(-1), Bounds.Around(Vector3.One, new Vector3(1, 3, 5)) },
    };

    /// <summary>
    /// The rows are made when the test runs and not when tests are listed.
    /// </summary>
    [Theory]
    [MemberData(nameof(Values), DisableDiscoveryEnumeration = true)]
    public void Values_are_mixed_measured_and_rounded(object? found, object? expected) => Assert.Equal(Rounded(expected), Rounded(found));

    [Theory]
    [InlineData(0, VehiclePromimityDirection.Front)]
    [InlineData(44, VehiclePromimityDirection.Front)]
    [InlineData(46, VehiclePromimityDirection.Right)]
    [InlineData(-100, VehiclePromimityDirection.Left)]
    [InlineData(170, VehiclePromimityDirection.Rear)]
    public void A_place_is_on_one_side_of_a_vehicle(float angle, VehiclePromimityDirection side)
    {
        var (vehicle, place) = (root.Transform, new SceneObject("place").Transform);
        // The vehicle is turned by 70 degrees, so a method that used world directions would fail.
        vehicle.LocalAngles = new Vector3(0, 70, 0);
        place.Position = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, 70 + angle, 0)));
        Assert.Equal(side, place.GetProximityDirection(vehicle));
        // The front half is wider than the front side: at 46 degrees the place is on the right and
        // still in front.
        Assert.Equal(MathF.Abs(angle) < 90, place.IsInFront(vehicle));
    }

    [Fact]
    public void A_copy_keeps_its_parts_and_refers_to_them()
    {
        var door = new SceneObject("B", root.Transform);
        var knob = new SceneObject("C", door.Transform) { Tag = "Knob" };
        door.Add<Watcher>().Watched = knob.Transform;
        // Two numbers suffice; z stays 0. Four are too many and throw, as the last line checks for
        // the scale.
        door.Transform.SetLocalPosition([1, 2]);
        var copy = door.Clone();
        Assert.Equal("A/B/C", knob.GetPath());
        Assert.Same(root.Transform, copy.Transform.Parent);
        Assert.Equal(new Vector3(1, 2, 0), copy.Transform.LocalPosition);
        var part = copy.RecursiveFindChild("C")!;
        Assert.Equal(("Knob", true), (part.Tag, part != knob));
        // The copied component refers to the knob of the copy and not to the original one.
        Assert.Same(part.Transform, copy.Get<Watcher>()!.Watched);
        copy.SetLayerRecursively(7);
        // The layer reaches the children of the copy, but the original keeps 0.
        Assert.Equal((7, 0), (part.Layer, knob.Layer));
        Assert.Same(door.Transform, root.Transform.TransformFindFirstChildByName("B"));
        Assert.Throws<ArgumentException>(() => door.Transform.SetLocalScale([1, 2, 3, 4]));
    }

    [Fact]
    public void Neighbours_are_those_that_touch_the_box()
    {
        var loop = new GameLoop(new ManualClock());
        foreach (var x in new[] { 0f, 1.5f, 4 })
        {
            var thing = new SceneObject($"{x}");
            thing.Transform.Position = new Vector3(x, 0, 0);
            thing.Add<BoxCollider>();
            thing.Add<Watcher>();
        }
        // One step runs before the query, so that physics knows the new colliders.
        loop.Step();
        var found = PhysicsExtension.GetNeighborsType<Watcher>(default, new Vector3(1.2f), Quaternion.Identity, Layers.All,
            TriggerRule.Include, isTrigger: false);
        // The centre at 1.5 lies beyond the reach of 1.2, so that thing is found by its collider.
        // The names are sorted, because the order of the results isn't part of the test.
        Assert.Equal(["0", "1.5"], found.Select(static one => one!.Object.Name).Order());
    }

    /// <summary>Rotations leave rounding errors, so vectors are compared to three digits.</summary>
    static object? Rounded(object? value) => value switch
    {
        Vector3 vector => Vector3.Round(vector * 1000),
        Bounds box => (Vector3.Round(box.Min * 1000), Vector3.Round(box.Max * 1000)),
        _ => value,
    };

    /// <summary>
    /// Serves as a reference to follow in the copy test and as the type to search for among the
    /// neighbours.
    /// </summary>
    sealed class Watcher : Component
    {
        public Transform? Watched;
    }
}

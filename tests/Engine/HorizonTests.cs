/*
 * Checks which boxes a horizon reports as visible from a camera, given a map of houses and rooms
 * seen from above. Each test fills a map, calls Look for a number of frames so that the horizon
 * can settle, and then asks Sees about boxes standing on the ground. Look has to be called again
 * after the camera has moved or turned.
 */
using System.Numerics;
using Engine.Drawing;
using Engine;

namespace EngineTests;

public class HorizonTests
{
    /// <summary>A house of 10 m spans the view, 40 m ahead. Beside it stands an open car park of the same height.</summary>
    [Fact]
    public void Houses_hide_things_behind_them_up_to_roof_height()
    {
        var map = new MapFromAbove(new Vector2(-256, -256), 512);
        // Centre and size put this house at x from -200 to 0 and z from 35 to 45; the open one
        // continues from 0 to 200.
        map.AddHouse(new Vector2(-100, 40), new Vector2(200, 10), 0, 10);
        map.AddHouse(new Vector2(100, 40), new Vector2(200, 10), 0, 10, isOpen: true);
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 2, 0);
        var horizon = new Horizon();
        for (var frame = 0; frame < 20; frame++)
            horizon.Look(map, camera);

        // From 2 m, the line over the roof's front edge is at 2 + 8 × 80 / 35, about 20 m, when it
        // reaches z = 80. That hides a height of 3 m, but not one of 40 m.
        Assert.False(Sees(-30, 3, 80), "A car behind the house must be hidden.");
        Assert.True(Sees(-30, 40, 80), "A tower behind the house must be visible.");
        Assert.True(Sees(-30, 3, 20), "A car in front of the house must be visible.");
        Assert.True(Sees(-30, 10, 40), "The house itself must be visible.");
        Assert.True(Sees(30, 3, 80), "A car behind the open car park must be visible.");

        camera.Transform.Position = new Vector3(0, 60, 0);
        // A single frame has to be enough here, as things that come into view must not appear
        // late.
        horizon.Look(map, camera);
        Assert.True(Sees(-30, 3, 80), "A car behind the house must be visible from a roof.");

        bool Sees(float x, float height, float z) => horizon.Sees(Bounds.Around(new Vector3(x, height / 2, z), new Vector3(4, height, 4)));
    }

    /// <summary>A house of 20 m has a room that is open towards a street of 20 m, with houses on the other side.</summary>
    [Fact]
    public void From_a_room_only_things_in_its_open_front_are_visible()
    {
        var map = new MapFromAbove(new Vector2(-256, -256), 512);
        map.AddHouse(new Vector2(0, -6), new Vector2(200, 12), 0, 20);
        map.AddRoom(Vector2.Zero, new Vector2(6, 7), 0, 3);
        map.AddHouse(new Vector2(-50, 26), new Vector2(100, 12), 0, 10);
        var camera = new SceneObject("camera").Add<Camera>();
        camera.FieldOfView = 90;
        camera.Transform.Position = new Vector3(0, 1.7f, -5);
        var horizon = new Horizon();
        // The ceiling ends the view at a slope of 1.3 / 5 = 0.26, below the roof opposite at 8.3 /
        // 25 = 0.33, so even a tower of 80 m stays hidden behind that house.
        var things = new (string Name, float X, float Z, float Height, float Turn, bool IsSeen)[]
        {
            ("a chair in the room", 2, -3, 1, 0, true), ("a car before the door", 0, 8, 2, 0, true),
            ("a car far along the street", 60, 8, 2, 60, false),
            ("the front opposite", -10, 21, 10, 0, true), ("a tower behind it", -30, 90, 80, 0, false),
            ("a car in the gap beside it", 20, 60, 2, 0, true),
            ("a yard behind the room", 10, -40, 5, 180, false), ("a house at the side", 60, -30, 20, 90, false),
        };
        foreach (var thing in things)
        {
            // The camera turns towards each thing, so that the walls hide it and not the edge of
            // the picture.
            camera.Transform.Rotation = Angles.ToRotation(new Vector3(0, thing.Turn, 0));
            for (var frame = 0; frame < 20; frame++)
                horizon.Look(map, camera);
            Assert.True(thing.IsSeen == horizon.Sees(Bounds.Around(new Vector3(thing.X, thing.Height / 2, thing.Z),
                new Vector3(2, thing.Height, 2))),
                thing.Name);
        }
    }
}

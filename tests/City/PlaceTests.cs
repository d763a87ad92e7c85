/*
 * Checks the places of the 1024 m city against the trees, houses and two-wheelers around them. The
 * first test joins the plan with the text of the teleport table by the id of the place, so it
 * judges the spot that this table gives. The second test stays within the plan.
 */
using System.Globalization;
using System.Numerics;
using City;
using City.Maps;
using City.Props;

namespace CityTests;

/// <summary>The places that players visit, in the plan of the city.</summary>
public class PlaceTests
{
    static readonly string[] ridden = ["Bicycle", "Scooter", "Motorbike"];

    /// <summary>Players who travel to a place arrive before its door. The camera is up to 4 m behind them.</summary>
    [Fact]
    public void No_tree_stands_between_the_camera_and_a_player_who_arrives_at_a_place()
    {
        var plan = CityPlan.Make(1024);
        var trees = plan.Things.Where(static thing => Array.Exists(Tree.Street, tree => tree.Name == thing.Model)).ToList();
        // Lines without exactly three columns are dropped. A missing id gives an empty group, so
        // Single below fails for a missing id as well as for a repeated one.
        var rows = Garages.Teleports(1024).Split('\n').Select(static row => row.Split(',')).Where(static row => row.Length == 3)
            .ToLookup(static row => row[0], static row => row[1]);
        foreach (var place in plan.Places)
        {
            var at = rows[$"{place.Id}"].Single().Split(' ')
                .Select(static number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();
            var back = Vector3.Transform(-Vector3.UnitZ, Angles.ToRotation(new Vector3(0, place.Heading, 0)));
            // Samples 0.2 m apart with a radius of 0.5 m overlap, so no tree on the line slips
            // between them.
            for (var away = 0f; away <= 4; away += 0.2f)
                Assert.DoesNotContain(trees, tree =>
                    Vector2.Distance(new(tree.Place.X, tree.Place.Z), new(at[0] + back.X * away, at[2] + back.Z * away)) < 0.5f);
        }
    }

    [Fact]
    public void Every_place_has_a_door_in_its_house_and_no_two_wheeler_before_it()
    {
        var plan = CityPlan.Make(1024);
        foreach (var place in plan.Places)
        {
            // The door is a flat point: its Y holds the world's Z.
            var door = plan.Houses[place.House].Door;
            Assert.True(Vector2.Distance(door, new(place.Door.X, place.Door.Z)) < 0.1f, $"{place} is beside its door at {door}.");
            Assert.DoesNotContain(plan.Vehicles, thing => ridden.Contains(thing.Model) && Vector3.Distance(thing.Place, place.Door) < 4.5f);
        }
    }
}

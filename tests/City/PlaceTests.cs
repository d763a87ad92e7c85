using System.Numerics;
using City;

namespace CityTests;

/// <summary>The places that players visit, in the plan of the city.</summary>
public class PlaceTests
{
    static readonly string[] ridden = ["Bicycle", "Scooter", "Motorbike"];

    [Fact]
    public void Every_place_has_a_door_in_its_house_and_no_two_wheeler_before_it()
    {
        var plan = CityPlan.Make(1024);
        foreach (var place in plan.Places)
        {
            var door = plan.Houses[place.House].Door;
            Assert.True(Vector2.Distance(door, new(place.Door.X, place.Door.Z)) < 0.1f, $"{place} is beside its door at {door}.");
            Assert.DoesNotContain(plan.Vehicles, thing => ridden.Contains(thing.Model) && Vector3.Distance(thing.Place, place.Door) < 4.5f);
        }
    }
}

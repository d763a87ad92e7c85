/*
 * Compares what players see who enter the same street at different times. Look builds a whole
 * city, lets it run and describes its parked cars and resting people as texts, so that sets from
 * separate worlds can be compared. It redirects the static city clock, which Dispose sets back for
 * other tests.
 */
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using Core;
using Engine.Entities;

namespace CityTests;

public sealed class SharedStreetTests : IDisposable
{
    /// <summary>
    /// Two players enter the street, the second half a minute after the first. Both see the same parked cars, and the same people on seats,
    /// at windows and in groups, except for the few who have left meanwhile.
    /// </summary>
    [Fact]
    public void Players_who_arrive_at_different_times_see_the_same_street()
    {
        const double hour = 5000;
        // At 25 frames a second, 750 frames take 30 s, so the first player looks at about the
        // moment when the second arrives.
        var first = Look(hour, frames: 750);
        var second = Look(hour + 30, frames: 2);
        var another = Look(hour + 4000, frames: 2);
        Assert.True(second.Cars.Count > 20 && second.People.Count > 20, $"{second.Cars.Count} cars, {second.People.Count} people");
        Assert.True(Shared(first.Cars, second.Cars) > 0.85f, $"{Shared(first.Cars, second.Cars):P0} of the cars are the same.");
        Assert.True(Shared(first.People, second.People) > 0.6f, $"{Shared(first.People, second.People):P0} of the people are the same.");
        Assert.True(Shared(first.Cars, another.Cars) < 0.7f, "The parked cars never change.");
    }

    public void Dispose() => CityClock.Now = static () => Time.Now;

    /// <summary>
    /// The share is measured against the second set. An empty second set gives 0 instead of a
    /// division by zero.
    /// </summary>
    static float Shared(HashSet<string> first, HashSet<string> second) => second.Count(first.Contains) / (float)Math.Max(second.Count, 1);

    static (HashSet<string> Cars, HashSet<string> People) Look(double hour, int frames)
    {
        using var city = new DrivenCity(1024, 0);
        var begin = Time.Now;
        // The clock must be set before the people are added and the city runs, so that they depend
        // on the given hour and not on the test's own time.
        CityClock.Now = () => hour + Time.Now - begin;
        city.World.SetConfig(new TrafficParkingConfig { ParkedShare = 0.45f });
        city.AddPeople(3000);
        city.Run(frames);
        var parking = city.World.Single<RoadMap>().Parking;
        // A car counts as the same if the same model stands at the same place.
        var cars = Enumerable.Range(0, city.Graph.Places.Length).Where(place => !parking.CarAt(place).IsNone)
            .Select(place => $"{place}: {city.World.Read<CarModelComponent>(parking.CarAt(place)).Value}").ToHashSet();
        var people = new HashSet<string>();
        // Walking people are left out. Places are rounded to whole metres to forgive small shifts,
        // and the exact scale helps to tell neighbours apart.
        foreach (var rows in city.World.Query().All<StateComponent, LocalTransform>())
            foreach (var i in rows)
                if (rows.Read<StateComponent>()[i].ActionState is ActionState.Talking or ActionState.Sitting or ActionState.Idle
                    && rows.Read<LocalTransform>()[i] is var place)
                    people.Add($"{rows.Read<StateComponent>()[i].ActionState} "
                        + $"{place.Position.X:0} {place.Position.Z:0} {place.Scale:0.000}");
        return (cars, people);
    }
}

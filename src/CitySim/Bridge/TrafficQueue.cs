using CitySim.Core;
using CitySim.Traffic;
using CitySim.Traffic.Avoidance;
using Engine.Physics;

namespace CitySim.Bridge;

/// <summary>Tells drivers of the game whether a vehicle ahead only waits for its turn, so that they wait behind it.</summary>
public static class TrafficQueue
{
    /// <summary>
    /// Returns whether this is part of a vehicle whose driver has a reason to wait, such as a light, a crosswalk or others ahead.
    /// </summary>
    public static bool Contains(Collider collider)
    {
        var vehicle = collider.Body?.Object ?? collider.Object;
        return vehicle.Get<CarMarker>() is { Waits: true }
            || vehicle.Get<CityBody>() is { Owner.IsNone: false, World: var world, Owner: var car } && world.Exists(car)
                && world.TryRead<TrafficStuckInfoComponent>(car, out var stuck) && stuck.AnnoyedSince == 0 && world.IsOn<HasDriverTag>(car);
    }
}

using CitySim.Core;
using CitySim.Roads;

namespace CitySim.Traffic.Parking;

/// <summary>Moves vehicles that were left on the road and block it to a parking place at the kerb.</summary>
[UpdateIn<SpawnerGroup>]
public sealed class TowingSystem : GameSystem
{
    /// <summary>Seconds between two searches for cars to tow away.</summary>
    const double Pause = 1;

    /// <summary>Seconds for which a vehicle must have blocked the road.</summary>
    const double Patience = 15;

    /// <summary>Distance in metres from the player within which no vehicle is moved.</summary>
    const float Near = 25;

    /// <summary>Greatest distance in metres to the new place.</summary>
    const float Farthest = 80;

    double nextLook;

    protected override void OnCreate()
    {
        Require<RoadMap>();
        Require<CullPointTag>();
    }

    /// <summary>Measures anew, because nobody was blocked while the city was paused.</summary>
    protected override void OnStartRunning()
    {
        foreach (var marker in CarMarker.Running)
            marker.BlocksSince = 0;
    }

    protected override void OnUpdate()
    {
        if (Time.Now < nextLook)
            return;
        nextLook = Time.Now + Pause;
        var center = World.CullPoint;
        foreach (var marker in CarMarker.Running)
            if (marker.BlocksSince > 0 && Time.Now - marker.BlocksSince > Patience && marker.Transform.Position is var from
                && Vector3.Distance(from, center) > Near && !PoolEntitySystem.IsSeen(from) && FindPlace(from) is { } place)
            {
                marker.BlocksSince = 0;
                MetrovaEvent.SendEvent(CityEvents.VehicleTowed, marker, place);
                return;
            }
    }

    /// <summary>Returns the nearest free place that the player doesn't see, or null.</summary>
    LocalTransform? FindPlace(Vector3 from)
    {
        var roads = World.Single<RoadMap>();
        var places = roads.Graph.Places;
        var (best, nearest) = (-1, Farthest);
        for (var i = 0; i < places.Length; i++)
            if (places[i].Area < 0 && Vector3.Distance(places[i].Position, from) is var away && away < nearest
                && roads.Parking.IsFree(i) && !PoolEntitySystem.IsSeen(places[i].Position))
                (best, nearest) = (i, away);
        if (best < 0)
            return null;
        var end = roads.PlaceAt(places[best].WayIn, roads.Distances.Of(places[best].WayIn)[^1]);
        return new LocalTransform(end.Position, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(end.Direction.X, end.Direction.Z), 0, 0));
    }
}

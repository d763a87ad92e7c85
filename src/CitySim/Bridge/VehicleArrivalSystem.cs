using CitySim.Traffic;
using CitySim.Transit;

namespace CitySim.Bridge;

/// <summary>
/// Removes cars of the traffic in the place of a vehicle that the game has just created, for example because another player took it from
/// their own traffic.
/// </summary>
[UpdateIn<FrameEndGroup>(Place.First)]
public sealed class VehicleArrivalSystem : GameSystem
{
    readonly List<Entity> covered = [];
    Query cars = null!;

    protected override void OnCreate() => cars = Query().All<TrafficTag, LocalTransform, BoundsComponent>();

    protected override void OnUpdate()
    {
        foreach (var marker in CarMarker.Running)
            if (marker.TakeNew())
                FindCovered(marker);
        foreach (var car in covered)
            World.System<PlayerEnterCarStatePresenter>().TakeAway(car);
        covered.Clear();
    }

    void FindCovered(CarMarker marker)
    {
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var bounds = rows.Read<BoundsComponent>();
            foreach (var i in rows)
            {
                var ahead = Vector3.Transform(new Vector3(0, 0, bounds[i].Extents.Z), transforms[i].Rotation);
                if (marker.Covers(transforms[i].Position, ahead, bounds[i].Extents.X / 2))
                    covered.Add(TrafficWagonComponent.FirstOf(World, rows.Entities[i]));
            }
        }
    }
}

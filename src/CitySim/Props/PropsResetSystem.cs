using CitySim.Traffic;
using Engine.Drawing;

namespace CitySim.Props;

/// <summary>
/// Restores objects that were knocked over when the player sees neither their place nor the fallen part, and the place is free.
/// </summary>
[UpdateIn<DestroyGroup>]
public sealed class PropsResetSystem : GameSystem
{
    /// <summary>Least number of seconds after the hit.</summary>
    const double TimerToRestore = 10;

    readonly List<Entity> due = [];
    Query broken = null!, cars = null!;

    protected override void OnCreate()
    {
        Require(broken = Query().All<PropsComponent>());
        cars = Query().All<TrafficTag, BoundsComponent, LocalTransform>();
    }

    protected override void OnUpdate()
    {
        foreach (var rows in broken)
            foreach (var i in rows)
            {
                ref readonly var props = ref rows.Read<PropsComponent>()[i];
                if (IsBelowCar(props.Body.Transform.Position))
                    props.Body.IsThere = false;
                if (Time.Now - props.BrokeAt < TimerToRestore || Graphics.Sees(props.Prop.Surroundings)
                    || Graphics.Sees(Bounds.Around(props.Body.Transform.Position, new Vector3(6))) || IsTaken(props.Prop)
                    || IsNearOthers(props.Body.Transform.Position))
                    continue;
                due.Add(rows.Entities[i]);
            }
        foreach (var entity in due)
        {
            World.System<PropsDamageSystem>().Restore(World.Read<PropsComponent>(entity));
            World.Destroy(entity);
        }
        due.Clear();
    }

    /// <summary>Returns whether another player is near, who may see the fallen object.</summary>
    static bool IsNearOthers(Vector3 place)
    {
        const float near = 50;
        foreach (var person in RuntimeEntityAuthoring.Running)
            if (person is { IsLocalPlayer: false, Type: NpcType.Player }
                && Vector3.DistanceSquared(person.Transform.Position, place) < near * near)
                return true;
        return false;
    }

    /// <summary>Returns whether a standing car is on top of the object, which would keep the car from getting free.</summary>
    static bool IsBelowCar(Vector3 place)
    {
        foreach (var marker in CarMarker.Running)
            if (marker.SpeedOverGround.LengthSquared() < 1 && marker.Touches(place, 0))
                return true;
        return false;
    }

    bool IsTaken(in Prop prop)
    {
        const float room = 0.3f;
        foreach (var marker in CarMarker.Running)
            if (prop.IsMetBy(new GroundBox(marker), room: room))
                return true;
        foreach (var rows in cars)
            foreach (var i in rows)
                if (prop.IsMetBy(new GroundBox(rows.Read<LocalTransform>()[i], rows.Read<BoundsComponent>()[i]), room: room))
                    return true;
        return false;
    }
}

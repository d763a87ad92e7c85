using CitySim.Traffic;
using CitySim.Traffic.Collisions;
using CitySim.Traffic.Wheels;

namespace CitySim.Props;

/// Whatever a heavy or fast enough vehicle is about to hit lets go of the ground, so that the blow throws it over. What a car
/// has come to lie on gives way too, or it would never get down again.
[UpdateIn<FixedStepGroup>]
public sealed class PropsDamageSystem : GameSystem
{
    /// Kilograms times metres a second from which it does.
    const float BreakMassSpeedProduct = 1000;

    /// Metres that a car's wheels are above the foot of what carries it. Kerbs are lower.
    const float Lifted = 0.16f;

    readonly HashSet<int> broken = [];
    readonly List<PropBody> all = [], free = [];
    readonly List<(GroundBox Box, Vector3 Velocity)> strong = [];
    Query pushed = null!;

    PropLights lights = null!;

    protected override void OnCreate()
    {
        Require<PropMap>();
        lights = new PropLights(World);
        pushed = Query().All<VehicleOutput, CarCollisionComponent, BoundsComponent>();
    }

    protected override void OnUpdate()
    {
        foreach (var marker in CarMarker.Running)
            if (marker.SpeedOverGround.Length() * marker.Mass >= BreakMassSpeedProduct)
                strong.Add((new GroundBox(marker), marker.SpeedOverGround));
            else if (marker.IsLoose)
                Meet(new GroundBox(marker), default, Lifted);
        // The traffic keeps to its lanes, until somebody pushes it out of them.
        foreach (var rows in pushed)
            foreach (var i in rows)
                if (rows.Read<VehicleOutput>()[i].Chassis.Body is var body
                    && body.Velocity.Length() * body.Mass >= BreakMassSpeedProduct)
                    strong.Add((new GroundBox(new LocalTransform(body.Position, body.Rotation),
                        rows.Read<BoundsComponent>()[i]), body.Velocity));
        foreach (var (box, velocity) in strong)
            Meet(box, velocity);
        strong.Clear();
    }

    protected override void OnStartRunning() => SetThere(true);

    protected override void OnStopRunning() => SetThere(false);

    protected override void OnDestroy()
    {
        foreach (var body in all)
            body.Destroy();
    }

    /// Those that lie about.
    void SetThere(bool isThere)
    {
        foreach (var body in all)
            if (!free.Contains(body))
                body.IsThere = isThere;
    }

    /// It is whole again.
    internal void Restore(in PropsComponent props)
    {
        broken.Remove(props.Prop.Number);
        props.Body.IsThere = false;
        if (props.Prop.Kind.HasSignals)
            lights.Switch(props.Prop.Position, work: true);
        free.Add(props.Body);
        MetrovaEvent.SendEvent(CityEvents.PropStands, props.Prop);
    }

    /// What stands there, if the vehicle is so high above its foot.
    void Meet(in GroundBox box, Vector3 velocity, float lift = float.MinValue)
    {
        ref readonly var map = ref World.Single<PropMap>();
        // Within the next two steps, so that what lets go in time is still hit.
        var way = velocity * (2 * Time.StepLength);
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
                foreach (ref readonly var prop in map.Near(box.Place.Position, x, z))
                    if (prop.IsMetBy(box, way) && box.Place.Position.Y - prop.Position.Y > lift && broken.Add(prop.Number))
                        Break(prop, velocity == default ? prop.Position - box.Place.Position : velocity);
    }

    void Break(in Prop prop, Vector3 blow)
    {
        var kind = prop.Kind;
        var at = free.FindIndex(body => body.Kind == kind);
        if (at < 0)
            all.Add(new PropBody(kind));
        var body = at < 0 ? all[^1] : free[at];
        if (at >= 0)
            free.RemoveAt(at);
        // Its tile lets go of it first, or both would be in the same place.
        MetrovaEvent.SendEvent(CityEvents.PropBreaks, prop);
        body.LetGo(prop, blow);
        if (kind.HasSignals)
            lights.Switch(prop.Position, work: false);
        World.Add(World.Create(), new PropsComponent(prop, body, Time.Now));
    }
}

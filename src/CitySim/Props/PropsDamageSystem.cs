using CitySim.Traffic;
using CitySim.Traffic.Collisions;
using CitySim.Traffic.Wheels;

namespace CitySim.Props;

/// <summary>
/// Releases street objects just before a heavy or fast vehicle hits them, so that they are knocked over. Objects on which a car has come to
/// lie are released as well, so that the car gets free.
/// </summary>
[UpdateIn<FixedStepGroup>]
public sealed class PropsDamageSystem : GameSystem
{
    /// <summary>Least product of mass and speed, in kg·m/s, with which a vehicle knocks objects over.</summary>
    const float BreakMassSpeedProduct = 1000;

    /// <summary>Height in metres of a car above the foot of an object from which it lies on the object. Kerbs are lower.</summary>
    const float Lifted = 0.16f;

    readonly HashSet<int> broken = [];
    readonly List<PropBody> all = [], free = [];
    readonly List<(GroundBox Box, Vector3 Velocity, Vector3 Way, bool IsReported)> strong = [];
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
        // Looks two physics steps ahead, so that an object is released before the collision.
        var ahead = 2 * Time.StepLength;
        foreach (var marker in CarMarker.Running)
            if (marker.Reported is { } told)
            {
                // Only the client that moves the vehicle knows what it hits, so that all players see the same things fall.
                if (told.Fastest.Length() * marker.Mass >= BreakMassSpeedProduct)
                    strong.Add((new GroundBox(new LocalTransform(told.From, told.Turn), marker.Center, marker.Size / 2), told.Fastest,
                        told.To - told.From + told.Velocity * ahead, true));
            }
            else if (marker.SpeedOverGround.Length() * marker.Mass >= BreakMassSpeedProduct)
                strong.Add((new GroundBox(marker), marker.SpeedOverGround, marker.SpeedOverGround * ahead, false));
            else if (marker.IsLoose)
                Meet(new GroundBox(marker), default, default, Lifted);
        // Cars of the traffic can only hit objects after they were pushed out of their lanes.
        foreach (var rows in pushed)
            foreach (var i in rows)
                if (rows.Read<VehicleOutput>()[i].Chassis.Body is var body
                    && body.Velocity.Length() * body.Mass >= BreakMassSpeedProduct)
                    strong.Add((new GroundBox(new LocalTransform(body.Position, body.Rotation),
                        rows.Read<BoundsComponent>()[i]), body.Velocity, body.Velocity * ahead, false));
        foreach (var (box, velocity, way, isReported) in strong)
            Meet(box, velocity, way, isReported: isReported);
        strong.Clear();
    }

    protected override void OnStartRunning() => SetThere(true);

    protected override void OnStopRunning() => SetThere(false);

    protected override void OnDestroy()
    {
        foreach (var body in all)
            body.Destroy();
    }

    /// <summary>Activates or deactivates the bodies of all objects that were knocked over.</summary>
    void SetThere(bool isThere)
    {
        foreach (var body in all)
            if (!free.Contains(body))
                body.IsThere = isThere;
    }

    /// <summary>Puts an object back in its place.</summary>
    internal void Restore(in PropsComponent props)
    {
        broken.Remove(props.Prop.Number);
        props.Body.IsThere = false;
        if (props.Prop.Kind.HasSignals)
            lights.Switch(props.Prop.Position, work: true);
        free.Add(props.Body);
        MetrovaEvent.SendEvent(CityEvents.PropStands, props.Prop);
    }

    /// <summary>
    /// Breaks the objects that the vehicle meets on its way, if its height above their foot is more than <paramref name="lift"/>.
    /// </summary>
    void Meet(in GroundBox box, Vector3 velocity, Vector3 way, float lift = float.MinValue, bool isReported = false)
    {
        ref readonly var map = ref World.Single<PropMap>();
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
                foreach (ref readonly var prop in map.Near(box.Place.Position, x, z))
                    if (prop.IsMetBy(box, way) && box.Place.Position.Y - prop.Position.Y > lift && broken.Add(prop.Number))
                        Break(prop, velocity == default ? prop.Position - box.Place.Position : velocity, isReported);
    }

    void Break(in Prop prop, Vector3 blow, bool isReported)
    {
        var kind = prop.Kind;
        var at = free.FindIndex(body => body.Kind == kind);
        if (at < 0)
            all.Add(new PropBody(kind));
        var body = at < 0 ? all[^1] : free[at];
        if (at >= 0)
            free.RemoveAt(at);
        // The tile has to remove the object first, otherwise there would be two in the same place.
        MetrovaEvent.SendEvent(CityEvents.PropBreaks, prop);
        body.LetGo(prop, blow, passesCars: isReported);
        if (kind.HasSignals)
            lights.Switch(prop.Position, work: false);
        World.Add(World.Create(), new PropsComponent(prop, body, Time.Now));
    }
}

namespace CitySim.Props;

/// Whatever a heavy or fast enough vehicle is about to hit lets go of the ground, so that the blow throws it over.
[UpdateIn<FixedStepGroup>]
public sealed class PropsDamageSystem : GameSystem
{
    /// Kilograms times metres a second from which it does.
    const float BreakMassSpeedProduct = 1000;

    readonly HashSet<int> broken = [];
    readonly List<PropBody> all = [], free = [];

    PropLights lights = null!;

    protected override void OnCreate()
    {
        Require<PropMap>();
        lights = new PropLights(World);
    }

    protected override void OnUpdate()
    {
        foreach (var marker in CarMarker.Running)
            if (marker.SpeedNow.Length() * marker.Mass >= BreakMassSpeedProduct)
                Meet(marker);
    }

    protected override void OnDestroy()
    {
        foreach (var body in all)
            body.Destroy();
    }

    /// It is whole again.
    internal void Restore(in PropsComponent props)
    {
        broken.Remove(props.Prop.Number);
        props.Body.Rest();
        if (props.Prop.Kind.HasSignals)
            lights.Switch(props.Prop.Position, work: true);
        free.Add(props.Body);
        MetrovaEvent.SendEvent(CityEvents.PropStands, props.Prop);
    }

    void Meet(CarMarker marker)
    {
        ref readonly var map = ref World.Single<PropMap>();
        var place = marker.Transform.Position;
        for (var x = -1; x <= 1; x++)
            for (var z = -1; z <= 1; z++)
                foreach (ref readonly var prop in map.Near(place, x, z))
                    if (WillTouch(marker, prop) && broken.Add(prop.Number))
                        Break(prop);
    }

    static bool WillTouch(CarMarker marker, in Prop prop)
    {
        var end = prop.End;
        return marker.WillTouch(prop.Position, prop.Kind.Radius, Time.StepLength) || end != default
            && (marker.WillTouch(prop.Position + end, prop.Kind.Radius, Time.StepLength)
                || marker.WillTouch(prop.Position - end, prop.Kind.Radius, Time.StepLength));
    }

    void Break(in Prop prop)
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
        body.LetGo(prop);
        if (kind.HasSignals)
            lights.Switch(prop.Position, work: false);
        World.Add(World.Create(), new PropsComponent(prop, body, Time.Now));
    }
}

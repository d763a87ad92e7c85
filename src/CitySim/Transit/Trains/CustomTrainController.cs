using CitySim.Traffic;

namespace CitySim.Transit.Trains;

/// <summary>
/// Drives a train of scene objects round a loop and stops where people wait. It is a component of the first car. The traffic sees each car
/// by its marker.
/// </summary>
public sealed class CustomTrainController : Behaviour
{
    /// <summary>Greatest speed in metres per second.</summary>
    const float MaxSpeed = 5;

    /// <summary>Acceleration in m/s².</summary>
    const float Acceleration = 5;

    /// <summary>Deceleration in m/s².</summary>
    const float Deceleration = 3;

    /// <summary>Seconds from the stop until the doors open.</summary>
    const double Delay = 1;

    EntityWorld world = null!;
    Entity entity;
    double haltsSince;
    int next;

    public LoopTrack Track { get; private set; } = null!;

    public IReadOnlyList<TrainStation> Stations { get; private set; } = [];

    public IReadOnlyList<TrainCrossing> Crossings { get; set; } = [];

    public IReadOnlyList<SceneObject> Wagons { get; private set; } = [];

    /// <summary>Distance in metres from the middle of one car to the next.</summary>
    public float WagonOffset { get; private set; }

    public float Speed { get; private set; }

    /// <summary>Distance in metres of the first car along the track.</summary>
    public float Distance { get; private set; }

    /// <summary>Whether the train stands at a station.</summary>
    public bool IsHalting { get; private set; }

    /// <summary>Entity that represents the train and its passengers in the simulation.</summary>
    public Entity Entity => entity;

    public void Begin(EntityWorld city, LoopTrack track, float length,
        IReadOnlyList<SceneObject> wagons, IReadOnlyList<TrainStation> stations, int capacity)
    {
        (world, Track, Wagons, Stations, WagonOffset) = (city, track, wagons, stations, length);
        entity = city.Create();
        city.Add<LocalTransform>(entity);
        city.Add<CustomStopComponent>(entity);
        city.Add<TrafficPublicIdleComponent>(entity);
        city.Add(entity, new CarCapacityComponent(capacity));
        city.Add(entity, new TrafficTemplate(new CarKind { Doors = [new Vector3(1.8f, 0, 0)] }));
        foreach (var car in (ReadOnlySpan<SceneObject>)[Object, .. wagons])
            if (car.Get<CarMarker>() == null)
                car.Add<CarMarker>().Size = new Vector3(2.4f, 3, length);
        Place();
    }

    /// <summary>Requests green lights at crossings until the last car has passed.</summary>
    protected override void Update()
    {
        if (Track == null || !world.Exists(entity))
            return;
        foreach (var crossing in Crossings)
            if (world.Single<RoadMap>().Graph.GetLight(crossing.Light).TriggerDistance is var reach
                && (Track.Wrap(crossing.Distance - Distance) < reach
                    || Track.Wrap(Distance - crossing.Distance) < reach + Wagons.Count * WagonOffset))
                world.System<LightHandlerTriggerLightSystem>().Trigger(crossing.Light);
    }

    protected override void FixedUpdate()
    {
        if (Track == null || !world.Exists(entity))
            return;
        if (IsHalting)
            Halt();
        else
            Drive(Time.StepLength);
    }

    void Drive(float seconds)
    {
        var left = Stations.Count == 0 ? float.PositiveInfinity : Track.Wrap(Stations[next].Distance - Distance);
        // Greatest speed from which the train can still stop at the station.
        var most = MathF.Min(MaxSpeed, MathF.Sqrt(2 * Deceleration * left));
        Speed = Math.Clamp(Speed + Acceleration * seconds, 0, most);
        Distance = Track.Wrap(Distance + MathF.Min(Speed * seconds, left));
        Place();
        if (left > 0.05f)
            return;
        (Speed, IsHalting, haltsSince) = (0, true, Time.Now);
        world.Write<CustomStopComponent>(entity).StopNode = Stations[next].StopNode;
    }

    void Halt()
    {
        if (Time.Now < haltsSince + Delay)
            return;
        if (double.IsFinite(haltsSince))
        {
            world.System<TrafficPublicIdleSystem>().Halt(entity);
            haltsSince = double.NegativeInfinity;
        }
        else if (world.Read<TrafficPublicIdleComponent>(entity).StationState == StationState.Default)
        {
            IsHalting = false;
            next = (next + 1) % Stations.Count;
            Distance = Track.Wrap(Distance + 0.1f);
        }
    }

    /// <summary>Places each car with both ends on the track, so that the cars follow each other exactly.</summary>
    void Place()
    {
        Put(Object, Distance);
        for (var i = 0; i < Wagons.Count; i++)
            Put(Wagons[i], Distance - (i + 1) * WagonOffset);
        world.Write<LocalTransform>(entity) = new LocalTransform(Transform.Position, Transform.Rotation);

        void Put(SceneObject car, float distance)
        {
            var (front, back) = (Track.At(distance + WagonOffset / 4), Track.At(distance - WagonOffset / 4));
            car.Transform.SetPose((front + back) / 2, Angles.Looking(front - back, Vector3.UnitY));
        }
    }
}

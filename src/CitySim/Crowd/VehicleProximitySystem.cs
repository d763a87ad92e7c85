namespace CitySim.Crowd;

/// Whoever sees a vehicle of the players come at him leaps aside. It has those whom it meets from behind, and the slow.
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>]
public sealed class VehicleProximitySystem : GameSystem
{
    /// Metres a second from which somebody is in danger, and from which he looks farther.
    const float LeastSpeed = 1.4f, Fast = 13.9f;

    /// Metres before a slow vehicle and before a fast one, and beside both, in which they notice it.
    const float Near = 7, Far = 15, Beside = 0.5f;

    /// Who looks the way that it goes doesn't see it: cosine of the angle between both.
    const float Unaware = 0.3f;

    /// Seconds that a leap takes, and metres a second.
    const double Leap = 0.55;
    const float LeapSpeed = 3.6f;

    Query people = null!;

    protected override void OnCreate() => Require(people = Query().All<StateComponent, VehicleProximityComp, LocalTransform>());

    protected override void OnUpdate()
    {
        foreach (var marker in CarMarker.Running)
            if (marker.Velocity.LengthSquared() > LeastSpeed * LeastSpeed)
                Warn(marker);
        foreach (var rows in people)
        {
            var alerts = rows.Read<VehicleProximityComp>();
            foreach (var i in rows)
                if (alerts[i].Until > Time.Now)
                {
                    ref var place = ref rows.Write<LocalTransform>()[i];
                    var way = alerts[i].DodgingDirection;
                    place.Position += way * (LeapSpeed * Time.Delta);
                    place.Rotation = Quaternion.Slerp(place.Rotation, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0),
                        MathF.Min(12 * Time.Delta, 1));
                    if (rows.Has<PedestrianMovementSettings>())
                        rows.Write<PedestrianMovementSettings>()[i].CurrentMovementSpeed = LeapSpeed;
                }
        }
    }

    void Warn(CarMarker marker)
    {
        var speed = marker.Velocity.Length();
        var way = marker.Velocity / speed;
        var aside = Vector3.Normalize(new Vector3(way.Z, 0, -way.X));
        var length = marker.Size.Z / 2 + (speed < Fast ? Near : Far);
        var middle = marker.Transform.ToWorld(marker.Center);
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var states = rows.Read<StateComponent>();
            foreach (var i in rows)
            {
                var to = transforms[i].Position - middle;
                if (to.LengthSquared() > length * length || !CanLeap(states[i]) || rows.Read<VehicleProximityComp>()[i].Until > Time.Now)
                    continue;
                var side = Vector3.Dot(to, aside);
                if (Vector3.Dot(to, way) > 0 && MathF.Abs(side) < marker.Size.X / 2 + Beside && MathF.Abs(to.Y) < 2
                    && Vector3.Dot(Vector3.Transform(Vector3.UnitZ, transforms[i].Rotation), way) < Unaware)
                    rows.Write<VehicleProximityComp>()[i] = new()
                        { DodgingDirection = aside * (side < 0 ? -1 : 1), Until = Time.Now + Leap };
            }
        }
    }

    /// Who sits or lies is up too late.
    static bool CanLeap(in StateComponent state) => state.ActionState is ActionState.MovingToNextTargetPoint or ActionState.CrossingTheRoad
        or ActionState.ScaryRunning or ActionState.WaitForGreenLight or ActionState.Talking;
}

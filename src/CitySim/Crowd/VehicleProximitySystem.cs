namespace CitySim.Crowd;

/// <summary>Lets people jump aside for players' vehicles that they see coming. A vehicle from behind isn't noticed.</summary>
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>]
public sealed class VehicleProximitySystem : GameSystem
{
    /// <summary>Speed in metres per second from which a vehicle is dangerous.</summary>
    const float LeastSpeed = 1.4f;

    /// <summary>Speed in metres per second from which people notice a vehicle farther away.</summary>
    const float Fast = 13.9f;

    /// <summary>Distance in metres ahead of a slow vehicle within which people notice it.</summary>
    const float Near = 7;

    /// <summary>Distance in metres ahead of a fast vehicle within which people notice it.</summary>
    const float Far = 15;

    /// <summary>Distance in metres beside the vehicle's path within which people jump.</summary>
    const float Beside = 0.5f;

    /// <summary>Cosine of the angle between a person's view and the vehicle's direction above which the person doesn't see it.</summary>
    const float Unaware = 0.3f;

    /// <summary>Seconds that a jump takes.</summary>
    const double Leap = 0.55;
    /// <summary>Speed of a jump in metres per second.</summary>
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

    /// <summary>Returns whether the person can jump. People who sit or lie can't get up in time.</summary>
    static bool CanLeap(in StateComponent state) => state.ActionState is ActionState.MovingToNextTargetPoint or ActionState.CrossingTheRoad
        or ActionState.ScaryRunning or ActionState.WaitForGreenLight or ActionState.Talking;
}

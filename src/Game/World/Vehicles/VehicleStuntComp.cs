using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// <summary>Reports the local player's stunts by car or motorbike to the server: jumps, near misses and tailgating.</summary>
public sealed class VehicleStuntComp : VehicleComp, IUpdate
{
    /// <summary>Speed in kilometres per hour that a jump or near miss needs.</summary>
    const float LeastSpeed = 60;

    /// <summary>Speed in kilometres per hour that the car ahead needs for tailgating.</summary>
    const float LeastAhead = 10;

    /// <summary>Seconds in the air for a jump, and between two reports of it.</summary>
    const float Leap = 0.5f;

    /// <summary>Seconds without a collision after which a near miss counts.</summary>
    const float Unhurt = 0.7f;

    /// <summary>Seconds between two searches for cars nearby.</summary>
    const float BetweenLooks = 0.1f;

    /// <summary>Seconds between two reports of tailgating.</summary>
    const float BetweenExhausts = 0.5f;

    /// <summary>Distance in metres after which the same car can count as a near miss again.</summary>
    const float Gone = 40;

    /// <summary>Boxes in the car's local space, in metres, that contain the centre of another car beside or ahead of it.</summary>
    static readonly Vector3 besideMin = new(-4.1f, -1, -5), besideMax = new(4.1f, 3, 7), aheadMin = new(-1.9f, -1, 3.5f), aheadMax =
        new(1.9f, 3, 9.5f);

    static readonly Capsule around = Capsule.Sphere(8);
    static readonly int cars = Layers.Mask("NpcCar", "Car", "RemoteCar");
    static readonly Collider[] found = new Collider[24];

    /// <summary>Cars nearby that have already counted as a near miss.</summary>
    readonly List<RigidBody> missed = [];

    float inAir, sinceLeap, sinceLook, sinceExhaust, sinceMiss = -1;

    void IUpdate.OnUpdate(float dt)
    {
        if (OwnerVehicle.Driver is not { EntityType: EntityType.Player }
            || OwnerVehicle.VehiclePrefabConfig.vehicleType is not (VehicleType.Car or VehicleType.Motorcycle))
            return;
        CountLeap(dt);
        if (sinceMiss >= 0 && (sinceMiss += dt) > Unhurt)
        {
            sinceMiss = -1;
            if (OwnerVehicle.speed > LeastSpeed)
                Tell(GameEvent.PassBy, 0);
        }
        sinceExhaust += dt;
        if ((sinceLook += dt) < BetweenLooks || OwnerVehicle.speed < LeastAhead)
            return;
        sinceLook = 0;
        LookAround();
    }

    /// <summary>Cancels a near miss that has ended in a collision.</summary>
    public void OnVehicleCollisionWithVehicle() => sinceMiss = -1;

    void CountLeap(float dt)
    {
        var engine = OwnerVehicle.VehicleEngineComp;
        if (engine.IsALLWheelGrounded())
            inAir = sinceLeap = 0;
        else if (engine.IsAllWheelUnGrounded())
        {
            inAir += dt;
            sinceLeap += dt;
        }
        if (inAir <= Leap || sinceLeap < Leap || OwnerVehicle.speed <= LeastSpeed)
            return;
        sinceLeap = 0;
        Tell(GameEvent.Leap, (long)inAir);
    }

    void LookAround()
    {
        var self = OwnerVehicle.Transform;
        for (var i = missed.Count - 1; i >= 0; i--)
            if (missed[i].Alive() is not { } car || Vector3.DistanceSquared(car.Position, self.Position) > Gone * Gone)
                missed.RemoveAt(i);
        var count = PhysicsWorld.Overlap(around, self.Position, found, cars);
        foreach (var collider in found.AsSpan(0, count))
        {
            if (collider.Body is not { } body || ReferenceEquals(body, OwnerVehicle.rb))
                continue;
            var place = self.ToLocal(body.Position);
            if (IsWithin(place, besideMin, besideMax) && !missed.Contains(body))
            {
                missed.Add(body);
                if (sinceMiss < 0)
                    sinceMiss = 0;
            }
            if (sinceExhaust > BetweenExhausts && IsWithin(place, aheadMin, aheadMax) && body.Velocity.Length() * 3.6f > LeastAhead
                && Vector3.Dot(body.Transform.Forward, self.Forward) > 0.5f)
            {
                sinceExhaust = 0;
                Tell(GameEvent.EatTailpipeGas, 0);
            }
        }
        Array.Clear(found, 0, count);

        static bool IsWithin(Vector3 place, Vector3 min, Vector3 max) => place == Vector3.Clamp(place, min, max);
    }

    static void Tell(GameEvent what, long seconds) => NetCmd.UploadGameEvent(new UploadGameEventReq { Event = what, Duration = seconds });
}

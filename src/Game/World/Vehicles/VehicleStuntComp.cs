using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// Tells the server of leaps, near misses, and of who drives close behind another car. Only for the local player at the wheel.
public sealed class VehicleStuntComp : VehicleComp, IUpdate
{
    /// Kilometres an hour: of this car for a leap or a near miss, of the one whose exhaust it breathes.
    const float LeastSpeed = 60, LeastAhead = 10;

    /// Seconds: in the air for a leap and between two reports of it, without a crash for a near miss, between two looks around.
    const float Leap = 0.5f, Unhurt = 0.7f, BetweenLooks = 0.1f, BetweenExhausts = 0.5f;

    /// Metres to a car from which on it can be missed once more.
    const float Gone = 40;

    /// Metres from its middle: boxes in which another car's middle lies when it is close beside it, or close ahead.
    static readonly Vector3 besideMin = new(-4.1f, -1, -5), besideMax = new(4.1f, 3, 7), aheadMin = new(-1.9f, -1, 3.5f), aheadMax =
        new(1.9f, 3, 9.5f);

    static readonly Capsule around = Capsule.Sphere(8);
    static readonly int cars = Layers.Mask("NpcCar", "Car", "RemoteCar");
    static readonly Collider[] found = new Collider[24];

    /// Cars that count as missed already.
    readonly List<RigidBody> missed = [];

    float inAir, sinceLeap, sinceLook, sinceExhaust, sinceMiss = -1;

    void IUpdate.OnUpdate(float dt)
    {
        if (OwnerVehicle.Driver is not { EntityType: EntityType.Player } || !OwnerVehicle.IsCarVehicle())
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

    /// What ends in a crash was no near miss.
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

using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>A strong NPC stops a slow car with both hands.</summary>
public sealed class HumanDodgeStopCarState : HumanReflexSubState
{
    /// <summary>Distance in metres from the NPC at which the car stands still.</summary>
    const float Reach = 0.75f;

    /// <summary>Deceleration of the car in metres per second squared.</summary>
    const float Strength = 9;

    public Vehicle? Vehicle { get; set; }

    public override void OnEnter()
    {
        base.OnEnter();
        if (Vehicle.Alive() is { } vehicle)
            Face(vehicle.Transform.Position - Owner.Transform.Position);
        PlayOnce(Key.ReactionStopCar);
    }

    public override void OnUpdate(float deltaTime)
    {
        // Only the client that controls the car slows it down.
        if (Vehicle.Alive() is { } vehicle && vehicle.VehicleCollisionHandlerComp.IsLocalVehicle())
            Hold(vehicle);
        base.OnUpdate(deltaTime);
    }

    public override void OnExit()
    {
        Vehicle = null;
        base.OnExit();
    }

    void Hold(Vehicle vehicle)
    {
        var velocity = vehicle.rb.Velocity;
        var place = vehicle.Transform.ToLocal(Owner.Transform.Position);
        var body = vehicle.VehicleCollisionHandlerComp.Body;
        var towards = Vector3.Dot(velocity, vehicle.Transform.Forward) * MathF.Sign(place.Z);
        if (towards <= 0 || place.X < body.Min.X - 0.5f || place.X > body.Max.X + 0.5f)
            return;
        var gap = (place.Z > 0 ? place.Z - body.Max.Z : body.Min.Z - place.Z) - Reach;
        var most = MathF.Sqrt(2 * Strength * MathF.Max(gap, 0));
        if (towards > most)
            vehicle.rb.Velocity = velocity * (most / towards);
    }
}

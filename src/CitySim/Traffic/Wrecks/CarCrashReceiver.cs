using CitySim.Damage;
using Engine.Physics;

namespace CitySim.Traffic.Wrecks;

/// On the solid of a car near the player: whatever drives into it does harm.
public sealed class CarCrashReceiver : Component, ICollisionReceiver
{
    /// Metres a second that do none, and the harm of each beyond them.
    const float Harmless = 2.8f, Harm = 5;

    const double Pause = 0.5;

    double hurtAgainAt;

    void ICollisionReceiver.OnCollisionEnter(in Contact contact)
    {
        if (contact.Other.Alive()?.Body.Alive() is not { IsKinematic: false } other || Time.Now < hurtAgainAt
            || Get<CityBody>() is not { Owner.IsNone: false } body || DefaultWorldUtils.DefaultWorld is not { } world)
            return;
        var speed = MathF.Abs(Vector3.Dot(contact.Velocity, contact.Normal));
        // A bin that rolls against it is no crash.
        if (speed < Harmless || other.Mass < 300)
            return;
        hurtAgainAt = Time.Now + Pause;
        CarHits.Hit(world, body.Owner, (int)((speed - Harmless) * Harm), contact.Point, Vector3.Normalize(contact.Velocity),
            other.Get<CarMarker>()?.Faction ?? FactionType.None);
    }
}

using Engine.Physics;

namespace CitySim.Traffic.Collisions;

/// On the body of a car near the player: keeps what hit it until the simulation asks.
sealed class CarContacts : Component, ICollisionReceiver
{
    static readonly List<(Entity Car, Contact Contact)> met = [];

    CityBody body = null!;

    /// Those since it was asked last.
    internal static void TakeAll(List<(Entity Car, Contact Contact)> taken)
    {
        taken.AddRange(met);
        met.Clear();
    }

    void ICollisionReceiver.OnCollisionEnter(in Contact contact)
    {
        if (!body.Owner.IsNone)
            met.Add((body.Owner, contact));
    }

    protected override void OnEnable() => body = Object.Get<CityBody>()!;
}

using Engine.Physics;

namespace CitySim.Traffic.Collisions;

/// <summary>Collects the collisions of a car's body until the simulation takes them.</summary>
sealed class CarContacts : Component, ICollisionReceiver
{
    static readonly List<(Entity Car, Contact Contact)> met = [];

    CityBody body = null!;

    /// <summary>Moves all collisions since the last call into the list.</summary>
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

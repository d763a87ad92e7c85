using System.Numerics;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// <summary>Reports the contacts of the collider on the same object.</summary>
public sealed class TriggerCallback : Component, ITriggerReceiver, ICollisionReceiver
{
    public event Action<Collider>? TriggerEnter, TriggerExit;

    /// <summary>Contacts with objects that have a rigid body.</summary>
    public event Action<Collider>? ColliderEnter, ColliderExit;

    void ITriggerReceiver.OnTriggerEnter(Collider other) => TriggerEnter?.Invoke(other);

    void ITriggerReceiver.OnTriggerExit(Collider other) => TriggerExit?.Invoke(other);

    void ICollisionReceiver.OnCollisionEnter(in Contact contact) => ColliderEnter?.Invoke(contact.Other);

    void ICollisionReceiver.OnCollisionExit(Collider own, Collider other) => ColliderExit?.Invoke(other);
}

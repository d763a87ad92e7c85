using System.Numerics;
using Engine.Physics;

namespace Veyra.Stage.Effects;

/// Passes on who touches the collider beside it.
public sealed class TriggerCallback : Component, ITriggerReceiver, ICollisionReceiver
{
    public event Action<Collider>? TriggerEnter, TriggerExit;

    /// On what has a rigid body.
    public event Action<Collider>? ColliderEnter, ColliderExit;

    void ITriggerReceiver.OnTriggerEnter(Collider other) => TriggerEnter?.Invoke(other);

    void ITriggerReceiver.OnTriggerExit(Collider other) => TriggerExit?.Invoke(other);

    void ICollisionReceiver.OnCollisionEnter(in Contact contact) => ColliderEnter?.Invoke(contact.Other);

    void ICollisionReceiver.OnCollisionExit(Collider own, Collider other) => ColliderExit?.Invoke(other);
}

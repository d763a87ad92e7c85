namespace Engine.Physics;

/// <summary>
/// Implemented by components on the object of a rigid body to receive its collisions. Two colliders count as one contact, even if they
/// touch in several places.
/// </summary>
public interface ICollisionReceiver
{
    void OnCollisionEnter(in Contact contact);

    /// <summary>Called in each physics step after the first, while the body is awake.</summary>
    void OnCollisionStay(in Contact contact) { }

    /// <summary>Called when the colliders no longer touch. The other one may have been destroyed.</summary>
    void OnCollisionExit(Collider own, Collider other) { }
}

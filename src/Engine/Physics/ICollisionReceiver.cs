namespace Engine.Physics;

/// For components on the object of a moving body. Two colliders that touch in several places touch once.
public interface ICollisionReceiver
{
    void OnCollisionEnter(in Contact contact);

    /// In each physics step after the first, while the body is awake.
    void OnCollisionStay(in Contact contact) { }

    /// The other one may be destroyed.
    void OnCollisionExit(Collider own, Collider other) { }
}

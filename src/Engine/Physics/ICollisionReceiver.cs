namespace Engine.Physics;

/// For components on the object of a moving body.
public interface ICollisionReceiver
{
    /// When two begin to touch. The velocity is the other's as seen from here, before they met.
    void OnCollisionEnter(Collider other, Vector3 velocity);
}

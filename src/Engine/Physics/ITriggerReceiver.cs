namespace Engine.Physics;

/// For components on the object of a trigger or of what enters one; of a moving body, on the body's object.
public interface ITriggerReceiver
{
    void OnTriggerEnter(Collider other) { }

    /// In each physics step, from the one after the entry on.
    void OnTriggerStay(Collider other) { }

    /// Also when one of the two is disabled or destroyed.
    void OnTriggerExit(Collider other) { }
}

namespace Engine.Physics;

/// <summary>
/// Implemented by components on the object of a trigger, or of a collider that enters one. If the collider belongs to a rigid body, the
/// component must be on the object of that body.
/// </summary>
public interface ITriggerReceiver
{
    void OnTriggerEnter(Collider other) { }

    /// <summary>Called in each physics step after the one in which the collider entered.</summary>
    void OnTriggerStay(Collider other) { }

    /// <summary>Called when the collider leaves, and also when one of the two is disabled or destroyed.</summary>
    void OnTriggerExit(Collider other) { }
}

/*
 * Passes its ClientTp row to ClientTpManager.Travel when the player's own capsule enters the
 * trigger; other colliders, or a missing row, have no effect.
 */
using Engine.Physics;
using Veyra.Config;

namespace Veyra.Play.Activities;

/// <summary>Transports the player who enters the trigger.</summary>
public sealed class ClientTpMono : Component, ITriggerReceiver
{
    internal ClientTp? Point { get; set; }

    void ITriggerReceiver.OnTriggerEnter(Collider other)
    {
        if (Point is { } point && other == PlayerManager.Controller?.Capsule)
            ClientTpManager.Travel(point).Forget();
    }

    void ITriggerReceiver.OnTriggerExit(Collider other) { }
}

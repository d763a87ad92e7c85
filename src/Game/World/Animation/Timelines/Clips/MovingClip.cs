using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>
/// Base of clips that move the local player from the current position to a target. Other players are moved by their own clients.
/// </summary>
abstract class MovingClip : TimelineBehaviour
{
    (Vector3 Place, Quaternion Turn)? origin;

    public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
    {
        if ((bound as SceneObject)?.Get<PlayerController>() is not { } player || FindTarget(player) is not { } target)
            return;
        var (place, turn) = origin ??= (player.Transform.Position, player.Transform.Rotation);
        var share = Math.Clamp(time / duration, 0, 1);
        player.Motor.SetPositionAndRotation(Vector3.Lerp(place, target.Place, share), Quaternion.Lerp(turn, target.Turn, share));
    }

    /// <summary>Returns the target's current pose, or null while it is unknown. Called each frame, since the target may move.</summary>
    protected abstract (Vector3 Place, Quaternion Turn)? FindTarget(PlayerController player);

    protected static (Vector3 Place, Quaternion Turn)? Of(Transform? target) =>
        target.Alive() is { } alive ? (alive.Position, alive.Rotation) : null;
}

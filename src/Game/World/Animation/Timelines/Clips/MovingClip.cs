using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// Carries the local player from where he is to somewhere else while the clip plays. Others go where their own games have them.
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

    /// Null until it is known. It may move meanwhile.
    protected abstract (Vector3 Place, Quaternion Turn)? FindTarget(PlayerController player);

    protected static (Vector3 Place, Quaternion Turn)? Of(Transform? target) =>
        target.Alive() is { } alive ? (alive.Position, alive.Rotation) : null;
}

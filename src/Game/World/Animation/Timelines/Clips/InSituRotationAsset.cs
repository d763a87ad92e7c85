/*
 * Adds a small turn at each clip frame, so the total angle grows with the time played and the
 * clip's weight. Settings are read from the asset each time, so changes act on a running clip.
 * Nothing turns the body back at the end.
 */
using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Animation;

/// <summary>Turns a character on the spot.</summary>
public sealed class InSituRotationAsset : TimelineClipAsset
{
    public RotationAxis axis = RotationAxis.YAxis;
    public RotationDirection direction;

    /// <summary>Speed in degrees per second.</summary>
    public float speed;

    public enum RotationAxis { XAxis, YAxis, ZAxis }

    public enum RotationDirection { Clockwise, Anticlockwise }

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new InSituRotationClip(this);

    sealed class InSituRotationClip(InSituRotationAsset asset) : TimelineBehaviour
    {
        public override void OnClipFrame(object? bound, float time, float duration, float weight, float deltaTime)
        {
            // Bodies that belong to a PedController are left alone.
            if (bound is not SceneObject body || body.GetInParents<NetEntity>() is Peds.PedController)
                return;
            var axis = asset.axis switch
            {
                RotationAxis.XAxis => Vector3.UnitX, RotationAxis.ZAxis => Vector3.UnitZ, _ => Vector3.UnitY,
            };
            // Speed 90 at weight 1 and a deltaTime of 0.1 gives 9 degrees, or -9 if anticlockwise.
            var angle = asset.speed * weight * deltaTime * (asset.direction == RotationDirection.Clockwise ? 1 : -1);
            var turn = Quaternion.CreateFromAxisAngle(axis, angle * Angles.ToRadians);
            // The turn is the right factor, so it is about the body's own axis. A player is turned
            // through its Motor, other bodies directly.
            if (body.Get<PlayerController>() is { } player)
                player.Motor.SetRotation(player.Transform.Rotation * turn);
            else
                body.Transform.LocalRotation *= turn;
        }
    }
}

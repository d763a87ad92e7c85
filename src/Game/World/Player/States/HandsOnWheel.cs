using System.Numerics;
using Engine.Animation;

namespace Veyra.World.Player;

/// <summary>Keeps a driver's hands on the steering wheel, and turns them with it as far as the arms can.</summary>
public sealed class HandsOnWheel
{
    /// <summary>Radius of the wheel in metres.</summary>
    const float Radius = 0.17f;

    /// <summary>Distance in metres from the rim to the wrist.</summary>
    const float Wrist = 0.07f;

    /// <summary>Maximum turn of the hands in degrees.</summary>
    const float FurthestTurn = 80;

    /// <summary>Rate at which the hands take and leave the wheel, per second.</summary>
    const float Speed = 8;

    FullBodyIk? body;
    Transform? wheel;
    float left, right;

    /// <summary>True while the left hand does something else.</summary>
    public bool IsLeftBusy { get; set; }

    public void Take(FullBodyIk? body, Transform? wheel)
    {
        (this.body, this.wheel) = (body, wheel);
        (left, right) = (0, 0);
        IsLeftBusy = false;
    }

    /// <summary>Updates the hands. Call it after the vehicle has moved and before the arms are solved.</summary>
    public void Follow()
    {
        if (body.Alive() is not { } ik || wheel.Alive() is not { } rim)
            return;
        ik.Weight = 1;
        var share = 1 - MathF.Exp(-Speed * Time.Delta);
        left += ((IsLeftBusy ? 0 : 1) - left) * share;
        right += (1 - right) * share;
        // Only the rotation around the wheel's axis counts, not its tilt.
        var turn = rim.LocalRotation;
        var twist = Quaternion.Normalize(new Quaternion(0, 0, turn.Z, turn.W));
        var angle = MathF.IEEERemainder(2 * MathF.Atan2(twist.Z, twist.W), MathF.Tau) * Angles.ToDegrees;
        var straight = rim.Rotation * Quaternion.Conjugate(twist);
        var (sin, cos) = MathF.SinCos(Math.Clamp(angle, -FurthestTurn, FurthestTurn) * Angles.ToRadians);
        Reach(ik.RightHand, new Vector3(cos, sin, 0), right);
        Reach(ik.LeftHand, new Vector3(-cos, -sin, 0), left);

        void Reach(Effector hand, Vector3 place, float weight)
        {
            hand.PositionWeight = weight;
            hand.Position = rim.Position + Vector3.Transform(place * Radius - Vector3.UnitZ * Wrist, straight);
        }
    }

    public void LetGo()
    {
        if (body.Alive() is { } ik)
            ik.LeftHand.PositionWeight = ik.RightHand.PositionWeight = ik.Weight = 0;
        body = null;
        wheel = null;
    }
}

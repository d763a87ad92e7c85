/*
 * Compares the player's transform and state with the last message in each late update and sends a
 * new one if they differ noticeably. The cheap tests of version, state and time come before the
 * comparison of values. PrepareDataForUpload is a separate path that writes the pose into an
 * action upload, without regard to the interval.
 */
using Veyra.Mirrors;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Sends the local player's position to the server while it changes.</summary>
public sealed class PlayerTransformComp : Comp, ILateUpdate
{
    /// <summary>Seconds between two messages. The server doesn't forward more.</summary>
    const double Interval = 1 / 30d;

    /// <summary>Smallest change that is sent, in metres or degrees.</summary>
    const float Noticeable = 0.001f;

    readonly MoveReq request = new();
    /// <summary>
    /// These objects are reused for each message and also serve as the record of what was sent
    /// last.
    /// </summary>
    readonly TransformSnapShot place = new();
    readonly Protocol.Vector3 position = new(), angles = new();
    PlayerController owner = null!;
    uint told;
    double toldAt;

    public void OnLateUpdate()
    {
        var state = owner.FsmComp.StateId;
        // A changed state gets past the version test but still waits for the interval.
        if (owner.Transform.Version == told && state == request.State || Time.UnscaledNow - toldAt < Interval || !NetManager.IsConnected)
            return;
        var now = owner.Transform.Position;
        var turn = owner.Transform.WorldAngles;
        // The record stays untouched here, so slow drift adds up: at 0.0006 m per check, the
        // second check finds 0.0012 and sends.
        if (state == request.State && IsSame(position.ToVec3(), now) && IsSame(angles.ToVec3(), turn))
            return;
        told = owner.Transform.Version;
        toldAt = Time.UnscaledNow;
        (position.X, position.Y, position.Z) = (now.X, now.Y, now.Z);
        (angles.X, angles.Y, angles.Z) = (turn.X, turn.Y, turn.Z);
        place.Position = position;
        place.Rotate = angles;
        request.MoveInfo = place;
        request.MoveStamp = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        request.State = state;
        NetCmd.MoveReq(request);
    }

    public void PrepareDataForUpload(ActionReqClient upload, CustomActionClient custom)
    {
        var transform = owner.Transform;
        Set(upload.Position, transform.Position);
        Set(upload.Rotate, transform.WorldAngles);
        upload.Action.SetSpeed(owner.Motor.Velocity.Length());
        Set(custom.LocalPosition, transform.LocalPosition);
        Set(custom.LocalEulerAngles, transform.LocalAngles);
    }

    protected override void OnAdd(ICompOwner owner) => this.owner = (PlayerController)owner;

    protected override void OnClear()
    {
        told = 0;
        toldAt = 0;
    }

    /// <summary>
    /// Each axis is tested by itself, so (0.0009, 0.0009, 0) counts as the same although its length
    /// is about 0.0013.
    /// </summary>
    static bool IsSame(Vector3 told, Vector3 now) =>
        Vector3.Abs(told - now) is var way && Math.Max(way.X, Math.Max(way.Y, way.Z)) <= Noticeable;

    /// <summary>Stores a value, unless the change is too small to matter.</summary>
    static void Set(Vector3Client target, Vector3 value)
    {
        if (!target.IsNull && IsSame(target.ToVec3(), value))
            return;
        target.SetX(value.X);
        target.SetY(value.Y);
        target.SetZ(value.Z);
    }
}

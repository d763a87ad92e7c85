/*
 * Sends the player's position, angles and state to the server when they differ from what was sent
 * last, and fills in the same facts for the action upload. The late update goes from the cheap
 * tests to the costlier comparison, and notes what it sent only when it sends. One request and its
 * parts are reused for all messages, so they also serve as the memory of the last one.
 */
using Engine;
using Veyra.ClientDataModule;
using Veyra.Gameplay.Lib;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Tells the server where the player is, while he moves.
public sealed class PlayerTransformComp : Comp, ILateUpdate
{
    /// The server doesn't pass on more a second.
    const double Interval = 1 / 30d;

    /// Metres, and degrees.
    const float Noticeable = 0.001f;

    readonly MoveReq request = new();
    readonly TransformSnapShot place = new();
    readonly NetModule.Vector3 position = new(), angles = new();
    PlayerController _owner = null!;
    /// <summary>
    /// The transform's version at the last message; while it stays the same, the position needn't
    /// be compared.
    /// </summary>
    uint told;
    double toldAt;

    public void OnLateUpdate()
    {
        var state = _owner.FsmComp.StateId;
        if (_owner.Transform.Version == told && state == request.State || Time.UnscaledNow - toldAt < Interval || !NetManager.IsConnected)
            return;
        var (now, turn) = (_owner.Transform.Position, _owner.Transform.WorldAngles);
        // A move too small to send leaves the noted values alone, so slow drift adds up. At 0.0004
        // metres a step, the third step makes 0.0012 and is sent.
        if (state == request.State && IsSame(position, now) && IsSame(angles, turn))
            return;
        (told, toldAt) = (_owner.Transform.Version, Time.UnscaledNow);
        (position.X, position.Y, position.Z) = (now.X, now.Y, now.Z);
        (angles.X, angles.Y, angles.Z) = (turn.X, turn.Y, turn.Z);
        (place.Position, place.Rotate, request.MoveInfo) = (position, angles, place);
        (request.MoveStamp, request.State) = (DateTimeOffset.UtcNow.ToUnixTimeMilliseconds(), state);
        NetCmd.MoveReq(request);
    }

    public void PrepareDataForUpload(ActionReqClient upload, CustomActionClient custom)
    {
        var transform = _owner.Transform;
        Set(upload.Position, transform.Position);
        Set(upload.Rotate, transform.WorldAngles);
        upload.Action.SetSpeed(_owner.Motor.Velocity.Length());
        Set(custom.LocalPosition, transform.LocalPosition);
        Set(custom.LocalEulerAngles, transform.LocalAngles);
    }

    protected override void OnAdd(ICompOwner owner) => _owner = (PlayerController)owner;

    protected override void OnClear() => (told, toldAt) = (0, 0);

    static bool IsSame(NetModule.Vector3 told, Vector3 now) =>
        Math.Abs(told.X - now.X) <= Noticeable && Math.Abs(told.Y - now.Y) <= Noticeable && Math.Abs(told.Z - now.Z) <= Noticeable;

    static void Set(Vector3Client target, Vector3 value)
    {
        target.SetX(value.X);
        target.SetY(value.Y);
        target.SetZ(value.Z);
    }
}

using System.Numerics;
using Veyra.Framework.Lib;
using Veyra.Gameplay.Extension;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Where a player goes: what the server tells of it in steps, made one smooth way.
public sealed class TransformSnapshotQueue : IData
{
    /// Metres and degrees; less is no move.
    const float PositionEpsilon = 0.01f, RotationEpsilon = 0.5f;

    readonly SortedList<double, TransformSnapshotLocal> _clientSnapshots = new(32);

    public Vector3 Position { get; private set; }

    public Quaternion Rotation { get; private set; } = Quaternion.Identity;

    /// What he does there: it begins when he is seen to arrive.
    public int StateId { get; private set; }

    static TimeInterpolation Clock => DataManager.Interpolation;

    public void AddSnapshot(MoveProto move)
    {
        if (move.Transform is not { } place)
            return;
        var next = new TransformSnapshotLocal(
            TimeInterpolation.ToRemoteTime(move.MoveTimeStamp), Clock.LocalTime, place.Position.ToVec3(), place.Rotate.ToQuaternion(), move.State);
        if (_clientSnapshots.Count == 0)
        {
            _clientSnapshots[next.remoteTime] = next;
            Show(next);
            return;
        }
        var last = _clientSnapshots.GetValueAtIndex(_clientSnapshots.Count - 1);
        if (last.state == next.state && Vector3.Distance(last.position, next.position) <= PositionEpsilon && AngleBetween(last.rotation, next.rotation) <= RotationEpsilon)
            return;
        // Nothing comes from who stands still. He stood until just now, so he must not glide there all the while.
        if (next.remoteTime - last.remoteTime >= 2 * Clock.ServerSendInterval)
            Insert(last with { remoteTime = next.remoteTime - Clock.ServerSendInterval, localTime = next.localTime });
        Insert(next);
    }

    public void Update()
    {
        if (_clientSnapshots.Count == 0)
            return;
        SnapshotInterpolation.StepInterpolation(_clientSnapshots, Clock.LocalTimeline, out var from, out var to, out var t);
        Show(TransformSnapshotLocal.Interpolate(from, to, t));
    }

    protected override void OnDispose()
    {
        _clientSnapshots.Clear();
        (Position, Rotation, StateId) = (default, Quaternion.Identity, 0);
    }

    void Show(in TransformSnapshotLocal now)
    {
        (Position, Rotation) = (now.position, now.rotation);
        if (now.state == StateId)
            return;
        StateId = now.state;
        Notify(DataSignalType.StateIdUpdate, StateId);
    }

    /// When frames stand still for long, the oldest way is forgotten, not the newest.
    void Insert(in TransformSnapshotLocal snapshot)
    {
        if (_clientSnapshots.Count == Clock.BufferLimit)
            _clientSnapshots.RemoveAt(0);
        SnapshotInterpolation.InsertIfNotExists(_clientSnapshots, Clock.BufferLimit, snapshot);
    }

    static float AngleBetween(Quaternion a, Quaternion b) => 2 * MathF.Acos(Math.Min(MathF.Abs(Quaternion.Dot(a, b)), 1)) * Engine.Angles.ToDegrees;
}

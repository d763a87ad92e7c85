using System.Numerics;
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>Turns the positions that the server sends for a player into a smooth movement.</summary>
public sealed class TransformSnapshotQueue : IData
{
    /// <summary>Distance in metres below which a position counts as unchanged.</summary>
    const float PositionEpsilon = 0.01f;

    /// <summary>Angle in degrees below which a rotation counts as unchanged.</summary>
    const float RotationEpsilon = 0.5f;

    readonly SortedList<double, TransformSnapshotLocal> clientSnapshots = new(32);

    public Vector3 Position { get; private set; }

    public Quaternion Rotation { get; private set; } = Quaternion.Identity;

    /// <summary>The player's action. It changes when the displayed movement reaches the position where it began.</summary>
    public int StateId { get; private set; }

    static TimeInterpolation Clock => DataManager.Interpolation;

    public void AddSnapshot(MoveProto move)
    {
        if (move.Transform is { } place)
            AddSnapshot(TimeInterpolation.ToRemoteTime(move.MoveTimeStamp),
                place.Position.ToVec3(), place.Rotate.ToQuaternion(), move.State);
    }

    public void AddSnapshot(double remoteTime, Vector3 position, Quaternion rotation, int state = 0)
    {
        var next = new TransformSnapshotLocal(remoteTime, Clock.LocalTime, position, rotation, state);
        if (clientSnapshots.Count == 0)
        {
            clientSnapshots[next.remoteTime] = next;
            Show(next);
            return;
        }
        var last = clientSnapshots.GetValueAtIndex(clientSnapshots.Count - 1);
        if (last.state == next.state && Vector3.Distance(last.position, next.position) <= PositionEpsilon
            && AngleBetween(last.rotation, next.rotation) <= RotationEpsilon)
            return;
        // The server sends nothing while a player stands still. This extra snapshot at the old position prevents a slow glide during that
        // time.
        if (next.remoteTime - last.remoteTime >= 2 * Clock.ServerSendInterval)
            Insert(last with { remoteTime = next.remoteTime - Clock.ServerSendInterval, localTime = next.localTime });
        Insert(next);
    }

    public void Update()
    {
        if (clientSnapshots.Count == 0)
            return;
        SnapshotInterpolation.StepInterpolation(clientSnapshots, Clock.LocalTimeline, out var from, out var to, out var t);
        Show(TransformSnapshotLocal.Interpolate(from, to, t));
    }

    protected override void OnDispose()
    {
        clientSnapshots.Clear();
        Position = default;
        Rotation = Quaternion.Identity;
        StateId = 0;
    }

    void Show(in TransformSnapshotLocal now)
    {
        Position = now.position;
        Rotation = now.rotation;
        if (now.state == StateId)
            return;
        StateId = now.state;
        Notify(DataSignalType.StateIdUpdate, StateId);
    }

    /// <summary>Adds a snapshot. If the buffer is full after a long frame, the oldest one is removed.</summary>
    void Insert(in TransformSnapshotLocal snapshot)
    {
        if (clientSnapshots.Count == Clock.BufferLimit)
            clientSnapshots.RemoveAt(0);
        SnapshotInterpolation.InsertIfNotExists(clientSnapshots, Clock.BufferLimit, snapshot);
    }

    static float AngleBetween(Quaternion a, Quaternion b) =>
        2 * MathF.Acos(Math.Min(MathF.Abs(Quaternion.Dot(a, b)), 1)) * Core.Angles.ToDegrees;
}

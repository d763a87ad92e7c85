/*
 * Mirrors the server's navigation message: where a character walks, what it looks at and how it
 * turns. UpdateData copies the whole message and raises separate signals for the target position,
 * the target entity, the rotation and the choice of path calculation. InitData takes the same
 * path, so first values can raise signals too. A null message changes nothing, but a missing
 * position within a message clears the stored one.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The target to which a character walks, and the point at which it looks.</summary>
public sealed class NavigateData : IData, IMirrors<NavigateProto>
{
    /// <summary>
    /// Marks a missing position. Zero wouldn't do, because it can be a real place.
    /// </summary>
    static readonly Vector3 nowhere = new(float.PositiveInfinity);

    /// <summary>
    /// A field rather than an automatic property, because CmpData takes it by reference.
    /// </summary>
    Vector3 targetPosition = nowhere;
    ulong targetEntity;
    bool serverNav;

    public bool AllowMove { get; private set; }

    /// <summary>The target position. Like the other positions here, it is infinite if there is none.</summary>
    public Vector3 TargetPosition => targetPosition;

    public ulong TargetEntity => targetEntity;

    public Vector3 LookAtPosition { get; private set; } = nowhere;

    public ulong LookAtEntity { get; private set; }

    public ulong RotationTarget { get; private set; }

    public float RotationYaw { get; private set; }

    public float RotationTime { get; private set; }

    public Vector3 RotationEuler { get; private set; } = nowhere;

    /// <summary>Whether the server calculates the path instead of the client.</summary>
    public bool ServerNav => serverNav;

    public void InitData(NavigateProto? message) => UpdateData(message);

    public void UpdateData(NavigateProto? message)
    {
        if (message == null)
            return;
        AllowMove = message.AllowMove;
        var target = OrNowhere(message.TargetPosition);
        CmpData(ref targetPosition, target, target, DataSignalType.NavigateTargetPositionUpdate);
        CmpData(ref targetEntity, message.TargetEntity, message.TargetEntity, DataSignalType.NavigateTargetEntityUpdate);
        LookAtPosition = OrNowhere(message.LookAtPosition);
        LookAtEntity = message.LookAtEntity;
        var turn = (message.RotationTarget, message.RotationYaw, message.RotationTime);
        // Must be compared before the assignment below, or old and new values would be equal. A
        // yaw that goes from 90 to 120 is enough for a signal, but a change of RotationEuler alone
        // isn't.
        var isTurning = turn != (RotationTarget, RotationYaw, RotationTime);
        (RotationTarget, RotationYaw, RotationTime) = turn;
        RotationEuler = OrNowhere(message.RotationEuler);
        CmpData(ref serverNav, message.ServerNav, message.ServerNav, DataSignalType.MonsterServerNavUpdate);
        // Sent last, so that the object passed along already holds all values of the message.
        if (isTurning)
            Notify(DataSignalType.NavigateRotationUpdate, this);
    }

    protected override void OnDispose()
    {
        AllowMove = serverNav = false;
        targetEntity = LookAtEntity = RotationTarget = 0;
        RotationYaw = RotationTime = 0;
        // Positions go back to infinity instead of zero, so that a reset object has no target.
        targetPosition = LookAtPosition = RotationEuler = nowhere;
    }

    static Vector3 OrNowhere(Protocol.Vector3? place) => place == null ? nowhere : place.ToVec3();
}

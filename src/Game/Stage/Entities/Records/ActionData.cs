/*
 * Mirrors a character's action message and signals the values that have changed. UpdateData
 * compares the plain fields first, then unpacks the nested CustomAction from its bytes if there is
 * one. InitData does the same for the first message and also keeps the starting position and
 * rotation. A missing message or nested message leaves the earlier values in place.
 */
using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The current action of a character. Some of its values are in a nested message that may be missing.</summary>
public sealed class ActionData : IData, IMirrors<Protocol.Action>
{
    /// <summary>
    /// These are fields and not automatic properties where Take and CmpData need them by reference.
    /// </summary>
    Vector2 inputXy;
    Vector3 ikTargetPosition;
    bool isAttack, isReload, isAim;
    int actionMapID, upperBodyStateId, playerInputKeys;
    string meleeComboInputTargetName = "";

    public Vector2 InputXy => inputXy;

    public bool IsAttack => isAttack;

    public bool IsReload => isReload;

    public bool IsAim => isAim;

    public Vector3 ClimbPoint { get; private set; }

    /// <summary>ID of the state in the upper half, and of the sub-state in the lower half.</summary>
    public int StateId { get; private set; }

    public int ShowItemStateID { get; private set; }

    /// <summary>Position in the nested message, as it was when the character appeared. Later messages don't change it.</summary>
    public Vector3 LocalPosition { get; private set; }

    /// <summary>Rotation in the nested message, as it was when the character appeared. Later messages don't change it.</summary>
    public Vector3 LocalEulerAngles { get; private set; }

    public Vector3 IKTargetPosition => ikTargetPosition;

    public int ActionMapID => actionMapID;

    public int UpperBodyStateId => upperBodyStateId;

    public int PlayerInputKeys => playerInputKeys;

    /// <summary>The latest nested message.</summary>
    public CustomAction? CustomAction { get; private set; }

    public void InitData(Protocol.Action? message)
    {
        // Must come first, as it creates the CustomAction that is read below. Handlers of signals
        // sent during this call still see the default LocalPosition and LocalEulerAngles. Only
        // values that differ from the defaults are signalled: on a fresh record, IsAttack true
        // sends a signal and IsAim false sends none.
        UpdateData(message);
        if (message?.CustomAction != null)
        {
            LocalPosition = CustomAction!.LocalPosition.ToVec3();
            LocalEulerAngles = CustomAction.LocalEulerAngles.ToVec3();
        }
    }

    public void UpdateData(Protocol.Action? message)
    {
        if (message == null)
            return;
        if (!inputXy.IsEqual(message.InputXy))
        {
            inputXy = message.InputXy.ToVec2();
            Notify(DataSignalType.InputXyUpdate, inputXy);
        }
        Take(ref isAttack, message.IsAttack, DataSignalType.IsAttackUpdate);
        Take(ref isReload, message.IsReload, DataSignalType.IsReloadUpdate);
        Take(ref isAim, message.IsAim, DataSignalType.IsAimUpdate);
        // The next three values are stored without a signal, so users have to read them when they
        // need them.
        ClimbPoint = message.ClimbPoint.ToVec3();
        StateId = message.StateId;
        ShowItemStateID = message.ShowItemStateId;
        if (message.CustomAction is { } bytes)
            TakeCustomAction(bytes);
    }

    protected override void OnDispose()
    {
        // Resets the values without signals. The comparisons in UpdateData run against these
        // fields, so leftovers would hide or distort the changes in a later message.
        inputXy = default;
        ClimbPoint = default;
        LocalPosition = default;
        LocalEulerAngles = default;
        ikTargetPosition = default;
        isAttack = isReload = isAim = false;
        StateId = ShowItemStateID = actionMapID = upperBodyStateId = playerInputKeys = 0;
        meleeComboInputTargetName = "";
        CustomAction = null;
    }

    void TakeCustomAction(byte[] bytes)
    {
        // One instance is filled again for each message, so a reference kept from an earlier one
        // shows the newer values.
        var action = CustomAction ??= new CustomAction();
        action.Unmarshal(bytes, 0, bytes.Length);
        if (!ikTargetPosition.IsEqual(action.IkTargetPosition))
        {
            ikTargetPosition = action.IkTargetPosition.ToVec3();
            Notify(DataSignalType.IKTargetPositionUpdate, ikTargetPosition);
        }
        CmpData(ref actionMapID, action.ActionMapID, action.ActionMapID, DataSignalType.ActionMapIDUpdate);
        CmpData(ref upperBodyStateId, action.UpperBodyStateId, action.UpperBodyStateId, DataSignalType.UpperBodyStateIdUpdate);
        CmpData(ref playerInputKeys, action.PlayerInputKeys, action.PlayerInputKeys, DataSignalType.PlayerInputKeysUpdate);
        // Null becomes an empty string, the same value that the field starts with and is reset to,
        // so a missing name doesn't count as a change from it.
        var target = action.MeleeComboInputTargetName ?? "";
        CmpData(ref meleeComboInputTargetName, target, target, DataSignalType.MeleeComboInputTargetNameUpdate);
    }

    void Take(ref bool value, bool next, DataSignalType signal)
    {
        if (value == next)
            return;
        value = next;
        // Sends the old value and then the new one. A bool that has changed was the opposite
        // before, so !next is the old value: a change to true sends false, true.
        Notify(signal, !next, next);
    }
}

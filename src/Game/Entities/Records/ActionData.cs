/*
 * Mirrors the action messages of an entity and signals what changed. InitData takes the first
 * message and UpdateData the later ones; both compare with the stored values, so listeners hear of
 * a difference and not of each message. The bytes in CustomAction are unpacked by TakeCustomAction
 * into one object that is used again. Some values are replaced without a signal and have to be
 * read when needed.
 */
using Veyra.Framework.Lib;
using Veyra.Gameplay.Extension;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What somebody does. Part of it comes as bytes of a message of its own, which may be missing.
public sealed class ActionData : IData, IMirrors<NetModule.Action>
{
    Vector2 _inputXy;
    Vector3 _iKTargetPosition;
    bool _isAttack, _isReload, _isAim;
    int _actionMapID, _upperBodyStateId, _playerInputKeys;
    string _meleeComboInputTargetName = "";

    public Vector2 InputXy => _inputXy;

    public bool IsAttack => _isAttack;

    public bool IsReload => _isReload;

    public bool IsAim => _isAim;

    public Vector3 ClimbPoint { get; private set; }

    /// State in the upper half, sub-state in the lower.
    public int StateId { get; private set; }

    public int ShowItemStateID { get; private set; }

    /// As the first message had it.
    public Vector3 LocalPosition { get; private set; }

    public Vector3 LocalEulerAngles { get; private set; }

    public Vector3 IKTargetPosition => _iKTargetPosition;

    public int ActionMapID => _actionMapID;

    public int UpperBodyStateId => _upperBodyStateId;

    public int PlayerInputKeys => _playerInputKeys;

    /// The whole of the last one.
    public CustomAction? CustomAction { get; private set; }

    public void InitData(NetModule.Action? message)
    {
        // Has to come first, because it fills the CustomAction that is read below. Values that
        // differ from the defaults are signalled here already.
        UpdateData(message);
        if (message?.CustomAction != null)
            (LocalPosition, LocalEulerAngles) = (CustomAction!.LocalPosition.ToVec3(), CustomAction.LocalEulerAngles.ToVec3());
    }

    public void UpdateData(NetModule.Action? message)
    {
        // No message means no news, and the old values stay.
        if (message == null)
            return;
        if (!_inputXy.IsEqual(message.InputXy))
        {
            // Stored before the signal goes out, so a listener that reads InputXy already finds
            // the new value.
            _inputXy = message.InputXy.ToVec2();
            Notify(DataSignalType.InputXyUpdate, _inputXy);
        }
        Take(ref _isAttack, message.IsAttack, DataSignalType.IsAttackUpdate);
        Take(ref _isReload, message.IsReload, DataSignalType.IsReloadUpdate);
        Take(ref _isAim, message.IsAim, DataSignalType.IsAimUpdate);
        // This and the two ids below change without a signal.
        ClimbPoint = message.ClimbPoint.ToVec3();
        (StateId, ShowItemStateID) = (message.StateId, message.ShowItemStateId);
        // Without bytes, the values from the last custom action remain.
        if (message.CustomAction is { } bytes)
            TakeCustomAction(bytes);
    }

    /// <summary>
    /// Sends no signals. Listeners hear of the next first message only where it differs from these
    /// defaults: an IsAim of true is signalled, one of false is not.
    /// </summary>
    protected override void OnDispose()
    {
        (_inputXy, ClimbPoint, LocalPosition, LocalEulerAngles, _iKTargetPosition) = (default, default, default, default, default);
        _isAttack = _isReload = _isAim = false;
        StateId = ShowItemStateID = _actionMapID = _upperBodyStateId = _playerInputKeys = 0;
        _meleeComboInputTargetName = "";
        CustomAction = null;
    }

    void TakeCustomAction(byte[] bytes)
    {
        // The same object is filled each time, so whoever keeps a reference to it sees it change
        // with the next message.
        var action = CustomAction ??= new CustomAction();
        action.Unmarshal(bytes, 0, bytes.Length);
        if (!_iKTargetPosition.IsEqual(action.IkTargetPosition))
        {
            _iKTargetPosition = action.IkTargetPosition.ToVec3();
            Notify(DataSignalType.IKTargetPositionUpdate, _iKTargetPosition);
        }
        CmpData(ref _actionMapID, action.ActionMapID, action.ActionMapID, DataSignalType.ActionMapIDUpdate);
        CmpData(ref _upperBodyStateId, action.UpperBodyStateId, action.UpperBodyStateId, DataSignalType.UpperBodyStateIdUpdate);
        CmpData(ref _playerInputKeys, action.PlayerInputKeys, action.PlayerInputKeys, DataSignalType.PlayerInputKeysUpdate);
        // The field is never null, so a missing name has to become an empty one before the two are
        // compared.
        var target = action.MeleeComboInputTargetName ?? "";
        CmpData(ref _meleeComboInputTargetName, target, target, DataSignalType.MeleeComboInputTargetNameUpdate);
    }

    void Take(ref bool value, bool next, DataSignalType signal)
    {
        if (value == next)
            return;
        value = next;
        // Sends the old value and then the new one. A bool that changed was the opposite before,
        // so going from false to true sends false, true.
        Notify(signal, !next, next);
    }
}

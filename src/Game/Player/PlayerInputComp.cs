using System.Numerics;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the player wants: the input events as flags and a direction that his states read in each frame.
public sealed class PlayerInputComp : Comp, IUpdate
{
    /// Lengths of the direction. How far a stick is pushed doesn't matter.
    public const float WalkLength = 0.4f, RunLength = 0.8f;

    PlayerController _owner = null!;
    SprintState _sprintState = SprintState.Canceled;
    Vector2 _inputXy;
    bool _jumpTriggered;
    bool _rollButtonEnabled = true;
    bool _crouchButtonEnabled = true;

    public enum MoveState { Idle, Walk, Run, Sprint }

    public MoveState CurMoveState { get; private set; }

    /// The gate for all of it. Closing it lets go of everything that was held.
    public bool CanInput { get; private set; } = true;

    public Vector2 MovementXy { get; private set; }

    /// For one frame after each press.
    public bool IsJump { get; private set; }

    public bool IsSprint { get; private set; }

    public bool IsRoll { get; private set; }

    public bool IsCrouch { get; private set; }

    public bool IsWalk { get; private set; }

    public bool IsAim { get; private set; }

    public bool IsAttack { get; private set; }

    public bool IsReload { get; private set; }

    public bool SwimOn { get; private set; }

    public bool SwimDown { get; private set; }

    public bool SwimSprint { get; private set; }

    /// A jump is ignored meanwhile.
    public bool OpeningPhone { get; private set; }

    public bool CanOpenPhone { get; private set; }

    public bool OpenPhoneReq { get; private set; }

    /// Seconds by which the keys at the wheel may come late.
    public float VehicleInputDelayTime { get; set; }

    public bool IsMoving => MovementXy != Vector2.Zero;

    public void SetPlayerCanInput(bool value)
    {
        if (CanInput && !value)
            ResetInput();
        CanInput = value;
    }

    public void SetOpeningPhone(bool value) => OpeningPhone = CanInput ? value : OpeningPhone;

    public void SetCanOpenPhone(bool value) => CanOpenPhone = CanInput ? value : CanOpenPhone;

    public void SetOpenPhoneReq(bool value) => OpenPhoneReq = CanInput ? value : OpenPhoneReq;

    public void SetInput(Vector2 value) => _inputXy = value;

    public void SetIsAttack(bool value) => IsAttack = value;

    public void SetRollButtonEnabled(bool value)
    {
        _rollButtonEnabled = value;
        if (!value)
            (IsRoll, _sprintState) = (false, SprintState.Canceled);
    }

    public void SetCrouchButtonEnabled(bool value)
    {
        _crouchButtonEnabled = value;
        IsCrouch &= value;
    }

    public void ResetInput()
    {
        IsSprint = IsJump = _jumpTriggered = IsCrouch = IsAim = IsRoll = IsAttack = IsReload = SwimOn = SwimDown = SwimSprint = false;
        (_inputXy, _sprintState) = (default, SprintState.Canceled);
        EventManager.SendEvent(EventId.AimState, false);
    }

    public void OnUpdate(float dt)
    {
        (IsJump, _jumpTriggered) = (_jumpTriggered, false);
        if (_inputXy.LengthSquared() <= 0.0001f)
        {
            (CurMoveState, MovementXy) = (MoveState.Idle, default);
            return;
        }
        var direction = Vector2.Normalize(_inputXy);
        if (_sprintState != SprintState.Canceled)
            (IsWalk, CurMoveState, MovementXy) = (false, MoveState.Sprint, direction);
        else if (IsWalk)
            (CurMoveState, MovementXy) = (MoveState.Walk, direction * WalkLength);
        else
            (CurMoveState, MovementXy) = (MoveState.Run, direction * RunLength);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        _owner = (PlayerController)owner;
        var input = InputManager.InputEvent;
        input.Subscribe<Vector2>(InputEventId.Movement, OnMovement);
        input.Subscribe(InputEventId.Jump, OnJump);
        input.Subscribe<SprintState>(InputEventId.Sprint, OnSprint);
        input.Subscribe<bool>(InputEventId.Aim, OnAim);
        input.Subscribe<bool>(InputEventId.Attack, OnAttack);
        input.Subscribe<bool>(InputEventId.Reload, OnReload);
        input.Subscribe<bool>(InputEventId.Crouch, OnCrouch);
        input.Subscribe<SprintState>(InputEventId.Roll, OnRoll);
        input.Subscribe(InputEventId.SwitchCrouch, OnSwitchCrouch);
        input.Subscribe(InputEventId.GetOnCar, OnGetOnCar);
        input.Subscribe(InputEventId.GetOnCarRide, OnGetOnCarRide);
        input.Subscribe(InputEventId.GetOffCar, OnGetOffCar);
        input.Subscribe(InputEventId.InteractPerformed, OnInteract);
        input.Subscribe<bool>(InputEventId.GoUp, OnGoUp);
        input.Subscribe<bool>(InputEventId.GoDown, OnGoDown);
        input.Subscribe<bool>(InputEventId.SwimmingSprint, OnSwimmingSprint);
        input.Subscribe(InputEventId.Walk, OnWalk);
        input.Subscribe(InputEventId.SurfVehicleOnKeyPerformed, OnSurfVehicleOn);
        input.Subscribe(InputEventId.SurfVehicleOffKeyPerformed, OnSurfVehicleOff);
        EventManager.Subscribe<bool>(EventId.HyperOpenEvent, SetOpenPhoneReq);
        EventManager.Subscribe<bool>(EventId.PlayerCanInput, SetPlayerCanInput);
    }

    public override void OnRemove()
    {
        if (!InputManager.IsInstanced)
            return;
        var input = InputManager.InputEvent;
        input.Unsubscribe<Vector2>(InputEventId.Movement, OnMovement);
        input.Unsubscribe(InputEventId.Jump, OnJump);
        input.Unsubscribe<SprintState>(InputEventId.Sprint, OnSprint);
        input.Unsubscribe<bool>(InputEventId.Aim, OnAim);
        input.Unsubscribe<bool>(InputEventId.Attack, OnAttack);
        input.Unsubscribe<bool>(InputEventId.Reload, OnReload);
        input.Unsubscribe<bool>(InputEventId.Crouch, OnCrouch);
        input.Unsubscribe<SprintState>(InputEventId.Roll, OnRoll);
        input.Unsubscribe(InputEventId.SwitchCrouch, OnSwitchCrouch);
        input.Unsubscribe(InputEventId.GetOnCar, OnGetOnCar);
        input.Unsubscribe(InputEventId.GetOnCarRide, OnGetOnCarRide);
        input.Unsubscribe(InputEventId.GetOffCar, OnGetOffCar);
        input.Unsubscribe(InputEventId.InteractPerformed, OnInteract);
        input.Unsubscribe<bool>(InputEventId.GoUp, OnGoUp);
        input.Unsubscribe<bool>(InputEventId.GoDown, OnGoDown);
        input.Unsubscribe<bool>(InputEventId.SwimmingSprint, OnSwimmingSprint);
        input.Unsubscribe(InputEventId.Walk, OnWalk);
        input.Unsubscribe(InputEventId.SurfVehicleOnKeyPerformed, OnSurfVehicleOn);
        input.Unsubscribe(InputEventId.SurfVehicleOffKeyPerformed, OnSurfVehicleOff);
        EventManager.Unsubscribe<bool>(EventId.HyperOpenEvent, SetOpenPhoneReq);
        EventManager.Unsubscribe<bool>(EventId.PlayerCanInput, SetPlayerCanInput);
    }

    protected override void OnClear()
    {
        IsSprint = IsJump = _jumpTriggered = IsCrouch = IsWalk = IsAim = IsRoll = IsAttack = IsReload = SwimOn = SwimDown = SwimSprint = OpeningPhone = CanOpenPhone = OpenPhoneReq = false;
        VehicleInputDelayTime = 0;
        (_inputXy, MovementXy, CurMoveState, _sprintState) = (default, default, MoveState.Idle, SprintState.Canceled);
        CanInput = _rollButtonEnabled = _crouchButtonEnabled = true;
    }

    void OnMovement(Vector2 value) => _inputXy = CanInput ? value : _inputXy;

    void OnJump()
    {
        if (!CanInput)
            return;
        _jumpTriggered = true;
        _owner.EventComp.SendEvent(EntityEventId.PlayerJumpInput);
    }

    void OnSprint(SprintState value)
    {
        if (CanInput)
            (_sprintState, IsSprint) = (value, value == SprintState.Peformed);
    }

    void OnAim(bool value)
    {
        if (!CanInput)
            return;
        (IsAim, IsWalk) = (value, IsWalk && !value);
        if (value)
            _owner.EventComp.SendEvent(EntityEventId.PlayerAimInput);
    }

    void OnAttack(bool value)
    {
        if (CanInput)
            (IsAttack, IsWalk) = (value, IsWalk && !value);
    }

    void OnReload(bool value) => IsReload = CanInput ? value : IsReload;

    void OnCrouch(bool value) => IsCrouch = CanInput && _crouchButtonEnabled ? value : IsCrouch;

    void OnSwitchCrouch() => IsCrouch ^= CanInput && _crouchButtonEnabled;

    void OnRoll(SprintState value)
    {
        if (CanInput && _rollButtonEnabled)
            (_sprintState, IsRoll) = (value, value == SprintState.Peformed);
    }

    void OnWalk() => IsWalk ^= CanInput;

    void OnGoUp(bool value) => SwimOn = CanInput ? value : SwimOn;

    void OnGoDown(bool value) => SwimDown = CanInput ? value : SwimDown;

    void OnSwimmingSprint(bool value) => SwimSprint = CanInput ? value : SwimSprint;

    void OnGetOnCar() => Pass(EntityEventId.PlayerGetOnCarInput);

    void OnGetOnCarRide() => Pass(EntityEventId.PlayerGetOnCarRideInput);

    void OnGetOffCar() => Pass(EntityEventId.PlayerGetOffCarInput);

    void OnSurfVehicleOn() => Pass(EntityEventId.PlayerSurfVehicleOnInput);

    void OnSurfVehicleOff() => Pass(EntityEventId.PlayerSurfVehicleOffInput);

    void OnInteract()
    {
        Pass(EntityEventId.PlayerInteractRequest);
        Pass(EntityEventId.PlayerInteractInput);
    }

    void Pass(string name)
    {
        if (CanInput)
            _owner.EventComp.SendEvent(name);
    }
}

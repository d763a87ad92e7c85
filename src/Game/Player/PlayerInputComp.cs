/*
 * Keeps what the local player wants as flags and a direction. The constructor registers the
 * handlers, OnAdd switches them on and OnRemove off, and the input handlers change nothing while
 * CanInput is false. OnUpdate turns the raw direction and the sprint state into MovementXy and
 * CurMoveState. Presses for cars, surfing and interaction aren't stored but passed on as events of
 * the owner.
 */
using System.Numerics;
using Veyra.ClientDataModule;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// What the player wants: the input events as flags and a direction that his states read in each frame.
public sealed class PlayerInputComp : Comp, IUpdate
{
    /// Lengths of the direction. How far a stick is pushed doesn't matter.
    public const float WalkLength = 0.4f, RunLength = 0.8f;

    readonly Subscribers subscribers = new();
    PlayerController _owner = null!;
    /// <summary>
    /// Shared by sprint and roll, so the last event of either decides. OnUpdate sprints for any
    /// value except Canceled.
    /// </summary>
    SprintState _sprintState = SprintState.Canceled;
    Vector2 _inputXy;
    /// <summary>
    /// Holds a press until the next OnUpdate moves it to IsJump.
    /// </summary>
    bool _jumpTriggered;
    bool _rollButtonEnabled = true;
    bool _crouchButtonEnabled = true;

    /// <summary>
    /// Only registers. The handlers use _owner, which is null until OnAdd.
    /// </summary>
    public PlayerInputComp()
    {
        subscribers.AddInput<Vector2>(InputEventId.Movement, OnMovement);
        subscribers.AddInput(InputEventId.Jump, OnJump);
        subscribers.AddInput<SprintState>(InputEventId.Sprint, OnSprint);
        subscribers.AddInput<bool>(InputEventId.Aim, OnAim);
        subscribers.AddInput<bool>(InputEventId.Attack, OnAttack);
        subscribers.AddInput<bool>(InputEventId.Reload, OnReload);
        subscribers.AddInput<bool>(InputEventId.Crouch, OnCrouch);
        subscribers.AddInput<SprintState>(InputEventId.Roll, OnRoll);
        subscribers.AddInput(InputEventId.SwitchCrouch, OnSwitchCrouch);
        subscribers.AddInput(InputEventId.GetOnCar, OnGetOnCar);
        subscribers.AddInput(InputEventId.GetOnCarRide, OnGetOnCarRide);
        subscribers.AddInput(InputEventId.GetOffCar, OnGetOffCar);
        subscribers.AddInput(InputEventId.InteractPerformed, OnInteract);
        subscribers.AddInput<bool>(InputEventId.GoUp, OnGoUp);
        subscribers.AddInput<bool>(InputEventId.GoDown, OnGoDown);
        subscribers.AddInput<bool>(InputEventId.SwimmingSprint, OnSwimmingSprint);
        subscribers.AddInput(InputEventId.Walk, OnWalk);
        subscribers.AddInput(InputEventId.SurfVehicleOnKeyPerformed, OnSurfVehicleOn);
        subscribers.AddInput(InputEventId.SurfVehicleOffKeyPerformed, OnSurfVehicleOff);
        subscribers.Add<bool>(EventId.HyperOpenEvent, SetOpenPhoneReq);
        subscribers.Add<bool>(EventId.PlayerCanInput, SetPlayerCanInput);
    }

    public enum MoveState { Idle, Walk, Run, Sprint }

    public MoveState CurMoveState { get; private set; }

    /// The gate for all of it. Closing it lets go of everything that was held.
    public bool CanInput { get; private set; } = true;

    /// <summary>
    /// Zero, or a direction of length 0.4 for walking, 0.8 for running and 1 for sprinting. It
    /// changes in OnUpdate, not at the moment of the input.
    /// </summary>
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

    /// <summary>
    /// Resets only when an open gate closes, so closing it twice doesn't send AimState again.
    /// </summary>
    public void SetPlayerCanInput(bool value)
    {
        if (CanInput && !value)
            ResetInput();
        CanInput = value;
    }

    /// <summary>
    /// While the gate is closed, this and the next two setters keep the old value instead of
    /// clearing it.
    /// </summary>
    public void SetOpeningPhone(bool value) => OpeningPhone = CanInput ? value : OpeningPhone;

    public void SetCanOpenPhone(bool value) => CanOpenPhone = CanInput ? value : CanOpenPhone;

    public void SetOpenPhoneReq(bool value) => OpenPhoneReq = CanInput ? value : OpenPhoneReq;

    /// <summary>
    /// Goes past the gate, unlike OnMovement, so code can steer him while CanInput is false.
    /// </summary>
    public void SetInput(Vector2 value) => _inputXy = value;

    public void SetIsAttack(bool value) => IsAttack = value;

    /// <summary>
    /// Disabling also cancels the shared sprint state, so he stops moving at sprint length.
    /// </summary>
    public void SetRollButtonEnabled(bool value)
    {
        _rollButtonEnabled = value;
        if (!value)
            (IsRoll, _sprintState) = (false, SprintState.Canceled);
    }

    public void SetCrouchButtonEnabled(bool value)
    {
        _crouchButtonEnabled = value;
        // Disabling ends a crouch, while enabling leaves it as it is.
        IsCrouch &= value;
    }

    /// <summary>
    /// Leaves IsWalk and the phone flags alone. MovementXy keeps its value until the next OnUpdate
    /// finds the raw input at zero. AimState is sent even if he wasn't aiming.
    /// </summary>
    public void ResetInput()
    {
        IsSprint = IsJump = _jumpTriggered = IsCrouch = IsAim = IsRoll = IsAttack = IsReload = SwimOn = SwimDown = SwimSprint = false;
        (_inputXy, _sprintState) = (default, SprintState.Canceled);
        EventManager.SendEvent(EventId.AimState, false);
    }

    /// <summary>
    /// A jump pressed between two updates shows in IsJump after the first and is gone after the
    /// second. This comes before the early return, so it also works when he stands still.
    /// </summary>
    public void OnUpdate(float dt)
    {
        (IsJump, _jumpTriggered) = (_jumpTriggered, false);
        // The square is compared, so lengths up to 0.01 count as standing. It also keeps a zero
        // vector from Normalize, which would give NaN.
        if (_inputXy.LengthSquared() <= 0.0001f)
        {
            (CurMoveState, MovementXy) = (MoveState.Idle, default);
            return;
        }
        // Drops the length of the input: (0.3, 0) and (1, 0) both become (0.8, 0) when running.
        // Sprint goes before walk and clears IsWalk, so he runs when the sprint ends.
        var direction = Vector2.Normalize(_inputXy);
        if (_sprintState != SprintState.Canceled)
            (IsWalk, CurMoveState, MovementXy) = (false, MoveState.Sprint, direction);
        else if (IsWalk)
            (CurMoveState, MovementXy) = (MoveState.Walk, direction * WalkLength);
        else
            (CurMoveState, MovementXy) = (MoveState.Run, direction * RunLength);
    }

    /// Where he wants to go, as seen from him.
    public void PrepareDataForUpload(ActionClient upload, CustomActionClient custom)
    {
        // The conjugate of his rotation turns the world direction into his own frame. X and Z are
        // uploaded as X and Y, and the height is left out.
        var way = Vector3.Transform(_owner.MoveComp.ToWorld(MovementXy), Quaternion.Conjugate(_owner.Transform.Rotation)) * MovementXy.Length();
        upload.InputXy.SetX(way.X);
        upload.InputXy.SetY(way.Z);
        upload.SetIsAttack(IsAttack);
        custom.SetPlayerInputKeys(0);
    }

    /// <summary>
    /// The tuple assigns from left to right, so the owner is set before the handlers are switched
    /// on.
    /// </summary>
    protected override void OnAdd(ICompOwner owner) => (_owner, subscribers.IsOn) = ((PlayerController)owner, true);

    public override void OnRemove()
    {
        // Leaves the subscriptions alone when there is no InputManager.
        if (InputManager.IsInstanced)
            subscribers.IsOn = false;
    }

    /// <summary>
    /// Goes further than ResetInput: it also clears IsWalk, the phone flags, the delay and the
    /// movement, and enables the gate and both buttons. It sends no event.
    /// </summary>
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

    /// <summary>
    /// IsSprint is true only for Peformed, though OnUpdate already sprints for any state but
    /// Canceled.
    /// </summary>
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

    /// <summary>
    /// Like aiming, an attack ends walking, and its release doesn't bring walking back.
    /// </summary>
    void OnAttack(bool value)
    {
        if (CanInput)
            (IsAttack, IsWalk) = (value, IsWalk && !value);
    }

    void OnReload(bool value) => IsReload = CanInput ? value : IsReload;

    void OnCrouch(bool value) => IsCrouch = CanInput && _crouchButtonEnabled ? value : IsCrouch;

    /// <summary>
    /// Flips the crouch if input and button are enabled; otherwise the right side is false and
    /// nothing changes.
    /// </summary>
    void OnSwitchCrouch() => IsCrouch ^= CanInput && _crouchButtonEnabled;

    void OnRoll(SprintState value)
    {
        if (CanInput && _rollButtonEnabled)
            (_sprintState, IsRoll) = (value, value == SprintState.Peformed);
    }

    /// <summary>
    /// A toggle: each press flips it while the gate is open.
    /// </summary>
    void OnWalk() => IsWalk ^= CanInput;

    void OnGoUp(bool value) => SwimOn = CanInput ? value : SwimOn;

    void OnGoDown(bool value) => SwimDown = CanInput ? value : SwimDown;

    void OnSwimmingSprint(bool value) => SwimSprint = CanInput ? value : SwimSprint;

    void OnGetOnCar() => Pass(EntityEventId.PlayerGetOnCarInput);

    void OnGetOnCarRide() => Pass(EntityEventId.PlayerGetOnCarRideInput);

    void OnGetOffCar() => Pass(EntityEventId.PlayerGetOffCarInput);

    void OnSurfVehicleOn() => Pass(EntityEventId.PlayerSurfVehicleOnInput);

    void OnSurfVehicleOff() => Pass(EntityEventId.PlayerSurfVehicleOffInput);

    /// <summary>
    /// One press sends two events, the request before the input.
    /// </summary>
    void OnInteract()
    {
        Pass(EntityEventId.PlayerInteractRequest);
        Pass(EntityEventId.PlayerInteractInput);
    }

    /// <summary>
    /// The gate for presses that exist only as events: while it is closed they are dropped, not
    /// sent later.
    /// </summary>
    void Pass(string name)
    {
        if (CanInput)
            _owner.EventComp.SendEvent(name);
    }
}

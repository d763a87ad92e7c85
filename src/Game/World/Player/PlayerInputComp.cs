/*
 * Turns input events into flags and a movement vector that other components poll. The listener's
 * callbacks store raw values between frames, mostly only while CanInput is true, and OnUpdate
 * turns the raw stick and the sprint state into MovementXy and CurMoveState. Some inputs, such as
 * jumping or leaving a car, are also or only passed on as entity events through the owner. The
 * constructor registers the callbacks once; OnAdd and OnRemove merely switch the listener on and
 * off.
 */
using System.Numerics;
using Veyra.Mirrors;

namespace Veyra.World.Player;

/// <summary>The player's current input, stored as flags and a direction that the states read each frame.</summary>
public sealed class PlayerInputComp : Comp, IUpdate
{
    /// <summary>Length of the input vector while the player walks. A stick that is pushed less far also makes the player walk.</summary>
    public const float WalkLength = 0.4f;

    /// <summary>Length of the input vector while the player runs.</summary>
    public const float RunLength = 0.8f;

    readonly EventListener listener = new() { IsListening = false };
    PlayerController owner = null!;
    /// <summary>
    /// Written by both the sprint and the roll input, so either can make the player sprint.
    /// </summary>
    SprintState sprintState = SprintState.Canceled;
    /// <summary>
    /// The stick as last reported; its length only selects the pace in OnUpdate.
    /// </summary>
    Vector2 inputXy;
    /// <summary>
    /// Keeps a press until the next OnUpdate, which moves it into IsJump.
    /// </summary>
    bool jumpTriggered;
    bool rollButtonEnabled = true;
    bool crouchButtonEnabled = true;

    public PlayerInputComp()
    {
        listener.ListenInput<Vector2>(InputEventId.Movement, OnMovement);
        listener.ListenInput(InputEventId.Jump, OnJump);
        listener.ListenInput<SprintState>(InputEventId.Sprint, OnSprint);
        listener.ListenInput<bool>(InputEventId.Aim, OnAim);
        listener.ListenInput<bool>(InputEventId.Attack, OnAttack);
        listener.ListenInput<bool>(InputEventId.Reload, OnReload);
        listener.ListenInput<bool>(InputEventId.Crouch, OnCrouch);
        listener.ListenInput<SprintState>(InputEventId.Roll, OnRoll);
        listener.ListenInput(InputEventId.SwitchCrouch, OnSwitchCrouch);
        listener.ListenInput(InputEventId.GetOffCar, OnGetOffCar);
        listener.ListenInput(InputEventId.InteractPerformed, OnInteract);
        listener.ListenInput<bool>(InputEventId.GoUp, OnGoUp);
        listener.ListenInput<bool>(InputEventId.GoDown, OnGoDown);
        listener.ListenInput<bool>(InputEventId.SwimmingSprint, OnSwimmingSprint);
        listener.ListenInput(InputEventId.Walk, OnWalk);
        listener.ListenInput(InputEventId.SurfVehicleOnKeyPerformed, OnSurfVehicleOn);
        listener.ListenInput(InputEventId.SurfVehicleOffKeyPerformed, OnSurfVehicleOff);
        listener.Listen(PlayerEvents.HyperOpenEvent, SetOpenPhoneReq);
        listener.Listen(PlayerEvents.PlayerCanInput, SetPlayerCanInput);
    }

    public enum MoveState { Idle, Walk, Run, Sprint }

    public MoveState CurMoveState { get; private set; }

    /// <summary>True unless input is blocked. Blocking releases all keys.</summary>
    public bool CanInput { get; private set; } = true;

    /// <summary>
    /// Its length is 0, WalkLength, RunLength or 1, according to CurMoveState, as of the last
    /// OnUpdate.
    /// </summary>
    public Vector2 MovementXy { get; private set; }

    /// <summary>True for one frame after each press.</summary>
    public bool IsJump { get; private set; }

    /// <summary>
    /// Narrower than IsSprintHeld: true only once the sprint input has reached Performed.
    /// </summary>
    public bool IsSprint { get; private set; }

    /// <summary>True from the start of the sprint input to its end.</summary>
    public bool IsSprintHeld => sprintState != SprintState.Canceled;

    public bool IsRoll { get; private set; }

    /// <summary>
    /// Set directly by the Crouch input and flipped by SwitchCrouch, so holding and toggling share
    /// one flag.
    /// </summary>
    public bool IsCrouch { get; private set; }

    /// <summary>
    /// A toggle that lasts until it is pressed again or until sprinting, aiming or attacking ends
    /// it.
    /// </summary>
    public bool IsWalk { get; private set; }

    public bool IsAim { get; private set; }

    public bool IsAttack { get; private set; }

    public bool IsReload { get; private set; }

    public bool SwimOn { get; private set; }

    public bool SwimDown { get; private set; }

    public bool SwimSprint { get; private set; }

    /// <summary>True while the phone opens. Jumps are ignored then.</summary>
    public bool OpeningPhone { get; private set; }

    /// <summary>True while both hands are free for the phone. Reset at the start of each state.</summary>
    public bool CanOpenPhone { get; private set; }

    public bool OpenPhoneReq { get; private set; }

    /// <summary>Seconds by which input may be delayed while driving. It has no effect yet: vehicles react at once.</summary>
    public float VehicleInputDelayTime { get; set; }

    public bool IsMoving => MovementXy != Vector2.Zero;

    public void SetPlayerCanInput(bool value)
    {
        // Releases that arrive during the block are ignored, so keys held now must be cleared here
        // or they would stay down. Only the change from allowed to blocked resets; a repeated
        // false does nothing more.
        if (CanInput && !value)
            ResetInput();
        CanInput = value;
    }

    /// <summary>
    /// While input is blocked the old value stays, even if the new one is false.
    /// </summary>
    public void SetOpeningPhone(bool value) => OpeningPhone = CanInput ? value : OpeningPhone;

    public void SetCanOpenPhone(bool value) => CanOpenPhone = value;

    public void SetOpenPhoneReq(bool value) => OpenPhoneReq = CanInput ? value : OpenPhoneReq;

    /// <summary>
    /// Unlike the callbacks, this setter and SetIsAttack write even while input is blocked.
    /// </summary>
    public void SetInput(Vector2 value) => inputXy = value;

    public void SetIsAttack(bool value) => IsAttack = value;

    public void SetRollButtonEnabled(bool value)
    {
        rollButtonEnabled = value;
        if (!value)
        {
            // Roll and sprint share sprintState, so disabling the roll button also stops a running
            // sprint until the next sprint event.
            IsRoll = false;
            sprintState = SprintState.Canceled;
        }
    }

    public void SetCrouchButtonEnabled(bool value)
    {
        crouchButtonEnabled = value;
        // Disabling ends a crouch; enabling doesn't start one.
        IsCrouch &= value;
    }

    public void ResetInput()
    {
        // IsWalk is left out, so the chosen walking mode survives a block. MovementXy keeps its
        // value until the next OnUpdate sees the empty stick.
        IsSprint = IsJump = jumpTriggered = IsCrouch = IsAim = IsRoll = IsAttack = IsReload = SwimOn = SwimDown = SwimSprint = false;
        inputXy = default;
        sprintState = SprintState.Canceled;
        EventManager.SendEvent(PlayerEvents.AimState, false);
    }

    public void OnUpdate(float dt)
    {
        // Done before the early return below, so that a player who stands still can jump. Several
        // presses between two updates count as one.
        IsJump = jumpTriggered;
        jumpTriggered = false;
        // The squared limit equals a length of 0.01. It also keeps a zero vector from Normalize,
        // which would yield NaN.
        if (inputXy.LengthSquared() <= 0.0001f)
        {
            CurMoveState = MoveState.Idle;
            MovementXy = default;
            return;
        }
        var direction = Vector2.Normalize(inputXy);
        if (sprintState != SprintState.Canceled)
        {
            // Sprinting ends the walking mode, but only when the stick is pushed, since a resting
            // stick has returned above.
            IsWalk = false;
            CurMoveState = MoveState.Sprint;
            MovementXy = direction;
        }
        else if (IsWalk || inputXy.Length() < WalkLength)
        {
            // A stick at (0.3, 0) has length 0.3, below 0.4, and gives (0.4, 0).
            CurMoveState = MoveState.Walk;
            MovementXy = direction * WalkLength;
        }
        else
        {
            // A stick at (0.3, 0.4) has length 0.5 and gives (0.48, 0.64), so a half push already
            // runs at full RunLength.
            CurMoveState = MoveState.Run;
            MovementXy = direction * RunLength;
        }
    }

    /// <summary>Writes the direction of movement, relative to the player's rotation, and the attack key into the upload.</summary>
    public void PrepareDataForUpload(ActionClient upload, CustomActionClient custom)
    {
        // The conjugate of a unit quaternion is its inverse, so this turns the world direction
        // into the player's own axes. The ground plane is X and Z, hence Z goes into the Y of the
        // upload.
        var way = Vector3.Transform(owner.MoveComp.ToWorld(MovementXy), Quaternion.Conjugate(owner.Transform.Rotation))
            * MovementXy.Length();
        upload.InputXy.SetX(way.X);
        upload.InputXy.SetY(way.Z);
        upload.SetIsAttack(IsAttack);
        custom.SetPlayerInputKeys(0);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = (PlayerController)owner;
        // Switched on after the owner is set, because callbacks such as OnJump use it.
        listener.IsListening = true;
    }

    public override void OnRemove()
    {
        // The listener is left alone when no InputManager exists any more.
        if (InputManager.IsInstanced)
            listener.IsListening = false;
    }

    protected override void OnClear()
    {
        // Goes further than ResetInput: it also clears walking and the phone flags, and input is
        // allowed again at the end. No AimState event is sent.
        IsSprint = IsJump = jumpTriggered = IsCrouch = IsWalk = IsAim = IsRoll = IsAttack = IsReload = SwimOn = SwimDown = SwimSprint =
            OpeningPhone = CanOpenPhone = OpenPhoneReq = false;
        VehicleInputDelayTime = 0;
        inputXy = default;
        MovementXy = default;
        CurMoveState = MoveState.Idle;
        sprintState = SprintState.Canceled;
        CanInput = rollButtonEnabled = crouchButtonEnabled = true;
    }

    void OnMovement(Vector2 value) => inputXy = CanInput ? value : inputXy;

    void OnJump()
    {
        if (!CanInput)
            return;
        // The entity event goes out at once, while IsJump turns true only in the next OnUpdate.
        jumpTriggered = true;
        owner.EventComp.SendEvent(EntityEventId.PlayerJumpInput);
    }

    void OnSprint(SprintState value)
    {
        if (CanInput)
        {
            sprintState = value;
            IsSprint = value == SprintState.Performed;
        }
    }

    void OnAim(bool value)
    {
        if (!CanInput)
            return;
        IsAim = value;
        // Pressing aim ends walking; releasing it leaves IsWalk as it is.
        IsWalk = IsWalk && !value;
        if (value)
            owner.EventComp.SendEvent(EntityEventId.PlayerAimInput);
    }

    void OnAttack(bool value)
    {
        if (CanInput)
        {
            IsAttack = value;
            IsWalk = IsWalk && !value;
        }
    }

    void OnReload(bool value) => IsReload = CanInput ? value : IsReload;

    void OnCrouch(bool value) => IsCrouch = CanInput && crouchButtonEnabled ? value : IsCrouch;

    /// <summary>
    /// XOR with true flips the flag and with false keeps it, so a blocked press changes nothing.
    /// OnWalk works the same way.
    /// </summary>
    void OnSwitchCrouch() => IsCrouch ^= CanInput && crouchButtonEnabled;

    void OnRoll(SprintState value)
    {
        if (CanInput && rollButtonEnabled)
        {
            // Holding roll therefore also moves the player at sprint pace until Canceled arrives,
            // though IsSprint stays untouched.
            sprintState = value;
            IsRoll = value == SprintState.Performed;
        }
    }

    void OnWalk() => IsWalk ^= CanInput;

    void OnGoUp(bool value) => SwimOn = CanInput ? value : SwimOn;

    void OnGoDown(bool value) => SwimDown = CanInput ? value : SwimDown;

    void OnSwimmingSprint(bool value) => SwimSprint = CanInput ? value : SwimSprint;

    void OnGetOffCar() => Pass(EntityEventId.PlayerGetOffCarInput);

    void OnSurfVehicleOn() => Pass(EntityEventId.PlayerSurfVehicleOnInput);

    void OnSurfVehicleOff() => Pass(EntityEventId.PlayerSurfVehicleOffInput);

    void OnInteract()
    {
        // One key press sends two events, the request before the input.
        Pass(EntityEventId.PlayerInteractRequest);
        Pass(EntityEventId.PlayerInteractInput);
    }

    void Pass(Event key)
    {
        // These inputs leave no flag behind, so a press during a block is lost and not made up for
        // later.
        if (CanInput)
            owner.EventComp.SendEvent(key);
    }
}

using Veyra.Config;

namespace Veyra.World.Cameras;

/// <summary>
/// The player's own view: over the shoulder on foot, or behind the vehicle. The player's state selects the settings, and the mouse turns
/// the view.
/// </summary>
[RunOrder(-100)]
public sealed partial class TPSCameraController : Behaviour
{
    /// <summary>Rate at which the camera changes to the settings of another state, per second.</summary>
    const float StateSpeed = 8;

    /// <summary>Rate at which the view follows the mouse, per second.</summary>
    const float LookSpeed = 50;

    /// <summary>Mouse movement in pixels per frame above which the input is ignored as a fault of the device.</summary>
    const float LargestInput = 800;

    /// <summary>Factors for the camera's distance, between which the player switches with a key.</summary>
    static readonly float[] distances = [1, 1.5f, 0.7f];

    readonly EventListener listener = new() { IsListening = false };
    readonly CameraParamComp cameraParamComp;
    readonly CameraHangUpComp cameraHangUpComp;
    TpsCameraConfig config = new();
    CameraState current = new();
    CameraState goal = new();
    TPSCameraTransitionParam? transition;
    float transformTime;
    float shownYaw, shownPitch;

    /// <summary>Turning speed of the view in degrees per second.</summary>
    float spin;

    int distance;
    float distanceFactor = 1;

    public TPSCameraController()
    {
        Instance = this;
        cameraParamComp = new(this);
        cameraHangUpComp = new(this);
        listener.ListenInput<Vector2>(InputEventId.CameraInput, OnCameraInput);
        listener.Listen(VehicleKeyEvents.SwitchCameraDistance, SwitchDistance);
        listener.ListenInput(InputEventId.SwitchVehicleCameraMode, LookThroughWindscreen);
        listener.Listen(CameraEvents.WeaponRecoiled, kick => Turn(-kick.Y, kick.X));
        listener.Listen(CameraEvents.SwitchAimAssist, static isOverTarget =>
            CameraManager.GetCameraMode(CameraMode.ThirdPerson)?.GetComp<CameraShootingComp>()?.OnSwitchAimAssist(isOverTarget));
    }

    public static TPSCameraController Instance { get; private set; } = null!;

    /// <summary>The current state of the player.</summary>
    public PlayerCameraStateEnums State { get; private set; }

    /// <summary>Horizontal view direction in degrees, positive to the right.</summary>
    public float Yaw { get; private set; }

    /// <summary>Vertical view direction in degrees, positive downwards.</summary>
    public float Pitch { get; private set; }

    public float SecondsWithoutInput { get; private set; }

    public bool IsAiming => State is PlayerCameraStateEnums.Aim or PlayerCameraStateEnums.CrouchAim or PlayerCameraStateEnums.JumpAim
        or PlayerCameraStateEnums.Ads;

    public TpsCameraConfig CurrentCameraConfig
    {
        get => config;
        set
        {
            config = value;
            walls = Layers.Mask(value.CameraCollisionLayers);
            posts = Layers.Mask("Sundries");
            // Forgets the state, so that the next frame looks up its record in the new configuration.
            State = PlayerCameraStateEnums.None;
        }
    }

    /// <summary>Turns the view by these angles in degrees, within the limits of the current state.</summary>
    internal void Turn(float pitch, float yaw)
    {
        Yaw = Angles.Wrap(Yaw + yaw);
        Pitch = Math.Clamp(Pitch + pitch, current.MinRotation, current.MaxRotation);
    }

    /// <summary>Turns the view to this horizontal direction at once.</summary>
    internal void LookAlong(float yaw) => Yaw = shownYaw = Angles.Wrap(yaw);

    /// <summary>Takes over the direction of the previous camera.</summary>
    protected override void OnEnable()
    {
        var angles = eye.WorldAngles;
        (shownYaw, shownPitch) = (Yaw, Pitch) = (angles.Y, CameraMath.NormalizeAngle(angles.X));
        listener.IsListening = true;
        vibration = CameraManager.GetCameraMode(CameraMode.ThirdPerson)?.GetComp<CameraVibrateComp>();
        vibration?.OnEnable();
    }

    protected override void OnDisable()
    {
        listener.IsListening = isHidden = false;
        lens.Subject = default;
        vibration?.OnDisable();
        kit.HorizontalAngularSpeedMultiplier = 1;
        PlayerManager.Controller.Alive()?.SetHidden(this, false);
    }

    /// <summary>Chooses the next distance. Beside items on the ground, the same key folds their list instead.</summary>
    void SwitchDistance()
    {
        if (PlayerManager.Controller.Alive()?.PlayerNewInteractComp.HasFinds != true)
            distance = (distance + 1) % distances.Length;
    }

    /// <summary>Switches to the driver's eyes. The same key switches back there.</summary>
    static void LookThroughWindscreen()
    {
        if (FilmedPlayer.Vehicle == null || PlayerManager.PlayerTransform is not { } player)
            return;
        CameraManager.SwitchCameraMode(CameraMode.FirstPersonVehicle);
        CameraManager.SwitchTarget(player, true, false);
    }

    protected override void Update()
    {
        SecondsWithoutInput += Time.Delta;
        SetState(FindState(PlayerManager.Controller.Alive()));
        if (FilmedPlayer.Vehicle == null)
        {
            TurnWithDevice();
            TurnBehind();
        }
        cameraParamComp.OnUpdate();
        cameraHangUpComp.OnUpdate();
        vibration?.OnUpdate();
        transformTime += Time.Delta;
        var speed = transition?.SpeedCurve?.Evaluate(transformTime) ?? transition?.Speed ?? StateSpeed;
        var share = speed < 0 ? 1 : Smooth.Share(speed, Time.Delta);
        current.Approach(goal, share);
        distanceFactor = float.Lerp(distanceFactor, distances[distance], Smooth.Share(StateSpeed, Time.Delta));
        lens.FieldOfView = float.Lerp(lens.FieldOfView, cameraParamComp.GetCurFov(goal.CameraFieldOfView), share);
        var look = Smooth.Share(LookSpeed, Time.Delta);
        var turn = Angles.Difference(shownYaw, Yaw) * look;
        shownYaw = Angles.Wrap(shownYaw + turn);
        spin += (turn / Math.Max(Time.Delta, 0.001f) - spin) * Smooth.Share(20, Time.Delta);
        shownPitch += (Pitch - shownPitch) * look;
    }

    static PlayerCameraStateEnums FindState(PlayerController? player)
    {
        var weapon = FilmedPlayer.Weapon;
        if (CameraControlBridge.CurCameraMode == CameraMode.HangUp)
            return PlayerCameraStateEnums.HangUp;
        if (CameraControlBridge.CurCameraMode == CameraMode.Vehicle)
            return weapon.IsInUse ? PlayerCameraStateEnums.DrivingFire : PlayerCameraStateEnums.DrivingCar;
        var state = player?.FsmComp?.CurrentState switch
        {
            DeadState => PlayerCameraStateEnums.Dead,
            CrouchState => PlayerCameraStateEnums.Crouch,
            AnimationSynchInteractState or InteractState => PlayerCameraStateEnums.Sit,
            ActionJumpState { CurrentSubState: ActionJumpState.SubState.StandJumpLaunch } => PlayerCameraStateEnums.StandJumpLaunch,
            ActionJumpState { CurrentSubState: ActionJumpState.SubState.StandJumpLoop } => PlayerCameraStateEnums.StandJumpLoop,
            ActionJumpState { CurrentSubState: ActionJumpState.SubState.MoveJumpLaunch } => PlayerCameraStateEnums.MoveJumpLaunch,
            ActionJumpState => PlayerCameraStateEnums.MoveJumpLoop,
            MoveState when player!.InputComp.CurMoveState == PlayerInputComp.MoveState.Sprint => PlayerCameraStateEnums.EnterSprint,
            _ => PlayerCameraStateEnums.Normal,
        };
        if (!weapon.IsInUse || state == PlayerCameraStateEnums.Dead)
            return state;
        if (weapon is { IsRanged: true, IsDownSights: true })
            return PlayerCameraStateEnums.Ads;
        return state switch
        {
            PlayerCameraStateEnums.Crouch => weapon.IsAiming ? PlayerCameraStateEnums.CrouchAim : PlayerCameraStateEnums.CrouchFire,
            >= PlayerCameraStateEnums.StandJumpLaunch and <= PlayerCameraStateEnums.MoveJumpLoop =>
                weapon.IsAiming ? PlayerCameraStateEnums.JumpAim : PlayerCameraStateEnums.JumpFire,
            _ => weapon.IsAiming ? PlayerCameraStateEnums.Aim : PlayerCameraStateEnums.FireMode,
        };
    }

    void SetState(PlayerCameraStateEnums state)
    {
        if (state == State)
            return;
        transition = null;
        transformTime = 0;
        foreach (var param in config.CameraTransitionParams)
            if (param.CurrentState == State && param.TargetState == state)
                transition ??= param;
        State = state;
        if (config.CameraStateConfigs.GetValueOrDefault(state) is not { } found)
            return;
        goal = found;
        if (CameraControlBridge.CurCameraMode != CameraMode.Vehicle || !CameraControlBridge.DriveConfig.IsUseExcelData
            || ConfigLoader.VehicleBaseMap.GetValueOrDefault(FilmedPlayer.Vehicle?.ConfigId ?? 0) is not { } row)
            return;
        goal = found.Clone();
        goal.Distance = MathF.Abs(row.cameraDistance);
        goal.UpCameraOffset = row.upCameraOffset;
        goal.MaxRotation = row.maxRotation;
        goal.MinRotation = row.minRotation;
    }

    void OnCameraInput(Vector2 pixels)
    {
        if (MathF.Abs(pixels.X) > LargestInput)
            return;
        SecondsWithoutInput = 0;
        var look = pixels * Sensitivity();
        Turn(look.Y * current.VerticalRotationSensibility * (config.InvertVertical ? 1 : -1),
            look.X * current.RotationSensibility * (config.InvertHorizontal ? -1 : 1) * kit.HorizontalAngularSpeedMultiplier);
    }

    /// <summary>Returns the sensitivity that the player has set. It is about 1 in the middle of the scale from 1 to 100.</summary>
    float Sensitivity()
    {
        var device = CameraKit.SensitivityCfg.pcCoefficient;
        var (setting, coefficient) =
            CameraControlBridge.CurCameraMode == CameraMode.Vehicle ? (PlayerPrefsUtil.ThirdCameraDriveSense, device.Vehicle)
            : IsAiming ? (PlayerPrefsUtil.ThirdCameraAimSense, device.aim)
            : (PlayerPrefsUtil.ThirdCameraNormalSense, device.normal);
        return PlayerPrefsUtil.GetIntValue(setting, 50) * (Define.platformType == EPlatformType.Standalone ? coefficient : 1) * 0.018f
            + 0.182f;
    }

    /// <summary>
    /// Turns the camera behind a moving player after a while without input. A player who walks towards the camera doesn't turn it.
    /// </summary>
    void TurnBehind()
    {
        if (!config.EnableAutoRotator || SecondsWithoutInput < config.AutoRotateTime || course.Length() < SlowestCourse || IsAiming
            || CameraControlBridge.BindPart.Alive() is not { } part)
            return;
        Turn(0, MathF.Sin((part.WorldAngles.Y - Yaw) * Angles.ToRadians) * config.AutoRotationSpeed * Time.Delta);
    }

    void TurnWithDevice()
    {
        var turn = GyroscopeInputManager.Instance.GetGyroDeltaPerFrame(IsAiming);
        if (turn.Length() > 0.01f)
            Turn(turn.Y, turn.X);
    }
}

using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Physics;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Looks over the player's shoulder: turns with the mouse at once, follows him softly, and comes closer where a wall is.
public sealed class TPSCameraController : Behaviour
{
    /// Shares of the way in a second.
    const float StateSpeed = 8;

    /// More pixels in a frame than this are a fault of the device.
    const float LargestInput = 800;

    /// A ball of this size must fit between the player and the camera.
    const float Radius = 0.18f;

    readonly CameraState current = new();
    Transform? target;
    Vector3 follow;
    float followSpeed;
    float yaw, pitch = 8;
    float length;
    float blockedUntil;
    int walls;

    public TpsCameraConfig Config { get; set; } = new();

    /// Follows from now on this, or its descendant "CameraRoot".
    public void SetTarget(Transform followed)
    {
        target = followed.FindDeep("CameraRoot") ?? followed;
        (follow, yaw) = (target.Position, followed.WorldAngles.Y);
        followSpeed = current.ChangeTargetSpeed;
        current.Approach(Goal(), 1);
        length = current.Distance;
    }

    protected override void OnEnable()
    {
        // Trunks, poles and benches may pass between: the picture would jump at each.
        walls = Layers.Mask("Default", "Grounds", "Bridges", "SmallBuildings", "NpcCar", "Car", "RemoteCar");
        InputManager.InputEvent.Subscribe<Vector2>(InputEventId.CameraInput, OnCameraInput);
    }

    protected override void OnDisable()
    {
        if (InputManager.IsInstanced)
            InputManager.InputEvent.Unsubscribe<Vector2>(InputEventId.CameraInput, OnCameraInput);
    }

    protected override void LateUpdate()
    {
        if (target.Alive() is not { } followed)
            return;
        current.Approach(Goal(), 1 - MathF.Exp(-StateSpeed * Time.Delta));
        followSpeed += (current.MovementSpeed - followSpeed) * Math.Min(Time.Delta, 1);
        follow = Vector3.Lerp(follow, followed.Position, 1 - MathF.Exp(-followSpeed * Time.Delta));

        var turn = Angles.ToRotation(new Vector3(pitch, yaw, 0));
        var forward = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, yaw, 0)));
        var right = Vector3.Transform(Vector3.UnitX, turn);
        // The pivot itself must not lie in a wall beside the player.
        var side = right * current.RightTargetOffset + forward * current.ForwardTargetOffset + Vector3.UnitY * current.UpTargetOffset;
        var pivot = follow + side * FreeShare(follow, side);
        var arm = Vector3.Transform(new Vector3(current.RightCameraOffset, current.UpCameraOffset, current.ForwardCameraOffset - current.Distance), turn);
        Transform.SetPose(pivot + Vector3.Normalize(arm) * Reach(pivot, arm), turn);
        Get<Camera>()!.FieldOfView = current.CameraFieldOfView;
    }

    CameraState Goal()
    {
        var state = PlayerManager.Controller.Alive()?.FsmComp?.CurrentState switch
        {
            CrouchState => PlayerCameraStateEnums.Crouch,
            ActionJumpState { CurrentSubState: ActionJumpState.SubState.StandJumpLaunch } => PlayerCameraStateEnums.StandJumpLaunch,
            ActionJumpState { CurrentSubState: ActionJumpState.SubState.StandJumpLoop } => PlayerCameraStateEnums.StandJumpLoop,
            ActionJumpState { CurrentSubState: ActionJumpState.SubState.MoveJumpLaunch } => PlayerCameraStateEnums.MoveJumpLaunch,
            ActionJumpState => PlayerCameraStateEnums.MoveJumpLoop,
            MoveState when PlayerManager.Controller!.InputComp.CurMoveState == PlayerInputComp.MoveState.Sprint => PlayerCameraStateEnums.EnterSprint,
            _ => PlayerCameraStateEnums.Normal,
        };
        var states = Config.CameraStateConfigs;
        if (states.GetValueOrDefault(state) is { } own)
            return own;
        return states.TryGetValue(PlayerCameraStateEnums.Normal, out var normal) ? normal : states[PlayerCameraStateEnums.Normal] = new CameraState();
    }

    /// Closer at a wall at once enough not to be in it; back out only when the way has been free for a while.
    float Reach(Vector3 pivot, Vector3 arm)
    {
        var whole = arm.Length();
        var free = whole * FreeShare(pivot, arm);
        if (free < length)
        {
            if (free < whole - 0.01f)
                blockedUntil = (float)Time.Now + Config.CameraEnterCollisionWaitTime;
            length = free;
        }
        else if (Time.Now >= blockedUntil)
            length = Math.Min(length + Config.CameraExitCollisionSpeed * Time.Delta, free);
        return length;
    }

    float FreeShare(Vector3 from, Vector3 way)
    {
        var whole = way.Length();
        if (whole < 0.001f || !PhysicsWorld.SweepSphere(from, Radius, way, out var hit, whole, walls, TriggerRule.Ignore) || hit.Normal == default)
            return 1;
        return Math.Max(hit.Distance - Config.ColliderDistanceOffest, 0) / whole;
    }

    void OnCameraInput(Vector2 pixels)
    {
        if (Math.Abs(pixels.X) > LargestInput)
            return;
        yaw = Angles.Wrap(yaw + pixels.X * current.RotationSensibility * (Config.InvertHorizontal ? -1 : 1));
        pitch = Math.Clamp(pitch - pixels.Y * current.VerticalRotationSensibility * (Config.InvertVertical ? -1 : 1), current.MinRotation, current.MaxRotation);
    }
}

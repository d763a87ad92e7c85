using Engine.Drawing;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

/// A camera that others place by hand: shops, score boards, the flight of a teleport. Each move ends the one before.
public sealed class DefaultStoreMode(CameraKit cameraKit) : CameraModeBase(cameraKit, isCreateVirtualCamera: true)
{
    Vector3 rotationCenter;
    float rotationSpeed = 1;
    float minHorizontalAngle = -180, maxHorizontalAngle = 180;
    float currentHorizontalAngle;
    Tweener? move;

    /// The camera is on its way.
    public bool IsMoving => move is { IsStop: false };

    Transform Eye => modeVirtualCamera!.Transform;

    public override void OnDisable()
    {
        StopAllSyncCameraMoves();
        base.OnDisable();
    }

    public void MoveCamera(Vector3 position, Quaternion rotation, float fov)
    {
        StopAllSyncCameraMoves();
        Eye.SetPose(position, rotation);
        modeVirtualCamera!.FieldOfView = fov;
        currentHorizontalAngle = CameraMath.NormalizeAngle(Eye.WorldAngles.Y);
    }

    /// Over a time. The lens changes at once.
    public void SetCamera(float time, Curve? curve, Vector3 position, Quaternion rotation, float fov)
    {
        var start = Eye.Position;
        var turn = Eye.Rotation;
        modeVirtualCamera!.FieldOfView = fov;
        Move(time, curve, EaseType.Linear, share =>
            Eye.SetPose(Vector3.Lerp(start, position, Math.Clamp(share, 0, 1)), Quaternion.Slerp(turn, rotation, Math.Clamp(share, 0, 1))),
            () => MoveCamera(position, rotation, fov));
    }

    public void SetRotationCenter(Vector3 center) => rotationCenter = center;

    /// Degrees for a drag over a hundredth of the screen.
    public void SetRotationSpeed(float speed) => rotationSpeed = Math.Max(speed, 0.1f);

    public void SetHorizontalAngleLimits(float minAngle, float maxAngle)
    {
        minHorizontalAngle = minAngle;
        maxHorizontalAngle = maxAngle;
    }

    public float GetCurrentHorizontalAngle() => currentHorizontalAngle;

    /// A drag in pixels goes around the centre.
    public void OnReceiveCameraInput(Vector2 delta)
    {
        if (MathF.Abs(delta.X) < 0.01f)
            return;
        var angle = Math.Clamp(currentHorizontalAngle + rotationSpeed * delta.X / Graphics.ScreenSize.X * 100, minHorizontalAngle,
            maxHorizontalAngle);
        var turn = Angles.ToRotation(new Vector3(0, angle - currentHorizontalAngle, 0));
        Eye.SetPose(CameraMath.RotatePointAroundPivot(Eye.Position, rotationCenter, turn), Quaternion.Normalize(turn * Eye.Rotation));
        currentHorizontalAngle = angle;
    }

    /// Ends high above the point, looking straight down.
    public void MoveCameraToTargetAbove(Vector3 targetPoint, float heightOffset, float duration, Curve? curve, Action? onComplete)
    {
        var start = Eye.Position;
        var turn = Eye.Rotation;
        var end = targetPoint + Vector3.UnitY * heightOffset;
        var down = Angles.ToRotation(new Vector3(90, Eye.WorldAngles.Y, 0));
        Move(duration, curve, EaseType.QuadOut, share =>
            Eye.SetPose(Vector3.Lerp(start, end, share), Quaternion.Slerp(turn, down, Math.Clamp(share, 0, 1))), onComplete);
    }

    /// From high above a point to behind it: it looks down at first and level at last.
    public void MoveCameraFromTopDown(Vector3 targetPoint, float heightOffset, float distanceOffset, float duration, Curve? curve,
        Action? onComplete)
    {
        var ahead = PlayerManager.PlayerTransform?.Forward ?? Vector3.UnitZ;
        var start = targetPoint + Vector3.UnitY * heightOffset;
        var end = targetPoint - ahead * distanceOffset;
        Move(duration, curve, EaseType.QuadOut, share =>
        {
            Eye.Position = Vector3.Lerp(start, end, share);
            var way = targetPoint - Eye.Position;
            var look = Vector3.Lerp(CameraMath.Direction(way), CameraMath.Direction(way with { Y = 0 }), Math.Clamp(share, 0, 1));
            if (look != Vector3.Zero)
                Eye.Rotation = Angles.Looking(look, Vector3.UnitY);
        }, onComplete);
    }

    /// What should happen at their ends doesn't.
    public void StopAllSyncCameraMoves() => move?.Stop();

    void Move(float duration, Curve? curve, EaseType ease, Action<float> place, Action? onComplete)
    {
        StopAllSyncCameraMoves();
        place(0);
        move = Tween.CreateAndPlay(0f, 1f, duration).SetEase(curve == null ? ease : EaseType.Custom, curve)
            .OnUpdate(value => place(value.Value)).OnEnd(_ => onComplete?.Invoke());
    }
}

using Engine.Drawing;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

/// <summary>A camera that other code places: shops, result screens and teleports. Each movement ends the previous one.</summary>
public sealed class DefaultStoreMode(CameraKit cameraKit) : CameraModeBase(cameraKit, isCreateVirtualCamera: true)
{
    Vector3 rotationCenter;
    float rotationSpeed = 1;
    float minHorizontalAngle = -180, maxHorizontalAngle = 180;
    float currentHorizontalAngle;
    Tweener? move;

    /// <summary>True while the camera is moving.</summary>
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

    /// <summary>Moves the camera over a time in seconds. The field of view changes at once.</summary>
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

    /// <summary>Sets the degrees by which the camera turns for a drag over a hundredth of the screen.</summary>
    public void SetRotationSpeed(float speed) => rotationSpeed = Math.Max(speed, 0.1f);

    public void SetHorizontalAngleLimits(float minAngle, float maxAngle)
    {
        minHorizontalAngle = minAngle;
        maxHorizontalAngle = maxAngle;
    }

    public float GetCurrentHorizontalAngle() => currentHorizontalAngle;

    /// <summary>Turns the camera around the centre by a drag in pixels.</summary>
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

    /// <summary>Moves the camera to a point above the target, where it looks straight down.</summary>
    public void MoveCameraToTargetAbove(Vector3 targetPoint, float heightOffset, float duration, Curve? curve, Action? onComplete)
    {
        var start = Eye.Position;
        var turn = Eye.Rotation;
        var end = targetPoint + Vector3.UnitY * heightOffset;
        var down = Angles.ToRotation(new Vector3(90, Eye.WorldAngles.Y, 0));
        Move(duration, curve, EaseType.QuadOut, share =>
            Eye.SetPose(Vector3.Lerp(start, end, share), Quaternion.Slerp(turn, down, Math.Clamp(share, 0, 1))), onComplete);
    }

    /// <summary>Moves the camera from above the target to a place behind it, while its view changes from downwards to horizontal.</summary>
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

    /// <summary>Stops the current movement without calling its end callback.</summary>
    public void StopAllSyncCameraMoves() => move?.Stop();

    void Move(float duration, Curve? curve, EaseType ease, Action<float> place, Action? onComplete)
    {
        StopAllSyncCameraMoves();
        place(0);
        move = Tween.CreateAndPlay(0f, 1f, duration).SetEase(curve == null ? ease : EaseType.Custom, curve)
            .OnUpdate(value => place(value.Value)).OnEnd(_ => onComplete?.Invoke());
    }
}

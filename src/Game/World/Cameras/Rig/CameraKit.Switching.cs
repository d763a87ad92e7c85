using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

public sealed partial class CameraKit
{
    Tweener? switchTargetTweener;

    /// <summary>Called once when the current move to a target or distance ends.</summary>
    public Action? OnSwitchTargetEnd { get; set; }

    /// <summary>Places the camera around the current target at once.</summary>
    public void SetCameraParams(CameraPlacement placement)
    {
        var (position, rotation) = Take(placement);
        CameraTrans.SetPose(position, rotation);
    }

    /// <summary>
    /// Moves the camera to another target, at once if there is no tween. Other movements of the camera continue to work during the tween.
    /// </summary>
    public void SwitchTarget(Transform target, CameraPlacement placement, TweenParam? tween)
    {
        switchTargetTweener?.Stop();
        TargetSwitchDone = tween == null;
        PrevTarget = CurrTarget.Alive() ?? target;
        CurrTarget = target;
        if (tween == null)
        {
            SetCameraParams(placement);
            return;
        }
        var (position, rotation) = Take(placement);
        var fieldOfView = Camera.FieldOfView;
        Glide(position, rotation, tween, share => Camera.FieldOfView = float.Lerp(fieldOfView, OriginalFov, share))
            .OnEnd(_ => TargetSwitchDone = true);
    }

    /// <summary>Changes the distance and keeps the direction.</summary>
    public void SwitchCameraDistanceMode(Vector3 pivotPosition, float armLength, float fov, TweenParam tween)
    {
        PivotPosition = pivotPosition;
        OriginalArmLength = armLength;
        MaxArmLength = armLength;
        OriginalFov = fov;
        Placed?.Invoke();
        TweenCameraFov(fov, tween);
        switchTargetTweener?.Stop();
        TargetSwitchDone = true;
        Glide(CameraDesiredPos, CameraTrans.Rotation, tween);
    }

    /// <summary>Stores the placement's values and returns the resulting pose.</summary>
    (Vector3 Position, Quaternion Rotation) Take(CameraPlacement placement)
    {
        var target = CurrTarget!;
        var yaw = placement.HorizontalAngle is { } angle ? target.WorldAngles.Y + angle : CameraTrans.WorldAngles.Y;
        var data = new CameraData
        {
            Target = target, ArmLength = placement.ArmLength, PivotOffsetInScreenSpace = placement.InScreenSpace,
            CameraPivotOffset = placement.PivotOffset, XAxis = placement.VerticalAngle, YAxis = yaw,
        };
        TargetRot = data.Rotation;
        PivotOffsetInScreenSpace = placement.InScreenSpace;
        PivotPosition = placement.PivotOffset;
        MaxArmLength = OriginalArmLength = placement.ArmLength;
        Placed?.Invoke();
        EventManager.SendEvent(CameraEvents.CameraTargetSwitched, target);
        return (data.Position, TargetRot);
    }

    /// <summary>Moves the camera to a pose in small changes, so that other movements aren't overwritten.</summary>
    Tweener Glide(Vector3 position, Quaternion rotation, TweenParam tween, Action<float>? step = null)
    {
        var way = position - CameraTrans.Position;
        var from = CameraTrans.WorldAngles;
        var to = Angles.FromRotation(rotation);
        var yaw = Angles.Difference(from.Y, to.Y);
        var pitch = Angles.Difference(from.X, to.X);
        var done = 0f;
        return switchTargetTweener = Tween.CreateAndPlay(0f, 1f, tween.duration).SetEase(tween.easeType).OnUpdate(value =>
        {
            var share = Math.Clamp(value.Value, 0, 1);
            step?.Invoke(share);
            var part = share - done;
            done = share;
            CameraTrans.Position += way * part;
            CameraTrans.Rotation =
                Quaternion.Normalize(Turn(yaw * part, Vector3.UnitY) * CameraTrans.Rotation * Turn(pitch * part, Vector3.UnitX));
        }).OnEnd(_ =>
        {
            var end = OnSwitchTargetEnd;
            OnSwitchTargetEnd = null;
            end?.Invoke();
        });
    }

    static Quaternion Turn(float degrees, Vector3 axis) => Quaternion.CreateFromAxisAngle(axis, degrees * Angles.ToRadians);
}

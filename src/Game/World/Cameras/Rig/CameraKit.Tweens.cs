using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

/// <summary>Moves the camera to a fixed position, rotation or field of view. A new tween replaces the last one of its kind.</summary>
public sealed partial class CameraKit
{
    Tweener? cameraFovTweener, cameraPositionTweener, cameraRotationTweener;

    public void TweenCamera(Vector3 position, Quaternion rotation, float fov, TweenParam tween)
    {
        TweenCameraPosition(position, tween);
        TweenCameraRotation(rotation, tween);
        TweenCameraFov(fov, tween);
    }

    public void TweenCameraFov(float fov, TweenParam tween) =>
        Play(ref cameraFovTweener, Tweener.Create(Camera.FieldOfView, fov, tween.duration), tween,
            value => Camera.FieldOfView = value.Value);

    public void TweenCameraPosition(Vector3 position, TweenParam tween) =>
        Play(ref cameraPositionTweener, Tweener.Create(CameraTrans.Position, position, tween.duration), tween,
            value => CameraTrans.Position = value.Vec3);

    public void TweenCameraRotation(Quaternion rotation, TweenParam tween) =>
        Play(ref cameraRotationTweener, Tweener.Create(CameraTrans.Rotation, rotation, tween.duration), tween,
            value => CameraTrans.Rotation = value.Quat);

    /// <summary>Stops all movements. Called when another mode takes over the camera.</summary>
    internal void StopTweens()
    {
        cameraFovTweener?.Stop();
        cameraPositionTweener?.Stop();
        cameraRotationTweener?.Stop();
        switchTargetTweener?.Stop();
        TargetSwitchDone = true;
    }

    static void Play(ref Tweener? channel, Tweener tweener, TweenParam tween, Action<TweenValue> apply)
    {
        channel?.Stop();
        channel = Tween.Play(tweener.SetEase(tween.easeType).OnUpdate(apply));
    }
}

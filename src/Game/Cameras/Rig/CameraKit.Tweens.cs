using Engine;
using Veyra.Framework.Lib;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Moves to a fixed place, angle and lens. A new one of a kind takes the place of the last.
public sealed partial class CameraKit
{
    Tweener? _cameraFovTweener, _cameraPositionTweener, _cameraRotationTweener;

    public void TweenCamera(Vector3 position, Quaternion rotation, float fov, TweenParam tween)
    {
        TweenCameraPosition(position, tween);
        TweenCameraRotation(rotation, tween);
        TweenCameraFov(fov, tween);
    }

    public void TweenCameraFov(float fov, TweenParam tween) =>
        Play(ref _cameraFovTweener, Tweener.Create(Camera.FieldOfView, fov, tween.duration), tween, value => Camera.FieldOfView = value.Value);

    public void TweenCameraPosition(Vector3 position, TweenParam tween) =>
        Play(ref _cameraPositionTweener, Tweener.Create(CameraTrans.Position, position, tween.duration), tween, value => CameraTrans.Position = value.Vec3);

    public void TweenCameraRotation(Quaternion rotation, TweenParam tween) =>
        Play(ref _cameraRotationTweener, Tweener.Create(CameraTrans.Rotation, rotation, tween.duration), tween, value => CameraTrans.Rotation = value.Quat);

    /// Whoever takes the camera over doesn't want the moves of the one before.
    internal void StopTweens()
    {
        _cameraFovTweener?.Stop();
        _cameraPositionTweener?.Stop();
        _cameraRotationTweener?.Stop();
        _switchTargetTweener?.Stop();
        TargetSwitchDone = true;
    }

    static void Play(ref Tweener? channel, Tweener tweener, TweenParam tween, Action<TweenValue> apply)
    {
        channel?.Stop();
        channel = Tween.Play(tweener.SetEase(tween.easeType).OnUpdate(apply));
    }
}

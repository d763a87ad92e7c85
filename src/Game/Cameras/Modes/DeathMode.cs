/*
 * Moves the camera to a place before the player's head and lets it sway for a limited time.
 * OnEnable measures the way and sets the duration, and OnLateUpdate goes along it with easing
 * while Wander adds the sway. Both are kept as totals, and only their growth since the last frame
 * is applied.
 */
using Engine;
using Veyra.Framework.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Glides to the player's head and wanders in a figure of eight that calms down.
public sealed class DeathMode(CameraKit cameraKit) : CameraModeBase(cameraKit)
{
    DeathCameraConfig _config = new();
    Vector3 way, glided, wandered;
    float time;

    public override async Task OnInit() => _config = await CameraManager.LoadConfig<DeathCameraConfig>("DeathCameraConfig");

    public override void OnEnable()
    {
        base.OnEnable();
        _cameraKit.DeathEffectDuration = _config.focusPointSwitchDuration + _config.unsteadyDuration;
        (time, glided, wandered, way) = (0, default, default, default);
        // Without a head the way stays zero, and only the swaying is left.
        if (PlayerManager.Controller.Alive()?.AnimationComp.LayerPlayer.Bone("Head") is not { } head)
            return;
        var camera = _cameraKit.CameraTrans;
        _cameraKit.OriginalArmLength = _config.armLength;
        // Leads to the point from which the head lies straight ahead at arm's length, without
        // turning the camera.
        way = head.Position - camera.Forward * _config.armLength - camera.Position;
    }

    public override void OnLateUpdate()
    {
        if (time >= _cameraKit.DeathEffectDuration)
            return;
        time = Math.Min(time + Time.Delta, _cameraKit.DeathEffectDuration);
        // The time is capped, so the glide stays at its end while the swaying goes on.
        var share = EaseEvaluate.Evaluate(_config.focusPointSwitchEaseType, Math.Min(time, _config.focusPointSwitchDuration), _config.focusPointSwitchDuration);
        var (glide, wander) = (way * share, Wander());
        _cameraKit.CameraTrans.Position += glide - glided + wander - wandered;
        (glided, wandered) = (glide, wander);
    }

    /// A lemniscate in the plane of the picture.
    Vector3 Wander()
    {
        var range = float.Lerp(_config.maxShakeRange, _config.minShakeRange, time / _cameraKit.DeathEffectDuration);
        var (sin, cos) = MathF.SinCos(time * _config.shakeSpeed);
        // With sine 0 and cosine 1 the camera is 1.41 times the range aside; with sine 1 and
        // cosine 0 it crosses the middle.
        var x = range * MathF.Sqrt(2) * cos / (sin * sin + 1);
        return _cameraKit.CameraTrans.Right * x + _cameraKit.CameraTrans.Up * (x * sin);
    }
}

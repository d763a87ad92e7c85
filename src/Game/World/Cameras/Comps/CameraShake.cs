namespace Veyra.World.Cameras;

/// A shake while it lasts.
sealed class CameraShake(CameraShakerConfig config, Action? onComplete)
{
    float elapsed = -config.delayTime;

    /// Metres to the right and up in the picture, and degrees of roll. Zero before and after.
    public Vector3 Offset { get; private set; }

    /// False when it is over.
    public bool Update()
    {
        elapsed += Time.Delta;
        var time = config.shakeTime > 0 ? elapsed / config.shakeTime : 1;
        Offset = time is < 0 or >= 1 ? Vector3.Zero : new Vector3(
            config.enablePositionXShake ? config.positionXShakeData.At(time) : 0,
            config.enablePositionYShake ? config.positionYShakeData.At(time) : 0,
            config.enableRotationShake ? config.rotationShakeData.At(time) : 0);
        if (elapsed < config.shakeTime)
            return true;
        onComplete?.Invoke();
        return false;
    }
}

namespace Veyra.World.Cameras;

/// <summary>A running shake of the camera.</summary>
sealed class CameraShake(CameraShakerConfig config, Action? onComplete)
{
    float elapsed = -config.delayTime;

    /// <summary>Offset to the right and up in metres, and roll in degrees. Zero before the start and after the end.</summary>
    public Vector3 Offset { get; private set; }

    /// <summary>Advances the shake. Returns false when it is over.</summary>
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

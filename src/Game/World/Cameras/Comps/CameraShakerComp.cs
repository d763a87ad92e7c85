/*
 * Advances the running shake in late update and lays its offset over the camera's pose. Apply adds
 * only the difference to the offset already applied, so the shake can be taken out again without
 * touching other movements.
 */
namespace Veyra.World.Cameras;

/// <summary>Shakes the camera in addition to all other movements.</summary>
public sealed class CameraShakerComp(CameraKit cameraKit) : CameraCompBase(cameraKit)
{
    CameraShake? shake;
    Vector3 applied;

    /// <summary>Starts a shake. Replaces a running one.</summary>
    public void Shake(CameraShakerConfig config, Action? onComplete) => shake = config.enabled ? new CameraShake(config, onComplete) : null;

    /// <summary>
    /// Ends the shake without calling its onComplete.
    /// </summary>
    public override void OnDisable()
    {
        base.OnDisable();
        shake = null;
        Apply(Vector3.Zero);
    }

    public override void OnLateUpdate()
    {
        if (shake?.Update() == false)
            shake = null;
        Apply(shake?.Offset ?? Vector3.Zero);
    }

    void Apply(Vector3 offset)
    {
        if (offset == applied)
            return;
        var camera = cameraKit.CameraTrans;
        // Going from 0.1 to 0.04 moves the camera by -0.06.
        var change = offset - applied;
        applied = offset;
        camera.Position += camera.Right * change.X + camera.Up * change.Y;
        camera.Turn(0, 0, change.Z);
    }
}

namespace Veyra.World.Cameras;

/// <summary>Moves the camera slowly around a player who has been idle for a while.</summary>
sealed class CameraHangUpComp(TPSCameraController controller) : TpsCameraCompBase(controller)
{
    public override void OnUpdate()
    {
        if (CameraControlBridge.CurCameraMode != CameraMode.HangUp)
            return;
        var config = CameraControlBridge.HangUpConfig;
        tpsCameraController.Turn(
            Angles.Difference(tpsCameraController.Pitch, config.targetyAngle) * Smooth.Share(config.AutoRotationVerSpeed, Time.Delta),
            config.AutoRotationHorSpeed * Time.Delta);
    }
}

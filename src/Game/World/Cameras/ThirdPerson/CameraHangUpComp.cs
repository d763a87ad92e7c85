namespace Veyra.World.Cameras;

/// Goes slowly around a player who has been away for a while.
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

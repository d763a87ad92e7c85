namespace Veyra.World.Cameras;

/// Something that the player's own view does besides following him.
abstract class TpsCameraCompBase(TPSCameraController controller)
{
    protected readonly TPSCameraController tpsCameraController = controller;

    /// Before the view turns.
    public abstract void OnUpdate();
}

namespace Veyra.World.Cameras;

/// <summary>Base of additional behaviours of the player's own view.</summary>
abstract class TpsCameraCompBase(TPSCameraController controller)
{
    protected readonly TPSCameraController tpsCameraController = controller;

    /// <summary>Called each frame before the view turns.</summary>
    public abstract void OnUpdate();
}

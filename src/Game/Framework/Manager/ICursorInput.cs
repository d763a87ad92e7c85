namespace Veyra.Framework.Manager;

/// What the cursor changes in the player's input.
public interface ICursorInput
{
    bool CanMouseInput { set; }

    void EnableCameraControl();

    void DisableCameraControl();

    void RefreshSnapshot();
}

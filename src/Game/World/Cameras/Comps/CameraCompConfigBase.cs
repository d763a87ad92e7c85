/*
 * Carries the switch that the breathing and following components check in OnLateUpdate before they
 * move the camera.
 */
namespace Veyra.World.Cameras;

public abstract class CameraCompConfigBase
{
    public bool enabled = true;
}

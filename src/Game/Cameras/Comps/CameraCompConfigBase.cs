/*
 * Gives the settings of a camera component a common on switch.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public abstract class CameraCompConfigBase
{
    public bool enabled = true;
}

using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// <summary>Gives the first renderer on the object, or below it, a coloured outline while the camera is near.</summary>
public sealed class OutlineTrigger : CustomOutlineTrigger
{
    protected override void Start()
    {
        rendererAll = [Object.GetInChildren<MeshRenderer>()];
        base.Start();
    }
}

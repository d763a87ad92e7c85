using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// The same for the first renderer that is found on the object or below it.
public sealed class OutlineTrigger : CustomOutlineTrigger
{
    protected override void Start()
    {
        rendererAll = [Object.GetInChildren<MeshRenderer>()];
        base.Start();
    }
}

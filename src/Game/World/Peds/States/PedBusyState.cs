using Veyra.Base.Authored;

namespace Veyra.World.Peds;

/// Both hands and the whole body are busy with something.
public abstract class PedBusyState : PedStateBase
{
    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.PlayPace();
    }
}

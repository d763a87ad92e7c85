using Veyra.Base.Authored;

namespace Veyra.World.Peds;

/// <summary>Base of states in which both hands and the whole body are busy.</summary>
public abstract class PedBusyState : PedStateBase
{
    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.PlayPace();
    }
}

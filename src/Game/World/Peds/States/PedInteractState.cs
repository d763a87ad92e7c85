using Veyra.Config;

namespace Veyra.World.Peds;

/// He does something with a thing of the world: what the table has for it.
public sealed class PedInteractState : PedBusyState
{
    int shown;

    /// What he sits or lies on is no ground for his feet.
    public override bool IsOnGround => false;

    public override void OnEnter()
    {
        base.OnEnter();
        shown = 0;
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Owner.Data?.PersonInteract?.NowInteraction is not { ActionType: var action } || action == shown)
            return;
        shown = action;
        Animation.PlayWholeBodyInteractAnim((ConfigEnum.ActionType)action);
    }
}

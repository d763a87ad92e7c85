using Veyra.Config;

namespace Veyra.World.Peds;

/// <summary>Another player uses an object, with the animation that the table has for this action.</summary>
public sealed class PedInteractState : PedBusyState
{
    int shown;

    /// <summary>False, so that the feet aren't placed on the ground: the player may sit on a seat or lie on a bed.</summary>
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

using Veyra.Config;

namespace Veyra.World.Peds;

/// <summary>Another player uses an object, with the animation that the table has for this action.</summary>
public sealed class PedInteractState : PedBusyState
{
    int shown;

    /// <summary>False, because a seat or bed isn't ground for the feet.</summary>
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

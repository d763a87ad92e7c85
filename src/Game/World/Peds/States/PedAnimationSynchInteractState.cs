namespace Veyra.World.Peds;

/// <summary>Another player performs an action. That player's client reports the path of the animation to play.</summary>
public class PedAnimationSynchInteractState : PedBusyState
{
    /// <summary>Only animations in this folder are played, since the path comes from another client.</summary>
    const string Folder = "Animation/Transitions/";

    HeldInGesture? held;
    string? shown;

    /// <summary>False, so that the feet aren't placed on the ground: the player may sit on a seat or lie on a bed.</summary>
    public override bool IsOnGround => false;

    public override void OnEnter()
    {
        base.OnEnter();
        shown = null;
        held = new HeldInGesture(Owner.Transform);
    }

    public override void OnExit()
    {
        base.OnExit();
        held?.Show("");
    }

    public override void OnUpdate(float deltaTime)
    {
        var path = Owner.Data?.Action?.CustomAction?.InteractTransitionPath ?? "";
        if (!path.StartsWith(Folder, StringComparison.Ordinal) || AnimationManager.GetTransition(path) == null)
            // The player may still be walking to the object.
            Animation.PlayPace();
        else if (path != shown)
            Animation.PlayFromStart(path);
        shown = path;
        held?.Show(path);
    }
}

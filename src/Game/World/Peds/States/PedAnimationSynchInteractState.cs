namespace Veyra.World.Peds;

/// <summary>Another player does something whose animation that player's client names.</summary>
public class PedAnimationSynchInteractState : PedBusyState
{
    /// <summary>Only animations in this folder are played, since the path comes from another client.</summary>
    const string Folder = "Animation/Transitions/";

    string? shown;

    /// <summary>False, because a seat or bed isn't ground for the feet.</summary>
    public override bool IsOnGround => false;

    public override void OnEnter()
    {
        base.OnEnter();
        shown = null;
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
    }
}

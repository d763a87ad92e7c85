namespace Veyra.World.Peds;

/// Something for which his own game names the movement.
public class PedAnimationSynchInteractState : PedBusyState
{
    /// He may be a stranger, so nothing else is played for him.
    const string Folder = "Animation/Transitions/";

    string? shown;

    /// What he sits or lies on is no ground for his feet.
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
            // He may still be on his last step.
            Animation.PlayPace();
        else if (path != shown)
            Animation.PlayFromStart(path);
        shown = path;
    }
}

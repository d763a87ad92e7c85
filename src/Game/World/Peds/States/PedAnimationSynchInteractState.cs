namespace Veyra.World.Peds;

/// Something for which his own game names the movement.
public class PedAnimationSynchInteractState : PedBusyState
{
    /// He may be a stranger, so nothing else is played for him.
    const string Folder = "Animation/Transitions/";

    string? shown;

    public override void OnEnter()
    {
        base.OnEnter();
        shown = null;
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Owner.Data?.Action?.CustomAction?.InteractTransitionPath is not { Length: > 0 } path || path == shown)
            return;
        shown = path;
        if (path.StartsWith(Folder, StringComparison.Ordinal) && AnimationManager.GetTransition(path) != null)
            Animation.PlayFromStart(path);
    }
}

using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// A blow takes his balance for a moment. His own game doesn't tell of it: whoever shows the blow enters it.
public abstract class PedStaggerState(Key movement) : PedOnceState
{
    public override void OnEnter() => Begin(Animation.PlayFromStart(movement));
}

public sealed class PedRigidize1State() : PedStaggerState(Key.Rigidize1);

public sealed class PedRigidize2State() : PedStaggerState(Key.Rigidize2);

public sealed class PedRigidize3State() : PedStaggerState(Key.Rigidize3);

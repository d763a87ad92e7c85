using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>
/// Another player staggers after a blow. The other client doesn't report this state; the code that shows the blow enters it.
/// </summary>
public abstract class PedStaggerState(Key movement) : PedOnceState
{
    public override void OnEnter() => Begin(Animation.PlayFromStart(movement));
}

public sealed class PedRigidize1State() : PedStaggerState(Key.Rigidize1);

public sealed class PedRigidize2State() : PedStaggerState(Key.Rigidize2);

public sealed class PedRigidize3State() : PedStaggerState(Key.Rigidize3);

namespace Veyra.World.Player;

// They have their places already, since components run in the order in which the player gets them.

public abstract class LaterComp : Comp
{
    protected override void OnClear() { }
}

[StandIn("items that are used")] public sealed class UseItemComp : LaterComp;
[StandIn("interaction")] public sealed class PlayerInteractComp : LaterComp;
[StandIn("the assets of areas")] public sealed class TriggerAssetComp : LaterComp;
[StandIn("abilities")] public sealed class GASComp : LaterComp;
[StandIn("abilities")] public sealed class ActorComp : LaterComp;

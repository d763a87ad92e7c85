/*
 * Polls the owner's record on each update and starts the animation and the item's display once per
 * new ID.
 */
namespace Veyra.World.Peds;

/// <summary>Another player holds up an item for others to see.</summary>
public sealed class PedShowItemState : PedBusyState
{
    readonly ShownItem item = new();
    int shown;

    public override void OnEnter()
    {
        base.OnEnter();
        shown = 0;
    }

    public override void OnUpdate(float deltaTime)
    {
        // Without an ID, or with an unchanged one, nothing restarts; right after entry, 0 counts
        // as already shown.
        if (Owner.Data?.Action?.ShowItemStateID is not { } id || id == shown)
            return;
        shown = id;
        var config = StateConfigManager.Get<ShowItemStateConfig>("ShowItemState");
        Animation.PlayFromStart(config.animPath);
        item.Show(Owner, id, config).Forget();
    }

    public override void OnExit() => item.End();
}

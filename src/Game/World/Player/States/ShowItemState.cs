/*
 * Plays the configured animation from its start and shows the item given by ShowItemStateId until
 * the state ends, when OnExit resets that id to 0 and ends the item.
 */
namespace Veyra.World.Player;

/// <summary>The player holds up an item for others to see.</summary>
public sealed class ShowItemState : DisplayState
{
    readonly ShownItem item = new();

    public override void OnEnter()
    {
        base.OnEnter();
        var config = StateConfigManager.Get<ShowItemStateConfig>("ShowItemState");
        // Without a path, neither the animation nor the item is shown.
        if (config.animPath == "")
        {
            MLog.Error?.Log(LogModule.Player + "ShowItemState: 动画资源路径为空");
            return;
        }
        if (Animation.Play(config.animPath) is { } lifting)
            lifting.NormalizedTime = 0;
        item.Show(Owner, Owner.GlobalDataComp.ShowItemStateId, config).Forget();
    }

    public override void OnExit()
    {
        base.OnExit();
        Owner.GlobalDataComp.SetShowItemStateId(0);
        item.End();
    }
}

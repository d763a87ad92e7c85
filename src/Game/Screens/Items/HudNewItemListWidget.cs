/*
 * Holds the group into which the lines of new items are put, and turns off picking for itself. It
 * keeps no list of the lines; their owner updates and clears them.
 */
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class HudNewItemListWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudNewItemListWidget;

    public override Type ViewType => typeof(HudNewItemListWidgetView);

    public void AddItem(HudNewItemLogWidget line) => ((HudNewItemListWidgetView)_baseView!).newItemListGroup.Add(line.RootElement!);

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }
}

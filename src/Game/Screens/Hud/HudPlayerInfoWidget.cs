using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

public sealed class HudPlayerInfoWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudPlayerInfoWidget;

    public override Type ViewType => typeof(HudPlayerInfoWidgetView);

    protected override Task OnCreate()
    {
        var view = (HudPlayerInfoWidgetView)_baseView!;
        foreach (var later in new[] { view.statusGroup, view.interactGroup, view.arrowVector })
            later.Style.Display = Display.None;
        if (PlayerManager.Controller?.Data is not { } player)
            return Task.CompletedTask;
        view.playerNameLabelPro.value = player.Name;
        (player.Gender == 1 ? view.femaleImage : view.maleImage).Style.Display = Display.None;
        return Task.CompletedTask;
    }
}

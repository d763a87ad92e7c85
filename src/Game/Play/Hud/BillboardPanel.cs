/*
 * Looks up the notice by the BillboardId of the player's controller each time the panel is shown,
 * using 0 if there is no live controller. Show can also be called directly to change the text of
 * the open panel.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Shows the text of a notice board in full. A click or Escape closes it.</summary>
public sealed class BillboardPanel : UIPanel<BillboardView>
{
    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.closeButton.onClick = Leave;
        RootElement!.On<ClickEvent>(static _ => Leave());
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        Show(PlayerManager.Controller.Alive()?.GlobalDataComp.BillboardId ?? 0);
        return Task.CompletedTask;
    }

    internal void Show(int id)
    {
        // An ID without a row leaves the previous text in place.
        if (ConfigLoader.BillboardMap.TryGetValue(id, out var row))
            (View.titleLabelPro.value, View.descriptionLabelPro.value) = (row.title, row.content);
    }

    static void Leave() => UIManager.Close(PanelEnum.Billboard).Forget();
}

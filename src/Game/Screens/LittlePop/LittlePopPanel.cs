/*
 * Holds one offer widget, made in OnOpen and reused for each offer. ShowConfirm fills and shows
 * it, and ClearCurLittlePop takes it away without an answer. OnUpdate drives it while it is shown
 * and hides it once it is no longer valid.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A small offer beside the game, one at a time.
[StandIn("incoming and running calls, which come with the phone")]
public sealed class LittlePopPanel : UIPanel
{
    LittlePopConfirmWidget? _confirmWidget;

    public override PanelEnum Name => PanelEnum.LittlePop;

    public override Type ViewType => typeof(LittlePopView);

    public void ShowConfirm(LittlePopInfo info)
    {
        // Until OnOpen has made the widget there is nothing to show the offer in.
        if (_confirmWidget == null)
            return;
        _confirmWidget.SetInfo(info);
        _confirmWidget.IsShown = true;
    }

    public void ClearCurLittlePop()
    {
        if (_confirmWidget == null)
            return;
        // Ends the offer without calling either callback; hiding alone would leave its input mode
        // and key active.
        _confirmWidget.End();
        _confirmWidget.IsShown = false;
    }

    protected override async Task OnOpen()
    {
        // All that lies around the offers lets pointers through.
        var list = ((LittlePopView)_baseView!).littlePopScrollView;
        foreach (var around in new[] { list, list.Viewport, list.content })
            around.Picking = Picking.Ignore;
        _confirmWidget = await UIManager.CreateWidget<LittlePopConfirmWidget>();
        if (_confirmWidget == null)
            return;
        list.AddElement(_confirmWidget.RootElement!);
        _confirmWidget.IsShown = false;
    }

    protected override void OnClear() => _confirmWidget?.Clear();

    protected override void OnUpdate(float deltaTime)
    {
        if (_confirmWidget is not { IsShown: true } widget)
            return;
        // The offer's time is only checked through this call, so a hidden widget isn't updated.
        widget.Update(deltaTime);
        // Catches both ways to end: accepted since the last update, or run out in the call above.
        // If a callback has already started a new offer, IsValid is true again and the widget
        // stays.
        if (!widget.IsValid)
            widget.IsShown = false;
    }
}

/*
 * Shows the name, count and picture of one item in a line that hides itself after three seconds
 * and can then be used again. Show starts the time and the loading together; OnUpdate counts,
 * hides the line and calls the hide callback. The time runs during the loading as well, so a slow
 * picture shortens what is seen.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.UI;

/// A line that tells for three seconds what the player has got.
public sealed class HudNewItemLogWidget : UIWidget
{
    const float _showTime = 3;

    float _timer;
    /// <summary>
    /// Grows with each Show, so that a Load can tell whether the line still belongs to it.
    /// </summary>
    int _loadVersion;
    Action? _hideAction;

    public override WidgetEnum Name => WidgetEnum.HudNewItemLogWidget;

    public override Type ViewType => typeof(HudNewItemLogWidgetView);

    /// Until its time is up, also while its picture is still on the way.
    public bool IsShow { get; private set; }

    HudNewItemLogWidgetView View => (HudNewItemLogWidgetView)_baseView!;

    public void Show(int itemId, int num, Action? hideAction)
    {
        (IsShow, _timer, _hideAction) = (true, 0, hideAction);
        Load(itemId, num, ++_loadVersion).Forget();
    }

    protected override Task OnCreate()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The time is added only while the line is in use, as the first test ends the condition
        // otherwise. With steps of 0.5 the sixth update reaches 3 and hides the line.
        if (!IsShow || (_timer += deltaTime) < _showTime)
            return;
        // Must be false before the callback runs, since the panel's callback asks IsShow whether
        // any line is left.
        IsShow = false;
        RootElement!.Style.Display = Display.None;
        _hideAction?.Invoke();
    }

    async Task Load(int itemId, int num, int version)
    {
        View.countLabelPro.value = $"X {num}";
        // The display name from ItemBaseMap goes first, then the name from ItemMap. With neither,
        // this call doesn't make the line visible, though it counts as in use until its time is
        // up.
        if ((ConfigLoader.ItemBaseMap.GetValueOrDefault(itemId)?.displayName ?? ConfigLoader.ItemMap.GetValueOrDefault(itemId)?.name) is not { } name)
        {
            MLog.Error?.Log(LogModule.UI + "UI --- No table knows the item " + itemId + ".");
            return;
        }
        View.itemLabelPro.value = name;
        await MuiUtil.ShowPicture(View.hamburgerImage, MuiUtil.GetItemIcon(itemId));
        // Another thing may have taken the line meanwhile.
        if (IsShow && version == _loadVersion)
            RootElement!.Style.Display = Display.Flex;
    }
}

/*
 * Keeps a row of key tips. AddTip creates each one asynchronously and ClearTip clears those listed
 * in _tips, which also happens when the panel is cleared.
 */
using Engine;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// The keys that work in the screen below, in a row at the bottom.
public sealed class KeyGuidePanel : UIPanel
{
    readonly List<KeyActionWidget> _tips = [];

    public override PanelEnum Name => PanelEnum.KeyGuide;

    public override Type ViewType => typeof(KeyGuideView);

    public void AddTip(KeyGuide info) => Add(info).Forget();

    public void ClearTip() => MuiUtil.ClearWidgets(_tips);

    protected override void OnClear() => ClearTip();

    async Task Add(KeyGuide info)
    {
        if (await UIManager.CreateWidget<KeyActionWidget>() is not { RootElement: { } root } tip)
            return;
        // A tip that is finished only after closing is not in _tips yet, so ClearTip would miss
        // it; it is cleared here instead.
        if (!isOpen)
        {
            tip.Clear();
            return;
        }
        tip.SetKeyInfo(info);
        ((KeyGuideView)_baseView!).keyActionGuideGroup.Add(root);
        _tips.Add(tip);
    }
}

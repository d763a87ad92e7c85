/*
 * Plays a motion and a sound, writes the word in dark red and lets a tween fade it to white. The
 * tween is kept in a field so that StopFade can end it on the next show or on closing, when the
 * death effect is switched off too.
 */
using Engine;
using Veyra.Framework.Lib;
using Veyra.Framework.UI;
using Veyra.Gameplay.Manager;

namespace Veyra.Gameplay.Modules.UI;

/// The word for a player who has died or was arrested. It comes in red and turns white.
public sealed class WastedPanel : UIPanel
{
    const string Motion = "ShowWasted";

    readonly Color _defaultColor = new(0.6784314f, 0.16470589f, 0.16470589f);
    Tweener? _tween;

    public override PanelEnum Name => PanelEnum.Wasted;

    public override Type ViewType => typeof(WastedView);

    protected override Task OnShow()
    {
        var word = ((WastedView)_baseView!).wastedLabelPro;
        // A fade still running from an earlier show would write its own colours over the new ones.
        StopFade();
        TryPlay(Motion);
        AudioManager.Play2DAudio("UI_DeathMenu_spawn");
        word.value = "#失败";
        word.SetTextColor(_defaultColor);
        _tween = Tween.CreateAndPlay(_defaultColor, Color.White, 1).OnUpdate(value => word.SetTextColor(value.Color));
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        StopFade();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
    }

    void StopFade()
    {
        _tween?.Stop();
        _tween = null;
    }
}

/*
 * Shows a mark for each hit that has a firing position and comes from another entity, and fades it
 * along a curve. OnBeHit takes a mark from the pool or makes one, and UpdateBeHitWidget ages the
 * marks and returns those whose time is up. Nothing appears until InitHitWidget has loaded the
 * config.
 */
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Extension;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// A mark for each hit that the player takes from somebody else.
public sealed partial class HudSharedPanel : IHitInfoHandler
{
    const string BeHitConfigPath = "Config/UIConfig/BeHitConfig.asset";

    readonly List<HudHitMarkWidget> _beHitWidgets = [];
    readonly Queue<HudHitMarkWidget> _beHitWidgetPool = [];
    /// <summary>
    /// OnBeHit adds no mark while this is null, so UpdateBeHitWidget can rely on it for any mark in
    /// the list.
    /// </summary>
    UITimeCurveSO? _beHitConfig;

    public void OnBeHit(HitData hitData)
    {
        // The widget is asked for last, so a hit that is ignored takes none from the pool.
        if (_beHitConfig is not { } config || hitData.FirePosition == null || hitData.AttackEntity == DataManager.PlayerEntityId || TryGetBeHitWidget() is not { } widget)
            return;
        widget.time = config.time;
        widget.SetPosition(hitData.FirePosition.ToVec3());
        // Invisible until the next update reads the opacity from the curve.
        widget.SetOpacity(0);
        _beHitWidgets.Add(widget);
        View.hudHitGroup.Add(widget.RootElement!);
    }

    async Task InitHitWidget()
    {
        await UIManager.PreloadWidget(WidgetEnum.HudHitMarkWidget);
        _beHitConfig = await LoaderManager.LoadAssetAsync<UITimeCurveSO>(BeHitConfigPath);
    }

    HudHitMarkWidget? TryGetBeHitWidget() => _beHitWidgetPool.TryDequeue(out var idle) ? idle : UIManager.CreateWidgetSync<HudHitMarkWidget>();

    void UpdateBeHitWidget(float deltaTime)
    {
        for (var i = _beHitWidgets.Count - 1; i >= 0; i--)
        {
            var widget = _beHitWidgets[i];
            widget.Update(deltaTime);
            // The mark holds the time left, the curve wants the time gone: of 2 seconds with 0.5
            // left it is read at 1.5.
            widget.SetOpacity(_beHitConfig!.curve.Evaluate(_beHitConfig.time - widget.time));
            if (widget.time > 0)
                continue;
            _beHitWidgets.RemoveAt(i);
            View.hudHitGroup.Remove(widget.RootElement!);
            _beHitWidgetPool.Enqueue(widget);
        }
    }

    void ClearHitWidgets()
    {
        MuiUtil.ClearWidgets(_beHitWidgets);
        while (_beHitWidgetPool.TryDequeue(out var idle))
            idle.Clear();
    }
}

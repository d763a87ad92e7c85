/*
 * Lets the panel handle hits itself, with marks that move between the shown list and a pool.
 * InitHitWidget loads the widget and the curve, and until then OnBeHit ignores hits.
 * UpdateBeHitWidget has to run regularly to age the marks, and ClearHitWidgets releases both
 * collections.
 */
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// A mark for each hit that the player takes from somebody else.
public sealed partial class HudSharedPanel : IHitInfoHandler
{
    const string BeHitConfigPath = "Config/UIConfig/BeHitConfig.asset";

    readonly List<HudHitMarkWidget> beHitWidgets = [];
    readonly Queue<HudHitMarkWidget> beHitWidgetPool = [];
    UITimeCurveSO? beHitConfig;

    public void OnBeHit(HitData hitData)
    {
        // The player's own hits and those without a firing position are dropped before a widget is
        // taken from the pool.
        if (beHitConfig is not { } config || hitData.FirePosition == null || hitData.AttackEntity == DataManager.PlayerEntityId
            || TryGetBeHitWidget() is not { } widget)
            return;
        widget.time = config.time;
        widget.SetPosition(hitData.FirePosition.ToVec3());
        // Invisible until the next update reads the opacity from the curve.
        widget.SetOpacity(0);
        beHitWidgets.Add(widget);
        View.hudHitGroup.Add(widget.RootElement!);
    }

    async Task InitHitWidget()
    {
        await UIManager.PreloadWidget(WidgetEnum.HudHitMarkWidget);
        beHitConfig = await LoaderManager.LoadAssetAsync<UITimeCurveSO>(BeHitConfigPath);
    }

    HudHitMarkWidget? TryGetBeHitWidget() =>
        beHitWidgetPool.TryDequeue(out var idle) ? idle : UIManager.CreateWidgetSync<HudHitMarkWidget>();

    void UpdateBeHitWidget(float deltaTime)
    {
        for (var i = beHitWidgets.Count - 1; i >= 0; i--)
        {
            var widget = beHitWidgets[i];
            widget.Update(deltaTime);
            // The config can't be null here, since OnBeHit adds no widget without it.
            widget.SetOpacity(beHitConfig!.curve.Evaluate(beHitConfig.time - widget.time));
            if (widget.time > 0)
                continue;
            beHitWidgets.RemoveAt(i);
            View.hudHitGroup.Remove(widget.RootElement!);
            // The widget keeps its old time and position, which OnBeHit overwrites on reuse.
            beHitWidgetPool.Enqueue(widget);
        }
    }

    void ClearHitWidgets()
    {
        MuiUtil.ClearWidgets(beHitWidgets);
        while (beHitWidgetPool.TryDequeue(out var idle))
            idle.Clear();
    }
}

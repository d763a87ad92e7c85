/*
 * Keeps the hit marks on the screen and reuses them. Load must finish before hits have an effect,
 * and Listen registers this object with the player's HitInfoComp. OnBeHit then places a mark,
 * Update fades it and returns it to the pool, and Clear disposes of shown and idle marks alike.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows a mark for each hit that the player takes from an attacker.</summary>
sealed class HitMarks(Element group) : IHitInfoHandler
{
    const string BeHitConfigPath = "Config/UIConfig/BeHitConfig.asset";

    readonly List<HudHitMarkWidget> shown = [];
    readonly Queue<HudHitMarkWidget> pool = [];
    UITimeCurveSO? config;

    public void OnBeHit(HitData hitData)
    {
        // Take comes last, so that an ignored hit doesn't remove a mark from the pool.
        if (config == null || hitData.FirePosition == null || hitData.AttackEntity == DataManager.PlayerEntityId || Take() is not { } mark)
            return;
        // Set before SetPosition, which replaces it with -1 if there is no player or camera; the
        // next Update then removes the mark.
        mark.time = config.time;
        mark.SetPosition(hitData.FirePosition.ToVec3());
        mark.SetOpacity(0);
        shown.Add(mark);
        group.Add(mark.RootElement!);
    }

    internal async Task Load()
    {
        await UIManager.PreloadWidget(WidgetEnum.HudHitMarkWidget);
        config = await LoaderManager.LoadAssetAsync<UITimeCurveSO>(BeHitConfigPath);
    }

    internal void Listen() => PlayerManager.Controller?.GetComp<HitInfoComp>()?.RegisterHitInfoHandler(this);

    internal void StopListening() => PlayerManager.Controller?.GetComp<HitInfoComp>()?.UnregisterHitInfoHandler(this);

    internal void Update(float deltaTime)
    {
        // Runs backwards because RemoveAt shifts the later marks.
        for (var i = shown.Count - 1; i >= 0; i--)
        {
            var mark = shown[i];
            mark.Update(deltaTime);
            // The curve is read by elapsed time: with 1.5 seconds in total and 0.5 left, at 1.
            mark.SetOpacity(config!.curve.Evaluate(config.time - mark.time));
            if (mark.time > 0)
                continue;
            shown.RemoveAt(i);
            group.Remove(mark.RootElement!);
            pool.Enqueue(mark);
        }
    }

    internal void Clear()
    {
        MuiUtil.ClearWidgets(shown);
        while (pool.TryDequeue(out var idle))
            idle.Clear();
    }

    HudHitMarkWidget? Take() => pool.TryDequeue(out var idle) ? idle : UIManager.CreateWidgetSync<HudHitMarkWidget>();
}

using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>
/// Animates the level bar of the HUD whenever the player has gained experience. Several gains are shown one after the other.
/// </summary>
public sealed class RoleUpgradeManager : BaseManager<RoleUpgradeManager>
{
    /// <summary>Seconds in which a full bar fills, and for which the bar stays afterwards.</summary>
    const float AniTime = 2;

    /// <summary>Panels that take the same place on the screen as the words about a new level.</summary>
    static readonly PanelEnum[] titles =
        [PanelEnum.MajorMissionSettlement, PanelEnum.MajorMissionStatus, PanelEnum.MinorMissionStatus];

    readonly Queue<(int Level, int NewLevel, ulong Exp, ulong NewExp)> gains = [];
    bool isShowing;

    protected override Task OnInit()
    {
        Listen(EntityEvents.RoleExpUpdate, AddRoleUpgradeTips);
        return Task.CompletedTask;
    }

    protected override void OnShutdown() => gains.Clear();

    void AddRoleUpgradeTips(int curLevel, int targetLevel, ulong curExp, ulong targetExp)
    {
        if (curLevel == targetLevel && curExp == targetExp)
            return;
        gains.Enqueue((curLevel, targetLevel, curExp, targetExp));
        if (!isShowing)
            ShowAll().Forget();
    }

    async Task ShowAll()
    {
        isShowing = true;
        try
        {
            while (gains.Count > 0)
                if (Hud == null || Tips.Attention.IsElsewhere)
                    await Frame.Next();
                else if (gains.TryDequeue(out var gain))
                    await Show(gain.Level, gain.NewLevel, gain.Exp, gain.NewExp);
        }
        finally
        {
            isShowing = false;
        }
    }

    /// <summary>Shows a gain. The HUD may close in the meantime.</summary>
    static async Task Show(int level, int newLevel, ulong exp, ulong newExp)
    {
        if (newLevel > level)
        {
            while (titles.Any(UIManager.IsOpen))
                await Frame.Next();
            Hud?.ShowPlayerUpgradeWidget(AniTime);
        }
        for (; level <= newLevel && ConfigLoader.RoleLvMap.TryGetValue(level, out var row); (level, exp) = (level + 1, 0))
        {
            var whole = row.nextNeedExp;
            var end = level < newLevel ? row.nextNeedExp : newExp;
            var time = whole == 0 ? 0 : AniTime * Math.Abs((float)end - exp) / whole;
            Hud?.ShowPlayerLvWidget(level, level + 1, exp, end, time, whole);
            await Frame.Delay(time);
        }
        await Frame.Delay(AniTime);
        Hud?.HidePlayerLvWidget();
    }

    static HudDefaultPanel? Hud => UIManager.TryGetPanel<HudDefaultPanel>(PanelEnum.HudDefault, out var hud) ? hud : null;
}

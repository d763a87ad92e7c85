/*
 * Assembles the status display from child widgets and passes each frame's update on to them.
 * OnOpen creates the widgets and subscribes to events for stamina and team; from then on, stamina
 * is drawn by UpdateStaminaBar and Paint, and the team by UpdateTeammateInfo. The list of
 * teammates grows and shrinks with the team, while its widgets are reused for whoever is at that
 * place in the order.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Shows the player's health, map, advice, crosshair, stamina and hits, and the health of the team.</summary>
public sealed class StatusBarPanel : UIPanel<StatusBarView>
{
    /// <summary>Fraction of the stamina below which it is shown as low.</summary>
    const float Short = 0.3f;

    /// <summary>Fraction of the stamina from which its bar is hidden.</summary>
    const float Full = 0.998f;

    readonly List<UIWidget> widgets = [];
    readonly List<HudTeammateStatusWidget> mates = [];
    HudOperationGuideWidget? guide;
    HitMarks? hits;
    /// <summary>
    /// While this is set, the bar stays red and UpdateStaminaBar changes neither its colour nor its
    /// visibility.
    /// </summary>
    bool isExhausted;

    public void ShowOperationGuide(string content) => guide?.SetOperationGuide(content);

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        await AddWidget<HudPlayerStatusWidget>(View.playerStatusGroup, widgets);
        // Stays hidden until a stamina event reports a share below Full.
        View.staminaBarGroup.Style.Visibility = Visibility.Hidden;
        await AddWidget<MiniMapWidget>(View.miniMapGroup, widgets);
        guide = await AddWidget<HudOperationGuideWidget>(View.operationGuideGroup, widgets);
        guide?.RootElement!.IsShown = false;
        await AddWidget<CrosshairWidget>(View.reticleGroup, widgets);
        hits = new HitMarks(View.hudHitGroup);
        await hits.Load();
        hits.Listen();
        Listen(PlayerEvents.StaminaChanged, UpdateStaminaBar);
        Listen(PlayerEvents.StaminaExhausted, exhausted =>
        {
            // The flag only changes with this event. When exhaustion ends, the default colour
            // holds until the next change of stamina chooses again.
            isExhausted = exhausted;
            Paint(exhausted ? ConfigEnum.CfgColor.Red : ConfigEnum.CfgColor.Default);
        });
        Listen(TeamEvents.UpdateTeamInfo, () => UpdateTeammateInfo().Forget());
        await UpdateTeammateInfo();
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var widget in widgets)
            widget.Update(deltaTime);
        foreach (var mate in mates)
            mate.Update(deltaTime);
        hits?.Update(deltaTime);
    }

    protected override void OnClose() => hits?.StopListening();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(widgets);
        MuiUtil.ClearWidgets(mates);
        hits?.Clear();
    }

    void UpdateStaminaBar(float share)
    {
        View.staminaBarArcProgress.value = share;
        if (isExhausted)
            return;
        // A share of 0.25 gives a visible orange bar, 0.5 a visible one in the default colour, and
        // 0.998 or more none. Exactly 0.3 still counts as low.
        View.staminaBarGroup.Style.Visibility = share < Full ? Visibility.Visible : Visibility.Hidden;
        Paint(share > Short ? ConfigEnum.CfgColor.Default : ConfigEnum.CfgColor.Orange);
    }

    void Paint(ConfigEnum.CfgColor color) => View.staminaBarArcProgress.fillColor = ConfigBuilder.commonColor[color];

    /// <summary>Shows the other members of the team, the leader first.</summary>
    async Task UpdateTeammateInfo()
    {
        // True sorts above false, so descending order puts the leader first. The sort is stable,
        // so the others keep their order from MemberList.
        var others = TeamManager.MemberList.Where(static member => member.BaseInfo?.AccountId != DataManager.Player?.BaseInfo?.Id)
            .OrderByDescending(static member => member.BaseInfo?.AccountId == TeamManager.LeaderUserId).ToArray();
        // Creates only the widgets that are lacking, and stops early if one can't be created.
        while (mates.Count < others.Length && await UIManager.CreateWidget<HudTeammateStatusWidget>() is { RootElement: { } root } mate)
        {
            // The view can be gone after the await, and the group below belongs to it.
            if (!HasView)
                return;
            mates.Add(mate);
            View.teammateStatusGroup.Add(root);
        }
        // Drops surplus widgets from the end: with three widgets and one other member, the last
        // two go. Each is taken out of the group and cleared before the list forgets it.
        for (; mates.Count > others.Length; mates.RemoveAt(mates.Count - 1))
        {
            View.teammateStatusGroup.Remove(mates[^1].RootElement!);
            mates[^1].Clear();
        }
        // Every widget is filled again, because a new leader or a departure shifts the members
        // between widgets. Zip ends with the shorter side, so members without a widget are left
        // out.
        foreach (var (mate, member) in mates.Zip(others))
            mate.SetPlayerInfo(member);
    }
}

/*
 * Displays one team member from two sources. SetPlayerInfo takes name, number and online state
 * from the team's data whenever the panel hands over a member, which may be a different one each
 * time. In between, OnUpdate polls voice and health by account id.
 */
using Veyra.Config;
using Veyra.Protocol;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Hud;

/// <summary>Shows a team member with number, colour, health and a sign for speaking.</summary>
public sealed class HudTeammateStatusWidget : UIWidget<HudTeammateStatusWidgetView>
{
    const float UpdateInterval = 0.2f;

    ulong account;
    bool isOffline;
    float time;

    public void SetPlayerInfo(TeamMemberProto member)
    {
        account = member.BaseInfo?.AccountId ?? 0;
        isOffline = member.IsOffline;
        View.nameLabelPro.Written = member.BaseInfo?.RoleName ?? "";
        View.numberLabelPro.value = $"{member.MemberNumber}";
        View.numberColorGroup.Style.BackgroundColor = TeamManager.ColorOf(account);
        RootElement!.SetClass("offline", isOffline);
        // An offline member gets a full bar, which OnUpdate then leaves alone.
        if (isOffline)
            View.healthProgressBar.SetValue(1);
        else
            ShowTeammateHp();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (isOffline)
            return;
        View.talkingVector.IsShown = VoiceChatManager.LevelOf(account) >= 1;
        // The sign for speaking is updated every frame, but health only about five times a second,
        // since it needs a search through the players.
        if ((time += deltaTime) < UpdateInterval)
            return;
        time = 0;
        ShowTeammateHp();
    }

    /// <summary>Updates the health. It is red while the member is dying, and keeps its last value while the member is far away.</summary>
    void ShowTeammateHp()
    {
        // Needs both attributes and a maximum above 0, which also rules out a division by zero.
        // With 30 of 120 the bar is set to 0.25. If no player matches, nothing is changed.
        foreach (var ped in DataManager.Peds.Values)
            if (ped.BaseInfo?.Id == account && ped.GASData is { } body
                && body.Attributes.TryGetValue(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, out var most)
                && body.Attributes.TryGetValue(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, out var now) && most.CurrentValue > 0)
            {
                View.healthProgressBar.SetValue((float)(now.CurrentValue / most.CurrentValue));
                View.healthProgressBar.SetClass("dying", ped.RevivalData is { DeadStamp: not 0 });
                return;
            }
    }
}

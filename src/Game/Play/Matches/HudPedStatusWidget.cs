/*
 * Combines two sources for a teammate's card. Refresh takes the role, floor, loot value and result
 * from the run's data whenever the panel passes them on. OnUpdate then looks for the ped with that
 * role in each frame, and takes health, the downed state and the portrait from it. Refresh must
 * have set the role before OnUpdate does anything.
 */
using Engine.Interface;
using Veyra.Protocol;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Matches;

/// <summary>Shows a team member in a loot run: name, health, value of the loot and whether he has escaped or is down.</summary>
public sealed class HudPedStatusWidget : UIWidget<HudPedStatusWidgetView>
{
    /// <summary>
    /// Role 0 means that no player has been assigned yet. The account is the one whose portrait was
    /// drawn last.
    /// </summary>
    ulong role, account;
    int floor;
    bool isDown;
    Portrait? portrait;

    public void Refresh(TreasurePlayerProto player)
    {
        // The card can be given to another player, so the downed state of the former one is
        // cleared. If the new player is down too, OnUpdate finds the difference and announces it.
        if (role != player.RoleId)
        {
            ShowDown(false);
            View.playerNameLabelPro.Written = StoreManager.MatchInfo.Data.Match.CampInfo.SelectMany(static camp => camp.PlayerList)
                .FirstOrDefault(mate => mate.RoleId == player.RoleId)?.RoleName ?? "";
        }
        (role, floor) = (player.RoleId, player.NowFloorId);
        View.currencyLabelPro.value = MuiUtil.GetMoneyIntString(player.NowValue);
        View.failLabelPro.IsShown = player.SettleResult == PlaySettleResult.Fail;
        View.succeedLabelPro.IsShown = player.SettleResult == PlaySettleResult.Success;
    }

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.pedImage);
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();

    protected override void OnUpdate(float deltaTime)
    {
        if (role == 0)
            return;
        // If no ped with this role and ability data is found, the card keeps what it showed last.
        foreach (var ped in DataManager.Peds.Values)
            if (ped.BaseInfo?.RoleId == role && ped.GASData is { } body)
            {
                var most = body.Attributes.GetValueOrDefault(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX)?.CurrentValue ?? 0;
                var now = body.Attributes.GetValueOrDefault(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)?.CurrentValue ?? 0;
                // A missing or zero maximum gives an empty bar instead of a division by zero; 60
                // of 120 gives 0.5.
                View.hpProgressBar.SetValue(most > 0 ? (float)(now / most) : 0);
                // Acts only when the state changes, so the message is sent once when the teammate
                // goes down and not in each frame. Getting up only removes the style.
                if (ped.RevivalData is { DeadStamp: not 0 } != isDown)
                {
                    ShowDown(!isDown);
                    if (isDown)
                        EventManager.SendEvent(HudEvents.ShowDynamicMessage,
                            Phrase.Of("{0}倒下了，在{1}楼等待救援", ped.Name, TouchGoldManager.GetFloor(floor)), 0, 8);
                }
                // Redraws the portrait only when the account differs from the last one, not in
                // each frame.
                if (account != ped.BaseInfo.Id)
                {
                    account = ped.BaseInfo.Id;
                    portrait!.Show(account, ped.BaseInfo.PartList.Values.Select(static part => part.ItemId));
                }
                return;
            }
    }

    /// <summary>
    /// Sets the flag and the style class together, so that they can't disagree.
    /// </summary>
    void ShowDown(bool isShown) => View.hudPedStatusWidget.SetClass("dying", isDown = isShown);
}

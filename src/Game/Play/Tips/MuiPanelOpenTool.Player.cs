using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Play.Tips;

/// <summary>Opens panels because of what happens to the player, such as death, arrest or a broken weapon.</summary>
public sealed partial class MuiPanelOpenTool
{
    /// <summary>Seconds for which the message about paid bail is shown.</summary>
    const int BailSeconds = 7;

    /// <summary>Seconds for which messages about a police chase are shown.</summary>
    const int ChaseSeconds = 7;

    /// <summary>
    /// Seconds for which the warning of an arrest is shown. It is sent again each time that an officer reaches the player, so it must
    /// be gone soon after an escape.
    /// </summary>
    const int ArrestSeconds = 3;

    /// <summary>
    /// ID of the effect that the player gets at the scales where treasures are appraised. It opens the screen for appraisals.
    /// </summary>
    const int UnlockLoot = GameplayFlag.GAS_EFFECT_ADDGAMEPLAYFLAG_ADDUNLOCKSHOPFLAG;

    /// <summary>Pages with the result of a race or a delivery. The logo belongs to one of them.</summary>
    static readonly PanelEnum[] results =
    [
        PanelEnum.FinishBanner, PanelEnum.AchieveRanking, PanelEnum.IndividualSettlement, PanelEnum.LogoDisplay, PanelEnum.ScoreBoard,
        PanelEnum.DungeonFailed,
    ];

    static readonly Color arrested = new(0.37f, 0.71f, 1);

    void ListenToPlayer()
    {
        Listen(PlayerEvents.PlayerStateChanged, OnStateChanged);
        Listen(AbilityEvents.EffectBegins, static (context, host) =>
        {
            if (host == PlayerManager.Controller && context.CfgId == UnlockLoot)
                UIManager.Open<UnlockLootPanel>().Forget();
        });
        Listen(PlayerEvents.PlayerReborn, static _ => UIManager.Close(PanelEnum.Wasted).Forget());
        Listen(PlayerEvents.PlayerArrested, OnArrested);
        Listen(PlayerEvents.PoliceNewsChanged, static news => MuiUtil.ShowCommonTips(new TextTipInfo
        {
            TipId = "Police", ShowTime = news == PoliceNews.AboutToCatch ? ArrestSeconds : ChaseSeconds,
            ToastType = news == PoliceNews.GotAway ? ToastType.Normal : ToastType.Alert,
            tip = news switch
            {
                PoliceNews.RanSomebodyDown => "#POLICE_RAN_DOWN",
                PoliceNews.TookPatrolCar => "#POLICE_PATROL_CAR",
                PoliceNews.AboutToCatch => "#POLICE_CATCHES_YOU",
                PoliceNews.GotAway => "#POLICE_LOST",
                _ => "#POLICE_AFTER_YOU",
            },
        }));
        Listen(PlayerEvents.RefuseDamageInPeace, static () =>
            MuiUtil.ShowCommonTips(new TextTipInfo { TipId = "DamageInvalid", tip = "#PEACE_MODE_DAMAGE_INVALID", ShowTime = 3 }));
        Listen(PlayerEvents.RefuseDamageToPeaceful, static () =>
            MuiUtil.ShowCommonTips(new TextTipInfo { TipId = "DamageInvalid", tip = "#PEACEFUL_DAMAGE_INVALID", ShowTime = 3 }));
        Listen(PlayerEvents.RefuseDamageInTruce, static () =>
            MuiUtil.ShowCommonTips(new TextTipInfo { TipId = "DamageInvalid", tip = "#TRUCE_DAMAGE_INVALID", ShowTime = 4 }));
        Listen(CombatEvents.WeaponBroken, static () =>
            MuiUtil.ShowCommonTips(new TextTipInfo { TipId = "WeaponBroken", tip = "#WEAPON_BROKEN", ShowTime = 3 }));
        Listen(PlayerEvents.HandFilled, static isFilled =>
        {
            if (isFilled)
                UIManager.Open<HeldItemPanel>().Forget();
            else
                UIManager.Close(PanelEnum.HeldItem).Forget();
        });
    }

    static void OnStateChanged(FsmState<PlayerController>? state)
    {
        if (state is not DeadState)
        {
            if (UIManager.TryGetPanel<WastedPanel>(PanelEnum.Wasted, out _) && !PlayerManager.PlayerArrestFsm.IsArrested)
                UIManager.Close(PanelEnum.Wasted).Forget();
            return;
        }
        // If the loot run has ended with the player's death, its result may already be open.
        if (UIManager.IsOpen(PanelEnum.GameResult))
            return;
        CloseScreens(SceneManager.UniverseType == SceneTypeEnumProto.Dungeon ? results : []);
        if (SceneManager.UniverseType == SceneTypeEnumProto.City)
            UIManager.Open<WastedPanel>().Forget();
    }

    static void OnArrested(ArrestStep step)
    {
        if (step == ArrestStep.BailPaid)
            MuiUtil.ShowCommonTips(new TextTipInfo { tip = "#FREE_AGAIN", ShowTime = BailSeconds });
        else
            Show(step).Forget();

        static async Task Show(ArrestStep step)
        {
            if (step == ArrestStep.Caught)
            {
                MuiUtil.HideCommonTips("Police");
                CloseScreens();
                (await UIManager.Open<WastedPanel>())?.SetInfoText("#ARRESTED", arrested);
                return;
            }
            if (step == ArrestStep.TakenAway)
                await UIManager.Open<BlackPanel>();
            // A player who has died during the arrest still reads that.
            if (PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: DeadState })
                await UIManager.Close(PanelEnum.Wasted);
            if (step == ArrestStep.Released)
                await UIManager.Close(PanelEnum.Black);
        }
    }
}

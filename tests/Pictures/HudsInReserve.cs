/*
 * Takes five pictures in one scene: the HUD of a loot run, a set of widgets, the message about a
 * level, the buttons of an armed driver, and the wanted stars. Records are told to the HUD first,
 * then a panel is opened, the stage runs for a while, and the picture is read. The default HUD is
 * closed at the start, and panels that would disturb a later picture are closed after their own.
 */
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Play.Matches;
using Veyra.Protocol;
using static PicturesTests.Walking.PlayHud;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace PicturesTests;

/// <summary>
/// The HUD of a loot run, and parts of the interface that the game doesn't use yet: a widget with the values of player and team, touch
/// buttons on foot and for armed drivers, the message about a new level, and the wanted stars without
/// the cash.
/// </summary>
public class HudsInReserve : CoursePicture
{
    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(PlayHud.Open());
        ConfigBuilder.BuildCommonColor();
        var body = Attributes(health: 90);
        // Armour is added to the attributes that PlayHud makes, with 30 of 50 left, before the
        // record is told in one piece.
        foreach (var (key, value) in new[]
            { (Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_MAX, 50), (Flag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT, 30) })
            body.AttributeList.Add(new AttributeProto { Key = key, CurrentValue = value });
        Tell(new PlayerDataUpdate { EntityId = Self, GasInfo = body });
        TestGround.WaitFor(UIManager.Close(PanelEnum.HudDefault));
        TestGround.WaitFor(TouchGoldManager.CreateInstance());
        var run = Show<HudInGamePanel>();
        TestGround.WaitFor(UIManager.Close(PanelEnum.HudInGame));

        // These two panels are opened without Show, because events, a guide text and cards are
        // still to come before the picture. This method doesn't close them again.
        var status = UIManager.Open<StatusBarPanel>();
        TestGround.WaitFor(status);
        EventManager.SendEvent(PlayerEvents.StaminaChanged, 0.25f);
        status.Result!.ShowOperationGuide("Hold F to open the door");
        TestGround.WaitFor(UIManager.Open<BattleHudPanel>());
        EventManager.SendEvent(DrivingEvents.PlayerNearestHasVehicle, null);
        // One member is online with a short name, the other offline with a long one, so both looks
        // of the card are seen.
        foreach (var (i, member) in new TeamMemberProto[]
            { new() { MemberNumber = 2, BaseInfo = new() { AccountId = 7, RoleName = "Mia" } },
            new() { MemberNumber = 3, IsOffline = true, BaseInfo = new() { AccountId = 8, RoleName = "Leo with a long name" } } }.Index())
        {
            var card = UIManager.CreateWidget<HudTeammateStatusWidget>();
            TestGround.WaitFor(card);
            card.Result!.SetPlayerInfo(member);
            // The cards go straight to the root and not into a panel, so they are placed by hand:
            // the first at 48 from the top, the second at 48 + 72 = 120.
            UIManager.RootView.Add(card.Result.RootElement!);
            (card.Result.RootElement!.Style.Position, card.Result.RootElement.Style.Left, card.Result.RootElement.Style.Top) =
                (Engine.Interface.Position.Absolute, 48, 48 + i * 72);
        }
        Stage.Run(1);
        var alone = Graphics.Read();
        var level = UIManager.Open<LevelUpPanel>();
        TestGround.WaitFor(level);
        level.Result!.SetLevels(11, 12);
        Stage.Run(1);
        var risen = Graphics.Read();
        TestGround.WaitFor(UIManager.Close(PanelEnum.LevelUp));
        var armed = Show<DrivingPanel>();
        TestGround.WaitFor(UIManager.Close(PanelEnum.Driving));
        // The wanted level is told before the panel exists, which has to pick it up when it opens.
        Tell(new PlayerDataUpdate { EntityId = Self, WantedStatusInfo = new WantedStatusProto { WantedLevel = 3 } });
        var wanted = Show<MainHudWantedPanel>();
        return Sheet.Of([.. new[] { run, alone, risen, armed, wanted }.Select(static picture => picture.Resized(960, 540))], 2);
    }

    /// <summary>
    /// Opens a panel, runs the stage and reads the picture. The panel stays open, so the caller has
    /// to close it before the next picture if it would be in the way.
    /// </summary>
    static Picture Show<T>() where T : UIPanel, new()
    {
        TestGround.WaitFor(UIManager.Open<T>());
        Stage.Run(1);
        return Graphics.Read();
    }
}

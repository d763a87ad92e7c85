using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;
using Gait = Veyra.World.Player.PlayerInputComp.MoveState;

namespace PicturesTests;

/// <summary>The game on a touch screen: the left thumb moves the player, the right one turns the view and presses buttons.</summary>
public class Thumbs : CoursePicture
{
    const int Left = 1, Right = 2;

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        Define.platformType = EPlatformType.Mobile;
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        // Waits at least 300 frames on any machine, so that the player starts to run at the same moment of his idle animation.
        var opening = PlayHud.Open();
        for (var frames = 0; frames < 300 || !opening.IsCompleted; frames++)
            Run(1 / 60d);

        var stick = Center("gp-joystick");
        var radius = Find("gp-joystick").WorldBox.Width * 0.75f * Find("gp-joystick").Root!.PixelsPerUnit;
        Touch(Left, InputKind.PointerDown, stick);
        // On its way from the rim to the middle the stick must end the sprint. Several movements can arrive in one frame.
        foreach (var (share, gait) in new[]
            { (0.2f, Gait.Walk), (0.7f, Gait.Run), (1.3f, Gait.Sprint), (0.3f, Gait.Walk), (1.1f, Gait.Sprint), (0.6f, Gait.Run) })
        {
            Touch(Left, InputKind.PointerMove, stick - new Vector2(0, radius * (share - 0.01f)));
            Touch(Left, InputKind.PointerMove, stick - new Vector2(0, radius * share));
            Run(0.2);
            Assert.Equal(gait, TestGround.Player.InputComp.CurMoveState);
        }

        // Most of the screen turns the view. The buttons of the HUD lie above that area.
        var map = Find("btn-map");
        Assert.True(map.Holds(map.Root!.PickAt(map.WorldBox.Center)!));

        var yaw = TPSCameraController.Instance.Yaw;
        Touch(Right, InputKind.PointerDown, new Vector2(900, 300));
        Touch(Right, InputKind.PointerMove, new Vector2(1000, 300));
        Run(0.3);
        Assert.InRange(TPSCameraController.Instance.Yaw - yaw, 5, 60);
        Touch(Right, InputKind.PointerUp, new Vector2(1000, 300));
        // The player runs in the direction of the stick, relative to the camera, however the view turns.
        var place = TestGround.Player.Transform.Position;
        var ahead = Angles.ToRotation(new Vector3(0, TPSCameraController.Instance.Yaw, 0));
        Touch(Left, InputKind.PointerMove, stick + new Vector2(0.9f, -0.3f) * radius);
        Run(0.5);
        place = TestGround.Player.Transform.Position;
        Run(0.5);
        var way = Vector3.Transform(TestGround.Player.Transform.Position - place, System.Numerics.Quaternion.Inverse(ahead));
        Assert.Equal(3, way.X / way.Z, 0.5f);
        Touch(Left, InputKind.PointerMove, stick - new Vector2(0, radius * 0.7f));
        Run(0.3);

        Press<ActionJumpState>("btn-jump", 0.1);
        Run(1.5);
        Press<RollState>("btn-dodge", 0.3);
        Run(1.5);
        Press<CrouchState>("btn-crouch", 0.4);
        Assert.True(Find("btn-crouch").HasClass("selected"));
        var picture = Graphics.Read();
        Press<MoveState>("btn-crouch", 0.4);
        Fight();

        // The finger stays on the stick; whether it moves the player depends on the input mode.
        InputManager.EnterMode<DisableAllMode>();
        Run(0.1);
        Assert.Equal(Gait.Idle, TestGround.Player.InputComp.CurMoveState);
        InputManager.ExitMode<DisableAllMode>();
        Run(0.1);
        Assert.Equal(Gait.Run, TestGround.Player.InputComp.CurMoveState);
        TestGround.Player.FsmComp.ChangeState<RagdollState>();
        Run(0.5);
        Assert.Equal(Display.None, Find("btn-jump").Style.Display);
        for (var seconds = 0; seconds < 10 && TestGround.Player.FsmComp.CurrentState is RagdollState; seconds++)
            Run(1);
        Run(0.1);
        Assert.Equal((Display.Flex, Gait.Run), (Find("btn-jump").Style.Display, TestGround.Player.InputComp.CurMoveState));

        UIManager.Hide(PanelEnum.Control).Forget();
        Run(0.2);
        Assert.Equal((Gait.Idle, false), (TestGround.Player.InputComp.CurMoveState, TestGround.Player.InputComp.IsWalk));

        Leave();
        return picture;
    }

    /// <summary>
    /// Tests the buttons of a fight: one button strikes and fires, a thrown item flies when the button is released, and the player can roll
    /// while firing.
    /// </summary>
    static void Fight()
    {
        TestGround.WaitFor(Task.WhenAll(ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        Give(new EquipmentCompProto
        {
            ActiveHandheldCellIndex = -1,
            WeaponList = { new WeaponCellInfo { Weapon = new WeaponProto { WeaponId = 60001, WeaponType = 2 } } },
        });
        Run(0.3);
        Hold("btn-fire1", static () => Assert.True(TestGround.Player.InputComp.IsAttack));
        Give(new EquipmentCompProto { ActiveWeaponCellIndex = -1,
            HandholdList = { new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = ThrownItems.Bottle, Quantity = 1 } } } });
        Run(2);
        Assert.Equal(Display.None, Find("btn-fire1").Style.Display);
        // The panel explains keys only for a while, but on touch screens its words are the buttons.
        Assert.True(UIManager.TryGetPanel<HeldItemPanel>(PanelEnum.HeldItem, out var inHand));
        inHand!.Update(60);
        Run(0.1);
        Hold("btn-changeHeld", static () => { });
        Assert.True(UIManager.TryGetPanel<UIPanel>(PanelEnum.HandheldWheel, out _));
        TestGround.WaitFor(UIManager.Close(PanelEnum.HandheldWheel));
        Hold("btn-heldItem", static () => Assert.NotNull(TestGround.Player.ThrownComp.Direction));
        Assert.Single(Scene.FindAll<Thrown>());
        Give(new EquipmentCompProto
        {
            ActiveHandheldCellIndex = -1, WeaponList = { new WeaponCellInfo { Weapon = Shooting.Make(10001, 5, 12) } },
            HandholdList = { new HandholdCellProto() },
        });
        // The player has been running during all of these steps, so put him back to where there is room.
        TestGround.Player.SetPosition(new Vector3(0, 0.02f, -8));
        // It takes a moment until the gun is in the player's hand.
        Run(1);
        Hold("btn-fire1", static () => Assert.IsType<GunFightState>(TestGround.Player.FsmComp.CurrentState));
        Press<RollState>("btn-dodge", 0.3);
        Run(1.5);

        static void Give(EquipmentCompProto hands) => TestGround.Player.Data!.UpdateData(new PlayerDataUpdate { EquipProto = hands });

        static void Hold(string button, Action check)
        {
            Touch(Right, InputKind.PointerDown, Center(button));
            Run(0.3);
            check();
            Touch(Right, InputKind.PointerUp, Center(button));
            Run(0.3);
        }
    }

    /// <summary>Tests that players can give up a race, and leave the team before it.</summary>
    static void Leave()
    {
        TestGround.WaitFor(Task.WhenAll(MuiModelTool.CreateInstance(), TeamManager.CreateInstance(), TouchGoldManager.CreateInstance()));
        TestGround.WaitFor(Task.WhenAll(UIManager.Close(PanelEnum.HudDefault), UIManager.Close(MissionManager.editorDataHandler.MainHud!)));
        // The race's HUD can be complete just after the car's instruments.
        TestGround.WaitFor(UIManager.Open<ControlPanel>());
        TestGround.WaitFor(UIManager.Open<VehicleHudPanel>());
        Run(0.1);
        TestGround.WaitFor(UIManager.Open<GameplayHudPanel>());
        Run(0.2);
        Tap("gp-setting");
        Run(0.5);
        Assert.True(UIManager.TryGetPanel<UIPanel>(PanelEnum.SettingsPopUp, out _));
        TestGround.WaitFor(UIManager.Close(PanelEnum.SettingsPopUp));

        var team = new TeamInfoProto { TeamId = 7, TeamLeader = 2, MatchInfo = new() { TargetDungeon = 11 } };
        team.MemberList.Add(new() { BaseInfo = new() { RoleId = 2 } });
        TeamManager.Tell(new SocialTeamData { TeamProto = team });
        TestGround.WaitFor(ModeSelectPanel.Open(entrance: 2));
        Run(0.5);
        Tap("widget-matchPlayerInfo");
        Run(0.2);
        var leave = Find("widget-matchPlayerInfo").Find("btn-leave")!;
        Assert.True(leave.Holds(leave.Root!.PickAt(leave.WorldBox.Center)!));
    }

    static void Tap(string button)
    {
        Touch(Right, InputKind.PointerDown, Center(button));
        Run(0.05);
        Touch(Right, InputKind.PointerUp, Center(button));
    }

    static void Press<TState>(string button, double seconds)
    {
        Tap(button);
        Run(seconds);
        Assert.IsType<TState>(TestGround.Player.FsmComp.CurrentState);
    }

    static void Touch(int finger, InputKind kind, Vector2 at) =>
        Devices.Feed(new InputEvent(kind, (int)MouseButton.Left) { Device = finger, Position = at });

    static void Run(double seconds) => TestGround.Hold("", seconds, Roots.Update);

    static Element Find(string name) => UIManager.RootView.Find(name)!;

    static Vector2 Center(string name) => Find(name).WorldBox.Center * Find(name).Root!.PixelsPerUnit;
}

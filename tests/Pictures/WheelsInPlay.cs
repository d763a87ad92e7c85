/*
 * Plays through both wheels with keys and clicks, and checks after each step which panel is open
 * and what the player does. Take enters the ground, opens the HUD and gives it four items, then
 * goes through the poses, the items and the walk afterwards. Press, Click and Wait all let time
 * pass through TestGround.Hold with Roots.Update, so the interface moves on along with the game.
 * Four pictures go on the sheet: the two wheels, the HUD with an item in hand, and the parts added
 * by ShowParts.
 */
using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// X opens the wheel of poses and Tab the wheel of items. A click in the ring chooses, only one wheel is open at a time, and afterwards the
/// player walks on.
/// </summary>
public class WheelsInPlay : PictureTest
{
    /// <summary>
    /// Filled by Build and read by Take, so Build has to run first.
    /// </summary>
    string content = "";

    static Root Root => UIManager.RootView;

    protected override void Build()
    {
        content = BuildContent();
        Course.Build();
    }

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.WaitFor(Task.WhenAll(Veyra.Base.Authored.FlagData.Init(),
            ObjectPoolUtility.CreateInstance(), EffectManager.CreateInstance()));
        // Opening goes on over several frames, so the loop runs frames until the task is done;
        // blocking on it would stop the frames it may wait for. ShowParts is awaited in the same
        // way below.
        for (var opening = PlayHud.Open(); !opening.IsCompleted;)
            Wait(1 / 60d);
        // Items 101 to 104 get the indices 0 to 3, and -1 means that none is in hand yet.
        var hands = new EquipmentCompProto { ActiveHandheldCellIndex = -1 };
        for (var item = 101; item <= 104; item++)
            hands.HandholdList.Add(new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = item, Quantity = 1 } });
        PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self, EquipProto = hands });
        var player = TestGround.Player;

        Press("X");
        var poses = Graphics.Read();
        Click(Root.Find("gp-ring")!.Find("btn-close")!);
        Assert.False(IsOpen(PanelEnum.PoseWheel));
        Press("X");
        // The second slot of the ring lies at one o'clock.
        ClickAt(Root.Find("gp-ring")!, 30);
        Assert.False(IsOpen(PanelEnum.PoseWheel));
        // The click must have both chosen the pose with id 2 and put the player into it.
        Assert.Equal((2, true), (player.GlobalDataComp.PoseDataID, player.FsmComp.CurrentState is PoseState));
        // During a pose, X must not leave a wheel open, and half a second of walking must then
        // lead back to MoveState.
        Press("X");
        Assert.False(IsOpen(PanelEnum.PoseWheel));
        TestGround.Hold("W", 0.5, Roots.Update);
        Assert.IsType<MoveState>(player.FsmComp.CurrentState);
        Wait(4);
        // The same key closes the wheel again, so after two presses none may be open.
        Press("X");
        Press("X");
        Assert.False(IsOpen(PanelEnum.PoseWheel));

        Press("Tab");
        Assert.True(IsOpen(PanelEnum.HandheldWheel));
        // The same message is changed and sent again while the wheel is open: index 2 is the third
        // item, 103. The short wait gives the wheel time to show it before the picture.
        hands.ActiveHandheldCellIndex = 2;
        PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self, EquipProto = hands });
        Wait(0.3);
        var things = Graphics.Read();
        Press("Tab");
        Assert.False(IsOpen(PanelEnum.HandheldWheel));
        // Measured after the wheel has closed, to show that it no longer holds the player back.
        var place = player.Transform.Position;
        TestGround.Hold("W", 0.5, Roots.Update);
        Assert.True(Vector3.Distance(place, player.Transform.Position) > 0.5f);
        // So far only the HUD was told. ShowParts takes the items from the player's own record, so
        // this update must come before it.
        player.Data!.UpdateData(new PlayerDataUpdate { EquipProto = hands });
        Wait(2);
        var hud = Graphics.Read();
        for (var showing = ShowParts(); !showing.IsCompleted;)
            Wait(1 / 60d);
        Wait(0.5);
        return Sheet.Of([poses, things, hud, Graphics.Read()], 1);
    }

    /// <summary>
    /// Shows parts that no screen uses yet: the items in hand as a ring and a grid, microphones, and a request with a progress bar.
    /// </summary>
    static async Task ShowParts()
    {
        var screen = new Element();
        screen.AddClass("screen");
        screen.Style.BackgroundColor = new Color(0.25f, 0.3f, 0.36f);
        Root.Add(screen);
        var hands = TestGround.Player.Data!.EquipProto!;
        (await Put<HeldItemBagWheelWidget>(60, 60)).SetData(hands);
        Read<HeldItemWheelView>("HeldItemWheel");
        var bag = Read<HeldItemBagView>("HeldItemBag");
        Read<HeldItemBagEntranceView>("HeldItemBagEntrance").currentLabelPro.value = "3";
        for (var i = 0; i < hands.HandItemList.Count; i++)
            if (await UIManager.CreateWidget<HeldItemIconWidget>() is { } tile)
            {
                // Index 2 is marked, the same as the item in hand. A cell without an item gives no
                // id and a quantity of 0.
                tile.Show(i, hands.HandItemList[i]?.NormalItem?.PropId, hands.HandItemList[i]?.NormalItem?.Quantity ?? 0, i == 2);
                bag.heldItemIconGridView.AddElement(tile.RootElement!);
            }
        (await Put<HandheldControlWidget>(60, 900)).Show();
        (await Put<MicPedWidget>(400, 920)).ToggleMuteUI(true);
        var own = await Put<MicPlayerWidget>(500, 920);
        own.SetTalkingColor(new Color(0.35f, 0.8f, 0.55f));
        own.ToggleMuteMicUI(false);
        (await Put<HudInvitationTipsWidget>(60, 640)).SetInvitationInfo(new LittlePopInfo
            { title = "Mia 208", content = "#正邀请你加入队伍。", validTimeStamp = DayTimeManager.GetServerTimeSeconds() + 30 });

        // Creates a widget and pins it to a place on the screen. The caller fills it afterwards,
        // when it already hangs in the tree.
        async Task<T> Put<T>(float x, float y) where T : UIWidget, new()
        {
            var widget = (await UIManager.CreateWidget<T>())!;
            var style = widget.RootElement!.Style;
            (style.Position, style.Left, style.Top) = (Position.Absolute, x, y);
            screen.Add(widget.RootElement);
            return widget;
        }

        // Builds a view straight from its layout file, without a widget around it. The view gets
        // its root only through Init, so its fields can be used only after that.
        TView Read<TView>(string name) where TView : UIView, new()
        {
            var root = Layouts.Get($"UI/Group_PC/Controls/{name}.uxml").Make();
            root.AddClass("screen");
            screen.Add(root);
            var view = new TView();
            view.Init(root);
            return view;
        }
    }

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<Veyra.Base.Interface.UIPanel>(panel, out _);

    /// <summary>
    /// The key is down for 0.1 s; the second after it lets a wheel finish opening or closing before
    /// the next check or picture.
    /// </summary>
    static void Press(string key)
    {
        TestGround.Hold(key, 0.1, Roots.Update);
        Wait(1);
    }

    static void Click(Element element) => ClickAt(element.WorldBox.Center);

    /// <summary>Clicks into the ring at this angle, clockwise from the top, halfway between its edge and its middle.</summary>
    static void ClickAt(Element ring, float degrees)
    {
        // Y grows downwards on the screen, hence the minus. In a ring 400 wide, 30 degrees gives
        // an offset of (74, -128), which is 148 from the centre, where the radius is 200.
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        ClickAt(ring.WorldBox.Center + new Vector2(sin, -cos) * ring.WorldBox.Width * 0.37f);
    }

    /// <summary>
    /// Sends a whole click: the pointer moves there, goes down and comes up, with frames between,
    /// so that each event is handled on its own. The place is in units of the interface and is
    /// multiplied by PixelsPerUnit for the input.
    /// </summary>
    static void ClickAt(Vector2 place)
    {
        foreach (var (kind, seconds) in new[] { (InputKind.PointerMove, 0.1), (InputKind.PointerDown, 0.1), (InputKind.PointerUp, 0.5) })
        {
            Devices.Feed(new InputEvent(kind, (int)MouseButton.Left) { Position = place * Root.PixelsPerUnit });
            Wait(seconds);
        }
    }

    static void Wait(double seconds) => TestGround.Hold("", seconds, Roots.Update);
}

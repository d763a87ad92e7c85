/*
 * Plays a whole drive with fed touches and returns a picture from the middle of the bend. Touch
 * turns a button's name into a pointer event, and Run lets the game and the interface go on. No
 * server answers here, so the test itself sends the data that confirm getting in and out, through
 * PlayHud.Tell and car.Tell. Each stage is checked before the next one starts from its result.
 */
using Engine.Input;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Driving on a touch screen: the right thumb accelerates, the left one steers round a bend, and then the player gets out.
/// </summary>
public class DriveByThumb() : GroundPicture(900, 900, Asphalt)
{
    /// <summary>On a busy machine the player's shadow may appear a frame later.</summary>
    protected override int Tolerated => 10;

    /// <summary>
    /// Each thumb has its own device number, so that steering with one doesn't release the button
    /// under the other.
    /// </summary>
    const int Left = 1, Right = 2;

    protected override void Build()
    {
        base.Build();
        // Twenty stripes, one every 10 m from z = -20 to 170, make the movement visible.
        for (var i = 0; i < 20; i++)
            TestGround.Box(new(-2, 0.005f, i * 10 - 20), new(0.3f, 0.01f, 4), 0xF2EBDD);
        TestGround.Box(new(-9, 3, 60), new(4, 6, 90), 0xD98E5F);
    }

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        // The platform is set before the player enters and the interface opens, so both start on a
        // mobile device.
        Define.platformType = EPlatformType.Mobile;
        TestGround.Enter(content, new Vector3(-2.5f, 0.1f, 1));
        // The interface opens asynchronously and needs running frames to finish.
        for (var opening = PlayHud.Open(); !opening.IsCompleted;)
            Run(1 / 60d);
        var car = new ParkedCar(1, new Vector3(0, 0.05f, 0), 0);
        EventManager.SendEvent(DrivingEvents.PlayerGetOnCarInput);
        // Getting in takes a varying time, so the state is polled, for 12 s at most.
        for (var time = 0.0; time < 12 && TestGround.Player.FsmComp.CurrentState is not DrivingCarState; time += 0.1)
            Run(0.1);
        PlayHud.Tell(new PlayerDataUpdate
            { EntityId = PlayHud.Self, PersonStatus = new PersonStatusInfo { IsDriving = true, DriveVehicleId = car.Vehicle.NetId } });
        car.Tell(PlayHud.Self);
        Run(1.5);

        Touch(Right, InputKind.PointerDown, "btn-start");
        Run(2.5);
        Assert.InRange(car.Vehicle.speed, 15, 80);
        Touch(Left, InputKind.PointerDown, "btn-right");
        Run(0.8);
        // The picture is taken while both thumbs are down, so it shows the pressed buttons and the
        // turning car.
        var picture = Graphics.Read();
        Assert.InRange(car.Vehicle.Transform.WorldAngles.Y, 5, 90);
        Touch(Left, InputKind.PointerUp, "btn-right");
        Touch(Right, InputKind.PointerUp, "btn-start");
        Run(0.1);
        Assert.Equal((0, 0), (InputManager.GetVehicleInputs().throttleInput, InputManager.GetVehicleInputs().steerInput));

        // Here the reverse button serves as a brake: it is held until the speed is 3 or less, or 6
        // s have passed.
        Touch(Right, InputKind.PointerDown, "btn-reverse");
        for (var time = 0.0; time < 6 && car.Vehicle.speed > 3; time += 0.1)
            Run(0.1);
        Touch(Right, InputKind.PointerUp, "btn-reverse");
        // The labelled button above is the only one that leaves the car.
        Assert.Equal(Display.None, Buttons.Find("btn-leave")!.Resolved.Display);
        Touch(Right, InputKind.PointerDown, "btn-getOff");
        Touch(Right, InputKind.PointerUp, "btn-getOff");
        Run(0.1);
        Assert.IsType<DriverGetOffCarState>(TestGround.Player.FsmComp.CurrentState);
        // Without an argument the car is reported without the player, and the empty status below
        // no longer says that he drives.
        car.Tell();
        PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self, PersonStatus = new PersonStatusInfo() });
        for (var time = 0.0; time < 8 && TestGround.Player.FsmComp.CurrentState is not MoveState; time += 0.1)
            Run(0.1);
        Run(1.2);
        Assert.Equal((Display.None, Display.Flex), (Buttons.Style.Display, UIManager.RootView.Find("btn-jump")!.Style.Display));
        return picture;

        void Run(double seconds) => TestGround.Hold("", seconds, Roots.Update);
    }

    /// <summary>
    /// An element's box is in interface units but the event needs pixels: at 2 pixels a unit, a
    /// centre at (100, 50) becomes (200, 100).
    /// </summary>
    static void Touch(int finger, InputKind kind, string button) => Devices.Feed(new InputEvent(kind, (int)MouseButton.Left)
        { Device = finger, Position = UIManager.RootView.Find(button)!.WorldBox.Center * UIManager.RootView.PixelsPerUnit });

    static Element Buttons => UIManager.RootView.Find("widget-vehicleControl")!;
}

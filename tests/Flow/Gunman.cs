/*
 * Turns intentions such as aiming, firing or walking into input events for one device, chosen by a
 * string: "pad", "thumbs", or anything else for mouse and keyboard. Begin must come first, since
 * it plugs in the pad. Then Aim is called in each frame, or Rest to stop turning. Fire, TakeAim
 * and Walk remember their last value and send events only when it changes, so they can be repeated
 * freely.
 */
using Engine.Input;
using Engine.Interface;

namespace FlowTests;

/// <summary>
/// Plays with a mouse, a gamepad or two thumbs. Sends the game only the events of such a device, and reacts with a delay, as people do.
/// </summary>
sealed class Gunman(string device)
{
    const int Pad = 3, LeftThumb = 1, RightThumb = 2, FireThumb = 3;

    /// <summary>Number of frames between seeing something and reacting to it.</summary>
    const int Reaction = 7;

    readonly Queue<Vector2> seen = new();
    Vector2 look, stick;
    bool fires, aims, isLooking;

    internal bool HasThumbs => device == "thumbs";

    internal void Begin()
    {
        if (device == "pad")
            Devices.Feed(new InputEvent(InputKind.PadAdded) { Device = Pad });
    }

    /// <summary>Turns towards a place. Called once per frame. Returns the angle in degrees by which the aim misses now.</summary>
    internal float Aim(Vector3 at)
    {
        var eye = CameraManager.CameraKit.CameraTrans;
        var way = Angles.FromRotation(Angles.Looking(at - eye.Position, Vector3.UnitY));
        var error = new Vector2(Angles.Difference(TPSCameraController.Instance.Yaw, way.Y),
            CameraMath.NormalizeAngle(way.X) - TPSCameraController.Instance.Pitch);
        seen.Enqueue(error);
        // Each error waits in the queue for seven calls: the first seven turn nothing, and the
        // eighth acts on the error seen in the first. The returned angle is the current one.
        Turn(seen.Count > Reaction ? seen.Dequeue() : default);
        return error.Length();
    }

    /// <summary>
    /// Forgets the errors still waiting, so that the next target isn't approached with old ones,
    /// and recentres the pad's stick, which would otherwise stay deflected.
    /// </summary>
    internal void Rest()
    {
        seen.Clear();
        Turn(default);
    }

    /// <summary>Turns the view by an angle in degrees, to the right and down.</summary>
    void Turn(Vector2 way)
    {
        switch (device)
        {
            case "pad":
                // The camera's speed grows with the square of the stick's deflection.
                var push = way == default ? default : Vector2.Normalize(way) * MathF.Min(MathF.Sqrt(way.Length() / 20), 1);
                // The root above cancels the square, so speed is proportional to the error: 5
                // degrees give half the deflection and a quarter of the speed, 20 or more the full
                // amount.
                Axis(PadAxis.RightX, push.X);
                Axis(PadAxis.RightY, push.Y);
                break;
            case "thumbs":
                var step = Vector2.Clamp(way * 1.2f, new(-60), new(60));
                // Once the thumb has left this region, it is lifted and set down at the start
                // again, so that long turns can go on. The check precedes the step, which may
                // therefore end up to 60 outside.
                if (!isLooking || look.X is < 700 or > 1150 || look.Y is < 150 or > 420)
                {
                    if (isLooking)
                        Touch(RightThumb, InputKind.PointerUp, look);
                    Touch(RightThumb, InputKind.PointerDown, look = new Vector2(920, 290));
                    isLooking = true;
                }
                Touch(RightThumb, InputKind.PointerMove, look += step);
                break;
            default:
                var move = Vector2.Clamp(way * 1.6f, new(-90), new(90));
                if (move != default)
                    Devices.Feed(new InputEvent(InputKind.PointerMove) { Position = new(640, 360), Amount = move });
                break;
        }
    }

    internal void Fire(bool isPressed)
    {
        if (fires == isPressed)
            return;
        fires = isPressed;
        if (device == "pad")
            Axis(PadAxis.RightTrigger, isPressed ? 1 : 0);
        else if (device == "thumbs")
            Touch(FireThumb, isPressed ? InputKind.PointerDown : InputKind.PointerUp, Center("btn-fire1"));
        else
            Devices.Feed(new InputEvent(isPressed ? InputKind.PointerDown : InputKind.PointerUp, (int)MouseButton.Left));
    }

    internal void TakeAim(bool isPressed)
    {
        if (aims == isPressed)
            return;
        aims = isPressed;
        if (device == "pad")
            Axis(PadAxis.LeftTrigger, isPressed ? 1 : 0);
        else if (device == "thumbs")
        {
            // The touch button is tapped both to begin and to end aiming, whereas the trigger and
            // the mouse button are held in between.
            Touch(FireThumb + 1, InputKind.PointerDown, Center("btn-aimWeapon"));
            Touch(FireThumb + 1, InputKind.PointerUp, Center("btn-aimWeapon"));
        }
        else
            Devices.Feed(new InputEvent(isPressed ? InputKind.PointerDown : InputKind.PointerUp, (int)MouseButton.Right));
    }

    internal void Reload(bool isPressed) => Press(isPressed, Key.R, PadButton.DpadDown, "btn-reload");

    internal void Crouch(bool isPressed) => Press(isPressed, Key.C, PadButton.RightStickPress, "btn-crouch");

    /// <summary>Walks to the right and ahead, from -1 to 1 each.</summary>
    internal void Walk(Vector2 way)
    {
        if (way == stick)
            return;
        if (device == "pad")
        {
            Axis(PadAxis.LeftX, way.X);
            // Ahead is negative on the stick as on the screen: (0, 1) gives -1 here, and a thumb
            // 70 pixels above the centre below.
            Axis(PadAxis.LeftY, -way.Y);
        }
        else if (device == "thumbs")
        {
            var center = Center("gp-joystick");
            // The finger goes down only when walking starts from rest, so the previous way must be
            // kept until the end of the method.
            if (stick == default)
                Touch(LeftThumb, InputKind.PointerDown, center);
            Touch(LeftThumb, way == default ? InputKind.PointerUp : InputKind.PointerMove, center + new Vector2(way.X, -way.Y) * 70);
        }
        else
            foreach (var (key, isDown) in new[] { (Key.W, way.Y > 0), (Key.S, way.Y < 0), (Key.A, way.X < 0), (Key.D, way.X > 0) })
                Marksman.Press(key, isDown);
        stick = way;
    }

    /// <summary>
    /// Sends an event at every call, so callers must pass true and false in turn. Reload and crouch
    /// share one finger.
    /// </summary>
    void Press(bool isPressed, Key key, PadButton button, string name)
    {
        if (device == "pad")
            Devices.Feed(new InputEvent(isPressed ? InputKind.PadButtonDown : InputKind.PadButtonUp, (int)button) { Device = Pad });
        else if (device == "thumbs")
            Touch(FireThumb + 2, isPressed ? InputKind.PointerDown : InputKind.PointerUp, Center(name));
        else
            Marksman.Press(key, isPressed);
    }

    static void Axis(PadAxis axis, float amount) =>
        Devices.Feed(new InputEvent(InputKind.PadAxis, (int)axis) { Device = Pad, Amount = new Vector2(amount, 0) });

    static void Touch(int finger, InputKind kind, Vector2 place) =>
        Devices.Feed(new InputEvent(kind, (int)MouseButton.Left) { Device = finger, Position = place });

    static Vector2 Center(string name)
    {
        // The element must exist in the root view. Its box is in layout units, but pointer events
        // need pixels.
        var element = UIManager.RootView.Find(name)!;
        return element.WorldBox.Center * element.Root!.PixelsPerUnit;
    }
}

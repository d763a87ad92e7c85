using Engine.Interface;

namespace Veyra.Play.Driving;

/// <summary>Lets touch-screen buttons act for as long as they are held, even if the finger moves off the button.</summary>
static class HeldButton
{
    /// <summary>The steering buttons that are held: bit 0 for left, bit 2 for right.</summary>
    static int held;

    internal static void WhileHeld(this MButton button, Action<bool> act)
    {
        button.On<PointerDownEvent>(e =>
        {
            Pointers.Capture(e.PointerId, button);
            act(true);
        });
        button.On<PointerCaptureLostEvent>(_ => act(false));
    }

    /// <summary>
    /// Makes a button steer to the left (-1) or right (1) while it is held. If both buttons are held, the last one pressed applies.
    /// </summary>
    internal static void SteerWhileHeld(this MButton button, int way) => button.WhileHeld(isHeld =>
    {
        held = isHeld ? held | 1 << way + 1 : held & ~(1 << way + 1);
        InputManager.SetUIVehicleSteerInput(isHeld ? way : (held & 1 << -way + 1) != 0 ? -way : 0);
    });

    internal static void WhileHeld(this MButton button, Action<float> set, float value) =>
        button.WhileHeld(isHeld => set(isHeld ? value : 0));
}

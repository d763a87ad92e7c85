using Engine.Interface;

namespace Veyra.Play.Driving;

/// Buttons that act for as long as a finger lies on them, also when it slips off their edge.
static class HeldButton
{
    /// Bit 0 for the left one, bit 2 for the right one.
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

    /// To the left (-1) or right. The last one that was pressed counts; when it is let go, the other one does as long as it is held.
    internal static void SteerWhileHeld(this MButton button, int way) => button.WhileHeld(isHeld =>
    {
        held = isHeld ? held | 1 << way + 1 : held & ~(1 << way + 1);
        InputManager.SetUIVehicleSteerInput(isHeld ? way : (held & 1 << -way + 1) != 0 ? -way : 0);
    });

    internal static void WhileHeld(this MButton button, Action<float> set, float value) =>
        button.WhileHeld(isHeld => set(isHeld ? value : 0));
}

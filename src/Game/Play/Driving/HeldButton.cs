using Engine.Interface;

namespace Veyra.Play.Driving;

/// Buttons that act for as long as a finger lies on them, also when it slips off their edge.
static class HeldButton
{
    internal static void WhileHeld(this MButton button, Action<bool> act)
    {
        button.On<PointerDownEvent>(e =>
        {
            Pointers.Capture(e.PointerId, button);
            act(true);
        });
        button.On<PointerCaptureLostEvent>(_ => act(false));
    }

    internal static void WhileHeld(this MButton button, Action<float> set, float value) =>
        button.WhileHeld(isHeld => set(isHeld ? value : 0));
}

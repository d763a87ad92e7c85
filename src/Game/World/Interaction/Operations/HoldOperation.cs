using Veyra.Config;

namespace Veyra.World.Interaction;

/// A long press fills an arc, and letting go empties it again.
public sealed class HoldOperation() : OperationBase(ConfigEnum.InteractType.QTELongPress)
{
    float progress;
    bool isPressed;

    public override bool IsFinish() => progress >= 1;

    public void OnPointerDown()
    {
        isPressed = true;
        GoOn();
    }

    public void OnPointerUp()
    {
        isPressed = false;
        if (IsRunning && IsFinish())
            EventManager.SendEvent(InteractionEvents.QteFinish);
    }

    protected override void Reset() => (progress, isPressed) = (0, false);

    protected override void OnUpdate(float deltaTime)
    {
        if (IsFinish())
            return;
        progress = Math.Clamp(progress + deltaTime * (isPressed ? Rules.longPressAddProgress : -Rules.longPressReduceProgress), 0, 1);
        EventManager.SendEvent(InteractionEvents.QteHoldProgress, progress);
        if (IsFinish())
            EventManager.SendEvent(InteractionEvents.GameWon);
    }
}

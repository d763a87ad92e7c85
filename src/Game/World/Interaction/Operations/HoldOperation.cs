using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>A key game that is won by holding the key until the arc is full. Releasing the key lets the arc shrink.</summary>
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

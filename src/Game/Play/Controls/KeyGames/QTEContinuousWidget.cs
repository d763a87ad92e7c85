/*
 * Passes each press to the QteMultiTouchOperation and draws the gauge from QteContinuousProgress
 * events. An event sets a start, an end and a duration, and OnUpdate moves the shown value between
 * them frame by frame. A press therefore never changes the gauge directly.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>Shows the key game in which quick presses fill a gauge that empties by itself.</summary>
public sealed class QTEContinuousWidget : UIWidget<QTEContinuousWidgetView>
{
    float shown, target, speed;
    KeyPrompt prompt = new();

    protected override Task OnCreate()
    {
        View.continuousClickButton.onClick += OnClick;
        ListenInput(InputEventId.QteDown, OnClick);
        Listen(InteractionEvents.QteContinuousProgress, (from, to, seconds) =>
        {
            (shown, target) = (from, to);
            // Percent per second: from 20 to 50 in 0.5 seconds gives 60. Without a duration the
            // speed is so large that the next frame reaches the target.
            speed = seconds > 0 ? MathF.Abs(to - from) / seconds : float.MaxValue;
        });
        Listen(InteractionEvents.GameWon, () => TryPlay("CompleteQTEContinuousWidget"));
        Listen(InteractionEvents.QteFinish, StopListening);
        Fill();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (prompt.Update(deltaTime))
            TryPlay("EmphasizeQTEContinuousWidget");
        if (shown == target)
            return;
        // Min and Max land exactly on the target, which lets the equality test above end the
        // movement.
        shown = target > shown ? Math.Min(shown + speed * deltaTime, target) : Math.Max(shown - speed * deltaTime, target);
        Fill();
    }

    void Fill() => View.maskGroup.Style.Height = Length.Percent(shown);

    void OnClick()
    {
        prompt.Press();
        prompt.Release();
        TryStop("EmphasizeQTEContinuousWidget");
        TryPlay("PressQTE");
        AudioManager.PlayClickButtonSound();
        PlayerManager.Controller.Alive()?.PlayerNewInteractComp.Operation<QteMultiTouchOperation>().Click();
    }
}

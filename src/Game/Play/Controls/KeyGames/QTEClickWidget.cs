/*
 * Turns each tap or key press into one click of the SequenceClicksOperation and plays the feedback
 * for it. The widget keeps no count of its own and learns from the GameWon event that the game is
 * won.
 */
namespace Veyra.Play.Controls;

/// <summary>Shows the key game in which the player presses a key a number of times.</summary>
public sealed class QTEClickWidget : UIWidget<QTEClickWidgetView>
{
    KeyPrompt prompt = new();

    protected override Task OnCreate()
    {
        View.clickButton.onClick += OnClick;
        ListenInput(InputEventId.QteClick, OnClick);
        Listen(InteractionEvents.GameWon, () => TryPlay("CompleteQTEClickWidget"));
        Listen(InteractionEvents.QteFinish, StopListening);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (prompt.Update(deltaTime))
            TryPlay("ShowQTEClickWidget");
    }

    void OnClick()
    {
        // A click is press and release in one, so the half second until the next reminder starts
        // again here.
        prompt.Press();
        prompt.Release();
        TryPlay("PressQTE");
        AudioManager.PlayClickButtonSound();
        PlayerManager.Controller.Alive()?.PlayerNewInteractComp.Operation<SequenceClicksOperation>().Click();
    }
}

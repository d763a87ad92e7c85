/*
 * Adapts the buttons to swimming, sitting, being near death and being revived. Each state change
 * is compared with one remembered flag per mode, and only a flag that differs triggers work, so
 * repeated events cost little. The near-death flag is also read by the code for the guns, the
 * melee button and the weapon wheel.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The part of the panel that shows or hides buttons according to the player's state, such as swimming or carrying.</summary>
public sealed partial class ControlPanel
{
    readonly LastingOffer operating = new();

    bool isNearDead, isReviving, isSwimming, isSitting;

    public void SetJumpDisPlay(bool val) => SetDisplay(val, View?.jumpButton);

    public void SetCrouchDisPlay(bool val) => SetDisplay(val, View?.crouchButton);

    public void SetDodgeDisPlay(bool val) => SetDisplay(val, View?.dodgeButton);

    void OnStateChanged(FsmState<PlayerController>? state)
    {
        if (View == null)
            return;
        // This must come first: it may show all movement buttons again, and the swimming step
        // below then hides the crouch button. In the other order, a player who leaves a car into
        // water would keep that button.
        CheckVehicleState();
        // The type test binds tighter than the comparison, so this asks whether the flag disagrees
        // with the new state.
        if (isSwimming != state is SwimmingState)
        {
            SetDisplay(!(isSwimming = !isSwimming), View.crouchButton);
            View.jumpLabelPro.value = isSwimming ? "#上浮" : "#跳";
            View.dodgeLabelPro.value = isSwimming ? "#下潜" : "#翻滚";
            if (Define.platformType == EPlatformType.Standalone)
                TeachKeys();
        }
        if (isSitting != state is AnimationSynchInteractState or InteractState or HideState)
            SetSitting(!isSitting);
        if (isNearDead != state is NearDeadState)
            SetNearDead(!isNearDead);
        if (isReviving != state is RevivalState)
            SetOpacity((isReviving = !isReviving) ? 0.5f : 1);
    }

    /// <summary>Shows the keys for moving until the player has learnt them. In the water, the same keys come up and dive.</summary>
    void TeachKeys()
    {
        // The old hints sit on the same buttons, so they go before new ones are made.
        Array.ForEach(hints, static hint => hint.Clear());
        var lesson = isSwimming ? "Swimming" : "";
        var jump = new KeyHint(View.jumpButton.Parent!, Keys.Jump, lesson: lesson);
        var roll = new KeyHint(View.dodgeButton.Parent!, Keys.Roll, before: isSwimming ? null : jump, lesson: lesson);
        hints = isSwimming ? [jump, roll] : [jump, roll, new(View.crouchButton.Parent!, Keys.Crouch, roll)];
    }

    void SetSitting(bool isSitting)
    {
        this.isSitting = isSitting;
        SetDisplay(!isSitting, Moves);
        if (Define.platformType == EPlatformType.Standalone)
            return;
        // Only one of the three sitting states carries an operation name. For the others, and on
        // standing up, the name is empty and the offer is switched off.
        var name = (Player?.FsmComp.CurrentState as AnimationSynchInteractState)?.OperationName ?? "";
        operating.Set(name != "", name.TrimStart('#'), "UI/Signs/hand.sign",
            static () => InputManager.InputEvent.SendEvent(InputEventId.Operate));
    }

    void SetNearDead(bool isNearDead)
    {
        this.isNearDead = isNearDead;
        SetDisplay(!isNearDead, Moves);
        // The wheel button depends on the flag set above, so it is refreshed last.
        RefreshHandheld();
    }

    void SetOpacity(float opacity)
    {
        foreach (var element in (Element[])[.. Guns, .. Moves, View!.handheldWheelButton])
            element.Style.Opacity = opacity;
    }

    /// <summary>
    /// Null elements are skipped, so callers may pass a button of a view that doesn't exist yet.
    /// </summary>
    static void SetDisplay(bool isShown, params ReadOnlySpan<Element?> elements)
    {
        foreach (var element in elements)
            if (element != null)
                element.IsShown = isShown;
    }
}

using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The part of the panel that shows or hides buttons according to the player's state, such as swimming or carrying.</summary>
public sealed partial class ControlPanel
{
    const string ThrowTip = "ThrowBox", GetUpTip = "GetUp", GestureTip = "SwitchGesture", OperateTip = "Operate";

    readonly LastingOffer operating = new();

    bool isNearDead, isReviving, isSwimming, isCarrying, isSitting;

    public void SetJumpDisPlay(bool val) => SetDisplay(val, View?.jumpButton);

    public void SetCrouchDisPlay(bool val) => SetDisplay(val, View?.crouchButton);

    public void SetDodgeDisPlay(bool val) => SetDisplay(val, View?.dodgeButton);

    void OnStateChanged(FsmState<PlayerController>? state)
    {
        if (View == null)
            return;
        CheckVehicleState();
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
        if (isCarrying != state is HoldUpState)
            SetCarrying(!isCarrying);
        if (isNearDead != state is NearDeadState)
            SetNearDead(!isNearDead);
        if (isReviving != state is RevivalState)
            SetOpacity((isReviving = !isReviving) ? 0.5f : 1);
    }

    /// <summary>Shows the keys for moving until the player has learnt them. In the water, the same keys come up and dive.</summary>
    void TeachKeys()
    {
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
        var place = isSitting ? Player?.FsmComp.CurrentState as AnimationSynchInteractState : null;
        var isHidden = Player?.FsmComp.CurrentState is HideState;
        ShowKey(isSitting, GetUpTip, "#用", new KeyToast(KeyGuideType.Letter, KeyCaps.Of(isHidden ? "W A S D" : "W / S")),
            isHidden ? "#爬出来" : place?.IsStanding == true ? "#走开" : "#起身");
        ShowKey(place?.HasGestures == true, GestureTip, "#用", new KeyToast(KeyGuideType.Letter, KeyCaps.Of("A / D")), "#换动作");
        var name = place?.OperationName ?? "";
        ShowKey(name != "", OperateTip, "", new KeyToast(KeyGuideType.Letter, KeyCaps.Of("E")), name);
        if (Define.platformType != EPlatformType.Standalone)
            operating.Set(name != "", name.TrimStart('#'), "UI/Signs/hand.sign",
                static () => InputManager.InputEvent.SendEvent(InputEventId.Operate));
    }

    void SetCarrying(bool isCarrying)
    {
        this.isCarrying = isCarrying;
        ShowKey(isCarrying, ThrowTip, "#按下", ThrowKey, "#扔出去");
    }

    /// <summary>Shows or hides a tip with the key that ends the player's state. Touch screens have no keys.</summary>
    static void ShowKey(bool isShown, string tip, string before, KeyToast key, string effect)
    {
        if (!isShown)
            MuiUtil.HideCommonTips(tip);
        else if (Define.platformType == EPlatformType.Standalone)
            MuiUtil.ShowCommonTips(new KeyTipInfo { TipId = tip, tip1 = before, tip2 = effect, keyList = [key] });
    }

    static KeyToast ThrowKey => Engine.Input.Devices.PadInHand == null
        ? new(KeyGuideType.MouseLeft)
        : new(KeyGuideType.Letter, KeyCaps.Of("W"));

    void SetNearDead(bool isNearDead)
    {
        this.isNearDead = isNearDead;
        SetDisplay(!isNearDead, Moves);
        RefreshHandheld();
    }

    void SetOpacity(float opacity)
    {
        foreach (var element in (Element[])[.. Guns, .. Moves, View!.handheldWheelButton])
            element.Style.Opacity = opacity;
    }

    static void SetDisplay(bool isShown, params ReadOnlySpan<Element?> elements)
    {
        foreach (var element in elements)
            if (element != null)
                element.IsShown = isShown;
    }
}

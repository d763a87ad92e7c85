using Veyra.Protocol;

namespace Veyra.Play.Activities;

/// <summary>A capsule machine. The player inserts a coin and turns the knob; the server takes the money and selects the content.</summary>
public sealed class CapsuleMachine : CloseLook
{
    const string Knob = "Gashapon_Key_Core", CoinTip = "InsertCoin", TurnTip = "TurnKnob", LeaveTip = "EscapeInteract";

    /// <summary>Speed of the knob in degrees per second while the player turns it.</summary>
    const float TurnSpeed = 240;

    /// <summary>Speed in degrees per second with which the knob springs back.</summary>
    const float ReturnSpeed = 720;

    /// <summary>A full turn in degrees.</summary>
    const float Whole = 360;

    const int Gashapon = 0;

    bool hasInsertedCoin, isTurning;
    float angle;

    /// <summary>The view leaves room for texts below the knob.</summary>
    protected override (Vector3, Vector3) Eye => (new(0, 1.25f, 1.9f), new(23, 180, 0));

    protected override float Lens => 48;

    protected override void Begin()
    {
        InputManager.EnterMode<MiniGameMode>();
        keys.ListenInput(InputEventId.MiniGameExit, Leave);
        keys.ListenInput(InputEventId.MiniGameStart, InsertCoin);
        keys.ListenInput(InputEventId.MiniGamePressDown, () => isTurning = hasInsertedCoin);
        keys.ListenInput(InputEventId.MiniGamePressUp, () => isTurning = false);
        ShowTip(CoinTip, "#按下", KeyGuideType.Letter, "F", "#投币");
        ShowTip(LeaveTip, "#按下", KeyGuideType.Letter, KeyCaps.Back, "#停下来");
    }

    protected override void End()
    {
        InputManager.ExitMode<MiniGameMode>();
        hasInsertedCoin = isTurning = false;
        HideTip(CoinTip);
        HideTip(TurnTip);
        HideTip(LeaveTip);
    }

    protected override void Update()
    {
        base.Update();
        if (isTurning)
            angle += TurnSpeed * Time.Delta;
        else if (angle > 0)
            angle = Math.Max(angle - ReturnSpeed * Time.Delta, 0);
        else
            return;
        Transform.Find(Knob)!.LocalRotation = Angles.ToRotation(new Vector3(0, 0, -angle));
        if (angle < Whole || !isTurning)
            return;
        (hasInsertedCoin, isTurning, angle) = (false, false, 0);
        HideTip(TurnTip);
        ShowTip(CoinTip, "#按下", KeyGuideType.Letter, "F", "#投币");
        AudioManager.Play3DAudioAt("Item_Clink", Object);
        NetCmd.ActMiniGame(new ActMiniGameReq { GameType = Gashapon, TargetEntity = Thing?.NetId ?? 0 }).Forget();
    }

    void InsertCoin()
    {
        if (hasInsertedCoin)
            return;
        hasInsertedCoin = true;
        AudioManager.Play3DAudioAt("Item_Clink", Object);
        HideTip(CoinTip);
        // On gamepads, the trigger that accelerates cars turns the knob. The tip for the key W shows this trigger.
        ShowTip(TurnTip, "#按住", Engine.Input.Devices.PadInHand == null ? KeyGuideType.MouseLeft : KeyGuideType.Letter, "W", "#转动旋钮");
    }
}

/*
 * Runs the button as a small state machine, in which Change sets the state together with the icons
 * that belong to it. A click or the key opens the wheel from Normal and closes it from Pose.
 * StartPose begins the cooldown from any state, and OnUpdate counts it down to Normal. EndPose
 * leads back to Normal if no cooldown has begun.
 */
using Veyra.Config;

namespace Veyra.Play.Controls;

/// <summary>Opens and closes the pose wheel. After each pose the button is disabled for a few seconds.</summary>
public sealed class PoseWheelBtnWidget : UIWidget<PoseWheelBtnWidgetView>
{
    /// <summary>Seconds after a pose until the next one.</summary>
    const float Pause = 4;

    /// <summary>Angle in degrees at which the ring of the cooldown starts.</summary>
    const float Top = 270;

    PoseBtnState state;
    float left;
    KeyHint? hint;

    enum PoseBtnState { Normal, Pose, CD }

    /// <summary>
    /// Null doesn't match the pattern, so the wheel stays closed when there is no live controller.
    /// </summary>
    static bool CanOpen =>
        PlayerManager.Controller.Alive() is { FsmComp.CurrentState: not (FallingState or RollState or RagdollState or GunFightState
        or AnimationSynchInteractState or SwimmingState or DeadState or NearDeadState) };

    public void OnKeyBoardClick()
    {
        if (state == PoseBtnState.CD)
            MuiUtil.Refuse("#功能冷却中");
        else if (state == PoseBtnState.Pose)
            UIManager.Close(PanelEnum.PoseWheel).Forget();
        else if (!CanOpen)
            MuiUtil.Refuse("#当前状态下无法使用表情");
        else
        {
            Change(PoseBtnState.Pose);
            UIManager.Open<PoseWheelPanel>().Forget();
        }
    }

    protected override Task OnCreate()
    {
        View.poseWheelButton.onClick = OnKeyBoardClick;
        View.cdPie.startAngle = View.cdPie.endAngle = Top;
        Listen(PlayerEvents.StartPose, _ => StartCD());
        Listen(PlayerEvents.EndPose, EndPosePanel);
        ListenInput(InputEventId.OpenPoseWheelPanel, OnKeyBoardClick);
        Change(PoseBtnState.Normal);
        if (RootElement!.Find("txt-poseKey") is { } key)
            hint = new KeyHint(key, InputManager.PlayerControls.UIOperation.OpenPoseWheelPanel);
        return Task.CompletedTask;
    }

    protected override void OnClear() => hint?.Clear();

    protected override void OnUpdate(float deltaTime)
    {
        if (state != PoseBtnState.CD)
            return;
        left -= deltaTime;
        // Moves the start angle through one full turn while endAngle stays at Top: 270 with 4
        // seconds left, 270 + 360 * 0.75 = 540 with 1 second left, 630 at the end. Math.Max keeps
        // it from passing 630 when a long frame takes left below zero.
        View.cdPie.startAngle = Top + 360 * (1 - Math.Max(left, 0) / Pause);
        if (left <= 0)
            Change(PoseBtnState.Normal);
    }

    void StartCD()
    {
        left = Pause;
        Change(PoseBtnState.CD);
    }

    void EndPosePanel()
    {
        // The panel sends EndPose whenever it hides, also after a pose was chosen. Without this
        // check, that would cut short a cooldown already begun.
        if (state == PoseBtnState.Pose)
            Change(PoseBtnState.Normal);
    }

    void Change(PoseBtnState next)
    {
        state = next;
        View.closeIconImage.IsShown = next == PoseBtnState.Pose;
        View.cdPie.IsShown = next == PoseBtnState.CD;
        View.emoteIconImage.IsShown = next != PoseBtnState.Pose;
    }
}

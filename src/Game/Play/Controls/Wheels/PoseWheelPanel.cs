/*
 * Fills the slots from the configured poses and starts the one that the player picks. Pointer and
 * gamepad both go through Select, which marks a slot in the ring, and then Choose, which accepts
 * only the marked slot. Choose hands the pose to the player's data component, enters or updates
 * the pose state and closes the panel. Hiding the panel sends EndPose, by which the wheel's button
 * learns that it is closed.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Controls;

/// <summary>The pose wheel with twelve poses, and a button that resets the place of a player who is stuck.</summary>
public sealed class PoseWheelPanel : UIPanel<PoseWheelView>
{
    const int Slots = 12;

    readonly PoseData?[] poses = new PoseData?[Slots];
    readonly List<PoseWheelOptionWidget> options = [];
    WheelRing ring = null!;

    /// <summary>True if the player is inside a vehicle, on its roof, or getting in or out.</summary>
    static bool IsInVehicle(PlayerController player) => player is { Data.PersonStatus.IsDriving: true } or
        { FsmComp.CurrentState: DriverGetOffCarState or DrivingCarState or GetOnCarState or PassengerCarState
            or FallOffSurfCarState or JumpOutOfCarState };

    protected override async Task OnOpen()
    {
        // The cast to uint rejects negative indices along with those from 12 up, since -1 becomes
        // 4294967295. If two poses claim the same slot, ??= keeps the first.
        foreach (var pose in ConfigLoader.PoseDataMap.Values)
            if ((uint)pose.wheelIndex < Slots)
                poses[pose.wheelIndex] ??= pose;
        Element[] places = [View.content1Group, View.content2Group, View.content3Group,
            View.content4Group, View.content5Group, View.content6Group,
            View.content7Group, View.content8Group, View.content9Group, View.content10Group, View.content11Group, View.content12Group];
        ring = new WheelRing(View.ringElement, View.closeButton, View.pose1Button, View.pose2Button, View.pose3Button, View.pose4Button,
            View.pose5Button, View.pose6Button, View.pose7Button, View.pose8Button, View.pose9Button, View.pose10Button, View.pose11Button,
            View.pose12Button);
        // Pressing marks the slot and releasing chooses it, so a player can cancel by dragging to
        // another slot before letting go.
        View.ringElement.On<PointerDownEvent>(e => Select(ring.Find(e)));
        View.ringElement.On<PointerUpEvent>(e => Choose(ring.Find(e)));
        View.closeButton.onClick = Leave;
        View.suicideButton.onClick = () => ResetPlace().Forget();
        UIManager.Close(PanelEnum.HandheldWheel).Forget();
        TakeInput<PoseWheelUiMode>();
        for (var i = 0; i < Slots; i++)
            if (await UIManager.CreateWidget<PoseWheelOptionWidget>() is { } option)
            {
                options.Add(option);
                places[i].Add(option.RootElement!);
                option.SetData(poses[i]);
            }
    }

    protected override Task OnHide()
    {
        EventManager.SendEvent(PlayerEvents.EndPose);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The ring is null until OnOpen has built it, and ReadPad returns -1 in frames without a
        // choice; the pattern rejects both.
        if (ring?.ReadPad() is not (>= 0 and var slot))
            return;
        // Select has to come first, because Choose ignores a slot that isn't the selected one.
        Select(slot);
        Choose(slot);
    }

    protected override void OnClear()
    {
        foreach (var option in options)
            option.Clear();
        options.Clear();
    }

    static void Leave() => UIManager.Close(PanelEnum.PoseWheel).Forget();

    /// <summary>
    /// An empty slot, or -1 from outside the ring, clears the selection.
    /// </summary>
    void Select(int slot) => ring.Selected = slot >= 0 && poses[slot] != null ? slot : -1;

    /// <summary>Starts the pose if the pointer went down and up in the same slot.</summary>
    void Choose(int slot)
    {
        if (slot < 0 || slot != ring.Selected || poses[slot] is not { } pose || PlayerManager.Controller.Alive() is not { } player)
            return;
        if (!CanPose(player))
        {
            MuiUtil.Refuse("#当前状态下无法使用表情");
            return;
        }
        // The clip and id are set before the event or the state change, so that the new pose is
        // already in place when either is handled.
        player.GlobalDataComp.SetPoseClipPath(pose.clipFilePath);
        player.GlobalDataComp.SetPoseDataID(pose.id);
        if (player.FsmComp.CurrentState is PoseState)
            EventManager.SendEvent(PlayerEvents.ChangePose);
        else
            player.FsmComp.ChangeState<PoseState>();
        Leave();
    }

    /// <summary>
    /// Crouching or being in a vehicle rules out both alternatives; standing still is required only
    /// in MoveState, not in DisplayState.
    /// </summary>
    static bool CanPose(PlayerController player) => !player.InputComp.IsCrouch && !IsInVehicle(player)
        && (player.FsmComp.CurrentState is MoveState && !player.InputComp.IsMoving || player.FsmComp.CurrentState is DisplayState);

    static async Task ResetPlace()
    {
        if (!await Start.Update.SplashPopUpsPanel.Ask("提示", $"{Phrase.Of("确认要重置位置吗？")}\n{Phrase.Of("(仅建议在角色卡死时使用)")}", "确认", "取消"))
            return;
        NetCmd.Suicide(new SuicideReq());
        Leave();
    }
}

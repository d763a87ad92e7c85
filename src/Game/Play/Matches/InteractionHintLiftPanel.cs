using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Lists the floors to which a lift goes, the highest first.</summary>
public sealed class InteractionHintLiftPanel : UIPanel<InteractionHintLiftView>
{
    const float FadeTime = 1;

    /// <summary>Longest time in seconds to wait for the server behind a black screen.</summary>
    const double Patience = 5;

    readonly List<InteractionHintLiftWidget> floors = [];

    public static async Task Open(ElevatorTrigger lift)
    {
        if (await UIManager.Open<InteractionHintLiftPanel>() is not { HasView: true } || lift.CameraTarget.Alive() is not { } view)
            return;
        CameraManager.SetDefaultBlend(0.5f, Engine.Cameras.BlendStyle.Linear);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        (CameraManager.CurrentModeImpl as DefaultStoreMode)?.MoveCamera(view.Position, view.Rotation, 60);
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiUtil.ShowBackButton("#电梯", () => GoBack());
        ListenInput(InputEventId.CommonUIOnEsc, () => GoBack());
        // The panel closes when the player is hit, so that he can defend himself.
        Listen(SceneEvents.Hit, hit =>
        {
            if (hit.TargetEntity == DataManager.PlayerEntityId)
                GoBack();
        });
        Listen(MatchEvents.PauseReinforcement, () => GoBack());
        await UIManager.PreloadWidget<InteractionHintLiftWidget>();
        if (!HasView || TouchGoldManager.Rules is not { } rules)
            return;
        var own = TouchGoldManager.SelfTreasurePlayer?.NowFloorId ?? 0;
        View.titleLabel.text = Phrase.Of("电梯（{0}楼）", TouchGoldManager.GetFloor(own));
        for (var i = rules.floorList.Count - 1; i >= 0; i--)
            if (UIManager.CreateWidgetSync<InteractionHintLiftWidget>() is { } floor)
            {
                floor.Init(i + 1, rules.floorList[i], own, OnClickFloor);
                floors.Add(floor);
                View.itemHintContainerScrollView.AddElement(floor.RootElement!);
            }
    }

    protected override void OnClose()
    {
        MuiUtil.HideBackButton();
        if (PlayerManager.PlayerTransform is not { } player)
            return;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(player, false, true);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(floors);

    void OnClickFloor(int floor)
    {
        if (ConfigLoader.TreasureFloorMap.GetValueOrDefault(floor) is not { isExitFloor: true })
        {
            Ride(floor).Forget();
            return;
        }
        PopupManager.Show(new PopupInfoConfirm("#前往撤离楼层后，无法再返回其他楼层。确定要前往吗？", () =>
        {
            PopupManager.Hide();
            Ride(floor).Forget();
        }, PopupManager.Hide));
    }

    /// <summary>
    /// Takes the lift to a floor. The screen stays black until the player is there, or until the server has failed to answer.
    /// </summary>
    static async Task Ride(int floor)
    {
        var before = TouchGoldManager.SelfTreasurePlayer?.NowFloorId;
        await UIManager.Close(PanelEnum.InteractionHintLift);
        using var hold = InputManager.Hold<DisableAllMode>();
        MuiUtil.ShowBlackFadeIn(FadeTime);
        await Frame.Delay(FadeTime);
        NetCmd.TreasureSwitchFloor(new TreasureSwitchFloorReq { FloorId = floor });
        // The lifts stop if the alarm becomes full in the meantime.
        for (var end = Time.UnscaledNow + Patience; Time.UnscaledNow < end && !TouchGoldManager.IsAlarmFull
            && TouchGoldManager.SelfTreasurePlayer?.NowFloorId == before;)
            await Frame.Next();
        await Map.Teleport.End;
        MuiUtil.HideBlackFadeOut(FadeTime);
    }
}

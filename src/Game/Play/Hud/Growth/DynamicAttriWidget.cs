/*
 * Announces progress in the player's attributes and times the actions that train them. OnCreate
 * takes the present values as a baseline and then listens for changes. Each change goes through
 * GrowingAttribute.Follow, and a newly reached step makes Show fill the card and start its motion.
 * OnUpdate hides the card when its time is up and feeds the two timers that report running and
 * driving to the server.
 */
using Gait = Veyra.World.Player.PlayerInputComp.MoveState;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Hud;

/// <summary>Card that appears for some seconds when one of the player's skills has improved.</summary>
public sealed class DynamicAttriWidget : UIWidget<DynamicAttriWidgetView>
{
    const float UiDisplayDuration = 8;

    readonly GrowingAttribute[] attributes = GrowingAttribute.MakeAll();
    /// <summary>
    /// Reports whole seconds once the interval is reached or the action stops: a run of 1.5 seconds
    /// counts as 1, and one of 0.7 isn't sent.
    /// </summary>
    readonly ActionTimer running = new(Flag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, interval: 2);
    readonly ActionTimer driving = new(Flag.GAS_ATTRIBUTE_UNIT_GROWTH_DRIVE, interval: 10);
    (MProgressBar Back, MProgressBar Value)[] bars = [];
    GASData? gasData;
    float uiDisplayTimer;
    string playMotionName = "";

    /// <summary>Reads the present values first, so that only later progress is shown.</summary>
    protected override Task OnCreate()
    {
        bars =
        [
            (View.attriBack1ProgressBar, View.attriValue1ProgressBar), (View.attriBack2ProgressBar, View.attriValue2ProgressBar),
            (View.attriBack3ProgressBar, View.attriValue3ProgressBar), (View.attriBack4ProgressBar, View.attriValue4ProgressBar),
            (View.attriBack5ProgressBar, View.attriValue5ProgressBar),
        ];
        // Comes before the check for data, so the card is hidden even if there is no player.
        Hide();
        if ((gasData = DataManager.Player?.GASData) == null)
            return Task.CompletedTask;
        // The result is ignored on purpose: the call records the step already reached, so that a
        // later update announces higher ones only.
        foreach (var attribute in attributes)
            attribute.Follow(gasData);
        StaminaManager.UpdateStaminaAttribute();
        gasData.Listen<int>(DataSignalType.GASAttributeAdd, OnAttributeUpdate);
        gasData.Listen<int>(DataSignalType.GASAttributeUpdate, OnAttributeUpdate);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        if (gasData is not { IsDisposed: false })
            return;
        gasData.UnListen<int>(DataSignalType.GASAttributeAdd, OnAttributeUpdate);
        gasData.UnListen<int>(DataSignalType.GASAttributeUpdate, OnAttributeUpdate);
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The first test keeps Hide from running again on every frame after the time is up.
        if (uiDisplayTimer > 0 && (uiDisplayTimer -= deltaTime) <= 0)
            Hide();
        // The timers are called while the player is idle too, because a false value is what ends
        // an action and reports its remaining seconds.
        running.Update(PlayerManager.Controller?.InputComp?.CurMoveState is Gait.Run or Gait.Sprint, deltaTime);
        driving.Update(FilmedPlayer.Vehicle is { Speed: > 1 } && PlayerManager.Controller.Alive()?.FsmComp.CurrentState is DrivingCarState,
            deltaTime);
    }

    void OnAttributeUpdate(int id)
    {
        if (id == Flag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA)
            StaminaManager.UpdateStaminaAttribute();
        foreach (var attribute in attributes)
            if (attribute.Id == id && attribute.Follow(gasData!))
                Show(attribute);
    }

    void Show(GrowingAttribute attribute)
    {
        View.attributeLabel.text = $"#{attribute.Name} 已提升";
        View.currentLabelPro.value = $"{attribute.Share * 100:F0}";
        View.maxLabelPro.value = "100";
        for (var i = 0; i < bars.Length; i++)
        {
            // A share of 0.5 gives 2.5, so the bars get 2.5, 1.5, 0.5, -0.5 and -1.5, and the
            // first three backgrounds are filled.
            var filled = attribute.Share * GrowingAttribute.Steps - i;
            bars[i].Back.SetValue(filled > 0 ? 1 : 0);
            bars[i].Value.SetValue(filled);
        }
        // The name depends on the step, so the previous motion must be stopped before the name is
        // replaced.
        if (playMotionName != "")
            TryStop(playMotionName);
        playMotionName = $"FlashDynamicAttri{attribute.Step}";
        RootElement!.IsShown = true;
        InitMotionState(playMotionName);
        TryPlay(playMotionName);
        uiDisplayTimer = UiDisplayDuration;
    }

    void Hide()
    {
        RootElement!.IsShown = false;
        if (playMotionName != "")
            TryStop(playMotionName);
    }
}

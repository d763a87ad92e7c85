/*
 * Creates the widget that fits InteractType, places it in the panel and passes updates and
 * clearing on to it. Leaving only cancels the interaction. The panel itself closes on the GameEnds
 * event, or when OnUpdate finds that the operation no longer runs.
 */
using Veyra.Config;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.Play.Controls;

/// <summary>
/// Shows the key game that an object starts: single presses, quick presses or a long press. The game is cancelled if the player leaves it,
/// is hurt or dies.
/// </summary>
public sealed class QTEPanel : UIPanel<QTEView>
{
    UIWidget? widget;
    /// <summary>
    /// Health when the panel opened, not updated later. Opened at 80, a player healed to 90 who
    /// then loses 5 keeps playing, while a drop to 79 cancels the game.
    /// </summary>
    double health;

    /// <summary>The kind of game to show. Must be set before the panel opens.</summary>
    public static ConfigEnum.InteractType InteractType { get; set; }

    static double Health => DataManager.Player?.GASData?.Attributes.GetValueOrDefault(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT)
        ?.CurrentValue ?? 0;

    static PlayerNewInteractComp? Interaction => PlayerManager.Controller.Alive()?.PlayerNewInteractComp;

    protected override async Task OnOpen()
    {
        TakeInput<QTEMode>(showsCursor: false);
        health = Health;
        View.exitButton.onClick += Leave;
        ListenInput(InputEventId.QteEsc, Leave);
        Listen(InteractionEvents.GameWon, () => View.contentGroup.SetClass("won", true));
        Listen(InteractionEvents.GameEnds, End);
        AudioManager.Play2DAudio(InteractType switch
        {
            ConfigEnum.InteractType.QTEMultiTouch => "UI_PunchCardMachine_Toggle",
            ConfigEnum.InteractType.QTELongPress => "UI_GunMod_Equip_Pop",
            ConfigEnum.InteractType.QTESequenceClicks => "UI_Mission_Popup",
            _ => "",
        });
        // An unknown type gives no widget, and the panel then stays empty.
        widget = InteractType switch
        {
            ConfigEnum.InteractType.QTESequenceClicks => await UIManager.CreateWidget<QTEClickWidget>(),
            ConfigEnum.InteractType.QTEMultiTouch => await UIManager.CreateWidget<QTEContinuousWidget>(),
            ConfigEnum.InteractType.QTELongPress => await UIManager.CreateWidget<QTEHoldWidget>(),
            _ => null,
        };
        if (widget?.RootElement is { } root)
            View.contentGroup.Add(root);
    }

    /// <summary>
    /// The panel created the widget through UIManager and clears it here, which also runs the
    /// widget's own cleanup.
    /// </summary>
    protected override void OnClose() => widget?.Clear();

    protected override void OnUpdate(float deltaTime)
    {
        widget?.Update(deltaTime);
        // A missing player or operation gives null, which fails the pattern too, so the panel also
        // closes then.
        if (Interaction?.OperationOf(InteractType) is not { IsRunning: true })
            End();
        else if (Health < health || DataManager.Player?.BaseStatus is { IsDead: true })
            Leave();
    }

    static void Leave() => Interaction?.Cancel();

    static void End() => UIManager.Close(PanelEnum.QTE).Forget();
}

/*
 * Shows a card with five bars when one of the player's attributes has grown. Signals from GASData
 * bring an id to OnAttributeUpdate, which asks the matching GrowingAttribute whether that is news
 * and, if so, hands it to Show. OnUpdate counts the card down and hides it, and also tells a timer
 * whether the player is running. The widget listens from OnCreate to OnClear.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Lib;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using static Veyra.Gameplay.Modules.BigWorld.PlayerInputComp;
using Flag = Veyra.Gameplay.Config.ConfigConst.GameplayFlag;

namespace Veyra.Gameplay.Modules.UI;

/// A card for some seconds when the player has got better at something.
[StandIn("telling for how long he drives")]
public sealed class DynamicAttriWidget : UIWidget
{
    const float UI_DISPLAY_DURATION = 8;

    readonly GrowingAttribute[] _attributes = GrowingAttribute.MakeAll();
    readonly ActionTimer _running = new(Flag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, interval: 2);
    (MProgressBar Back, MProgressBar Value)[] _bars = [];
    /// <summary>
    /// Kept so that OnClear stops listening on the very object that OnCreate listened to, even if
    /// the player's data is another by then.
    /// </summary>
    GASData? _gasData;
    float _uiDisplayTimer;
    /// <summary>
    /// Empty until the first card, then the name of the latest motion, which has to be stopped
    /// before another starts.
    /// </summary>
    string _playMotionName = "";

    public override WidgetEnum Name => WidgetEnum.DynamicAttriWidget;

    public override Type ViewType => typeof(DynamicAttriWidgetView);

    DynamicAttriWidgetView View => (DynamicAttriWidgetView)_baseView!;

    /// What he can do already is no news.
    protected override Task OnCreate()
    {
        // The lowest step first: Show takes the index in this array as the number of steps below
        // the bar.
        _bars =
        [
            (View.attriBack1ProgressBar, View.attriValue1ProgressBar), (View.attriBack2ProgressBar, View.attriValue2ProgressBar),
            (View.attriBack3ProgressBar, View.attriValue3ProgressBar), (View.attriBack4ProgressBar, View.attriValue4ProgressBar),
            (View.attriBack5ProgressBar, View.attriValue5ProgressBar),
        ];
        Hide();
        // Without player data nothing is listened to, and the card stays hidden.
        if ((_gasData = DataManager.Player?.GASData) == null)
            return Task.CompletedTask;
        // The answers are ignored here, before any signal can arrive, so the values he starts with
        // bring up no card.
        foreach (var attribute in _attributes)
            attribute.Follow(_gasData);
        _gasData.Listen<int>(DataSignalType.GASAttributeAdd, OnAttributeUpdate);
        _gasData.Listen<int>(DataSignalType.GASAttributeUpdate, OnAttributeUpdate);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        // Null if OnCreate found no player. Data that is already disposed is left alone.
        if (_gasData is not { IsDisposed: false })
            return;
        _gasData.UnListen<int>(DataSignalType.GASAttributeAdd, OnAttributeUpdate);
        _gasData.UnListen<int>(DataSignalType.GASAttributeUpdate, OnAttributeUpdate);
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Only the step from above zero to zero or below hides the card, so this happens once for
        // each showing.
        if (_uiDisplayTimer > 0 && (_uiDisplayTimer -= deltaTime) <= 0)
            Hide();
        // A missing controller or input gives null, which matches neither state and counts as not
        // running.
        _running.Update(PlayerManager.Controller?.InputComp?.CurMoveState is MoveState.Run or MoveState.Sprint, deltaTime);
    }

    void OnAttributeUpdate(int id)
    {
        // The id is compared first, so Follow is asked only for the attribute that changed.
        foreach (var attribute in _attributes)
            if (attribute.Id == id && attribute.Follow(_gasData!))
                Show(attribute);
    }

    void Show(GrowingAttribute attribute)
    {
        View.attributeLabel.text = $"#{attribute.Name} 已提升";
        (View.currentLabelPro.value, View.maxLabelPro.value) = ($"{attribute.Share * 100:F0}", "100");
        for (var i = 0; i < _bars.Length; i++)
        {
            // Each bar stands for one step. With five steps and a share of 0.5 the bars get 2.5,
            // 1.5, 0.5, -0.5 and -1.5: the third is half full, and the backs of the first three
            // are lit.
            var filled = attribute.Share * GrowingAttribute.Steps - i;
            _bars[i].Back.SetValue(filled > 0 ? 1 : 0);
            _bars[i].Value.SetValue(filled);
        }
        // The card may still be flashing for an earlier gain, under another name if the step
        // differs.
        if (_playMotionName != "")
            TryStop(_playMotionName);
        _playMotionName = $"FlashDynamicAttri{attribute.Step}";
        RootElement!.Style.Display = Display.Flex;
        InitMotionState(_playMotionName);
        TryPlay(_playMotionName);
        // Set anew for each gain, so a second one keeps the card up for another full 8 seconds.
        _uiDisplayTimer = UI_DISPLAY_DURATION;
    }

    void Hide()
    {
        RootElement!.Style.Display = Display.None;
        if (_playMotionName != "")
            TryStop(_playMotionName);
    }
}
